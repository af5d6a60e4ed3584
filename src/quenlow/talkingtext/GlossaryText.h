#pragma once

#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"

namespace Quenlow {

/// A talking text that is spoken from the recording of the glossary instead of the page's.
class GlossaryText : public TalkingText {
public:
    void Init(View& owner, TalkingView& talker, FontDef& font, const Paragraph& question, Quenlow::Justify justify,
              const Rect& bounds) {
        TalkingText::Init(owner, talker, font, question, bounds, justify, VerticalJustify::Top);
    }
    void Init(TalkingView& owner, FontDef& font, const Paragraph& question, Quenlow::Justify justify,
              const Rect& bounds) {
        Init(owner, owner, font, question, justify, bounds);
    }

    Ref<TalkingSound> Sound() const override {
        const Ref<TalkingView> talker = Talker();
        return talker ? talker->GlossarySound() : nullptr;
    }
};

}
