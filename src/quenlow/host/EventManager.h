#pragma once

#include "host/BaseEvent.h"

#include <functional>
#include <map>
#include <vector>

namespace Quenlow {

class CommandInfo;
class KeyDownEvent;
struct KeyInfo;
class Preferences;
class Window;

/// Brings what happens to those who handle it: in every frame it delivers the events whose time has come, one after
/// another, then gives everybody who asked for it the chance to do something.
///
/// Who wants to be asked is linked, by the interfaces that it implements: `ICommandHandler`, `IKeyDownHandler`,
/// `IKeyUpHandler`, `IPeriodical` and the like. A link keeps nothing alive.
class EventManager : public Object {
public:
    void Init(Window& window);

    /// Who is linked again goes to the end of the order. Objects that handle nothing aren't linked.
    void AddLink(Object* link);
    void RemoveLink(Object* link);

    void QueueEvent(BaseEvent* event);
    void FlushEvents();
    void FlushEvents(EventType type);
    /// Takes back what was queued of a command, whatever it is about.
    void RemoveCommand(const CommandInfo& command);

    /// Delivers all events that are ready, also those that are queued meanwhile.
    void OnHeartbeat();
    /// Lays the menu bars out anew, for another shape of the screen.
    void ResizeMenuBar();

    /// Whether switch scanning, as it is set, takes this key as its "next" or its "select".
    bool IsScanNextKey(KeyInfo key) const;
    bool IsScanSelectKey(KeyInfo key) const;
    /// Whether a student with these settings has a switch that sends the key.
    static bool IsSwitchOf(const Preferences& student, KeyInfo key);
    /// Whether the key comes from a switch, and not from a hand that is at work.
    bool IsSwitch(KeyInfo key) const;
    /// Whether a hand types a character into a text box with this key.
    bool IsTyping(KeyInfo key) const;

    /// Whether what opens now was opened by a key, unless that only typed a text.
    bool IsKeyAtWork() const;
    /// The key that clicks a button of its own in this frame; 0 when there is none.
    int ShortcutKey() const;

    /// Who is linked and where each belongs, for whoever looks for a fault.
    QString HandlerInfo() const;
    /// Sorts links by what lies on top; what is gone or lies nowhere comes last.
    static int Compare(const Weak<Object>& a, const Weak<Object>& b);

private:
    /// All who are linked and still in use, in link order.
    std::vector<Ref<Object>> Handlers();
    Ref<BaseEvent> NextEvent();
    void Deliver(BaseEvent& event);
    void DeliverKeyDown(KeyDownEvent& key);
    /// Whether the key trembles and would press something that has just come up.
    bool IsStray(const KeyDownEvent& key);
    /// Tab brings somebody who works with the keys alone into a page where nothing has the focus yet.
    void FocusFirstControl(bool forward);
    /// Switch scanning is served before anybody else. True when the key is one of the switch's.
    bool ScanWith(KeyDownEvent& key);

    /// `shortcut` is 0 when it presses what has the focus.
    struct LastKey {
        int shortcut = 0;
        TimeSpan at = TimeSpan::min();
        bool isTyped = false;
    };
    /// The last press of a key, and the control or page that it was meant for.
    struct KeyPress {
        TimeSpan at = TimeSpan::min();
        Weak<Object> meant;
    };

    struct SwitchPress {
        int code = 0;
        TimeSpan at = TimeSpan::min();
    };

    Weak<Window> _window;
    SwitchPress _lastSwitch;
    LastKey _lastKey;
    /// Of each key: a finger that trembles may touch the next one, too.
    std::map<int, KeyPress> _presses;
    std::vector<Weak<Object>> _links;
    std::vector<Ref<BaseEvent>> _queue;
};

}
