/*
 * Builds the card rules of the gof promotions, all of which draw through customized_func. A
 * challenge card joins a skeleton with showGofPrizes, which reads the prize when it is run and not
 * when the table is built. The pack and the boosters consist of a skeleton, and a booster's
 * animation depends on whether its final day has come.
 */
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

/// Those of the open game's dash, one under another; on a poster side by side, below the motif.
void showGofPrizes(Node& corner) {
    LobbyCard* card = LobbyCard::of(corner);
    if (!card) return;
    const Value prize = challengeHub().dash().getChallengePrize();
    if (card->isPoster()) {
        int place = 0;
        // Places count from 1 in the order of the list, so two items go to reward1 and reward2.
        for (const RewardItem& item : rewardItems(prize, {"coin"})) {
            // A kind with an empty field is looked up in the prize under its name.
            const std::string& field = item.kind->field.empty() ? item.kind->name : item.kind->field;
            // A map with a single entry makes the slot show this item and not the whole prize.
            const Value one = Value::map({{field, prize[field]}});
            cards::addPrizeToSlot(*card, "reward" + std::to_string(++place), one, 1, false);
        }
        return;
    }
    Node& holder = *libUI::createNode(corner, {.position = {120, 155}, .z = 1, .scale = 0.85f});
    // Three or more entries shrink the row once more: 0.88 within the holder's 0.85 gives about
    // 0.75.
    Node* prizes = libUI::createNode(holder, {.scale = prize.size() >= 3 ? 0.88f : 1});
    updateCommonReward(prizes, prize, {.order = {"coin"}, .can_show_info = false});
    stackCommonReward(prizes, 55);
}

ActivityRules gofChallengeRules(const std::string& art) {
    using namespace cards;
    return {.customized_func =
                together({skeletonAt("activities/gof_challenge/spines_v/" + art + "/spine", {.z = 2}), showGofPrizes})};
}

ActivityRules gofBoosterRules(const std::string& name, const std::string& art) {
    using namespace cards;
    const Text animation = choose(isFinalDay(name), "animation2", "animation");
    return {.customized_func = skeletonAt("activities/gof_booster/spines_v/" + art + "/spine", {.z = 2}, animation)};
}

}

ActivityRuleTable rulesOfGof() {
    return {
        {"gof_challenge1", gofChallengeRules("bg_1")},
        {"gof_challenge2", gofChallengeRules("bg_2")},
        {"gof_challenge3", gofChallengeRules("bg_3")},
        {"gof_pack", {.customized_func = cards::skeletonAt("activities/gof_pack/spines_v/snow/spine", {.z = 2})}},
        {"gof_booster_enhance", gofBoosterRules("gof_booster_enhance", "bg2")},
        {"gof_booster_sale", gofBoosterRules("gof_booster_sale", "bg3")},
    };
}

}
