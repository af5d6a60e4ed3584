#include "suite/ActivityWindow.h"

#include "controls/MenuBar.h"
#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "suite/KopOptions.h"

namespace Kopari {

using namespace Quenlow;

void ActivityWindow::Init(Activity& activity) {
    KopWindow::Init({&activity});
}

Ref<TextResource> ActivityWindow::ProgramTitle() const {
    return Only().Title()->Text();
}

Ref<Preferences> ActivityWindow::InitPreferences() {
    const Ref<Preferences> settings = KopWindow::InitPreferences();
    Settings()->HasOneActivity = true;
    return settings;
}

void ActivityWindow::OnStartup() {
    KopWindow::OnStartup();
    LookAndFeel::Colors::Window() = Color(1, 63, 63);
    Page()->SetBackColor(LookAndFeel::Colors::Window());
}

void ActivityWindow::OnAbout() {
    if (!Only().OpenAbout(*this))
        KopWindow::OnAbout();
}

void ActivityWindow::OnLoadOptions(TabControl& tabs) {
    tabs.AddTab(*SystemLanguage::Teacher::ProgramSettings(), *Make<KopOptions>(*this, tabs, Activities()),
                SystemLanguage::Teacher::HelpText::ProgramOptions());
    Only().AddOptions(*this, tabs);
    Window::OnLoadOptions(tabs);
}

void ActivityWindow::OnLogin(UserIcon* user) {
    Only().ForgetSplash();
    KopWindow::OnLogin(user);
}

Ref<View> ActivityWindow::CreatePage(Activity*, const CommandInfo& page) {
    const Ref<View> view = KopWindow::CreatePage(&Only(), page);
    bool isMenu = false;
    Ref<NativeSprite> exit;
    for (const Ref<NativeSprite>& sprite : view->GetSprites()) {
        isMenu |= bool(sprite.As<MenuBar>());
        if (sprite->HighlightInfo() == Embedded::ExitButton()->HighlightInfo())
            exit = sprite;
    }
    // From the menu there is nowhere to go.
    if (isMenu && exit)
        exit->Purge();
    return view;
}

}
