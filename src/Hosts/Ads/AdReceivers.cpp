#include "src/Hosts/Ads/AdReceivers.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/Facebook.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

enum BigMoneyType { kMoreFreeSpins = 1, kDoubledFreeWin, kMapWheel };

struct AdDialog : Single<AdDialog> {
    NodeHandle node;
};

BonusVideoOffer* bonusVideoOffer() { return dynamic_cast<BonusVideoOffer*>(AdDialog::getInstance().node.get()); }

ThemeVideoOffers* slotVideoOffers() {
    return themeCtl() ? dynamic_cast<ThemeVideoOffers*>(themeCtl()->getCurTheme()) : nullptr;
}

void failBigMoney() {
    const auto type = rewardedVideos().routedType();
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
    if (slot && type == kDoubledFreeWin) slot->showFreeNorCollectADSuccess(reply["win_box_multi"].asNumber(1));
}

void failSlotCoins() {
    if (ThemeVideoOffers* slot = slotVideoOffers()) slot->getAdRewardCoinError();
}

void paySlotCoins(const Value& reply) {
    if (ThemeVideoOffers* slot = slotVideoOffers()) slot->getAdRewardCoinSucess(reply["theme_ad_reward"]);
}

void grantSlotFeature(const Value& reply) {
    if (themeCtl() && reply.has("theme_ad_spin_res")) themeCtl()->setThemeADFeatureTag(reply["theme_ad_spin_res"]);
}

void payLevelUp(const Value& reply) {
    if (reply.has("level_up_prize")) collectCommonReward(reply["level_up_prize"]);
}

std::function<void()> recordUnfinished(std::string_view pid) {
    return [pid] { send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", pid}, {"msg", "no_completed_closed"}})); };
}

template <class Controller>
void tellCompleted(const Value& reply) {
    Controller::getInstance().onAdsCompleted(reply);
}

}

void showAdDialog(Node& dialog) { AdDialog::getInstance().node = &dialog; }

void loadAdReceivers() {
    // The stamp album also keeps the callback of build-your-dream's video.
    const auto tellAlbum = [] { AmazingStampController::getInstance().tryCallback(); };
    const std::pair<ADSource, AdReceiver> defaults[] = {
        {ADSource::LevelUp, {.success = payLevelUp}},
        {ADSource::BigMoney, {.failure = failBigMoney, .success = payBigMoney}},
        {ADSource::GetCoinInTheme, {.failure = failSlotCoins, .success = paySlotCoins}},
        {ADSource::ThemeSendFeature, {.failure = recordUnfinished(PID::send_ad_feature), .success = grantSlotFeature}},
        {ADSource::ThemeSendGM, {.failure = recordUnfinished(PID::send_ad_gm)}},
        {ADSource::StampPacks, {.failure = tellAlbum, .success = tellCompleted<AmazingStampController>}},
        {ADSource::BydGet, {.failure = tellAlbum, .success = tellCompleted<BuildYourDreamController>}},
    };
    for (const auto& [source, receiver] : defaults) {
        const AdReceiver earlier = adReceiver(source);  // of a feature that loaded first: it holds
        setAdReceiver(source, receiver);
        setAdReceiver(source, earlier);
    }
    for (const ADSource source : {ADSource::BigWin, ADSource::ThemeRestore})
        setAdReceiver(source, {.close = [source] { themeOffers().withdraw(source); },
                               .success = [source](const Value&) { themeOffers().onPaid(source); }});
}

}
