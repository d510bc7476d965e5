#pragma once
// A challenge game's mini game is played as a slot: the way in, and back to where the player was.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"

#include <optional>

namespace ravo {

class ChallengeMiniGame : public Tracked {
public:
    void enterMiniGame(std::optional<int> themeId = {}, Once<> callback = {});  ///< without an id: the open game's
    void exitMiniGame();
    std::optional<int> getThemeId() const { return _bonusThemeId; }  ///< the slot to return to
    void reset() { _bonusThemeId.reset(); }

private:
    std::optional<int> _bonusThemeId;
};

}
