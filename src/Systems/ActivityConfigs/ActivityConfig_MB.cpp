/*
 * Sets up two cards that lead to the money bank, one with a fixed percentage on its label and one
 * with a bonus label and a title picture in the player's language.
 */
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

constexpr double kAdvertisedBankPercent = 500;

void onMoneyBankCardTap() {
    // The tap is recorded before the bank opens.
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::piggy_activity_lobby}, {"msg", "touch 12_piggy_activity lobby btn"}}));
    // moneyBank returns a tap handler, and the second pair of parentheses runs it.
    cards::moneyBank("piggy", "piggy")();
}

std::string vaultTitleImage() {
    return ActivityUtils::getImage(true, "zorlex_vault_display", "sb_lobby_" + cards::byLanguage("e", "g", "j", "c"));
}

}

ActivityRuleTable rulesOfMB() {
    using namespace cards;
    return {
        {"piggy",
         {.showLabel = bonusLabel([] { return kAdvertisedBankPercent; }, Bonus::Mul), .touchFunc = onMoneyBankCardTap}},
        {"zorlex_vault_display",
         {.showSpriteFunc = sprite(vaultTitleImage),
          .showLabel = label(bankBonus("")),
          .touchFunc = moneyBank(20010, "lobby_h")}},
    };
}

}
