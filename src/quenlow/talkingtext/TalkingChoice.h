#pragma once

#include "talkingtext/Paragraph.h"
#include "talkingtext/TalkingText.h"

namespace Quenlow {

class Sprite;
class TalkingCheckbox;
class TalkingRadioButton;

/// A talking text that can be chosen, with a mark on its play arrow. Choosing it reads it aloud, too.
class TalkingChoice : public TalkingText {
public:
    bool Selected() const { return _selected; }
    /// Tells nobody. Who is no longer chosen falls silent.
    void SetSelected(bool selected);
    const Ref<Paragraph>& Reference() const { return _reference; }

    void Click() override;
    void ClickPlay() override;
    /// A text that isn't read aloud is chosen by a press on any of its words.
    void SegmentMouseDown(WordSegment* segment, int clicks) override;
    /// Then there is nothing else to press.
    bool Explains(const WordSegment& word) const override;
    /// Any change takes the choice back.
    void SetActive(bool active) override;
    void SetShowPlayButton(bool show) override;
    /// Also without a play arrow.
    bool WantsToScan() const override;
    /// Who scans by ear has heard the text already: it is only chosen.
    void ScanSelect() override;
    void Purge() override;

protected:
    ~TalkingChoice() override;

    void Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color,
              Quenlow::Justify justify);
    /// The student chose the text.
    virtual void Select() = 0;
    /// The picture of the mark.
    virtual Ref<SpriteResource> Mark(bool selected) const = 0;

private:
    void DrawMark();

    Ref<Paragraph> _reference;
    Ref<Sprite> _mark;
    bool _selected = false;
};

class ITalkingCheckboxHandler {
public:
    virtual ~ITalkingCheckboxHandler() = default;
    virtual void OnSelectTalkingCheckbox(TalkingCheckbox& select, bool selected) = 0;
};

/// One of several answers of which any number may be right.
class TalkingCheckbox : public TalkingChoice {
public:
    void Init(TalkingView& view, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color);
    void Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color);

    Weak<ITalkingCheckboxHandler> Handler;

protected:
    void Select() override;
    Ref<SpriteResource> Mark(bool selected) const override;
};

class ITalkingRadioButtonHandler {
public:
    virtual ~ITalkingRadioButtonHandler() = default;
    /// Takes the choice back from the others.
    virtual void OnSelectTalkingRadioButton(TalkingRadioButton& select) = 0;
};

/// One of several answers of which one is right.
class TalkingRadioButton : public TalkingChoice {
public:
    void Init(TalkingView& view, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color);
    void Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color);

    Weak<ITalkingRadioButtonHandler> Handler;

protected:
    void Select() override;
    Ref<SpriteResource> Mark(bool selected) const override;
};

}
