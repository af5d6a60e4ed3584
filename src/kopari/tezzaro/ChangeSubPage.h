#pragma once

#include "host/CommandInfo.h"
#include "host/KeyInfo.h"

namespace Tezzaro {

class ChangeView;

/// One step of a sale, with what it puts on the register's page.
class ChangeSubPage : public Quenlow::Object {
public:
    /// What the student has to enter, in cents.
    virtual int CorrectAmount() const = 0;
    /// The student's amount is right, or counts as it is.
    virtual void OnEnter() = 0;
    virtual void OnUndo() = 0;
    virtual bool OnKey(Quenlow::KeyInfo) { return false; }
    virtual bool HandleCommand(const Quenlow::CommandInfo& command) = 0;
    /// Hands the keys or the drawer over to the student, or takes them away.
    virtual void SetActive(bool active) = 0;
    /// Clears the page for the next step.
    virtual void Purge() = 0;

protected:
    void Init(ChangeView& screen);
    ChangeView& Screen() const;

private:
    Quenlow::Weak<ChangeView> _screen;
};

}
