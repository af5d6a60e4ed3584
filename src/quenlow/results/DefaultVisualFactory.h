#pragma once

#include "results/IVisualFactory.h"

namespace Quenlow {

class FontDef;
class ResultGroup;
class ResultResponse;
class ResultSound;
class View;

/// The usual look of results: a large mark tells right from wrong before each answer, also for those who can't read.
class DefaultVisualFactory : public Object, public IVisualFactory {
public:
    /// For lists of that view.
    void Init(View& view, FontDef* font = nullptr);

    Ref<NativeSprite> GetVisual(ResultItem& item, double maxWidth) override;
    void Set(Results& results, ScrollList& list) override;

protected:
    virtual Ref<NativeSprite> GetItemVisual(ResultItem& item, double maxWidth);
    virtual Ref<NativeSprite> GetResponseVisual(ResultResponse& response, double maxWidth);
    virtual Ref<NativeSprite> GetMark(bool correct);
    /// With a button that has the recording played.
    virtual Ref<NativeSprite> GetSoundVisual(ResultSound& sound);
    virtual Ref<NativeSprite> GetGroupVisual(ResultGroup& group, double maxWidth);

private:
    Weak<View> _view;
    Ref<FontDef> _font;
};

}
