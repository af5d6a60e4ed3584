#pragma once

#include "framework/Text.h"

namespace Kopari {

/// What a till's display is about; `None` keeps the label that is there.
enum class TillType { None, Total, Tendered, Change };

/// An amount on the display of a till, with a label above it. A message can run across the label.
class Amount : public Quenlow::Text {
public:
    void Init(Quenlow::View& owner, Quenlow::Color color, bool bold, double x, double y, int z);
    void Init(Quenlow::View& owner, Quenlow::FontDef& font, Quenlow::Color color, double x, double y, int z);

    /// In cents.
    int GetAmount() const { return _amount; }
    TillType GetTillType() const { return _tillType; }
    void SetAmount(int cents, TillType type = TillType::None);
    /// Changes only the label; `None` takes it away.
    void SetTillType(TillType type);
    /// Null ends the message that is running.
    void SetMessageString(Quenlow::TextResource* message);
    void SetTillFont(Quenlow::FontDef& font);

    /// Queued on the page when the message has run through.
    const Quenlow::CommandInfo& MessageFinished() const { return _messageFinished; }
    /// Queued on the page when the display is pressed.
    const Quenlow::CommandInfo& Command() const { return _command; }

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

private:
    void PlaceTill();

    Quenlow::CommandInfo _messageFinished = Quenlow::CommandInfo::Create();
    Quenlow::CommandInfo _command = Quenlow::CommandInfo::Create();
    /// Of "$ 88.88"; digits end at its right edge.
    double _width = 0;
    Quenlow::Ref<Quenlow::Text> _till, _digits, _message;
    int _amount = 0;
    TillType _tillType = TillType::None;
};

}
