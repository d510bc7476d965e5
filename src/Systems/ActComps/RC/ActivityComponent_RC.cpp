/*
 * Runs the spin multiplier's boost, with a popup and a node at the footer's bet tips, and the
 * popup for its closing prize. setData keeps a block for each in `_state`, from which the popups
 * are filled. The sidebar's provider adds or removes the footer node, and updateBet passes bets on
 * to it.
 */
#include "src/Systems/ActComps/RC/ActivityComponent_RC.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// One key serves both canPlay and the download package, so the two have to share this name.
constexpr const char* kMultiplierBoost = "spin_multiplier_boost";
constexpr int kBelowBubbles = -1;
// Stands in when the server's block has no `min_bet`.
constexpr int64_t kBoostLeastBet = 150'000'000;

}

ActivityComponent& components::RC() { return activity<ActivityComponent_RC>(); }

void ActivityComponent_RC::load() {
    route("collect_multiplier_close_prize", &ActivityComponent_RC::onCollectMultiplierClosePrize);
    addPlainPopup({.key = "spin_multiplier_boost_popup", .fill = [this](PlainPage& page) {
                       const double leastBet = getSpinMultiplierBoostData()["min_bet"].asNumber();
                       page.text = {"LINKED_ACTIVITY.boost_bet", {COIN_PARSER(leastBet)}};
                       // The bet is capped at the goal: with 200,000,000 bet and 150,000,000
                       // needed, the bar reads as exactly full.
                       page.progress = {std::min(activityCenter().curBet, leastBet), leastBet, "PLAIN_POPUP.bar_bet"};
                   }});
    addPlainPopup({.key = "spin_multiplier_change_popup", .fill = [this](PlainPage& page) {
                       // Without data, or once the prize is collected, the page gets neither prize
                       // nor button.
                       if (!_state.closePrize || _state.closePrize["collected"] == 1) return;
                       page.prize = _state.closePrize["prize"];
                       page.buttons = {plain::collect([this] { sendCollectMultiplierClosePrize(); }).closing()};
                   }});
    sidebar().addProvider([this] { addSMBoostNodeToThemeFooterOther(); });
}

void ActivityComponent_RC::addSMBoostNodeToThemeFooterOther() {
    if (!activities::canPlay(kMultiplierBoost)) return libUI::removeNode(SMBoostBetNode.get());
    Node* tips = themeCtl() ? themeCtl()->bars().betTips() : nullptr;
    // A node that is already there must not be added twice, and without a theme's bet tips there
    // is no parent yet; a later call tries again.
    if (SMBoostBetNode || !tips) return;
    // After the download the method starts over from the top, because the boost may have ended or
    // the theme changed in the meantime.
    if (const Package package{DOWNLOAD_TYPE::SYSTEM, kMultiplierBoost}; downloads().needDownload(package)) {
        downloads().downloadRes({.package = package,
                                 .onSuccess = [this] { addSMBoostNodeToThemeFooterOther(); },
                                 .cbKey = "ActivityCenterControl"});
        return;
    }
    // The tips node takes ownership. The bet is passed at once, since the constructor sets no
    // text.
    SMBoostBetNode = tips->addChild(std::make_unique<SpinMultiplierBoostBetNode>(), kBelowBubbles);
    SMBoostBetNode->updateBet(activityCenter().curBet);
}

void ActivityComponent_RC::updateBet(double bet, double /*base_bet*/) {
    // Bets can change while no node exists; a new one takes the current bet when it is added.
    if (SMBoostBetNode) SMBoostBetNode->updateBet(bet);
}

void ActivityComponent_RC::setData(const Value& data, std::string_view) {
    keepBlocks(data, {{"31102_SM_boost", _state.boost}, {"31104_spin_multiplier_close", _state.closePrize}});
}

// The default is written into the stored block, which is why this getter is not const. After
// reset() the next call puts it back.
const Value& ActivityComponent_RC::getSpinMultiplierBoostData() {
    if (!_state.boost.has("min_bet")) _state.boost.set("min_bet", kBoostLeastBet);
    return _state.boost;
}

void ActivityComponent_RC::onCollectMultiplierClosePrize(const Value& data) {
    if (!data) return;
    // The block is stored before the reward is paid and the event pushed, so a popup filled from
    // then on sees the server's latest `collected`.
    keepBlock(data["31104_spin_multiplier_close"], _state.closePrize);
    if (const Value& prize = data["prize_result"]) collectCommonReward(prize, {.mute_dialog = true});
    activities::pushEvent(EVENTNAMES::SPIN_MULTIPLIER_CHANGE::COLLECT_PRIZE);
}

}
