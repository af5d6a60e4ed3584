#pragma once

#include "core/Ref.h"

#include <QString>

#include <pugixml.hpp>

namespace Quenlow {

/// A line in what a student has done: a plain text, and the base of everything else that stands there.
class ResultItem : public Object {
public:
    void Init(const QString& text = {}) { Text = text; }

    QString Text;
    /// Its key on the hub; empty until it was sent there.
    QString HubId;
    /// What it says; a group says all that is in it, line by line.
    virtual QString ToString() const { return Text; }

    /// What its element in the file is called.
    virtual const char* Tag() const { return "text"; }
    /// Writes it as the last element of the parent.
    virtual pugi::xml_node Serialize(pugi::xml_node parent) const;
    virtual void Deserialize(const pugi::xml_node& element);
    /// Null for an element that isn't one of a result.
    static Ref<ResultItem> GetItem(const pugi::xml_node& element);
};

}
