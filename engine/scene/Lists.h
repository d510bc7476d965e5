#pragma once
// Scrolling. The mouse wheel scrolls too.

#include "engine/scene/Input.h"

namespace ravo {

enum class Direction { Horizontal, Vertical, Both };

/// Clips a larger inner node and moves it under the finger, with inertia and a bounce at the ends.
class ScrollView : public Node {
public:
    ScrollView(Size size, Direction direction);
    Node& inner() const { return *_inner; }
    void setInnerSize(Size size);
    void setBounces(bool bounces) { _bounces = bounces; }
    void setInertia(bool inertia) { _inertia = inertia; }
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    void setScrollBar(bool shown);
    /// The inner node's position: (0, 0) shows its lower left.
    Vec2 offset() const;
    void setOffset(Vec2 offset, float seconds = 0);       ///< held inside unless the view bounces
    Vec2 minOffset() const;
    void setOnScroll(std::function<void()> call) { _onScroll = std::move(call); }
    bool dragging() const { return _dragging; }

protected:
    virtual void scrolled();
    void visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) override;

private:
    Node* _inner;
    Direction _direction;
    Vec2 _speed;
    std::function<void()> _onScroll;
    bool _bounces = true, _inertia = true, _touchEnabled = true, _dragging = false;
};

/// Builds only the cells that show, and uses them again. Row 0 stands at the top, or at the left.
class TableView : public ScrollView {
public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int index)> cellSize;                     ///< a size of 0 hides the cell
        std::function<Own<Node>(TableView&, int index, Own<Node> reused)> cell;  ///< reused is nullptr for a new one
    };
    TableView(Size size, Direction direction, Source source);        ///< loads its cells at once
    void reloadData();                                               ///< keeps the offset
    Node* cellAtIndex(int index) const;                              ///< nullptr when off screen
    void scrollToIndex(int index, float seconds = 0);

protected:
    void scrolled() override;

private:
    struct Cells;
    std::shared_ptr<Cells> _cells;
};

}
