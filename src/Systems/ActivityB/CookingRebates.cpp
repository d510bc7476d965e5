/*
 * Keeps the record of the cooking rebates and brings collect replies into it. takeFrom replaces
 * the record whole, while onCollectCookingRebates merges a reply field by field and then passes
 * the changes on to the cooking game, or to its backup messages when that game isn't found.
 */
#include "src/Systems/ActivityB/CookingRebates.h"

#include "src/Model/ReplyFields.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeGames.h"

namespace ravo {

void CookingRebates::takeFrom(const Value& reply) {
    if (const Value& record = reply["cooking_rebates"]) _record = record;
}

void CookingRebates::sendCollectCookingRebates(int index) {
    sendRequest("collect_cooking_rebates", Value::map({{"index", index}}), {.resend = true, .modalForTap = true});
}

void CookingRebates::onCollectCookingRebates(const Value& reply) {
    if (!reply) return;
    // Only fields that the record already holds are replaced, so the reply's other fields stay out
    // of it and the loop adds no key.
    for (const auto& [key, held] : _record.fields())
        if (reply.has(key)) _record.set(key, reply[key]);

    ChallengeGames& games = challengeHub().games();
    BActivityCtl* cooking = games.find(ACTIVITY_B::COOKING);
    if (!cooking) {
        for (const char* field : {"token", "wild_token", "storage"})
            if (reply.has(field)) games.patchBackupMessages(ACTIVITY_B::COOKING, field, reply[field]);
        return;
    }
    if (reply.has("wild_token")) {
        const int baskets = smallNumber(reply["wild_token"]);
        cooking->setWildBasketCount(baskets);
        challengeHub().setBoosterDataByTag(ACTIVITY_B::COOKING, "wild_token", baskets);
    }
    cooking->updateCookingRebates(Value::map({{"cooking", reply}}));
    cooking->updateEvent("collect_cooking_rebates");
}

}
