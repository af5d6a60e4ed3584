#pragma once

#include "controls/DropList.h"

namespace Lumbrey {

/// An entry that stands for something else than its text.
class IDropListData {
public:
    virtual ~IDropListData() = default;
    virtual QString Data() const = 0;
};

/// A list of the options that opens to five rows. What was chosen is read as it is stored.
class OptionDropList : public Quenlow::DropList {
public:
    using DropList::Init;
    void Init(Quenlow::View& view, Quenlow::FontDef& font, double width);

    /// Chooses by number, and is read by number from now on. One that makes no sense chooses the first entry.
    void SetOption(int index);
    QString Value() const;
    /// 0 when the value isn't a number.
    qint64 LongValue() const { return Value().toLongLong(); }

private:
    bool _setByIndex = false;
};

}
