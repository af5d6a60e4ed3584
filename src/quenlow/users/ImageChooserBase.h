#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class Slider;

/// Lets people pick a picture from many: a page of small ones at a time. A press shows a picture large, and OK takes
/// it. Derived dialogs bring the pictures.
class ImageChooserBase : public ModalDialog {
public:
    static constexpr int Columns = 8;
    /// From this many pages on there is a slider to them.
    static constexpr int MinimumSliderPages = 3;

    /// Raised with the picture that was taken, before the dialog closes.
    Event<SpriteResource&> Chosen;
    void Choose(SpriteResource& picture);

    int ThumbCount() const { return _rows * Columns; }
    bool HandleCommand(const CommandInfo& info) override;

protected:
    /// `extraTop` leaves room above the pictures in place of one row of them. Without `fullThumbFrame` they reach from
    /// edge to edge.
    void Init(Quenlow::Window& window, TextResource* title, bool extraTop, bool fullThumbFrame = true);

    /// Forgets all pages and brings the first one.
    void Reload();
    /// Empties the page; derived dialogs then bring its pictures.
    virtual void LoadPage(int page);
    /// To be called with each picture that arrives.
    void OnPageLoad(int page, int pages);
    void AddImage(SpriteResource& picture, int position);

    const Rect& TopBounds() const { return _top; }

private:
    void AddPaging(const Rect& bounds);
    /// Shows where the page stands, and has it loaded unless it is there.
    void SetPage(int page, TimeSpan delay = {});
    void ShowPosition();

    int _rows = 0;
    Rect _top, _grid;
    struct Thumb {
        /// Null until a picture stood here.
        Ref<Button> button;
        Ref<SpriteResource> picture;
    };
    std::vector<Thumb> _thumbs;
    CommandInfo _select = CommandInfo::Create();

    int _page = 0;
    /// 0 until it is known.
    int _pages = 0;
    /// Whose pictures are shown; -1 for none.
    int _loadedPage = -1;
    /// The page that will be loaded next, made anew for each: of those asked for in quick succession only the last one
    /// counts.
    CommandInfo _load;

    Ref<Button> _back, _next;
    Ref<Text> _position;
    Ref<Slider> _slider;
    Rect _paging;
};

}
