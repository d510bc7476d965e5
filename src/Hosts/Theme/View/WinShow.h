#pragma once
// Shows what has won, above the reels: everything at once, then one win after the other, round and round. What did not
// win lies in the shade meanwhile.

#include "engine/scene/Action.h"
#include "src/Hosts/Theme/View/SpinLayer.h"

#include <set>

namespace ravo {

class WinShow : public Node {
public:
    struct Cell {
        int col, row;
        auto operator<=>(const Cell&) const = default;
    };
    struct Win {
        std::vector<Cell> cells;
        std::vector<int> line;  ///< the rows that it crosses, by column; empty where all ways win
        int number = 0;         ///< of the line: each has a colour
    };

    /// `art`: the slot's sheet with "win_frame" and "line".
    WinShow(SpinLayer& reels, std::string art);
    void play(std::vector<Win> wins);
    void playOnce(const std::vector<Cell>& cells, float seconds);  ///< symbols that begin something
    void clear();
    /// How a symbol is glad, again and again; left out: it swells.
    std::function<Action(int symbol)> dance;

private:
    Node& begin();
    void showNext();
    void show(const std::vector<const Win*>& wins);
    void showCells(const std::set<Cell>& cells);
    void light(Cell cell);
    void putBack();
    void shade(Cell cell);
    void drawLine(const Win& win);
    Handle<SpinLayer> _reels;
    std::string _art;
    std::vector<Win> _wins;
    size_t _next = 0;
    std::vector<Handle<SlotCell>> _hidden;  // symbols whose copies dance
    NodeHandle _show, _turn;                // the whole show, and what belongs to the wins that show now
};

}
