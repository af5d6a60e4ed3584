/*
 * Builds the dialog that lists a student's runs, on one page or two. The public ways in choose a
 * title and the sources, either the student's folder or the hub, and meet in the private Init,
 * which lays out the tabs. The pages are given a ResultsSource and needn't know which it is. A
 * voice source brings the second tab; without one the tab button is hidden and the page fills the
 * dialog.
 */
#include "results/ResultsBrowser.h"

#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/GeneralResultsTab.h"
#include "results/HubResults.h"
#include "results/VoiceResultsTab.h"
#include "results/XmlDataRepository.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(960, 700);
constexpr double Margin = 16;

/// What stands in a student's folder. Without a user, as for the guest, there is nothing.
class DeviceResults : public ResultsSource {
public:
    void Init(UserIcon* user, Results::DataType type) {
        _user = user;
        _type = type;
    }

    void Load(Loaded loaded) override {
        const auto results = _user ? XmlDataRepository::GetResults(*_user, _type) : std::vector<Ref<Results>>();
        // Calls back before Load returns, and the list lives only during the call. No user gives
        // an empty list and not null, which would mean that the runs can't be had.
        loaded(&results);
    }
    void Delete(const std::vector<Ref<Results>>& runs, Deleted deleted) override {
        XmlDataRepository::Delete(runs);
        for (const Ref<Results>& run : runs)
            deleted(*run, true);
    }
    void View(Window& window, Results& results) override { window.ViewResults(results, true); }
    void Print(Window& window, Results& results) override { window.PrintResults(results); }

private:
    Ref<UserIcon> _user;
    Results::DataType _type = Results::DataType::General;
};

Ref<TextResource> TitleFor(const QString& student) {
    return Texts::SResults()->ReplaceText("{0}", student);
}

}

void ResultsBrowser::Init(Quenlow::Window& window) {
    const Ref<UserIcon> user = window.User();
    Init(window, user ? TitleFor(user->ToString()) : Texts::Results(), user);
}

void ResultsBrowser::Init(Quenlow::Window& window, TextResource* title, UserIcon* user) {
    // Reads the voice runs only to see whether there are some; without them no second page is
    // made.
    const bool hasVoice = user && !XmlDataRepository::GetResults(*user, Results::DataType::Voice).empty();
    const Ref<DeviceResults> voice = hasVoice ? Make<DeviceResults>(user, Results::DataType::Voice) : nullptr;
    Init(window, title, *Make<DeviceResults>(user, Results::DataType::General), voice);
}

void ResultsBrowser::Init(Quenlow::Window& window, const HubResultStudent& student) {
    // The hub source is held here only until this call ends, so the page must keep a reference of
    // its own.
    Init(window, TitleFor(student.username), *Make<HubResults>(student), nullptr);
}

void ResultsBrowser::Init(Quenlow::Window& window, TextResource* title, ResultsSource& general, ResultsSource* voice) {
    ModalDialog::Init(window, title, DialogSize.Width, DialogSize.Height);
    SetCloseButton(true);
    const Rect client = ClientBounds();
    // A single page gets the room of the hidden button too: the control is made one tab height
    // taller than the client area.
    const Rect pages = voice ? client.InflateRect(-Margin)
                             : Rect(client.X, client.Y, client.Width, client.Height + TabButton::TabHeight);
    const Ref<TabControl> tabs = Make<TabControl>(*this, LookAndFeel::Fonts::DialogText(), pages.Width, pages.Height);
    tabs->Place(pages.X, pages.Y);
    tabs->SetDefaultFontColor(voice ? LookAndFeel::Colors::TextAndCaptions::Color() : DefaultFontColor());
    const Ref<GeneralResultsTab> page = Make<GeneralResultsTab>(*tabs, general);
    const Ref<TabButton> tab = tabs->AddTab(*Texts::General(), *page, Texts::HelpText::GeneralHelp());
    if (voice) {
        tabs->AddTab(*Texts::Voice(), *Make<VoiceResultsTab>(*tabs, *voice), Texts::HelpText::VoiceHelp());
        return;
    }
    // A single tab would only take room.
    tab->SetVisible(false);
    page->Place(0, 0);
    // The dialog's own background shows through, so the tabs were given its font colour above.
    page->SetBackColor(Colors::Transparent());
}

}
