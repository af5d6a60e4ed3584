#pragma once

#include "core/Ref.h"

#include <functional>
#include <vector>

namespace Quenlow {

class Results;
class Window;

/// Where the runs in a list come from, and where they are deleted: a student's folder on this device, or the hub.
class ResultsSource : public Object {
public:
    /// All runs without their answers; null when they can't be had.
    using Loaded = std::function<void(const std::vector<Ref<Results>>* results)>;
    /// Calls back once.
    virtual void Load(Loaded loaded) = 0;
    /// Calls back for each run: with false when it is still there.
    using Deleted = std::function<void(Results& run, bool isGone)>;
    virtual void Delete(const std::vector<Ref<Results>>& runs, Deleted deleted) = 0;
    virtual void View(Window& window, Results& results) = 0;
    virtual void Print(Window& window, Results& results) = 0;
    /// Whether there may be runs of several programs.
    virtual bool HasPrograms() const { return false; }
};

}
