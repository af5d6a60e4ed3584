/*
 * A drop list whose value is the number of the selected entry, the entry's own data or its text,
 * tried in that order.
 */
#include "lumbrey/OptionDropList.h"

namespace Lumbrey {

using namespace Quenlow;

void OptionDropList::Init(View& view, FontDef& font, double width) {
    constexpr int Rows = 5;
    DropList::Init(view, width, Rows * GetHeight(font), &font);
}

void OptionDropList::SetOption(int index) {
    _setByIndex = true;
    // With 3 entries, both 3 and -1 choose entry 0.
    SetSelection(index >= 0 && index < Count() ? index : 0);
}

QString OptionDropList::Value() const {
    if (_setByIndex)
        return QString::number(Selection());
    const auto data = SelectionData().As<IDropListData>();
    return data ? data->Data() : SelectionText();
}

}
