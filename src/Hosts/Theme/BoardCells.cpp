/*
 * Puts symbols into the reel cells, both for running reels and for a board restored from saved
 * data. updateCellSprite is the one way into a cell; drawBoard calls it with known symbols, and
 * other callers let it draw from _strips. Restoring goes in order: the cells first, then the wins,
 * which takeWins reads from the saved result into winWays or winLines for the slot to animate.
 */
#include "src/Hosts/Theme/ThemeControl.h"

#include <algorithm>
#include <set>

namespace ravo {

// The symbol comes from the first source that has one: the caller, then the column's next result
// if one is wanted, then the running strip. A symbol from the caller returns at once, so it uses
// up neither a result nor its coins.
void ThemeControl::updateCellSprite(ReelCell& cell, int column, bool isGetResult, std::optional<int> symbol,
                                    bool isReset) {
    if (symbol) return _theme->updateCellSprite(cell, *symbol, column, isGetResult, isReset);
    if (isGetResult) symbol = _strips.takeResult(column);
    if (!symbol) {
        const int next = _strips.getNextSprite(column);
        // The slot may replace what the strip gives; without a replacement the strip's own value
        // is drawn.
        symbol = _theme->getUpdateKeyWithIndex(column, next).value_or(next);
    }
    _theme->updateCellSprite(cell, *symbol, column, isGetResult, isReset);
    // Coins are taken together with a result, cell by cell, which keeps the two in step within a
    // column.
    if (isGetResult && _theme->isThemeStoreOpen && !_strips.resultCoinsCache.empty())
        _theme->updateCellOtherAssets(cell, _strips.takeResultCoins(column), column);
}

void ThemeControl::resetAllCellSpite() {
    for (int column = 1; column <= _theme->spinLayer->columns(); ++column)
        for (ReelCell* cell : _theme->spinLayer->cells(column)) updateCellSprite(*cell, column, false);
}

void ThemeControl::resetCurrentReels(bool isFree, bool isBonus) {
    using enum ReelStrips::Kind;
    // Bonus goes before free, and free spins still left select the free strips even when isFree is
    // false.
    _strips.use(isBonus ? Bonus : isFree || freespin.value_or(0) > 0 ? Free : Main);
}

// --- Back to a board that was saved ----------------------------------------------------------------------------------

void ThemeControl::refreshWithTheItemList(const std::vector<Symbols>& board) {
    specialSpeed = haveSpeedSmybol = false;
    // Old animations and status go before the saved board is drawn, so that the wins drawn below
    // are not cleared with them.
    clearAnimate();
    _theme->cleanStatus(true);
    _theme->refreshSpecialItemList(board);
    resetBoardCellsSprite(board);
    drawSavedWins(freeRet, board, freeSpeical);
    if (freeSpeical) _theme->playBackBaseGameSpecialAnimation(freeSpeical);
    _strips.cleanTheReelKeyCache();
    _footer->setSpinButtonState(false);
}

void ThemeControl::resetBoardCellsSprite(const std::vector<Symbols>& board) { drawBoard(board, freeRet); }

void ThemeControl::resetBoardCellsSpriteOverBonus(const std::vector<Symbols>& board) {
    drawBoard(board, bonusRet);
    drawSavedWins(bonusRet, board, {});
    _theme->playBonusItemAnimate(board);
    _strips.cleanTheReelKeyCache();
}

void ThemeControl::drawBoard(const std::vector<Symbols>& board, const Value& result) {
    ReelBoard* reels = _theme->spinLayer.get();
    // Without a reel layer nothing is drawn, and a saved board of another width is drawn only as
    // far as both reach.
    const int columns = reels ? std::min(reels->columns(), static_cast<int>(board.size())) : 0;
    for (int column = 1; column <= columns; ++column) {
        const auto draw = [&](int row, int symbol, bool isResult) {
            if (ReelCell* cell = reels->getRetCell(column, row))
                updateCellSprite(*cell, column, isResult, symbol, true);
        };
        const Symbols& symbols = board[column - 1];
        // Rows count from 1, with the neighbours just outside: three symbols fill rows 1 to 3, the
        // one above goes to row 0 and the one below to row 4. Only the inner rows are drawn as
        // results.
        for (size_t row = 0; row < symbols.size(); ++row) draw(static_cast<int>(row) + 1, symbols[row], true);
        const Value& above = result["item_list_up"][column - 1][0];
        const Value& below = result["item_list_down"][column - 1][0];
        if (above) draw(0, static_cast<int>(above.asInt()), false);
        if (below) draw(static_cast<int>(symbols.size()) + 1, static_cast<int>(below.asInt()), false);
        _theme->refreshColCellsZOrder(column);
    }
}

ThemeControl::WinKind ThemeControl::resetWinListFromRespin(Value& result, const std::vector<Symbols>& board) {
    // Without winning places the result is not read for ways or lines, and drawSavedWins then
    // draws nothing.
    if (result["win_pos_list"].empty()) return WinKind::None;
    _theme->getDrawThemeAnimateSpecialData(result, board);
    if (!takeWins(result)) return WinKind::None;
    return winWays ? WinKind::Way : WinKind::Line;
}

void ThemeControl::drawSavedWins(Value& result, const std::vector<Symbols>& board, const Value& special) {
    const WinKind kind = resetWinListFromRespin(result, board);
    if (kind == WinKind::Way) _theme->drawWaysThemeAnimate(winWays, result, special);
    if (kind == WinKind::Line) _theme->drawLinesThemeAnimate(winLines, result, special);
}

// Ways go before lines: if the result has win_ways, win_lines is not read and winLines stays
// empty. The return value tells whether there is anything to animate.
bool ThemeControl::takeWins(Value& result) {
    winWays = result["win_ways"].empty() ? Value() : result["win_ways"];
    winLines.clear();
    if (winWays) {
        // Ways can share places, and the set keeps each one once, ordered by column and then row:
        // [1,2],[2,3] and [1,2],[2,1] give [1,2],[2,1],[2,3]. This list replaces win_pos_list in
        // the result itself.
        std::set<std::pair<int64_t, int64_t>> places;
        for (const Value& way : winWays.items())
            for (const Value& place : way["win_pos"].items()) places.emplace(place[0].asInt(), place[1].asInt());
        Value list = Value::list();
        for (const auto& [column, row] : places) list.push(Value::list({column, row}));
        result.set("win_pos_list", std::move(list));
        return true;
    }
    for (const Value& line : result["win_lines"].items())
        winLines.push_back({.line = static_cast<int>(line["line"].asInt()),
                            .count = static_cast<int>(line["count"].asInt()),
                            .symbol = static_cast<int>(line["symbol"].asInt()),
                            .reverse = line["reverse"],
                            .col_ck = static_cast<int>(line["col_ck"].asInt()),
                            .play_idx = line["play_idx"]});
    return !winLines.empty();
}

Value ThemeControl::getWinPosList() const {
    const Value& places = rets["win_pos_list"];
    // Callers get an empty list instead of a null value when there are no places.
    return places ? places : Value::list();
}

void ThemeControl::clearAnimate() { _theme->clearAnimate(); }

// --- Compensation for a higher bet -----------------------------------------------------------------------------------

void ThemeControl::compensateReward(Value& result, Once<> next) {
    // The field is removed before the dialog receives the result, so this result no longer carries
    // it afterwards.
    result.erase("bet_compensate");
    _theme->playBetCompensateDialog(result, std::move(next));
}

bool ThemeControl::isLevelUpCompensateReward(const Value& result) {
    return result["bet_reward"]["total_win"].asNumber() > 0;
}

}
