/*
 * Works out where an install came from and hands the answer on in two ways. A repeating timer
 * makes attempts that question the attribution SDK or the server, and both kinds of record meet in
 * onUpdateAttribute, which turns them into a class and stores it if it beats the saved one.
 * Separately, a single timer starts the older flow, which sends "update_usertype" to the server,
 * sometimes only after a server reply. The handlers share the attempt count with the timer: it
 * decides how long they wait for a better record, and 0 means that the attempts are over.
 */
#include "src/Hosts/Ads/AdAttribution.h"

#include "src/Absent/Adjust.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <algorithm>

namespace ravo {

namespace {

using Saved = AdAttribution::Saved;

constexpr const char* kAttributionTimers = "AdAttribution";
constexpr int kLastAttempt = 21;

struct NetworkRule {
    std::string_view network;
    Saved saved;
    bool stops;  ///< else the server is asked too
    // With 3, attempts 1 to 3 give no verdict and attempt 4 is the first that can; with 0, attempt
    // 1 already does. A count of 0 gives none under any rule.
    int delay;   ///< attempts that must pass first
    // Whether the next early attempt asks the SDK again instead of the server.
    bool needsSdk;
    std::string_view campaign;
};
constexpr NetworkRule kNetworkRules[] = {
    {"Google Organic Search", Saved::Organic, true, 0, false, "OO-google_organic_serach"},
    {"Organic", Saved::Organic, false, 1, true, "OO-organic"},
    {"No User Consent", Saved::Organic, false, 3, true, "OO-no_user_consent"},
    {"Unattributed", Saved::Unknown, false, 0, false, ""},
    {"Untrusted Devices", Saved::Untrusted, true, 0, false, "OO-untrusted_devices"},
    {"unknow", Saved::Untrusted, false, 3, true, "OO-unknow"},
};
// Used for a network name that is not in the table: it counts as some other campaign and ends the
// attempts.
constexpr NetworkRule kOtherNetwork{"", Saved::OtherCampaign, true, 0, false, "OO-talmor-qd"};

struct TrackerRule {
    std::string_view part;
    Saved saved;
    std::string_view campaign;
};
// Order matters, as the first part found in the tracker name wins. The empty part of the last row
// is found in every text, so the search always has a hit and its result can be dereferenced
// unchecked.
constexpr TrackerRule kTrackerRules[] = {
    {"Google Organic", Saved::Organic, "OO-google_organic_serach"},
    {"Untrusted Device", Saved::Untrusted, "OO-untrusted_devices"},
    {"", Saved::OtherCampaign, "OO-talmor-qd"},
};

bool isPhoneBuild() { return isAndroid() || isIOS(); }
// The user id is part of the key, so accounts that share a device keep separate classes and
// separate start times.
std::string playersKey(const char* stem) { return stem + std::to_string(User::getInstance().user_id); }
bool holdsText(const Value& text, std::string_view part) { return text.asText().find(part) != std::string::npos; }

// "HH" is tested first, so a campaign name holding both marks counts as Paying.
Saved classOfCampaign(const Value& campaign) {
    return holdsText(campaign, "HH") ? Saved::Paying : holdsText(campaign, "LL-") ? Saved::AdUser : Saved::Unknown;
}

void reportAttribution(const char* event, int attempt, const Value& record, Value fields = Value::map()) {
    fields.set("action", "adjust").set("event", event).set("count", std::to_string(attempt));
    for (const char* field : {"campaign", "adgroup", "trackerName", "network"})
        fields.set(field, record.has(field) ? record[field].asText() : "nil");
    send_codeInfo(Splunk_Type::ACTION, std::move(fields));
}

}

void AdAttribution::reset() {
    timers().unscheduleGroup(kAttributionTimers);
    _userTypeUpdateCount = 0;
    _isRequestingUserType = false;
}

int AdAttribution::savedUserType() const {
    return static_cast<int>(libMM::getIntegerForKey(playersKey("saved_orghlo")));
}

// A player without a class always needs one. One who has a class is looked at again only on a
// phone, and only while both the server's first class and the saved one leave room for
// improvement: orghlo 3 with 3 or 5 saved qualifies, with 4 saved it does not.
bool AdAttribution::needUpdateUserType() const {
    const int64_t usertype = adControl().usertype();
    if (usertype == 0) return true;
    if (!isPhoneBuild() || usertype == AdUser) return false;
    return adControl().orghlo() == Organic && (savedUserType() == Organic || savedUserType() == Untrusted);
}

void AdAttribution::start() {
    constexpr int64_t kLongest = 3 * 86400;
    if (!needUpdateUserType()) return;
    const bool isUnattributed = adControl().usertype() == 0;
    if (isPhoneBuild()) {
        const auto now = static_cast<int64_t>(app().clock().now());
        // Written once per player and kept on the device, so a restart does not begin the three
        // days anew.
        const std::string firstTime = playersKey("req_campaign_first_time");
        if (libMM::getIntegerForKey(firstTime) == 0) libMM::setIntegerForKey(firstTime, now);
        if (now - libMM::getIntegerForKey(firstTime) > kLongest) {
            if (!isUnattributed && isAndroid() && savedUserType() == Organic) return;
            // Must come before giveUp: at a count of 0 handleServerOOAttribute would drop the
            // record, and no class would be saved.
            _userTypeUpdateCount = 1;
            if (isUnattributed) giveUp("OO-exceed_3_days");
        }
        // This also sets the count to 0, so the 1 has to be assigned afterwards. The timer is
        // added before the first attempt because a conclusive SDK answer cancels it; added later,
        // it would go on running.
        clearUserTypeSchedule();
        timers().addLoopCallFunc(
            "attempt", 30, [this] { tick(); }, kAttributionTimers);
        _userTypeUpdateCount = 1;
        _needSdkGet = true;
        getUserTypeFromAdjust();
    }
    if (!isUnattributed) return;
    // The need is checked again when the timer fires, since the class may have arrived during the
    // 90 seconds.
    const auto olderFlow = [this] {
        if (needUpdateUserType()) onProcessAttribute(Adjust::getInstance().getAttribution(), From::Sdk);
    };
    timers().addCallFunc("older flow", 90, olderFlow, kAttributionTimers);
}

// The first attempt is made by start, so ticks count from 2. Attempts 2 to 4 ask the SDK or the
// server, depending on _needSdkGet; after that only odd ones ask the server: 5, 7 and so on to 21.
// A saved Organic or Untrusted does not end the attempts, as a better class may still come.
void AdAttribution::tick() {
    constexpr int kLastEarlyAttempt = 4;
    const int known = savedUserType();
    if (++_userTypeUpdateCount > kLastAttempt || known == Paying || known == AdUser || known == OtherCampaign)
        return clearUserTypeSchedule();
    const bool isEarly = _userTypeUpdateCount <= kLastEarlyAttempt;
    if (isEarly && _needSdkGet)
        getUserTypeFromAdjust();
    else if (isEarly || _userTypeUpdateCount % 2 == 1)
        askServer();
}

void AdAttribution::clearUserTypeSchedule() {
    timers().unscheduleFunc("attempt", kAttributionTimers);
    _userTypeUpdateCount = 0;
}

void AdAttribution::getUserTypeFromAdjust() {
    if (needUpdateUserType()) onUpdateAttribute(Adjust::getInstance().getAttribution(), From::Sdk);
}

// While the older flow waits for its reply nothing more is sent; that one reply serves both flows.
void AdAttribution::askServer() const {
    if (!_isRequestingUserType) potp().send("get_usertype", Value::map());
}

// The older flow takes the reply only if it asked for it, the newer one takes every reply.
void AdAttribution::onServerRecord(const Value& record) {
    if (_isRequestingUserType) onProcessAttribute(record, From::Server);
    onUpdateAttribute(record, From::Server);
    _isRequestingUserType = false;
}

// ---- The newer flow ----

void AdAttribution::onUpdateAttribute(Value record, From from) {
    if (!record.has("campaign")) return;
    // A recognised campaign name settles the class at once; the other details of the record matter
    // only when it says nothing.
    std::optional<Verdict> verdict = Verdict{classOfCampaign(record["campaign"]), true};
    if (verdict->saved == Unknown)
        verdict = from == From::Sdk ? handleSDKOOAttribute(record) : handleServerOOAttribute(record);
    if (!verdict) return;

    // Copied first, because clearUserTypeSchedule sets the count to 0 and the report needs the
    // real number.
    const int attempt = _userTypeUpdateCount, before = savedUserType();
    if (verdict->stops) clearUserTypeSchedule();
    // The saved class only ever moves to a smaller number. With 3 saved, a verdict of 4 is
    // discarded, though it has already stopped the timer above; a 2 would replace it.
    if (before != Unknown && verdict->saved >= before) return;
    libMM::setIntegerForKey(playersKey("saved_orghlo"), verdict->saved);
    if (!record.has("trackerName")) record.set("trackerName", "unknow");
    // Classes above Organic are reported as 3, and "msg" keeps the exact step. A first verdict of
    // 5 gives uType "0", user_type "3" and msg "0_to_5".
    reportAttribution("update_usertype", attempt, record,
                      Value::map({{"uType", before == Unknown ? "0" : "1"},
                                  {"user_type", std::to_string(std::min<int>(verdict->saved, Organic))},
                                  {"info", from == From::Sdk ? "1" : "0"},
                                  {"msg", std::to_string(before) + "_to_" + std::to_string(verdict->saved)}}));
}

// Changes the caller's record, so the later report carries the substituted campaign. For "Organic"
// at attempt 1 the server is asked and no verdict given, as the delay of 1 has not passed; attempt
// 2 gives Organic and lets the timer run on.
std::optional<AdAttribution::Verdict> AdAttribution::handleSDKOOAttribute(Value& record) {
    reportAttribution("sdk_get", _userTypeUpdateCount, record);
    if (!record.has("network")) record.set("network", "unknow");
    const std::string network = record["network"].asText();
    const auto found = std::ranges::find(kNetworkRules, network, &NetworkRule::network);
    const NetworkRule& rule = found == std::end(kNetworkRules) ? kOtherNetwork : *found;
    if (!rule.stops) askServer();
    // Set before the early return, so that even a record without a verdict steers the next
    // attempt.
    _needSdkGet = rule.needsSdk;
    if (rule.saved == Unknown || rule.delay >= _userTypeUpdateCount) return {};
    record.set("campaign", rule.campaign);
    return Verdict{rule.saved, rule.stops};
}

std::optional<AdAttribution::Verdict> AdAttribution::handleServerOOAttribute(Value& record) {
    if (record["campaign"].asText().empty()) record.set("campaign", "server_unknow");
    reportAttribution("server_get", _userTypeUpdateCount, record);
    const Value tracker = record["trackerName"];
    if (!tracker || tracker == "server_unknow") {
        // Attempt 21 is odd and therefore asks the server, but its reply must arrive before the
        // next tick, which clears the count.
        if (_userTypeUpdateCount >= kLastAttempt) giveUp("OO-exceed_21_times");
        return {};
    }
    // The server knows a tracker, so the remaining early attempts go to it and not to the SDK.
    _needSdkGet = false;
    if (_userTypeUpdateCount == 0) return {};  // the attempts are over
    if (tracker == "exceed_time") return Verdict{Untrusted, true};
    const TrackerRule& rule =
        *std::ranges::find_if(kTrackerRules, [&](const TrackerRule& each) { return holdsText(tracker, each.part); });
    record.set("campaign", rule.campaign);
    return Verdict{rule.saved, true};
}

// The campaign passed in must contain neither "HH" nor "LL-". Then the record reaches
// handleServerOOAttribute, where "exceed_time" gives Untrusted. That is the largest class, so it
// is saved only if there was none.
void AdAttribution::giveUp(const char* campaign) {
    onUpdateAttribute(Value::map({{"trackerName", "exceed_time"}, {"campaign", campaign}}), From::Server);
}

// ---- The older flow ----

void AdAttribution::onProcessAttribute(Value record, From from) {
    int usertype = classOfCampaign(record["campaign"]);
    if (usertype == Unknown) {
        // Only an SDK record waits for the server. A server record with the same network falls
        // through to Organic, so the two cannot keep asking in a circle.
        const bool serverMayKnow = record["network"] == "Unattributed" || record["network"] == "No User Consent";
        if (record.has("campaign") && from == From::Sdk && serverMayKnow) {
            askServer();
            // Set after the request, since askServer sends nothing while the flag is on.
            _isRequestingUserType = true;
            return;
        }
        usertype = Organic;
    }
    const std::string campaign = record.has("campaign") ? record["campaign"].asText() : "None";
    const std::string tracker = record["trackerName"].asText();
    // Only the part before the first "::" goes to the server: "A::B::C" becomes "A", and a name
    // without "::" becomes "unknow".
    const size_t firstPart = tracker.find("::");
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"pid", PID::user_type},
                                                   {"uType", usertype},
                                                   {"campaign", campaign},
                                                   {"adgroup", record["adgroup"]},
                                                   {"trackerName", record["trackerName"]},
                                                   {"network", record["network"]}}));
    potp().send(
        "update_usertype",
        Value::map({{"usertype", usertype},
                    {"campaign", campaign},
                    {"trackerName", firstPart == std::string::npos ? "unknow" : tracker.substr(0, firstPart)}}));
}

}
