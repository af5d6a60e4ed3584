#pragma once

#include "lumbrey/LuCoinSet.h"
#include "suite/ScannableSprite.h"

namespace Quenlow {
class Sound;
}

namespace Lumbrey {

using Quenlow::Ref;

enum class ImageSize { Normal, Enlarged };

/// A coin on the screen. It has two sides, may lie turned, and can be pressed and reached with a switch.
class Currency : public Kopari::ScannableSprite {
public:
    /// The height of a coin's edge in a stack.
    static constexpr double Thickness = 6;

    /// Queued on the view, with the coin, when it was pressed or chosen with a switch.
    static const Quenlow::CommandInfo& SelectCommand();
    /// Follows when the coin was chosen with a switch.
    static const Quenlow::CommandInfo& ScanSelectCommand();

    void Init(Quenlow::View& view, bool us, LuCoinInfo& kind, Lumbrey::ImageSize size, bool rotate);

    /// In cents.
    int Value() const { return _kind->Value(); }
    const Ref<LuCoinInfo>& MoneyDataInfo() const { return _kind; }
    bool IsUs() const { return _isUs; }
    Lumbrey::ImageSize ImageSize() const { return _imageSize; }
    /// Below 0 when it is worth less than the other. Anything else than money comes behind it.
    int CompareTo(const Quenlow::Object& other) const;

    /// Turns the picture by some whole number of degrees, or by a given one. What moves with the coin stays upright.
    void RotateImage();
    void RotateImage(double degrees);

    bool IsFlipped() const { return _isFlipped; }
    void SetIsFlipped(bool flipped);
    /// Turns the coin over and queues its `FlipCommand` on the view.
    void Flip();
    /// Heard when the coin is turned over; null for none.
    Ref<Quenlow::Sound> FlipSound;
    /// This coin's own command.
    const Quenlow::CommandInfo& FlipCommand() const { return _flipCommand; }
    /// Whether a press turns the coin over.
    bool WantsFlips() const { return _wantsFlips; }
    void SetWantsFlips(bool wants) { _wantsFlips = wants; }

    /// Queued on the view at each press, before `SelectCommand`.
    const Quenlow::CommandInfo& Command() const { return _command; }
    void SetCommand(const Quenlow::CommandInfo& command) { _command = command; }
    virtual void Click();
    /// An inactive coin can neither be pressed nor reached with a switch.
    bool Active() const { return _active; }
    void SetActive(bool active);

    /// An outline that shows that the coin is the current one.
    bool Highlight() const;
    void SetHighlight(bool highlight);
    /// A yellow one, whatever the pointer does. The first one and inactive coins hide it.
    bool RolloverOutline() const;
    void SetRolloverOutline(bool outline);

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
    void Purge() override;

    void ScanSelect() override;
    bool WantsToScan() const override { return _wantsToScan && _active && Visible(); }
    void SetWantsToScan(bool wants) { _wantsToScan = wants; }

private:
    void ShowOutline(Ref<Quenlow::NativeSprite>& outline, bool show, Quenlow::Color color);

    Ref<LuCoinInfo> _kind;
    bool _isUs = true;
    Lumbrey::ImageSize _imageSize = ImageSize::Normal;
    bool _isFlipped = false;
    bool _wantsFlips = true;
    bool _active = true;
    bool _wantsToScan = true;
    Quenlow::CommandInfo _flipCommand = Quenlow::CommandInfo::Create();
    Quenlow::CommandInfo _command;
    Ref<Quenlow::NativeSprite> _highlight, _rolloverOutline;
};

}
