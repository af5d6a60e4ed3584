#include "suite/KopAbout.h"

#include "framework/Text.h"
#include "host/MoveTo.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

namespace Kopari {

using namespace Quenlow;

namespace {

/// Each group begins with its heading.
const std::vector<QStringList>& Credits() {
    static const std::vector<QStringList> groups{
        {"design", "pages and words", "coins and notes", "sounds and music", "switch scanning", "letters and colours"},
        {"graphics", "Quenlow Company"},
        {"narration", "Festival, with the voice SLT"},
        {"software engineer", "Quenlow Company", "built with Qt"},
        {"quality assurance", "teachers", "students", "their families"},
        {"2026", "Quenlow Company"},
    };
    return groups;
}

}

void KopAbout::Init(Quenlow::Window& owner) {
    ModalDialog::Init(owner, KopEnglish::AboutTitle(), 520, 360);
    SetCloseButton(true);
    const Ref<View> field = Make<View>(*this, ClientBounds());
    field->SetBackColor(Colors::Black());

    const Ref<Text> title = Make<Text>(*field, KopEnglish::Title(), KopResources::Fonts::AboutTitle(), Colors::White());
    title->Place((field->Width() - title->Width()) / 2, field->Height() - 10, 100);
    const double length = AddCredits(*field, *title);
    constexpr double Speed = 1.5;
    title->MoveTo(title->X(), -length, Speed, _finished);
}

double KopAbout::AddCredits(View& field, Text& title) {
    constexpr double Gap = 20;
    double y = title.Height();
    const auto add = [&](const QString& line, const Ref<FontDef>& font, Quenlow::Color color) {
        const Ref<Text> text = Make<Text>(field, Make<TextResource>(line), font, color);
        text->MoveWith(&title, (title.Width() - text->Width()) / 2, y, 0);
        y += text->Height();
    };
    const Ref<FontDef> heading = KopResources::Fonts::AboutHeading(), name = KopResources::Fonts::AboutCredit();
    add(KopEnglish::Version()->Text() + ' ' + Quenlow::Window::ProgramVersion(), name, Colors::Yellow());
    for (const QStringList& group : Credits()) {
        y += Gap;
        add(group.front(), heading, Colors::White());
        for (const QString& line : group.mid(1))
            add(line, name, Colors::Yellow());
    }
    return y;
}

void KopAbout::CloseWithClick() {
    Sound::Click()->Play();
    Close();
}

void KopAbout::OnMouseDown(Point mouse, int clicks) {
    if (ClientBounds().Contains(mouse))
        CloseWithClick();
    else
        ModalDialog::OnMouseDown(mouse, clicks);
}

bool KopAbout::HandleCommand(const CommandInfo& command) {
    if (command != _finished)
        return ModalDialog::HandleCommand(command);
    CloseWithClick();
    return true;
}

}
