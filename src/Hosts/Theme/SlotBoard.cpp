/*
 * Fills the cells of a slot's reels, turns a result's win record into ways or lines for the theme
 * to draw, and puts a saved board back. Symbols come from the caller or from the strips, and the
 * theme does the drawing. takeWins fills the shared win lists that drawAnimate later reads, so it
 * has to run first for each result. The board is also scaled here to fit between header and
 * footer.
 */
#include "src/Hosts/Theme/SlotBoard.h"

#include "src/Common/Native.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Include/Screen.h"
#include "src/Model/Themes.h"

#include <algorithm>
#include <set>

namespace ravo {

void SlotBoard::updateCellSprite(ReelCell& cell, int column, bool isGetResult, std::optional<int> symbol,
                                 bool isReset) {
    // A symbol that the caller names goes straight to the theme: neither the run-out nor the
    // cached coins are used up by it, so saved boards can be drawn without moving the strips on.
    if (symbol) return _theme->updateCellSprite(cell, *symbol, column, isGetResult, isReset);
    if (isGetResult) symbol = _strips.takeResult(column);
    // Reached for a plain spinning cell, and also when the run-out of this column is empty. The
    // theme may put another symbol in place of the one from the strip; if it has none, the strip's
    // symbol stands.
    if (!symbol) {
        const int next = _strips.getNextSprite(column);
        symbol = _theme->getUpdateKeyWithIndex(column, next).value_or(next);
    }
    _theme->updateCellSprite(cell, *symbol, column, isGetResult, isReset);
    // Coins are taken one per result cell, after its symbol, so that both run-outs stay in step.
    if (isGetResult && _theme->isThemeStoreOpen && !_strips.resultCoinsCache.empty())
        _theme->updateCellOtherAssets(cell, _strips.takeResultCoins(column), column);
}

void SlotBoard::resetAllCellSpite() {
    for (int column = 1; column <= _theme->spinLayer->columns(); ++column)
        for (ReelCell* cell : _theme->spinLayer->cells(column)) updateCellSprite(*cell, column, false);
}

void SlotBoard::resetCurrentReels(bool isFree, bool isBonus) {
    using enum ReelStrips::Kind;
    // Bonus goes before free: with both flags set, the bonus strip is used.
    _strips.use(isBonus ? Bonus : isFree ? Free : Main);
}

void SlotBoard::cleanStatusWithSpin() { specials = {}; }

// --- Back to a board that was saved ----------------------------------------------------------------------------------

void SlotBoard::keepBaseBoard() {
    // A kept board marks itself by not being empty. Free games won during free games therefore do
    // not overwrite the base board with a free one.
    if (!_freeItem.empty()) return;
    _freeItem = _theme->getItemListForFreeSpin();
    _freeRet = _theme->getFreeRetForFreeSpin();
    _freeSpecial = specials;
}

void SlotBoard::forgetBaseBoard() {
    // Emptying the board is what lets keepBaseBoard take a new one; its result and specials go
    // with it, as they describe that board only.
    _freeItem.clear();
    _freeRet = _freeSpecial = {};
}

void SlotBoard::refreshWithTheItemList(const std::vector<Symbols>& board) {
    // The old animation and status go before the cells are redrawn, and the wins are drawn after,
    // on top of the restored symbols. The kept result supplies the neighbours above and below the
    // window as well as the wins.
    clearAnimate();
    _theme->cleanStatus(true);
    _theme->refreshSpecialItemList(board);
    resetBoardCellsSprite(board);
    drawSavedWins(_freeRet, board, _freeSpecial);
    if (_freeSpecial) _theme->playBackBaseGameSpecialAnimation(_freeSpecial);
    _strips.cleanTheReelKeyCache();
    _footer->setSpinButtonState(false);
}

void SlotBoard::resetBoardCellsSprite(const std::vector<Symbols>& board) { drawBoard(board, _freeRet); }

void SlotBoard::resetBoardCellsSpriteOverBonus(const std::vector<Symbols>& board) {
    // The same redraw as for the base board, but from bonusRet and without a record of specials;
    // the theme then animates the bonus symbols itself.
    drawBoard(board, bonusRet);
    drawSavedWins(bonusRet, board, {});
    _theme->playBonusItemAnimate(board);
    _strips.cleanTheReelKeyCache();
}

void SlotBoard::drawBoard(const std::vector<Symbols>& board, const Value& result) {
    ReelBoard* reels = _theme->spinLayer.get();
    // Without reels the count is 0 and nothing is drawn; otherwise the shorter of reels and board
    // decides, so neither is read past its end.
    const int columns = reels ? std::min(reels->columns(), static_cast<int>(board.size())) : 0;
    for (int column = 1; column <= columns; ++column) {
        const auto draw = [&](int row, int symbol, bool isResult) {
            if (ReelCell* cell = reels->getRetCell(column, row))
                updateCellSprite(*cell, column, isResult, symbol, true);
        };
        // Columns and rows of the reels count from 1, the vectors from 0. With three symbols the
        // window takes rows 1 to 3, the neighbour above goes to row 0 and the one below to row 4.
        // The neighbours are not drawn as result symbols.
        const Symbols& symbols = board[column - 1];
        for (size_t row = 0; row < symbols.size(); ++row) draw(static_cast<int>(row) + 1, symbols[row], true);
        const Value& above = result["item_list_up"][column - 1][0];
        const Value& below = result["item_list_down"][column - 1][0];
        if (above) draw(0, static_cast<int>(above.asInt()), false);
        if (below) draw(static_cast<int>(symbols.size()) + 1, static_cast<int>(below.asInt()), false);
        _theme->refreshColCellsZOrder(column);
    }
}

SlotBoard::WinKind SlotBoard::resetWinListFromRespin(Value& result, const std::vector<Symbols>& board) {
    if (result["win_pos_list"].empty()) return WinKind::None;
    // The theme gets the result before takeWins reads it, so whatever it writes there still
    // counts. An empty win_pos_list ends the work earlier, even if the record names ways or lines.
    _theme->getDrawThemeAnimateSpecialData(result, board);
    if (!takeWins(result)) return WinKind::None;
    return _winWays ? WinKind::Way : WinKind::Line;
}

void SlotBoard::drawSavedWins(Value& result, const std::vector<Symbols>& board, const Value& special) {
    const WinKind kind = resetWinListFromRespin(result, board);
    if (kind == WinKind::Way) _theme->drawWaysThemeAnimate(_winWays, result, special);
    if (kind == WinKind::Line) _theme->drawLinesThemeAnimate(_winLines, result, special);
}

// Ways go before lines, and the lines of the result before are dropped in either case. For ways,
// win_pos_list is rebuilt in the result: the set drops places that several ways share and sorts by
// column, then row. Ways over (1,2),(2,1) and (1,2),(3,3) give (1,2),(2,1),(3,3). For lines the
// list stays as it came.
bool SlotBoard::takeWins(Value& result) {
    _winWays = result["win_ways"].empty() ? Value() : result["win_ways"];
    _winLines.clear();
    if (_winWays) {
        std::set<std::pair<int64_t, int64_t>> places;
        for (const Value& way : _winWays.items())
            for (const Value& place : way["win_pos"].items()) places.emplace(place[0].asInt(), place[1].asInt());
        Value list = Value::list();
        for (const auto& [column, row] : places) list.push(Value::list({column, row}));
        result.set("win_pos_list", std::move(list));
        return true;
    }
    for (const Value& line : result["win_lines"].items())
        _winLines.push_back({.line = static_cast<int>(line["line"].asInt()),
                             .count = static_cast<int>(line["count"].asInt()),
                             .symbol = static_cast<int>(line["symbol"].asInt()),
                             .reverse = line["reverse"]});
    return !_winLines.empty();
}

double SlotBoard::drawAnimate(const Value& result) {
    // Draws what the last takeWins left behind, not what this result's own ways or lines say; 0
    // means that nothing was drawn and the meter need not wait.
    if (result["win_pos_list"].empty()) return 0;
    if (_winWays) return _theme->drawWaysThemeAnimate(_winWays, result, specials);
    if (!_winLines.empty()) return _theme->drawLinesThemeAnimate(_winLines, result, specials);
    return 0;
}

void SlotBoard::clearAnimate() { _theme->clearAnimate(); }

// --- Its room between header and footer -----------------------------------------------------------------------------

static constexpr float kUprightHeight = 1280, kShrinkTowards = -465;

void SlotBoard::adjustHeaderV2() {
    const float quest = themeRow(_theme->themeid).questScale;
    if (Node* board = _theme->down_node.get()) {
        if (!_theme->isPortrait || !quest || quest == 1) return;
        // Where the chrome needs adapting, the theme's own scale is used as it is, and the
        // measuring below is skipped.
        if (needAdaptChrome()) {
            board->setScale(quest);
            _theme->setDownNodeScale(quest);
            return;
        }
        // The shrink is worked out once. The new position is derived from the current one, so a
        // second pass would move the board again; a scale set from outside blocks it too.
        if (_adaptScaleV2) return;
        const HeaderFooterControl& bars = HeaderFooterControl::getInstance();
        const float covered = bars.getThemeHeaderVHeight() + bars.getThemeFooterVHeight();
        const float room = FRAME_WIDTH() / SHRINKSCALE_H() - covered;  // upright, the frame's width is its height
        // The height the board needs at full size. With 200 covered and a quest scale of 0.9 it is
        // (1280 - 200) / 0.9 = 1200; a room of 900 then gives a scale of 0.75, and a room of 1200
        // or more leaves the board alone.
        const float wanted = (kUprightHeight - covered) / quest;
        if (room >= wanted) return;
        const float scale = room / wanted;
        board->setScale(scale);
        _theme->setDownNodeScale(scale);
        const Vec2 at = board->position();
        // Keeps the height -465 in place while the rest draws towards it: a board at y 35 with
        // scale 0.75 moves to 35 - 500 * 0.25 = -90.
        board->setPosition({at.x, at.y + (kShrinkTowards - at.y) * (1 - scale)});
        setAdaptHeaderV2Scale(scale);
        _theme->updateHeaderV2(scale);
    }
    // Only for slots without a down node, as the branch above returns or ends with its own scale.
    if (_theme->middle_node && SHRINKSCALE_H() == 1 && quest) _theme->middle_node->setScale(quest);
}

void SlotBoard::resetReelScale() {
    if (SHRINKSCALE_H() != 1) return;
    for (const NodeHandle& node : {_theme->down_node, _theme->middle_node})
        if (node) node->setScale(1);
}

}
