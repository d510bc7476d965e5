/*
 * Turns a spin's outcome into the nested maps and lists that the client reads. spinRecord writes
 * the board in each case, but wins, free games, pearls, respins, wheel and bonus only if the
 * outcome has them, so a missing key means that the spin did not bring it. The boards of respins
 * go through the same helper as the first board and have the same keys.
 */
#include "server/slots/SpinRecord.h"

#include <set>
#include <utility>

namespace ravo::server {

namespace {

constexpr int kRunOut = 9;  // symbols below the window that a stopping reel rolls by

// A Cell counts from 0: column 0, row 2 becomes [1, 3].
Value place(const Cell& cell) { return Value::list({cell.column + 1, cell.row + 1}); }

/// The board, and what stands above and below it.
void addBoard(Value& record, const Machine& machine, const Board& board) {
    Value up = Value::list(), down = Value::list();
    for (size_t column = 0; column < board.strips->size(); ++column) {
        const Strip& strip = (*board.strips)[column];
        const size_t stop = board.stops[column];
        // The size is added before 1 is taken off, because stop is unsigned and would wrap at 0:
        // with 30 symbols, (0 + 30 - 1) % 30 is 29, the strip's last symbol.
        up.push(Value::list({strip[(stop + strip.size() - 1) % strip.size()]}));
        Value below = Value::list();
        // The window takes up stop to stop + rows - 1. With 3 rows, 30 symbols and stop 25, the
        // nine below it are 28, 29 and then 0 to 6.
        for (int i = 0; i < kRunOut; ++i) below.push(strip[(stop + machine.rows + i) % strip.size()]);
        down.push(below);
    }
    record.set("item_list", itemList(machine, board)).set("item_list_up", up).set("item_list_down", down);
}

void addWins(Value& record, const Machine& machine, const Outcome& outcome) {
    // A cell that several wins share goes into win_pos_list once, while each win still names it in
    // its own win_pos.
    std::set<std::pair<int, int>> seen;
    Value wins = Value::list(), all = Value::list();
    for (const Win& win : outcome.wins) {
        Value places = Value::list();
        for (const Cell& cell : machine.cellsOf(win, outcome.board)) {
            places.push(place(cell));
            if (seen.emplace(cell.column, cell.row).second) all.push(place(cell));
        }
        Value entry = Value::map({{"symbol", win.symbol}, {"count", win.count}, {"win_pos", places}});
        if (win.line) entry.set("line", win.line).set("reverse", 0);
        wins.push(entry);
    }
    record.set(machine.lines.empty() ? "win_ways" : "win_lines", wins).set("win_pos_list", all);
}

Value pearlList(const std::vector<Pearl>& pearls) {
    Value list = Value::list();
    // Coins follow the place in one flat list: 500 coins at column 1, row 0 give [2, 1, 500].
    for (const Pearl& pearl : pearls) list.push(place(pearl.cell).push(pearl.coins));
    return list;
}

Value coinList(const std::vector<int64_t>& coins) {
    Value list = Value::list();
    for (const int64_t each : coins) list.push(each);
    return list;
}

}

Value itemList(const Machine& machine, const Board& board) {
    Value columns = Value::list();
    for (size_t column = 0; column < machine.reels.size(); ++column) {
        Value symbols = Value::list();
        // Row 0 is the top one, so item_list_up joins on before it and item_list_down after the
        // last.
        for (int row = 0; row < machine.rows; ++row) symbols.push(board.columns[column][row]);
        columns.push(symbols);
    }
    return columns;
}

Value reelStrips(const std::vector<Strip>& strips) {
    Value reels = Value::list();
    for (const Strip& strip : strips) {
        Value symbols = Value::list();
        for (const Symbol symbol : strip) symbols.push(symbol);
        reels.push(symbols);
    }
    return reels;
}

Value spinRecord(const Machine& machine, const Outcome& outcome) {
    Value record = Value::map();
    addBoard(record, machine, outcome.board);
    if (!outcome.wins.empty()) addWins(record, machine, outcome);
    if (outcome.freeGames) record.set("free_spins", outcome.freeGames);
    if (!outcome.pearls.empty()) record.set("theme_info", Value::map({{"pearls", pearlList(outcome.pearls)}}));
    if (!outcome.respins.empty()) {
        Value boards = Value::list();
        for (const Respin& respin : outcome.respins) {
            Value board = Value::map({{"pearls", pearlList(respin.pearls)}});
            addBoard(board, machine, respin.board);
            boards.push(board);
        }
        record.set("theme_respin", Value::map({{"boards", boards}, {"win", outcome.pearlWin()}}));
    }
    if (!outcome.slices.empty())
        record.set(
            "spin_wheel",
            Value::map({{"slices", coinList(outcome.slices)}, {"stop", outcome.slice}, {"win", outcome.wheelWin()}}));
    if (!outcome.picks.empty())
        record.set("bonus_game", Value::map({{"picks", coinList(outcome.picks)}, {"win", outcome.bonusWin()}}));
    return record;
}

}
