#pragma once

#include "controls/ModalDialog.h"

namespace Kopari {

/// The About box: its credits roll by as in the cinema, then it closes. A press closes it at once.
class KopAbout : public Quenlow::ModalDialog {
public:
    void Init(Quenlow::Window& owner);

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
    bool HandleCommand(const Quenlow::CommandInfo& command) override;

private:
    /// Puts the credits below the title, and answers how long the roll is.
    double AddCredits(Quenlow::View& field, Quenlow::Text& title);
    void CloseWithClick();

    Quenlow::CommandInfo _finished = Quenlow::CommandInfo::Create();
};

}
