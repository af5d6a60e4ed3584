#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"

#include <QString>

#include <optional>

namespace Quenlow {

/// Something that can be chosen in a drop list: any object that tells its text by `ToString`, or just a text.
struct DropListItem {
    template <class T>
    DropListItem(const Ref<T>& data) : DropListItem(data.Get(), data->ToString()) {}
    DropListItem(const QString& text);

    Ref<Object> Data;
    /// As it was when the entry was made.
    QString Text;
    /// Without one it has the usual colour.
    std::optional<Quenlow::Color> Color;

    /// Whether both stand for the same thing.
    bool operator==(const DropListItem& other) const;
    /// Asks an object that has a colour of its own for it.
    void Refresh();

private:
    DropListItem(Object* data, const QString& text);
};

}
