#pragma once

#include "controls/ModalDialog.h"
#include "host/IKeyDownHandler.h"
#include "suite/KopEnglish.h"

namespace Kopari {

/// An About box: its credits roll by as in the cinema, then it closes. A press, a key or a switch closes it at once.
class KopAbout : public Quenlow::ModalDialog, public Quenlow::IKeyDownHandler {
public:
    /// The lines of an activity come out from behind a black band, with green headings. Those of the suite come from
    /// the lower edge and stand in groups.
    enum class Kind { Activity, Suite };

    void Init(Quenlow::Window& owner, Quenlow::TextResource* title, const Credits& credits, Kind kind = Kind::Activity);

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
    bool HandleKeyDown(Quenlow::KeyDownEvent& key) override;
    bool HandleCommand(const Quenlow::CommandInfo& command) override;

private:
    /// Hangs the credits below the first of them, which moves up.
    void Roll(Quenlow::View& field, const Credits& credits, Kind kind);
    void AddBand(Quenlow::View& field);
    void CloseWithClick();

    Quenlow::CommandInfo _finished = Quenlow::CommandInfo::Create();
};

}
