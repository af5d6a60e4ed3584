#include "results/ResultsBrowser.h"

#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/GeneralResultsTab.h"
#include "results/VoiceResultsTab.h"
#include "results/XmlDataRepository.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(960, 700);
constexpr double Margin = 16;

}

void ResultsBrowser::Init(Quenlow::Window& window) {
    const Ref<UserIcon> user = window.User();
    Init(window, user ? Texts::SResults()->ReplaceText("{0}", user->ToString()) : Texts::Results(), user);
}

void ResultsBrowser::Init(Quenlow::Window& window, TextResource* title, UserIcon* user) {
    ModalDialog::Init(window, title, DialogSize.Width, DialogSize.Height);
    SetCloseButton(true);
    const bool hasVoice = user && !XmlDataRepository::GetResults(*user, Results::DataType::Voice).empty();
    const Rect client = ClientBounds();
    const Rect pages = hasVoice ? client.InflateRect(-Margin)
                                : Rect(client.X, client.Y, client.Width, client.Height + TabButton::TabHeight);
    const Ref<TabControl> tabs = Make<TabControl>(*this, LookAndFeel::Fonts::DialogText(), pages.Width, pages.Height);
    tabs->Place(pages.X, pages.Y);
    tabs->SetDefaultFontColor(hasVoice ? LookAndFeel::Colors::TextAndCaptions::Color() : DefaultFontColor());
    const Ref<GeneralResultsTab> general = Make<GeneralResultsTab>(*tabs, user);
    const Ref<TabButton> tab = tabs->AddTab(*Texts::General(), *general, Texts::HelpText::GeneralHelp());
    if (hasVoice) {
        tabs->AddTab(*Texts::Voice(), *Make<VoiceResultsTab>(*tabs, user), Texts::HelpText::VoiceHelp());
        return;
    }
    // A single tab would only take room.
    tab->SetVisible(false);
    general->Place(0, 0);
    general->SetBackColor(Colors::Transparent());
}

}
