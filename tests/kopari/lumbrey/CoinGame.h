/*
 * Gives tests of the coin games a logged-in student, a way to open a page, and fingers that tap
 * and drag on it. `Open` stores the page it has reached in `page`; `All`, `Next` and `IsOver` work
 * with that one, so a test that loads a page by itself has to set it too.
 */
#pragma once

#include "lumbrey/CoinHolder.h"
#include "lumbrey/DropButton.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuPreferences.h"
#include "lumbrey/NextButton.h"
#include "lumbrey/PageId.h"
#include "lumbrey/VendingMachine.h"
#include "suite/ActivityTest.h"

namespace Lumbrey {

using namespace Quenlow;

/// Ann plays the games with coins.
class CoinGame : public Kopari::ActivityTest {
public:
    Kopari::KopWindow::Activities Activities() const override { return {Make<LuActivity>()}; }

    void SetUp() override {
        ActivityTest::SetUp();
        LogInAsAnn();
        prefs = LuActivity::Preferences(*window);
    }
    void Open(PageId id) {
        window->QueueCommand(Commands::Load(id));
        // Long enough for the page to appear; what it says at the start may be over by then, too.
        stage->Run(5s);
        page = window->Page();
    }
    // The window shows another page than the one last stored, whichever that is.
    bool IsOver() const { return window->Page() != page; }

    /// What can be seen on the page itself, not in something else.
    template <class T>
    std::vector<Ref<T>> All() const {
        std::vector<Ref<T>> found;
        // `As` gives null for a sprite of another type, so asking for something that this page
        // doesn't have gives an empty list.
        for (const Ref<NativeSprite>& sprite : page->GetSprites())
            if (const Ref<T> item = sprite.As<T>(); item && item->Visible())
                found.push_back(item);
        return found;
    }
    static QPointF At(const NativeElement& element) { return element.Bounds().Center().Native(); }
    void Tap(const NativeElement& what) { stage->Click(At(what).x(), At(what).y()); }
    void MoveFinger(int finger, QPointF to) {
        stage->Scene().Input().StorePointer(finger, Engine::Input::Phase::Move, to);
        // One frame for each move, so that the game sees every step of the way.
        stage->Frame();
    }
    /// Drags it straight there, whatever lies on the way.
    void Carry(const NativeElement& what, QPointF to, int finger = 0) {
        constexpr int Steps = 20;
        // Taken before the press, as the element moves along with the finger.
        const QPointF from = At(what);
        stage->MouseDown(from.x(), from.y(), finger);
        for (int step = 1; step <= Steps; ++step)
            MoveFinger(finger, from + (to - from) * step / Steps);
        // The finger rests at its goal for a moment before it lets go.
        stage->Run(100ms);
        stage->MouseUp(to.x(), to.y(), finger);
        stage->Frame();
    }
    /// The button that leads on, when it is offered.
    Ref<Button> Next() const {
        for (const Ref<NextButton>& next : All<NextButton>())
            for (const Ref<NativeElement>& button : next->ChildElements())
                if (button->Visible())
                    return button.As<Button>();
        return nullptr;
    }

    Ref<LuPreferences> prefs;
    Ref<View> page;
};

}
