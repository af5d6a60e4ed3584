#pragma once

#include "Stage.h"
#include "core/Random.h"
#include "framework/View.h"
#include "host/ScanManager.h"
#include "lumbrey/CoinHolder.h"
#include "lumbrey/DropButton.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuPreferences.h"
#include "lumbrey/NextButton.h"
#include "lumbrey/PageId.h"
#include "lumbrey/VendingMachine.h"
#include "results/XmlDataRepository.h"
#include "suite/KopWindow.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace Lumbrey {

using namespace Quenlow;

/// Ann plays the games with coins.
class CoinGame : public testing::Test {
protected:
    CoinGame() {
        Start();
        window->UserManager()->AddUser("Ann");
        Start();
        stage->Click("OK");
        stage->Run(1s);
        prefs = LuActivity::Preferences(*window);
    }
    void Start() {
        window = nullptr;
        stage = nullptr;
        Random::Seed(1);
        stage = std::make_unique<Stage>(folder.path());
        window = stage->Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{Make<LuActivity>()});
        stage->Run(1s);
    }
    void Open(PageId id) {
        window->QueueCommand(Commands::Load(id));
        stage->Run(5s);
        page = window->Page();
    }
    bool IsOver() const { return window->Page() != page; }

    /// What can be seen on the page itself, not in something else.
    template <class T>
    std::vector<Ref<T>> All() const {
        std::vector<Ref<T>> found;
        for (const Ref<NativeSprite>& sprite : page->GetSprites())
            if (const Ref<T> item = sprite.As<T>(); item && item->Visible())
                found.push_back(item);
        return found;
    }
    static QPointF At(const NativeElement& element) { return element.Bounds().Center().Native(); }
    /// Drags it round what lies on the way: up, across and down.
    void Carry(const NativeElement& what, QPointF to) {
        constexpr double AboveAll = 20;
        const QPointF from = At(what);
        stage->MouseDown(from.x(), from.y());
        for (const QPointF& point : {QPointF(from.x(), AboveAll), QPointF(to.x(), AboveAll), to}) {
            stage->Run(100ms);
            stage->MouseMove(point.x(), point.y());
        }
        stage->Run(100ms);
        stage->MouseUp(to.x(), to.y());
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

    QTemporaryDir folder;
    std::unique_ptr<Stage> stage;
    Ref<Kopari::KopWindow> window;
    Ref<LuPreferences> prefs;
    Ref<View> page;
};

}
