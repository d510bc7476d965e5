#pragma once
// Scrolling: by finger, with inertia and a bounce at the ends, by the mouse wheel, and from code.

#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"

namespace ravo {

enum class Direction { Horizontal, Vertical, Both };

/// Clips a larger inner node and moves it. It carries the mark "isScrollView": buttons inside let their touches pass,
/// and it goes on scrolling while the theme around it is paused.
class ScrollView : public ClipNode {
public:
    ScrollView(Size size, Direction direction);
    Node& inner() const { return *_inner; }  ///< what scrolls; the content stands in it
    void setInnerSize(Size size);            ///< what stands at the upper left stays there
    void setSize(Size size) override;
    Direction direction() const { return _direction; }
    void setBounces(bool bounces) { _bounces = bounces; }
    void setInertia(bool inertia) { _inertia = inertia; }
    void setTouchEnabled(bool enabled);  ///< off: scrolls from code only, not by the wheel either
    void setDragEnabled(bool enabled);   ///< off: no finger moves it, the wheel still does
    void setScrollBar(bool shown);

    /// The inner node's position: (0, 0) shows its lower left. Content smaller than the view stands at the upper left.
    Vec2 offset() const { return _offset; }
    void setOffset(Vec2 offset, float seconds = 0);  ///< held between the two below
    Vec2 minOffset() const;
    Vec2 maxOffset() const;
    void setOnScroll(std::function<void()> call) { _onScroll = std::move(call); }  ///< on every change of the offset
    bool dragging() const { return _dragging; }
    bool moving() const { return _motion != Motion::Rest; }  ///< under a finger, by inertia, or towards an offset

protected:
    virtual void scrolled();

private:
    enum class Motion { Rest, Touched, Glide, Travel };
    class Drive;
    void drag(const Touch& touch);
    void letGo(const Touch& touch);
    void step(float seconds);
    void glide(float seconds);
    bool wheel(Vec2 at, Vec2 turn);
    void moveTo(Vec2 offset);
    Vec2 inside(Vec2 offset) const;
    void placeBar();

    Handle<Node> _inner, _bar;
    Direction _direction;
    Motion _motion = Motion::Rest;
    Vec2 _offset, _speed, _from, _to;
    float _passed = 0, _duration = 0;
    double _touchSeconds = 0;
    std::function<void()> _onScroll;
    bool _bounces = true, _inertia = true, _touchEnabled = true, _dragEnabled = true, _dragging = false;
};

/// Builds only the cells that show, and uses them again. Row 0 stands at the top, or at the left.
class TableView : public ScrollView {
public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int index)> cellSize;  ///< no length along the list: the cell is hidden
        std::function<Own<Node>()> newCell;       ///< left out: plain nodes
        /// Runs for every cell that is handed out, new or used before. Its position is the lower left of its place.
        std::function<void(Node& cell, int index)> fill;
    };
    TableView(Size size, Direction direction, Source source);  ///< loads its cells at once
    ~TableView() override;
    void setSize(Size size) override;

    /// Asks for everything anew; each row that still shows keeps its cell. The offset stays; where the rows take more
    /// or less room than before, the distance from the first one does. May be called from a cell's own callback.
    void reloadData();
    Node* cellAtIndex(int index) const;                ///< nullptr when off screen or hidden
    Rect cellBox(int index) const;                     ///< in the inner node; empty for no such row
    void scrollToIndex(int index, float seconds = 0);  ///< to the top, or to the left

protected:
    void scrolled() override;

private:
    struct Cells;
    void showCells();
    std::unique_ptr<Cells> _cells;
};

/// Pages side by side, each as large as the view; they are turned from code.
class PageView : public ScrollView {
public:
    explicit PageView(Size size);
    Node* addPage(Own<Node> page);  ///< its position is the lower left of its place
    int pageCount() const;
    int page() const;  ///< from 0: the one that shows, or that it is on the way to
    void turnTo(int page, float seconds = 0);

private:
    int _page = 0;
};

}
