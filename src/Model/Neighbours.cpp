#include "src/Model/Neighbours.h"

#include "engine/base/Guard.h"

#include <algorithm>
#include <string>

namespace ravo {

namespace {

constexpr std::string_view kNames[] = {
    // in the order of their bytes
    "ActivityBController.addCheckRankPrizeData",
    "ActivityBController.isBoosterABTestUser",
    "ActivityCenterControl.canPlay",
    "ActivityComponent_CBO.getCBOCommonDialogStr",
    "ActivityComponent_CBO.showCBOCommonDialog",
    "ActivityComponent_CBO.showCboDialog",
    "ActivityComponent_Festival.sendCollectStorePrizeHunt",
    "ActivityComponent_Festival.setBlackFridayPromotionInfoData",
    "ActivityComponent_Festival.showStampGiftPackDialog",
    "ActivityComponent_Independence.setChooseOneDealData",
    "ActivityComponent_Independence.showLuckyDealCollectDialog",
    "Adjust.trackCallback",
    "Adjust.trackEvent",
    "AmazingStampController.initEasyStampList",
    "DailyBonusController.refreshDailyBonusCount",
    "DailyBonusController.showVeDiveReDialogs",
    "DedaVeController.setTotalPurchaseDollar",
    "DownloadController.clearErrorRes",
    "EmeraldsBankController.showEmeraldsBankDialog",
    "Facebook.logEvent",
    "Facebook.setDefaultFriend",
    "Facebook.setReloginFlag",
    "FirebaseAnalytics.logEvent",
    "GiftControl.getGiftList",
    "Helpshift.getUnreadMessagesCount",
    "Helpshift.login",
    "JackpotControl.onKeepAlive",
    "LobbyControl.playLobbyMusic",
    "LobbyControl.setSpecialBaseBonus",
    "LobbyFooterControl.specialBonus",
    "LobbyThemeControl.addEnterHandleData",
    "LobbyThemeControl.clearEnterThemeAction",
    "LobbyThemeControl.getSavedEnterThemeAction",
    "LobbyThemeControl.refreshActivityView",
    "LobbyThemeControl.refreshLobbyThemeView",
    "LobbyThemeControl.setHotTodayData",
    "LobbyThemeControl.setLobbyViewRefreshTag",
    "LoginConflictDialog.show",
    "LuckyCharmController.setLuckyCharmX3Sign",
    "PromotionControl.resetPromotionLeftTime",
    "PromotionControl.setPickBonusData",
    "PurchaseConfig.buyType",
    "PurchaseControl.sendCollectStore",
    "RecordControl.record_FACEBOOK",
    "RecordControl.record_KEEP_ALIVE",
    "StoreControl.getCashbackLeftTime",
    "StoreControl.getLevelBurstLeftTime",
    "StoreControl.isOfferPromotion",
    "StoreControl.setCashbackData",
    "StoreControl.setLuckyCharmsData",
    "StoreControl.showBuyFailedDialog",
    "StoreControl.showChristmasDeliveryFinishbuyDialog",
    "StoreControl.showFinishBuyBoosterDialog",
    "StoreControl.showFinishBuyDialog",
    "StoreControl.showFinishBuyZorlexFerrisDialog",
    "StoreControl.showFinishBuyZorlexMatrixDialog",
    "StoreControl.showPickOnePromotionFinishbuyDialog",
    "StoreControl.showPiggyDialog",
    "StoreControl.showSpinupDialog",
    "StoreControl.updateEndlessDeal",
    "StoreControl.updatePurchaseItems",
    "SystemController.oncmd",
    "ThemePubControl.checkThemeSaveData",
    "TournCashController.isInTournCashTheme",
    "UserGuideControl.isNewUser",
    "UserGuideControl.setInboxSalePurchaseFlag",
    "UserGuideControl.setMoneyBankPurchaseFlag",
    "VideRudiController.isInVideRudiState",
    "VipDetailControl.setVipNewValue",
    "libDebug.checkCrashAfterLogin",
    "libDebug.checkErrorRes",
    "libDebug.recvLogin",
    "libDebug.showDifferTip",
    "libDebug.startLog",
    "libUI.hideLoading",
    "ravo.getNormalThemeId",
    "ravo.potp.sendWithDelegate",
    "ravo.send_codeInfo",
};
static_assert(std::ranges::is_sorted(kNames));

/// The name as it is listed, or an empty one.
std::string_view listed(std::string_view name) {
    const auto found = std::ranges::lower_bound(kNames, name);
    if (found != std::end(kNames) && *found == name) return *found;
    reportFault("Neighbours", "no such operation: " + std::string(name));
    return {};
}

}

std::span<const std::string_view> Neighbours::names() { return kNames; }

void Neighbours::add(std::string_view name, Operation operation) {
    if (const std::string_view known = listed(name); !known.empty()) _operations[known] = std::move(operation);
}

Value Neighbours::call(std::string_view name, const Value& args) {
    const auto found = _operations.find(listed(name));
    if (found == _operations.end()) return {};
    Value answer;
    guard(name, [&] { answer = found->second(args); });
    return answer;
}

}
