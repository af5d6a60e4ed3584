/*
 * Draws the shopping list, one row below the other, each with a picture and the words of its
 * label. A row is a transparent sprite that moves with the list and carries its parts along;
 * RowLayout finds the scale at which picture and words fit side by side. A press on a row pulses
 * it and speaks the item through _itemSpeech, which holds one sound at a time.
 */
#include "velloro/ShopList.h"

#include "framework/CanvasSprite.h"
#include "framework/Text.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"
#include "suite/KopView.h"
#include "velloro/VlResources.h"

#include <algorithm>

namespace Velloro {

using namespace Quenlow;

namespace {

constexpr Quenlow::Size Row{300, 96};

/// A picture and a block of words, side by side with even gaps.
struct RowLayout {
    double scale = 0;
    double gap = 0;

    // The width that picture and words leave free is split into three gaps: before, between and
    // after them. The picture starts at the height of the row and shrinks by a tenth until a gap
    // is at least 15. For a picture of 192 by 96 and words 180 wide, the gaps are 11.2, 14.1 and
    // then 16.7. The limit on the scale ends the loop when the words alone are too wide.
    RowLayout(Quenlow::Size picture, double words) {
        constexpr double SmallestGap = 15;
        scale = Row.Height / std::max(picture.Width, picture.Height);
        do {
            scale *= 0.9;
            gap = (Row.Width - words - picture.Width * scale) / 3;
        } while (gap < SmallestGap && scale > 0.001);
    }
};

Ref<FontDef> Font() {
    return Kopari::KopResources::Fonts::ShopList();
}

double WidestOf(const QStringList& words) {
    double widest = 0;
    for (const QString& word : words)
        widest = std::max(widest, Font()->MeasureString(word, -1, TextJustify::Left).Width);
    return widest;
}

/// Writes words below each other in the middle of a column.
void Write(NativeSprite& row, const QStringList& words, Quenlow::Color color, double columnX) {
    // The widest word sets the width of the column, and the others are centred on it.
    const double middle = columnX + WidestOf(words) / 2;
    double y = (Row.Height - Font()->Height() * double(words.size())) / 2;
    for (const QString& word : words) {
        const Ref<Text> text = Make<Text>(*row.Owner(), Make<TextResource>(word), Font(), color);
        text->MoveWith(&row, middle - text->Width() / 2, y, 1);
        y += Font()->Height();
    }
}

}

void ShopList::Init(Kopari::KopView& page, const std::vector<ShopListItem>& list) {
    constexpr double Left = 11, Top = 72, Gap = 4;
    Sprite::Init(page, *VlResources::Graphics::MyList());
    double y = Top;
    for (const ShopListItem& entry : list) {
        MakeRow(entry)->MoveWith(this, Left, y, 2);
        y += Row.Height + Gap;
    }
}

Ref<NativeSprite> ShopList::MakeRow(const ShopListItem& entry) {
    const Ref<View> page = Owner();
    const Ref<NativeSprite> row = Make<NativeSprite>(*page, Row);
    row->SetBackColor(Colors::Transparent());
    // Holds the row weakly, as a row whose own handler held it would keep itself alive.
    row->MouseDown.Add(
        this, [this, row = Weak<NativeSprite>(row), item = Weak<InvType>(entry.Item)](NativeElement&, Point, int) {
            Kopari::KopView::PulseSprite(*row);
            Say(*item);
        });

    // Each word gets a line of its own, which keeps the column narrow and leaves more room for the
    // picture.
    const QStringList words = entry.Item->ListLabel().split(' ');
    const Ref<Sprite> picture = Make<Sprite>(*page, *entry.Item->Image);
    // RowLayout divides by the longer side, so a picture without a size gets a square first.
    if (picture->Width() <= 0 || picture->Height() <= 0)
        picture->SetSize({Row.Height, Row.Height});
    const RowLayout layout(picture->Size(), WidestOf(words));
    picture->SetSize({picture->Width() * layout.scale, picture->Height() * layout.scale});
    picture->MoveWith(row, layout.gap, (Row.Height - picture->Height()) / 2, 1);
    // The words begin after the first gap, the scaled picture and the second gap, so the picture
    // must have its new size by now.
    Write(*row, words, entry.IsBought ? Colors::DarkGray() : Colors::Black(), 2 * layout.gap + picture->Width());
    if (entry.IsBought) {
        // The tick lies on the corner of the picture, beside the words.
        constexpr Point Overlap{40, 56};
        picture->SetOpacity(0.75);
        Make<Sprite>(*page, *VlResources::Graphics::Check())
            ->MoveWith(row, picture->X() + picture->Width() - Overlap.X, Row.Height - Overlap.Y, 4);
    }
    return row;
}

void ShopList::Say(const InvType& item) {
    const Ref<Kopari::KopView> page = Owner().As<Kopari::KopView>();
    page->StopSpeech();
    // A quick second press would otherwise leave the earlier sound behind without an owner.
    if (_itemSpeech)
        _itemSpeech->Purge();
    _itemSpeech = Make<Sound>(page, item.ListSpeech());
    _itemSpeech->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PauseScanning);
    _itemSpeech->Play();
}

void ShopList::Purge() {
    // The list may go while an item is still being spoken, so its sound has to go with it.
    if (const Ref<Sound> speech = std::exchange(_itemSpeech, nullptr))
        speech->Purge();
    Sprite::Purge();
}

}
