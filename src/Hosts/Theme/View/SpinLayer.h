#pragma once
// The reels of a slot, and the window through which they are seen. Columns and rows count from 1, from the upper left.
//
//   layer->start(kNormalPace);
//   layer->stop({{13}, {13}, {13}}, 0.4, Once<>(this, [this] { allStand(); }));

#include "engine/base/Once.h"
#include "src/Hosts/Theme/View/Reel.h"

namespace ravo {

struct ReelCalls {
    std::function<Own<SlotCell>(int col, int row)> create;               ///< with its first symbol
    std::function<void(SlotCell& cell, int col, bool isResult)> update;  ///< gives it the next symbol
    std::function<void(int col)> landed;                                 ///< may be empty
    std::function<void(int col)> expecting;  ///< it rolls on with all eyes on it; may be empty
};

struct ReelStop {
    int symbols;             ///< of the result, with those that only roll by
    bool expecting = false;  ///< it may complete something: it rolls longer once the reel before it stands
};

class SpinLayer : public ReelBoard {
public:
    SpinLayer(int columns, int rows, Size cell, ReelCalls calls);
    ~SpinLayer() override;
    int columns() const override { return static_cast<int>(spins.size()); }
    int rows(int /*col*/) const override { return _rows; }
    SlotCell* getRetCell(int col, int row) const override;
    std::vector<ReelCell*> cells(int col) const override;
    std::vector<Handle<Reel>> spins;
    Reel* reel(int col) const { return col >= 1 && col <= columns() ? spins[col - 1].get() : nullptr; }
    Size cellSize() const { return _cell; }
    Vec2 center(int col, int row) const;  ///< of a cell at rest, in this node's space

    void start(const ReelPace& pace);
    /// One after the other, the first after `seconds`; `stood` when the last has come to rest.
    void stop(const std::vector<ReelStop>& stops, double seconds, Once<> stood);
    void fastStop();  ///< all at once; before the stop it is remembered
    bool isTurning() const;

    /// What stays through the next spins, until release: a column, or one cell, behind which its reel turns. Answers
    /// the copy that stands there, or nullptr.
    void hold(int col);
    SlotCell* hold(int col, int row);
    SlotCell* heldCell(int col, int row) const;
    void release();

private:
    void advance(double seconds);
    void landed(int col);
    void expect(int col);
    bool isHeld(int col) const { return _held[col - 1]; }

    const int _rows;
    const Size _cell;
    ReelCalls _calls;
    ReelPace _pace;
    std::vector<bool> _held, _expecting;
    NodeHandle _heldCells;
    bool _hurried = false, _stopping = false;
    Once<> _stood;
};

}
