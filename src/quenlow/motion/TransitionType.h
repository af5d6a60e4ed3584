#pragma once

namespace Quenlow {

/// How one page gives way to the next.
enum class TransitionType {
    // The new page opens from its middle.
    BoxOut,
    HorizontalOut,
    VerticalOut,
    BoxGrow,
    // It slides in over the old one, or pushes that out.
    LeftSlide,
    RightSlide,
    LeftPush,
    RightPush,
    UpPush,
    DownPush,
    UpSlide,
    DownSlide,
    LeftStretch,
    RightStretch,
    UpStretch,
    DownStretch,
    HorizontalGrow,
    VerticalGrow,
    PageTurn,
    PageTurnBack,
    LeftSpin,
    RightSpin,
    Fade,
    /// None of them: the new page is there at once.
    Normal,
    // One of them by chance or in turn: of all, of a few simple ones, or of the others.
    Random,
    Cycle,
    RandomBasic,
    CycleBasic,
    RandomExtended,
    CycleExtended,
    // The reverse of two of them, for those who ask for it: the opening closes, or the old page shrinks away.
    BoxIn,
    BoxShrink
};

}
