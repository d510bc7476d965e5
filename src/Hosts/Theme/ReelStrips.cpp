/*
 * Supplies the symbols that roll over the reels, and the result on which they stop. While rolling,
 * getNextSprite() takes a symbol from the board shown on entry, from the strip in use, or from the
 * slot's own frames, in that order. For the stop, setResult() lays out each column once, and
 * takeResult() then empties it from the bottom up. Columns and strip positions count from 1, and a
 * column outside of the board gives an empty or default answer.
 */
#include "src/Hosts/Theme/ReelStrips.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kStandIn = 1;                        // the symbol where none was sent
constexpr size_t kRunOut = 9, kHighestBoard = 20;  // more would only keep the reels rolling

// Turns a column that counts from 1 into a pointer, or nullptr outside of the vector.
template <class T>
T* ofColumn(std::vector<T>& columns, int column) {
    return column >= 1 && column <= std::ssize(columns) ? &columns[column - 1] : nullptr;
}

}

void ReelStrips::setThemeReels(const Value& theme_reels) {
    _strips = {readBoard(theme_reels["main_reel"]), readBoard(theme_reels["free_reel"]),
               readBoard(theme_reels["bonus_reel"])};
}

// The slot's own reels go before the strips that were sent. Without sent strips nothing is set
// here.
void ReelStrips::use(Kind kind) {
    if (!_strips) return;
    _current = kind == Kind::Main   ? _theme->getMainReel()
               : kind == Kind::Free ? _theme->getFreeReel()
                                    : _theme->getBonusReel();
    if (_current.empty()) _current = (*_strips)[static_cast<size_t>(kind)];
    _index.assign(_current.size(), 1);
    for (int column = 1; column <= std::ssize(_current); ++column)
        if (const Symbols& strip = getCurrentReel(column); !strip.empty())
            setCurrentReelIndex(column, _theme->getReelRandomIndex(column, strip, false));
}

const Symbols& ReelStrips::getCurrentReel(int column) const {
    static const Symbols none;
    return column >= 1 && column <= std::ssize(_current) ? _current[column - 1] : none;
}

void ReelStrips::resetTheCurReelIndex(int column) {
    // Without strips the rest of the supply is forgotten, so the next symbol starts from fresh
    // frames.
    if (!_strips)
        _random.erase(column);
    else if (const Symbols& strip = getCurrentReel(column); !strip.empty())
        setCurrentReelIndex(column, _theme->getReelRandomIndex(column, strip, true));
}

int ReelStrips::addCurrentReelIndex(int column) {
    const int* index = ofColumn(_index, column);
    if (!index) return 1;
    setCurrentReelIndex(column, *index + 1);
    return *index;
}

// Wraps in both directions: on a strip of 5, target 6 becomes 1 and target 0 becomes 5. An empty
// strip is left alone, which also avoids dividing by 0.
void ReelStrips::setCurrentReelIndex(int column, int target) {
    const int length = static_cast<int>(getCurrentReel(column).size());
    if (length > 0) _index[column - 1] = ((target - 1) % length + length) % length + 1;
}

void ReelStrips::setEnterBoard(const std::vector<Symbols>& board) {
    _enterBoard.clear();
    for (int column = 1; column <= std::ssize(board); ++column)
        for (int row = 1; row <= std::ssize(board[column - 1]); ++row)
            _enterBoard[{column, row}] = board[column - 1][row - 1];
}

void ReelStrips::cleanTheReelKeyCache() {
    _random.clear();
    _enterBoard.clear();
}

// Each column becomes one symbol above, the board, then the symbols below. With 3 rows and 9 below
// that is 13; turbo halves the 9 to 4, which makes 8. A reply without a board keeps the former
// result.
void ReelStrips::setResult(const Value& result, bool turbo) {
    if (!result.has("item_list")) return;
    resultCoinsCache.clear();
    _result = readBoard(result["item_list"]);
    std::vector<Symbols> down = readBoard(result["item_list_down"]);
    for (size_t column = 0; column < _result.size(); ++column) {
        Symbols& strip = _result[column];
        strip.resize(std::min(strip.size(), kHighestBoard));
        strip.insert(strip.begin(), static_cast<int>(result["item_list_up"][column][0].asInt(kStandIn)));
        const Symbols below = column < down.size() ? std::move(down[column]) : Symbols(kRunOut, kStandIn);
        const auto runOut = std::min(below.size(), kRunOut) / (turbo ? 2 : 1);
        strip.insert(strip.end(), below.begin(), below.begin() + static_cast<ptrdiff_t>(runOut));
    }
}

// Takes from the back, so the symbols below the board come first and the one above it last. No
// value means that the column is used up.
std::optional<int> ReelStrips::takeResult(int column) {
    Symbols* left = ofColumn(_result, column);
    if (!left || left->empty()) return {};
    const int symbol = left->back();
    left->pop_back();
    return symbol;
}

Value ReelStrips::takeResultCoins(int column) {
    std::vector<Value>* left = ofColumn(resultCoinsCache, column);
    if (!left || left->empty()) return {};
    Value key = std::move(left->back());
    left->pop_back();
    return key;
}

int ReelStrips::getNextSprite(int column, std::optional<int> row) {
    // Each cell of the entry board is taken out as it is read, so it shows once and the strip
    // follows.
    if (row)
        if (const auto first = _enterBoard.extract({column, *row})) return first.mapped();
    // The index moves on before the strip is read, so the first symbol is the one after the start
    // position.
    if (const Symbols& strip = getCurrentReel(column); !strip.empty()) return strip[addCurrentReelIndex(column) - 1];
    Symbols& supply = _random[column];
    if (supply.empty()) {
        supply = _theme->getFrames(column);
        if (supply.empty()) return kStandIn;
        // The supply is used from the back, so reversing it gives the frames in their own order.
        std::ranges::reverse(supply);
    }
    const int symbol = supply.back();
    supply.pop_back();
    return symbol;
}

}
