/*
 * Reports purchases to Adjust, Facebook and Firebase: the tap, the first payment, and each
 * payment's revenue. The Adjust tokens come from a JSON file, sorted by event and platform, and an
 * event without a token is skipped. revenue picks one of three ways by build, then adds the
 * running total and the repeat purchases for all of them. First payments and revenue stay
 * unreported in debug mode.
 */
#include "src/Controllers/Purchase/PurchaseEvents.h"

#include "engine/storage/Files.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo::PurchaseEvents {

namespace {

struct Tokens : Single<Tokens> {
    // A const member, so the file is read when the holder is built and not with each event.
    const Value PURCHASE_ADJUST_TOKENS = json::parse(app().files().read("config/purchase_tokens.json").value_or(""));
};

const Value& tokens() { return Tokens::getInstance().PURCHASE_ADJUST_TOKENS; }

void track(const Value& token) {
    // A platform or item without a row in the file thus sends nothing, and callers need not check
    // first.
    if (token) Adjust::getInstance().trackEvent(token.text());
}

void trackWith(const Value& token, const Value& params) {
    if (token) Adjust::getInstance().trackCallback(token.text(), params);
}

void firebase(std::string_view name, const Value& params = {}, bool flag = false) {
    FirebaseAnalytics::getInstance().logEvent(name, params, flag);
}

std::string userIdText() { return std::to_string(User::getInstance().user_id); }

// Empty on builds that are neither; repeatPurchase relies on that to tell them apart.
std::string_view phoneName() { return isIOS() ? "ios" : isAndroid() ? "android" : ""; }

/// The builds that report nothing but their revenue; empty for the others.
std::string_view revenueOnlyBuild() {
    constexpr std::pair<bool (*)(), std::string_view> kBuilds[] = {{isAmazon, "amazon"},
                                                                   {isHuawei, "huawei"},
                                                                   {isFacebook, "facebook"},
                                                                   {isChromeOS, "chromeos"},
                                                                   {isWinRT, "winrt"}};
    // The first build that applies wins, so the order of the rows decides if more than one does.
    for (const auto& [isThis, name] : kBuilds)
        if (isThis()) return name;
    return {};
}

void trackRevenue(std::string_view build, const Value& reply) {
    const Value params = Value::map({{"price", reply["last_purchase"].asText()},
                                     {"total_purchase", reply["total_purchase"].asText()},
                                     {"user_id", userIdText()}});
    Adjust::getInstance().trackRevenue(tokens()["revenue"][build].text(), reply["last_purchase"].asNumber(), "USD",
                                       params);
}

void itemEvents(int64_t item) {
    constexpr std::pair<int64_t, std::string_view> kNames[] = {
        {51, "promotion_0499"}, {17, "Store_0199"},     {15, "Store_0499"}, {11, "Store_0999"},
        {7, "Store_1999"},      {5, "Store_4999"},      {1, "Store_9999"},  {76, "MoneyBank_1999"},
        {77, "MoneyBank_2999"}, {307, "MoneyBank_9999"}};
    constexpr double kNewerPlayersSince = 1618963200;
    // Only the items listed have a Firebase event: item 17 sends "Store_0199". The Adjust tokens
    // below are looked up for whatever item was bought.
    for (const auto& [id, name] : kNames)
        if (id == item) firebase(name);
    track(tokens()["item"][isIOS() ? "ios" : "other"][item]);
    // Comes on top of the token above, so an item with both rows sends two events for these
    // players.
    if (!isIOS() && User::getInstance().registerTime > kNewerPlayersSince) track(tokens()["item"]["newer"][item]);
}

void iosRevenue(const Value& reply) {
    constexpr double kBandLimits[] = {2.99, 5.99, 7.99, 10.99, 19.99};
    const double price = reply["last_purchase"].asNumber();
    Facebook::getInstance().logEvent("QD_purchase_ios", User::getInstance().user_id);
    // upper_bound finds the first limit above the price, so a price equal to a limit falls into
    // the next band: 2.50 gives 0, 2.99 and 4.99 give 1, and 19.99 or more gives 5. The token list
    // needs six entries.
    track(tokens()["price_band"][std::ranges::upper_bound(kBandLimits, price) - std::begin(kBandLimits)]);
    trackRevenue("ios", reply);
    firebase("Payments", Value::map({{"currency", "USD"}, {"value", price}}));
    itemEvents(reply["item_id"].asInt());
}

void otherRevenue(const Value& reply) {
    constexpr std::string_view kPayerClasses[] = {"high_value_payer", "middle_value_payer", "low_value_payer"};
    const Value params = Value::map({{"currency", "USD"}, {"value", reply["last_purchase"].asText()}});
    Facebook::getInstance().logEvent("QD_purchase_android", User::getInstance().user_id);
    trackRevenue("other", reply);
    firebase("Payments", params);
    // The tag is the index into the class names, so 0 to 2 are reported and other values must be
    // kept from the array.
    if (const int payerClass = User::getInstance().getRTag(); payerClass >= 0 && payerClass < std::ssize(kPayerClasses))
        firebase(kPayerClasses[payerClass], params);
    if (reply.has("multi_firebase"))
        RecordControl::getInstance().record_FIREBASE_MULTI(reply["multi_firebase"], params);
    itemEvents(reply["item_id"].asInt());
}

void totalPurchase(const Value& total) {
    Value params = Value::map({{"total_purchase", total.asText()}, {"user_id", userIdText()}});
    // Added on Android alone; the other builds send just the total and the player.
    if (isAndroid()) params.set("android_id", getDeviceId());
    trackWith(tokens()["total"][phoneName()], params);
}

void repeatPurchase(std::string_view row, const std::string& name) {
    track(tokens()[row][phoneName()]);
    // Phone builds send the bare name; Amazon and Huawei builds that are not counted as phones add
    // theirs, as in "Pay2times_amazon". Further builds send no Firebase event here.
    if (!phoneName().empty())
        firebase(name, {}, true);
    else if (isAmazon() || isHuawei())
        firebase(name + (isAmazon() ? "_amazon" : "_huawei"), {}, true);
}

}

void buyTapped(int64_t storeId) {
    trackWith(tokens()["buy_tap"][phoneName()], Value::map({{"storeId", std::to_string(storeId)}}));
}

void firstPurchase() {
    if (state().appDebugMode) return;
    // The checks run in order and one token at most is sent; builds without a name of their own
    // share "other".
    track(tokens()["first"][isIOS() ? "ios" : isHuawei() ? "huawei" : isWinRT() ? "winrt" : "other"]);
    if (!isHuawei() && !isWinRT()) firebase("NewPayer");
}

void revenue(const Value& reply) {
    if (state().appDebugMode) return;
    // Only a reply that brings coins names its item to Facebook.
    const Value params = reply.has("buy_coins") ? Value::map({{"type", reply["item_id"]}}) : Value();
    Facebook::getInstance().logPurchase(reply["last_purchase"].asNumber(), "USD", params);
    // iOS is settled first. A build from revenueOnlyBuild skips the Firebase payment and item
    // events, but still goes on to the total and the repeats below.
    if (isIOS())
        iosRevenue(reply);
    else if (const std::string_view build = revenueOnlyBuild(); !build.empty())
        trackRevenue(build, reply);
    else
        otherRevenue(reply);

    if (reply.has("total_purchase")) totalPurchase(reply["total_purchase"]);
    const int64_t count = reply["purchase_count"].asInt();
    // Not exclusive: a count of 2 reports the second purchase, and 3 or more reports both.
    if (count > 1) repeatPurchase("second", "Pay2times");
    if (count > 2) repeatPurchase("third", "Pay3times");
}

}
