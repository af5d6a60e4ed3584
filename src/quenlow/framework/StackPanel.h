#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {

enum class StackDirection { Horizontal, Vertical };

/// The margins around the content of a stack.
struct StackEdges {
    double Left = 0, Right = 0, Top = 0, Bottom = 0;

    constexpr StackEdges() = default;
    constexpr StackEdges(double left, double right, double top, double bottom)
        : Left(left), Right(right), Top(top), Bottom(bottom) {}
    constexpr StackEdges(double all) : StackEdges(all, all, all, all) {}
};

/// Lines sprites up in a row or a column and takes the size of its content.
class StackPanel : public NativeSprite {
public:
    void Init(View& owner, StackDirection direction, double padding, StackEdges edges = {},
              std::optional<bool> centerStack = {}, std::optional<Quenlow::Color> color = {},
              std::optional<Quenlow::Color> borderColor = {});

    // These count from the next child on.
    StackDirection Direction = StackDirection::Vertical;
    double Padding = 0;
    StackEdges Edges;
    bool CenterStack = false;

    std::vector<Ref<NativeSprite>> Children() const { return _stack; }
    /// A child that is there already only changes its place.
    void Add(NativeSprite* child);
    void AddAfter(NativeSprite* before, NativeSprite* after);
    void AddBefore(NativeSprite* after, NativeSprite* before);

    /// The least width or height; -1 when none is set.
    double PreferredWidth() const { return _preferredWidth.value_or(-1); }
    void SetPreferredWidth(double width);
    double PreferredHeight() const { return _preferredHeight.value_or(-1); }
    void SetPreferredHeight(double height);

    /// Handed on to the children.
    Quenlow::Color Color() const override { return _color; }
    void SetColor(Quenlow::Color color) override;

    void OnBoundsChanged() override;
    void OnDestroyed() override;

private:
    void Insert(NativeSprite* child, size_t position);
    void LayOutColumn();
    void LayOutRow();

    std::vector<Ref<NativeSprite>> _stack;
    Quenlow::Color _color;
    Ref<NativeSprite> _border;
    std::optional<double> _preferredWidth, _preferredHeight;
};

}
