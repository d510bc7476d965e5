// The diamond lounge's publicity: one free prize a run.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// One track with a single free step is rebuilt from the play's state for the status block, for
// what is owed and for collecting, so all three agree on whether the prize is still due.
Track loungeGift(ActivityPlay& play) {
    return Track(play.state, {{.target = 0, .free = coinPrize(plainCoins(play.request, 0.99))}});
}

Value loungeUpgradeStatus(ActivityPlay& play) {
    const Track gift = loungeGift(play);
    // Nothing due reads as collected, since there is only this step.
    return Value::map({{"collected", gift.due().empty() ? 1 : 0}, {"prize", gift.steps()[0].free}});
}

}

void loadLoungePublicity(Commands& commands) {
    ActivityFeature lounge(commands, {"lounge_publicity"});
    lounge.addBlock("lounge_upgrade_status", {"login"}, loungeUpgradeStatus);
    lounge.owes(loungeGift);
    lounge.add("collect_lounge_upgrade_free_prize",
               [](ActivityPlay& play) { return loungeGift(play).collect(play.request, 0); });
}

}
