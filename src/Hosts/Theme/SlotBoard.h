#pragma once
// The board of a slot as its controller handles it: the symbols of its cells, the wins that are shown on it, the base
// board that comes back after free games, and the room that it has between header and footer.
//
//   slot.board().updateCellSprite(cell, column, true);

#include "src/Hosts/Theme/ReelStrips.h"
#include "src/Hosts/Theme/ThemeFooter.h"

namespace ravo {

class SlotBoard {
public:
    SlotBoard(Theme& theme, const Handle<ThemeFooter>& footer) : _theme(&theme), _footer(footer), _strips(theme) {}
    ReelStrips& strips() { return _strips; }

    // --- Cells
    void updateCellSprite(ReelCell& cell, int column, bool isGetResult, std::optional<int> symbol = {},
                          bool isReset = false);
    void resetAllCellSpite();
    void resetCurrentReels(bool isFree, bool isBonus = false);

    // --- Wins
    Value specials;                ///< the slot's own record of this result's special symbols
    void cleanStatusWithSpin();    ///< forgets these
    bool takeWins(Value& result);  ///< ways or lines, by what the record has; false: it has none
    enum class WinKind { None, Way, Line };
    /// Prepares the wins of a saved result without drawing them.
    WinKind resetWinListFromRespin(Value& result, const std::vector<Symbols>& board);
    double drawAnimate(const Value& result);  ///< the win cycle; the seconds before the meter may roll
    void clearAnimate();

    // --- The base board, while free games are played on the reels
    void keepBaseBoard();  ///< as the slot has it now; more free games leave the first one
    void keepBaseBoard(std::vector<Symbols> board) { _freeItem = std::move(board); }
    const std::vector<Symbols>& baseBoard() const { return _freeItem; }  ///< empty while none is kept
    void forgetBaseBoard();
    void refreshWithTheItemList(const std::vector<Symbols>& board);  ///< shows it again, with its win
    void resetBoardCellsSprite(const std::vector<Symbols>& board);   ///< the board alone

    // --- The board behind a bonus game
    Value bonusRet;  ///< its result; the slot sets it
    void resetBoardCellsSpriteOverBonus(const std::vector<Symbols>& board);

    // --- Its room
    void adjustHeaderV2();  ///< fits an upright board between header and footer
    void adjustActivity() { adjustHeaderV2(); }
    float getAdaptHeaderV2Scale() const { return _adaptScaleV2.value_or(1); }
    void setAdaptHeaderV2Scale(float scale) { _adaptScaleV2 = scale; }
    void resetReelScale();

private:
    void drawBoard(const std::vector<Symbols>& board, const Value& result);
    void drawSavedWins(Value& result, const std::vector<Symbols>& board, const Value& special);

    Handle<Theme> _theme;
    const Handle<ThemeFooter>& _footer;
    ReelStrips _strips;
    Value _winWays;
    std::vector<WinLine> _winLines;
    std::vector<Symbols> _freeItem;  ///< the base board, and what belongs to it
    Value _freeRet, _freeSpecial;
    std::optional<float> _adaptScaleV2;
};

}
