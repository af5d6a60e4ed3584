#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class PdfResource;
class ProgressDots;
class ZoomableSprite;

/// Leafs through a document such as the users' guide: with arrows, strokes or dots. A page can be enlarged with buttons
/// or two fingers. In some documents the second page tells of copyrights: it has a button of its own, and leafing skips
/// it.
class PdfDialog : public ModalDialog {
public:
    void Init(Quenlow::Window& window, TextResource& title, PdfResource& document);

    int Page() const { return _page; }
    /// Counts from 0; pages that aren't there change nothing.
    void SetPage(int page);

    bool HandleCommand(const CommandInfo& info) override;
    void OnLayoutView(const Rect& visibleBounds) override;
    void OnBoundsChanged() override;
    bool OnSwipe(SwipeDirection direction) override;
    void OnMouseDown(Point mouse, int clicks) override;
    void PeriodicAction() override;

protected:
    ~PdfDialog() override;

private:
    Ref<Button> AddButton(SpriteResource* icon, const char* caption);
    /// Lays out everything for the dialog's present width. The page stays, enlarged as much as before.
    void Arrange();
    void PlaceButtons(const Rect& pages);
    void AddViewer(const Rect& pages);
    void AddDots(const Rect& pages);
    /// To the next page, or the one before; from the copyrights back to where they were asked for.
    void Leaf(int step);
    void ToggleCopyright();
    bool IsCopyright(int page) const { return _copyright && page == 1; }
    /// The page that a dot stands for, and the dot that marks a page: one too high for none.
    int PageOfDot(int dot) const { return _copyright && dot > 0 ? dot + 1 : dot; }
    int DotOfPage(int page) const;
    void UpdateZoomButtons();

    std::vector<Ref<SpriteResource>> _pages;
    int _page = 0;
    Ref<Button> _left, _right, _zoom, _shrink;
    /// Null in a document without such a page.
    Ref<Button> _copyright;
    int _beforeCopyright = 0;
    /// The dialog's width when everything was laid out last.
    double _arrangedWidth = 0;
    Ref<ZoomableSprite> _viewer;
    /// The zoom at which a page is as wide as its room.
    double _firstZoom = 1;
    Ref<ProgressDots> _dots;
    /// Since the press that may become a stroke.
    bool _oneFinger = true;
};

}
