/*
 * Looks up the bet stored under the level's name and shows a note with it, or a plain call to
 * raise the bet when that number is not above zero.
 */
#include "src/Hosts/Theme/View/JackpotBetDialog.h"

#include "src/Common/Fonts.h"
#include "src/UI/CommonPopController.h"

namespace ravo::JackpotBetDialog {

void show(const Value& data, const Value& target) {
    const double bet = target[data["level"].text()].asNumber();
    CommonPopController::getInstance().showNote(bet > 0 ? LanguageText{"SLOT.jackpot_from_bet", {COIN_PARSER(bet)}}
                                                        : LanguageText{"SLOT.jackpot_raise_bet"});
}

}
