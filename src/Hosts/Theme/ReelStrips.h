#pragma once
// Which symbol a cell shows next: the board of the entry, the run-out of a result, the strips, or the slot's own
// supply.

#include "src/Hosts/Theme/Theme.h"

#include <array>
#include <map>
#include <vector>

namespace ravo {

class ReelStrips {
public:
    explicit ReelStrips(Theme& theme) : _theme(&theme) {}

    // --- The strips of the enter-theme reply: {main_reel, free_reel, bonus_reel}
    void setThemeReels(const Value& theme_reels);
    enum class Kind { Main, Free, Bonus };
    void use(Kind kind);  ///< each reel begins anywhere on its strip
    const Symbols& getCurrentReel(int column) const;
    void resetTheCurReelIndex(int column);
    int addCurrentReelIndex(int column);  ///< one step down; the positions count from 1 and go round
    void setCurrentReelIndex(int column, int target);

    // --- The entry's board
    void setEnterBoard(const std::vector<Symbols>& board);
    void cleanTheReelKeyCache();

    // --- A result's run-out: read from the end, the symbols below the window come first, the one above it last
    void setResult(const Value& result, bool turbo);  ///< item_list, item_list_up, item_list_down
    std::optional<int> takeResult(int column);
    int resultLeft(int column) const {
        return column >= 1 && column <= std::ssize(_result) ? static_cast<int>(_result[column - 1].size()) : 0;
    }
    std::vector<std::vector<Value>> resultCoinsCache;  ///< by column: what a slot with a store lays on its symbols
    Value takeResultCoins(int column);

    int getNextSprite(int column, std::optional<int> row = {});

private:
    Handle<Theme> _theme;
    std::optional<std::array<std::vector<Symbols>, 3>> _strips;  ///< of the server, by kind
    std::vector<Symbols> _current;
    std::vector<int> _index;
    std::vector<Symbols> _result;
    std::map<int, Symbols> _random;                  ///< by column, the next one last
    std::map<std::pair<int, int>, int> _enterBoard;  ///< by column and row
};

}
