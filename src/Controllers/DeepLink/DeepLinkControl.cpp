/*
 * Takes a link or a push message from the launch data and turns it into a gift. For a link,
 * checkoutReward picks the campaign and sends the claim; the reply starts the collect, clears the
 * link and decides by campaign whether a popup opens. The popup and the reply that books the prize
 * may finish in either order, and _shown holds what both need. Push messages are kept apart, as a
 * pair that stays until it is cleared or dropped.
 */
#include "src/Controllers/DeepLink/DeepLinkControl.h"

#include "src/Absent/WelcomeBackWeek.h"
#include "src/Common/LaunchData.h"
#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr int kBridgeBuild = 354, kDeferredLinkBuild = 271;
constexpr int64_t kWrongGiftIds[] = {105001, 105002};

/// The first text that a link contains decides. A club invitation has no gift.
constexpr std::pair<std::string_view, std::optional<RewardGiftType>> kLinkRules[] = {
    {"wc_", RewardGiftType::WelcomBackWeek}, {"vp_", RewardGiftType::VipDeeplink},
    {"ins_", RewardGiftType::INS},           {"clubId_", std::nullopt},
    {"lucky_", RewardGiftType::LUCKY},       {"normal_", RewardGiftType::NORMAL},
    {"recall_", RewardGiftType::CALLBACK},   {"", RewardGiftType::Deeplink},
};

bool hasNoLinks() { return isMac() || isWindows(); }

void reportLink(std::string_view message, const std::string& link) {
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"current", "deeplink"}, {"msg", message}, {"key", link}}));
}

}

// ---- Links ----

bool DeepLinkControl::hasDeeplinkParam() {
    if (hasNoLinks()) return false;
    // The launch data is asked only while no link is kept, so a link that comes during a claim
    // does not replace the one being claimed.
    if (_params.empty()) _params = launchData::link();
    return !_params.empty();
}

std::string DeepLinkControl::getDeeplinkParam() { return hasDeeplinkParam() ? _params : ""; }

void DeepLinkControl::clearDeeplinkParam() {
    if (hasNoLinks()) return;
    // A newer link in the launch data differs from _params and stays there; the next
    // hasDeeplinkParam picks it up.
    if (launchData::link() == _params) launchData::clearLink();
    _params.clear();
}

void DeepLinkControl::getDefferedDeeplinkParam() {
    if (hasNoLinks() || !isCompatible(kDeferredLinkBuild)) return;
    const std::string link = launchData::deferredLink();
    if (link.empty()) return;
    if (isIOS()) launchData::deliverDeferredLink("");
    reportLink("defferred deep link", link);
}

void DeepLinkControl::checkoutReward() {
    // One gift at a time: a second claim before the collect would be answered with the same one again, and what is
    // booked for it would fly from the popup of the first. The login claims one, too.
    if (_isClaiming || _shown.isOpen || User::getInstance().deeplink_data || !hasDeeplinkParam()) return;
    // The empty text of the last row is found in every link, so the search cannot run off the
    // table. Rows are tried in order: a link with both "vp_" and "normal_" counts as VipDeeplink.
    const auto rule = std::ranges::find_if(kLinkRules, [this](const auto& row) { return holds(row.first); });
    if (rule->second)
        sendOnlineGetDeeplinkReward(_params, *rule->second);
    else
        clearDeeplinkParam();
}

void DeepLinkControl::sendOnlineGetDeeplinkReward(const std::string& params, RewardGiftType type) {
    _giftType = type;
    if (params.empty()) return;
    // Holds back further claims until the reply comes or reset() is called at a login.
    _isClaiming = true;
    potp().send("online_get_deeplink_reward", Value::map({{"gift_type", type}, {"gift_id", params}}), true);
}

void DeepLinkControl::onOnlineGetDeeplinkReward(const Value& data) {
    _isClaiming = false;
    if (std::ranges::count(kWrongGiftIds, data["status_code"].asInt()) > 0) {
        // Copied first, because clearing empties _params and the report still needs the link.
        const std::string link = _params;
        clearDeeplinkParam();
        return reportLink("gift id error", link);
    }
    // Sent before the gift is shown: showGift counts one more booking reply as awaited.
    sendGetRewardCmd(false, _giftType);
    onCollectRewardCoin(data, true);
}

void DeepLinkControl::sendGetRewardCmd(bool withParams, RewardGiftType type) {
    if (hasNoLinks()) return;
    Value payload = Value::map({{"gift_type", type}});
    if (withParams) payload.set("gift_id", _params);
    potp().send("collect_reward_coin", payload, true);
}

// ---- Push messages ----

Value DeepLinkControl::getSDKNotificationData() {
    const std::string text = launchData::takeGiftRewardId();
    const size_t mark = text.find('#');
    // "12#abc#x" gives the pair "12" and "abc": the key ends at a second mark, or at the end of
    // the text if there is none. Text without a mark gives no message.
    if (mark == std::string::npos) return {};
    const std::string key = text.substr(mark + 1);
    Value pair = Value::list({text.substr(0, mark), key.substr(0, key.find('#'))});
    // An id of "ERROR" is no gift. The pair is set aside for getNotificationErrorData, and the
    // caller gets none.
    if (pair[0] != "ERROR") return pair;
    _notificationError = std::move(pair);
    clearNotificationData();
    return {};
}

void DeepLinkControl::clearNotificationData() {
    _notification = {};
    if (isCompatible(kBridgeBuild)) launchData::clearGiftRewardId();
}

void DeepLinkControl::dropNotification(const Value& pair) {
    if (_notification == pair) _notification = {};
    if (isCompatible(kBridgeBuild)) launchData::clearPush(pair[0].asText(), pair[1].asText());
}

Value DeepLinkControl::getNotificationData(bool force) {
    if (!_notification && force) _notification = getSDKNotificationData();
    return _notification;
}

// ---- Gifts ----

/// The popup comes before the reply that books the gift: what the player takes first reaches the header with that.
void DeepLinkControl::showGift(const Value& gift) {
    // Starts with an empty prize but carries the count over, so that replies still due for an
    // earlier gift are not ignored.
    _shown = {.isOpen = true, .awaited = _shown.awaited + 1};
    // Reads the prize at the moment of the tap, so a booking that arrived while the popup was open
    // is included.
    const GiftFlight flight{[this](const Node* from) { return _shown.prize.flyFrom(from); }};
    popups().addDialogToPopupFront("deep_link", PopupData(gift).with(flight), [this] {
        // Must be false before checkoutReward runs, which returns at once while a gift is open.
        _shown.isOpen = false;
        _shown.prize.credit();
        checkoutReward();  // of a link that has come since
    });
}

void DeepLinkControl::onGiftBooked(const Value& reply) {
    // Drops a booking reply that no shown gift is waiting for.
    if (_shown.awaited == 0) return;
    --_shown.awaited;
    _shown.prize = BookedPrize(reply, {.update_chips = true});
    // If the popup closed before this reply, its closing step had only an empty prize to credit,
    // so the credit is made up for here.
    if (!_shown.isOpen) _shown.prize.credit();
}

void DeepLinkControl::onCollectRewardCoin(const Value& data, bool showPop) {
    if (hasNoLinks()) return;
    // The link is used up whatever the campaign decides below, even if no popup opens.
    clearDeeplinkParam();
    const auto popup = [&] { showGift(data); };
    // A missing invalid_type becomes -1, which is neither refused nor 0: a LUCKY gift then opens
    // no popup, while 0, 1 and 2 do.
    const int64_t invalid = data["invalid_type"].asInt(-1);
    const bool refused = invalid == 1 || invalid == 2;
    switch (static_cast<RewardGiftType>(data["gift_type"].asInt())) {
        using enum RewardGiftType;
        case WelcomBackWeek:
            if (const Value& back = data["old_user_welcome_back"])
                WelcomeBackWeek::getInstance().setWelcomeBackData(back);
            WelcomeBackWeek::getInstance().showWelcomeBackPopup();
            break;
        case CALLBACK:
            if (refused)
                popup();
            else if (data.has("prize"))
                WelcomeBackWeek::getInstance().showWelcomeBackPopup(data);
            break;
        case VipDeeplink:
        case Deeplink:
        case INS:
            if (data.has("gift_coins")) popup();
            break;
        case LUCKY:
        case NORMAL:
            if (!showPop)
                setLuckyRewardData(data);
            else if (refused || invalid == 0)
                popup();
            break;
    }
}

}
