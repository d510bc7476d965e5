/*
 * Stores unfinished games under keys made of their kind, slot and user.
 */
#include "src/Hosts/Theme/SlotRecords.h"

#include "src/Model/User.h"

#include <fmt/core.h>

namespace ravo {

namespace {

// Slot 7 and user 42 give "bonus_game_data742"; a user id of 0 adds nothing, leaving
// "bonus_game_data7".
std::string gameKey(std::string_view kind, int themeId) {
    const int64_t user = User::getInstance().user_id;
    return fmt::format("{}{}{}", kind, themeId, user ? std::to_string(user) : "");
}

}

void SlotRecords::saveBonus(int themeId, const Value& game) { store.set(gameKey("bonus_game_data", themeId), game); }
Value SlotRecords::getBonus(int themeId) const { return store.get(gameKey("bonus_game_data", themeId)); }
void SlotRecords::savePick(int themeId, const Value& game) { store.set(gameKey("pick_game_data", themeId), game); }
Value SlotRecords::getPick(int themeId) const { return store.get(gameKey("pick_game_data", themeId)); }

}
