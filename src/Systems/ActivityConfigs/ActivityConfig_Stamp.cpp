/*
 * Sets the rules for the beginner stamp card and three word pack cards, reading the album and the
 * store through functions that run when a card asks.
 */
#include "src/Absent/AmazingStampController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

ActivityRules stampBeginnerRules() {
    using Album = AmazingStampController;
    // The card is on while the novice flag is true, the reverse of the other stamp cards that test
    // this flag. It stays out of the lobby when the album has no novice time left to give.
    return {.enable_func = [] { return Album::getInstance().getNoviceEndStatus(); },
            .end_time = [] { return Value(Album::getInstance().getNoviceEndTime()).asInt(); },
            .no_show_lobby = [] { return !Album::getInstance().getNoviceLobbyCLeftTime().has_value(); }};
}

// An entry that is present but empty counts as no pack, and the button then reads get_mine.
bool hasDealWordsPack() { return !StoreControl::getInstance().getStorePromotionInfo()["atw_season_end_prize"].empty(); }

}

ActivityRuleTable rulesOfStamp() {
    using namespace cards;
    return {
        {"stamp_beginner_display", stampBeginnerRules()},
        {"stamp_mb_words_bag", {.touchFunc = popupOf("stamp_mb_words_bag", "lobby_h")}},
        {"limited_words_pack",
         {.enable_func = hasNoOfferPromotion,
          .getStrFunc = choose(hasDealWordsPack, "COMMON_BUTTON.get_words_pack", "COMMON_BUTTON.get_mine"),
          .touchFunc = popupOf("limited_words_pack", "lobby_h")}},
        {"spinup_words_pack", {.touchFunc = popupOf("spinup_words_pack", "lobby_h")}},
    };
}

}
