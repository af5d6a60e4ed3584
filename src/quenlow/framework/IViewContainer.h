#pragma once

namespace Quenlow {

class View;

/// What holds views: the window, and every view.
class IViewContainer {
public:
    virtual ~IViewContainer() = default;

    /// Takes the view over from whoever held it.
    virtual void AddView(View& view) = 0;
    virtual void RemoveView(View& view) = 0;
    virtual bool ContainsView(const View& view) const = 0;
    virtual double Width() const = 0;
    virtual double Height() const = 0;
    /// The `Z` that puts a new view above those that are there. Dialogs lie above all ordinary views.
    virtual int GetNextViewZ(bool modal) const = 0;
};

}
