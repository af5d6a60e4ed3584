#pragma once

#include "core/Ref.h"

namespace Quenlow {

class NativeSprite;
class ResultItem;
class Results;
class ScrollList;

/// Shows what a student has done as rows of a list. A product may have its own way.
class IVisualFactory {
public:
    virtual ~IVisualFactory() = default;

    /// A single answer, text or group, with texts as wide as that at most.
    virtual Ref<NativeSprite> GetVisual(ResultItem& item, double maxWidth) = 0;
    /// Adds all of them to the list.
    virtual void Set(Results& results, ScrollList& list) = 0;
};

}
