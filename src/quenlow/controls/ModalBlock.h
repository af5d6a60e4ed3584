#pragma once

#include "framework/NativeElement.h"

namespace Quenlow {

/// The veil that the window keeps just below its top-most dialog: it dims everything under it and catches what is
/// pressed there.
class ModalBlock : public NativeElement {
public:
    void Init(Quenlow::Window& window);

    Ref<View> Owner() const override;
    bool Visible() const override { return _visible; }
    void SetVisible(bool visible) override;
    /// Its place in the drawing order of the window.
    void SetSiblingIndex(int index);

private:
    bool _visible = false;
};

}
