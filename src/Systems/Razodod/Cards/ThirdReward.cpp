/*
 * Decides which single extra reward a mission carries, draws it, and credits what the server has
 * granted. The choice is made once, in the constructor; credit is static and goes by the grant
 * held in the controller, not by that choice.
 */
#include "src/Systems/Razodod/Cards/ThirdReward.h"

#include "engine/base/SharedCallback.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

namespace ravo {

// The constructor and sendMissionCollect share this test, so the prize shown and the request sent
// agree.
bool have31006Rewards(int index) { return index == kBCPremiumIndex && razodod().get31006Data(); }

void sendMissionCollect(int index) {
    if (have31006Rewards(index))
        razodod().send31006Collect();
    else
        razodod().sendCollectMission(index);
}

BCThirdReward::BCThirdReward(const BCMissionState& mission, int index) {
    if (have31006Rewards(index)) {
        _kind = Kind::Premium;
        _prize = razodod().get31006Data()->prize;
    } else if (razodod().haveClubBooster(mission.origin_exp, index)) {
        _kind = Kind::ClubBooster;
        _prize = razodod().getInfoClubBoosterByFire(mission.origin_exp, index);
    } else if (christmasRaffle().isAvailable()) {
        _prize = christmasRaffle().getRazododUzederezuTokenByIndex(index);
        // Available tokens can still be empty for this index; the kind then stays None and no
        // plate is shown.
        if (_prize) _kind = Kind::RaffleTokens;
    }
}

void BCThirdReward::show(Node& holder, float premiumScale) const {
    holder.removeAllChildren();
    if (_kind == Kind::None) return;
    const struct {
        const char* first;
        float scale;
    } kLooks[] = {{"coin", premiumScale}, {"cash_club_point_booster", 0.75f}, {"christmas_token", 0.7f}};
    // None has no row, so a kind's row is its value less one: ClubBooster is 2 and takes row 1.
    // The rows must keep the order of the enum.
    const auto& look = kLooks[static_cast<int>(_kind) - 1];
    updateCommonReward(&holder, _prize, {.order = {look.first}, .scale = look.scale});
    // The plate has room for one item.
    for (const Own<Node>& item : holder.children()) {
        item->setPosition({});
        item->setScale(look.scale);
        item->setVisible(item == holder.children().front());
    }
}

void BCThirdReward::credit(const Node& from, Node& layer, Once<> done) {
    const auto third = razodod().takeThirdReward();
    const float flight = third.money.flyFrom(&from, &layer);
    if (!third.others.empty()) return collectCommonReward(third.others, {.update_chips = true}, std::move(done));
    // No coins in the air and no other prize: `done` must still come, or the caller would wait for
    // ever.
    if (flight <= 0) return done();
    layer.run(action::sequence(action::wait(flight), action::call(SharedCallback(std::move(done)))));
}

}
