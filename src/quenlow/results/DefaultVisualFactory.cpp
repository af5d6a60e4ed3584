/*
 * Turns the items of a result list into sprites and puts them in the rows of a scroll list. Init
 * comes first, since the view and font it stores go into the visuals. Set walks the results and
 * asks GetVisual for each row; GetVisual picks a builder by the item's actual type, and groups
 * call it again for their parts.
 */
#include "results/DefaultVisualFactory.h"

#include "controls/GelButton.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/StackPanel.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "resources/TextResource.h"
#include "results/ResultSound.h"
#include "results/Results.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr Size MarkSize(30);
constexpr double MarkGap = 9;
/// Room above and below each line; ten answers can be seen at once.
constexpr double LineMargin = 4;

// Looks into groups at any depth; an empty group has none.
bool HasRecording(const ResultItem& item) {
    const auto* group = dynamic_cast<const ResultGroup*>(&item);
    return dynamic_cast<const ResultSound*>(&item) ||
           (group && std::ranges::any_of(group->Items(), [](const auto& part) { return HasRecording(*part); }));
}

}

void DefaultVisualFactory::Init(View& view, FontDef* font) {
    _view = &view;
    _font = font ? font : LookAndFeel::Fonts::Print().Get();
}

// Whatever is neither group, response nor sound is shown as plain text.
Ref<NativeSprite> DefaultVisualFactory::GetVisual(ResultItem& item, double maxWidth) {
    if (auto* group = dynamic_cast<ResultGroup*>(&item))
        return GetGroupVisual(*group, maxWidth);
    if (auto* response = dynamic_cast<ResultResponse*>(&item))
        return GetResponseVisual(*response, maxWidth);
    if (auto* sound = dynamic_cast<ResultSound*>(&item))
        return GetSoundVisual(*sound);
    return GetItemVisual(item, maxWidth);
}

Ref<NativeSprite> DefaultVisualFactory::GetItemVisual(ResultItem& item, double maxWidth) {
    const Ref<Text> text =
        Make<Text>(*_view, Make<TextResource>(item.Text), maxWidth, TextJustify::Left, _font, Colors::Black());
    text->SetPadding(Padding(0, LineMargin));
    return text;
}

Ref<NativeSprite> DefaultVisualFactory::GetResponseVisual(ResultResponse& response, double maxWidth) {
    const Ref<StackPanel> row = Make<StackPanel>(*_view, StackDirection::Horizontal, MarkGap);
    row->Add(GetMark(response.IsCorrect()));
    // The mark and the gap take 39, so of a width of 400 the text gets 361. GetItemVisual is
    // called directly because GetVisual would recognise the response and come back here without
    // end.
    row->Add(GetItemVisual(response, maxWidth - MarkSize.Width - MarkGap));
    return row;
}

Ref<NativeSprite> DefaultVisualFactory::GetMark(bool correct) {
    const Ref<Sprite> mark =
        Make<Sprite>(*_view, *Embedded::GetEmbeddedSprite(correct ? "boxCorrect.png" : "boxWrong.png"));
    mark->SetSize(MarkSize);
    return mark;
}

Ref<NativeSprite> DefaultVisualFactory::GetSoundVisual(ResultSound& sound) {
    const Ref<StackPanel> row = Make<StackPanel>(*_view, StackDirection::Horizontal, MarkGap);
    row->Add(Make<Text>(*_view, Make<TextResource>(sound.Text), _font, Colors::Black()));
    const Size size = GelButton::PillMiniSize();
    // A square as high as the button, centred across it: on a button of 60 by 30 it starts at 15.
    // The negative inflation then makes the icon smaller than that.
    const Rect icon((size.Width - size.Height) / 2, 0, size.Height, size.Height);
    const Ref<GelButton> play = Make<GelButton>(*_view, GelColor::Green, ButtonStyle::PillMini,
                                                *Embedded::GetEmbeddedSprite("playIcon.svg"), icon.InflateRect(-8));
    // The command carries the address of this very sound, not a copy.
    play->SetCommand(Results::PlayResults().SubCommand(&sound));
    row->Add(play);
    return row;
}

Ref<NativeSprite> DefaultVisualFactory::GetGroupVisual(ResultGroup& group, double maxWidth) {
    // No gap is needed, as each text brings a margin of 4 above and below, which puts 8 between
    // two lines.
    const Ref<StackPanel> column = Make<StackPanel>(*_view, StackDirection::Vertical, 0);
    for (const Ref<ResultItem>& item : group.Items())
        column->Add(GetVisual(*item, maxWidth));
    return column;
}

void DefaultVisualFactory::Set(Results& results, ScrollList& list) {
    // Must come before the items are read. Nested results are loaded by their own call of Set.
    results.Load();
    // What the scroll bar, the indent and the row's padding leave for the visual.
    const double width =
        list.Width() - ScrollBox::DefaultScrollbarSize - ScrollListItem::Indent() - ScrollListItem::RowPadding.Width();
    for (const Ref<ResultItem>& item : results.Items()) {
        // Nested results get no row of their own; their items join the same list at this place, so
        // the order is kept.
        if (const Ref<Results> part = item.As<Results>()) {
            Set(*part, list);
            continue;
        }
        const Ref<ScrollListItem> row = Make<ScrollListItem>(list, *GetVisual(*item, width));
        // The button that plays it must feel the finger.
        if (HasRecording(*item))
            row->Visual()->SetIgnoreMouse(false);
    }
}

}
