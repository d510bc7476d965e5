/*
 * Carries the outcome of a rewarded video back to whatever offered it. loadSlotVideos registers a
 * failure and a success receiver for each ad source. Receivers that need a slot or dialog look it
 * up when the outcome arrives, not when the video starts; if there is none, nothing is shown.
 */
#include "src/Hosts/Theme/View/SlotVideos.h"

#include "src/Absent/Facebook.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeADTip.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

// These values, 1 to 3, are compared with routedType(), so reordering them would send outcomes to
// the wrong feature.
enum BigMoneyType { kMoreFreeSpins = 1, kDoubledFreeWin, kMapWheel };

struct AdDialog : Single<AdDialog> {
    NodeHandle node;
};

// Null when the handle has no node, and also when the node is not a BonusVideoOffer.
BonusVideoOffer* bonusVideoOffer() { return dynamic_cast<BonusVideoOffer*>(AdDialog::getInstance().node.get()); }

ThemeVideoOffers* slotVideoOffers() {
    // A slot that does not derive from ThemeVideoOffers gives nullptr, just as no open slot does;
    // callers test for both at once.
    return themeCtl() ? dynamic_cast<ThemeVideoOffers*>(themeCtl()->getCurTheme()) : nullptr;
}

void failBigMoney() {
    const auto type = rewardedVideos().routedType();
    // Without the dialog a kMapWheel outcome falls through, and neither of the slot's cases below
    // matches it.
    if (type == kMapWheel && bonusVideoOffer()) return bonusVideoOffer()->showBonusCollectADError();
    ThemeVideoOffers* slot = slotVideoOffers();
    if (slot && type == kMoreFreeSpins) slot->showFreeNorTriggerADError();
    if (slot && type == kDoubledFreeWin) slot->showFreeNorCollectADError();
}

void payBigMoney(const Value& reply) {
    const auto type = rewardedVideos().routedType();
    if (type == kMapWheel && bonusVideoOffer()) return bonusVideoOffer()->showBonusCollectADSuccess();
    ThemeVideoOffers* slot = slotVideoOffers();
    if (slot && type == kMoreFreeSpins) {
        Facebook::getInstance().logEvent("QD_Piggy_fg_start_MARKETING", User::getInstance().user_id);
        slot->showFreeNorTriggerADSuccess(reply["more_free_spins"].asInt());
    }
    // The 1 is the fallback multiplier for a reply that names none.
    if (slot && type == kDoubledFreeWin) slot->showFreeNorCollectADSuccess(reply["win_box_multi"].asNumber(1));
}

void failSlotCoins() {
    if (ThemeVideoOffers* slot = slotVideoOffers()) slot->getAdRewardCoinError();
}

void paySlotCoins(const Value& reply) {
    if (ThemeVideoOffers* slot = slotVideoOffers()) slot->getAdRewardCoinSucess(reply["theme_ad_reward"]);
}

void grantSlotFeature(const Value& reply) {
    // Goes to the open slot's control, so it also works for slots without ThemeVideoOffers; a
    // reply lacking the key changes nothing.
    if (themeCtl() && reply.has("theme_ad_spin_res"))
        themeCtl()->videoGame().setThemeADFeatureTag(reply["theme_ad_spin_res"]);
}

void recordUnfinishedVideo() {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::send_ad_feature}, {"msg", "no_completed_closed"}}));
}

}

// There is one place for a dialog: a later call replaces the earlier one.
void showAdDialog(Node& dialog) { AdDialog::getInstance().node = &dialog; }

void loadSlotVideos() {
    setAdReceiver(ADSource::BigMoney, {.failure = failBigMoney, .success = payBigMoney});
    setAdReceiver(ADSource::GetCoinInTheme, {.failure = failSlotCoins, .success = paySlotCoins});
    setAdReceiver(ADSource::ThemeSendFeature, {.failure = recordUnfinishedVideo, .success = grantSlotFeature});
    HeaderFooterControl::getInstance().addHeaderTip("theme_ad_tip", makeThemeADTip);
}

}
