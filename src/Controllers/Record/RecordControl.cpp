/*
 * Turns the server's lists of flags into events for Adjust, Firebase and Facebook. A flag's
 * position is the index into a table of record_events.json, so both must keep the same order.
 * relay() and relayToFacebook() walk the flagged positions, and send() picks the table by
 * platform. Apart from the server's flags, recordSpecialUser() counts a new player's clicks and
 * sends its own events through send().
 */
#include "src/Controllers/Record/RecordControl.h"

#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Common/Native.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

constexpr double kFirstDay = 24 * 3600;
// A count above this drops the event altogether: 199 is sent 199 times, 200 not once.
constexpr int64_t kMostRepeats = 199;

/// Returns the positions that hold exactly 1, up to the first gap.
std::vector<size_t> flagged(const Value& flags) {
    // [1, 0, 1] gives positions 0 and 2.
    std::vector<size_t> positions;
    for (size_t i = 0; i < flags.size() && !flags[i].isNone(); ++i)
        if (flags[i].isNumber() && flags[i].asNumber() == 1) positions.push_back(i);
    return positions;
}

// An entry that is empty or "none" keeps its position in the table but sends nothing.
bool isEvent(const Value& entry) { return entry && entry != "none"; }

}

// An unreadable file leaves an empty table.
RecordControl::RecordControl() : _tables(json::parse(app().files().read("config/record_events.json").value_or("{}"))) {}

void RecordControl::reset() {
    click_buy_count = click_vip_count = click_moneybank_count = 0;
    _fPurchaseData = {};
}

// ---- Milestones ----

void RecordControl::send(const std::string& kind, size_t index, bool firebaseFlag) const {
    // Adjust has one table for each mobile platform, and other platforms skip it; the Firebase
    // table below is shared by all.
    if (isAndroid() || isIOS()) {
        const Value& token = _tables[kind + (isIOS() ? "_IOS" : "_ANDROID")][index];
        if (isEvent(token)) Adjust::getInstance().trackEvent(token.text());
    }
    const Value& name = _tables[kind + "_FIREBASE"][index];
    if (isEvent(name)) FirebaseAnalytics::getInstance().logEvent(name.text(), {}, firebaseFlag);
}

void RecordControl::relay(const std::string& kind, const Value& flags) const {
    for (const size_t index : flagged(flags)) send(kind, index, false);
}

void RecordControl::relayToFacebook(std::string_view table, const Value& flags) const {
    for (const size_t index : flagged(flags))
        if (const Value& name = _tables[table][index]; isEvent(name)) Facebook::getInstance().logEvent(name.text());
}

void RecordControl::record_FIREBASE_MULTI(const Value& flags, const Value& params) {
    for (const size_t index : flagged(flags))
        if (const Value& name = _tables["RECORD_FIREBASE_MULTI"][index])
            FirebaseAnalytics::getInstance().logEvent(name.text(), params, false);
}

void RecordControl::recordMulti_NEW_PAY(const Value& counts) {
    if (!isAndroid()) return;
    const Value& rows = _tables["RECORD_NEW_PAY_MULTI"];
    for (size_t i = 0; i < rows.size(); ++i) {
        const int64_t count = counts[i].asInt();
        if (count > kMostRepeats) continue;
        for (int64_t n = 0; n < count; ++n) Facebook::getInstance().logEvent(rows[i]["fb_android"].text());
    }
}

void RecordControl::onBatchSpin(const Value& result) {
    record_BATCH_SPIN(result["adjust"]);
    record_FIREBASE_MULTI(result["multi_firebase"]);
    record_FACEBOOK_BATCHSPIN(result["fb_purchase_tag"]);
}

void RecordControl::onCollectDashboard(const Value& data) {
    record_DASHBOARD(data["adjust"]);
    record_FACEBOOK_DASHBOARD(data["fb_purchase_tag"]);
}

// ---- A new player's first clicks ----

/// Returns false from a button's third click on.
bool RecordControl::countClick(CLICK_TYPE click) {
    const auto count = [](int64_t& counter, std::string_view key) {
        // A counter at 0 is first loaded from the settings, so clicks stored by an earlier run go
        // on counting.
        if (counter == 0) counter = app().settings().integer(key, 0);
        return ++counter <= 2;
    };
    switch (click) {
        case CLICK_TYPE::Button_Buy: {
            const bool counts = count(click_buy_count, "click_buy_count");
            // Only the count 1 is ever written. After a restart the next click loads it and counts
            // as the second.
            if (click_buy_count < 2) app().settings().setInteger("click_buy_count", click_buy_count);
            return counts;
        }
        case CLICK_TYPE::Button_VIP:
            return count(click_vip_count, "click_vip_count");
        case CLICK_TYPE::Button_MoneyBank:
            return count(click_moneybank_count, "click_moneybank_count");
        case CLICK_TYPE::None:
            break;
    }
    return true;
}

void RecordControl::recordSpecialUser(CLICK_TYPE click) {
    // Without a known account age nothing is counted.
    const std::optional<double> age = User::getInstance().registerTimeLength;
    if (!age || *age >= kFirstDay || !countClick(click)) return;
    // The buy button counts from its second click, the other two from their first.
    const int finished = (click_buy_count > 1) + (click_vip_count > 0) + (click_moneybank_count > 0);
    if (finished == 0) return;
    // Three finished buttons give event 0, two give 1, one gives 2. Two buy clicks and then a VIP
    // click send event 2 first, then event 1.
    const size_t event = _alreadyRecorded.size() - finished;
    if (!std::exchange(_alreadyRecorded[event], true)) send("RECORD_CLICK", event, true);
}

}
