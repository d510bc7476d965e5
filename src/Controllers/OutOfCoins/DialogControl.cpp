/*
 * Shows the popup for a player out of coins. If he can still afford the lowest bet, it names that
 * bet and the button sets it.
 */
#include "src/Controllers/OutOfCoins/DialogControl.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/CommonPopController.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Model/User.h"

namespace ravo {

void DialogControl::outofcoins(bool, const LowestFreeData& bet) {
    const std::optional<double> minBet = bet.minBet;
    const bool canPlayOn = minBet && User::getInstance().coins >= *minBet;
    // The slot may be gone when the button is tapped, hence a handle that is checked then.
    const auto playOn = [slot = Handle<ThemeControl>(themeCtl()), canPlayOn, minBet] {
        if (slot && canPlayOn) slot->setCurBet(*minBet);
    };
    CommonPopController::getInstance().showCommonSmallPop1(
        {.title = {"COMMON_POP.title_out_of_coins"},
         .content = canPlayOn ? LanguageText{"COMMON_POP.content_out_of_coins_bet", {COIN_PARSER(*minBet)}}
                              : LanguageText{"COMMON_POP.content_out_of_coins"},
         .btnFunc = playOn});
}

}
