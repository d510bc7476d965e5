/*
 * Merges the player's fields into error, action, warning and analytics records, strips secrets and
 * posts them as JSON to the log collector. Errors and warnings go through postOnce(), which holds
 * back equal ones for a minute; actions and analytics go straight to post(), where one shared
 * allowance limits the rate. Faults from any thread only queue up behind a mutex, and
 * takeFaults(), run by the scheduler, hands them to scriptError(), which leads back to postOnce().
 */
#include "src/Common/Reports.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Secrets.h"
#include "engine/net/Http.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/PlayerHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/ScriptErrorMsg.h"
#include "src/Common/ServerClock.h"

#include <mutex>
#include <utility>
#include <vector>

namespace ravo {

namespace {

// A game in a bad way must not flood the collector, nor the player's connection.
constexpr double kMostAtOnce = 60, kPerSecond = 2;
constexpr double kSilence = 60;  // seconds between two posts of an equal error
constexpr size_t kMostSeen = 200;

int platformCode() {
    // The first check that holds decides, so the order counts should two of them be true at once;
    // 1 when none holds.
    const std::pair<bool (*)(), int> codes[] = {{isIOS, 2},      {isAmazon, 3}, {isHuawei, 4}, {isChromeOS, 5},
                                                {isFacebook, 6}, {isWeb, 7},    {isWinRT, 8},  {isWin32, 9}};
    for (const auto& [is, code] : codes)
        if (is()) return code;
    return 1;
}

/// A report never stops its caller, whatever is wrong. It goes no further either: a fault of the reports would report
/// itself for ever.
template <class F>
void quietly(F&& call) {
    try {
        call();
    } catch (const std::exception& fault) {
        log::error("a report failed: {}", fault.what());
    }
}

/// The sender's own fields win over those of every record.
Value record(std::string_view step, const Value& fields) {
    Value whole = Reports::player();
    whole.set("step", step);
    for (const auto& [key, field] : fields.fields()) whole.set(key, field);
    return whole;
}

void reportClient(std::string_view step, std::string_view kind, Value fields) {
    quietly([&] {
        fields.set("kind", kind);
        // The key holds only the step and the sender's fields. With the player's coins or time in
        // it, the same error would look new after each spin.
        const std::string text = std::string(step) + json::write(withoutSecrets(fields));
        Reports::getInstance().postOnce(text, record(step, fields), Reports::Mode::LogSearch);
    });
}

}

void libDebug::reportClientError(std::string_view kind, Value fields) {
    reportClient("clientError", kind, std::move(fields));
}
void libDebug::reportClientAction(std::string_view kind, Value fields) {
    quietly([&] {
        fields.set("kind", kind);
        // Goes to post(), not postOnce(): two equal actions are two events.
        Reports::getInstance().post(record("clientAction", fields), Reports::Mode::LogSearch);
    });
}
void libDebug::reportClientWarn(std::string_view kind, Value fields) {
    reportClient("clientWarn", kind, std::move(fields));
}

void send_codeInfo(std::string_view kind, Value fields) {
    quietly([&] { Reports::getInstance().post(record(kind, fields), Reports::Mode::Everywhere); });
}

void send_muti_logs(const Value& records) {
    quietly([&] {
        // The list is one message, so it takes one post from the allowance however many records it
        // holds.
        Value whole = Value::list();
        for (const Value& fields : records.items()) whole.push(record(fields["step"].text(), fields));
        Reports::getInstance().post(whole, Reports::Mode::Everywhere);
    });
}

struct Reports::Faults {
    std::mutex mutex;
    std::vector<std::string> texts;
};

Reports::Reports() : _faults(std::make_shared<Faults>()), _allowance(kMostAtOnce) {
    // The sink shares ownership of the list, so it needs nothing from this object and may run on
    // another thread.
    setFaultSink([faults = _faults](std::string_view where, std::string_view what) {
        const std::lock_guard lock(faults->mutex);
        // Bounds the list between two runs of takeFaults(); faults beyond 200 are dropped.
        if (faults->texts.size() < kMostSeen) faults->texts.push_back(fmt::format("{}: {}", where, what));
    });
    app().scheduler().every(0, [this] { takeFaults(); });
}

Reports::~Reports() { setFaultSink({}); }

void Reports::takeFaults() {
    std::vector<std::string> texts;
    {
        // The lock covers just the swap. A fault raised while reporting goes through the sink,
        // which takes the same mutex and would deadlock if it were still held here.
        const std::lock_guard lock(_faults->mutex);
        texts.swap(_faults->texts);
    }
    for (const std::string& text : texts) quietly([&] { scriptError(text); });
}

Value Reports::player() {
    const PlayerHook& player = playerHook();
    // Before the hook has a user, the id of the last login stands in and the other player fields
    // get fixed defaults.
    const bool known = player.getUserId() > 0;
    const int64_t id = known ? player.getUserId() : state().user_id;
    Value fields = Value::map({{"p", platformCode()},
                               {"id", std::to_string(id)},
                               {"c", known ? player.getCoins() : 0},
                               {"lv", known ? player.getLevel() : 0},
                               {"rt", known ? player.getRegisterTime() : 1},
                               {"_ts", known ? player.serverTime2 / 1000 : 0},
                               {"uuid", state().UUID},
                               {"appV", std::to_string(Config::getInstance().versionCode())},
                               {"debug", 0}});
    if (!state().SessionId.empty()) fields.set("sid", state().SessionId);
    return fields;
}

bool Reports::mayPost() {
    const double now = app().clock().monotonic();
    // Refills by the time since the last call, up to 60. With the allowance at 0, half a second
    // gives 0.5 * 2 = 1, enough for one post; a long quiet spell still allows no more than 60 at
    // once.
    _allowance = std::min(kMostAtOnce, _allowance + (now - std::exchange(_allowedAt, now)) * kPerSecond);
    if (_allowance < 1) {
        if (_leftOut++ == 0) log::warning("too many reports: some are left out");
        return false;
    }
    _allowance -= 1;
    return true;
}

void Reports::post(Value message, Mode mode) {
    // Comes first, since both the debug log and the post below use the cleaned message.
    message = withoutSecrets(message);
    if (log::wants(log::Level::Debug)) log::debug("report {}", json::write(message));
    // mayPost() stands last because it spends allowance: reports that stay here must not use it
    // up.
    if (state().appDebugMode || state().logCollector.empty() || !mayPost()) return;
    if (const int leftOut = std::exchange(_leftOut, 0); leftOut && message.isMap()) message.set("left_out", leftOut);
    const Value envelope =
        Value::map({{"sourcetype", "client"}, {"msg", std::move(message)}, {"mode", static_cast<int>(mode)}});
    app().http().send({.url = state().logCollector + "/send_qd_log",
                       .method = "POST",
                       .body = json::write(envelope),
                       .headers = {{"Content-Type", "application/json"}}});
}

void Reports::postOnce(std::string_view text, Value message, Mode mode) {
    const double now = app().clock().monotonic();
    // Entries are only cleared out once the table is full. If 200 texts are still inside their
    // minute, the report is dropped.
    if (_seen.size() >= kMostSeen) std::erase_if(_seen, [&](const auto& seen) { return seen.second.until <= now; });
    if (_seen.size() >= kMostSeen) return;
    Seen& seen = _seen[std::string(text)];
    if (now < seen.until) {
        ++seen.left;
        return;
    }
    // Counts those held back, not this one. An error posted at 0 s and seen again at 10 s and 20 s
    // goes out at 61 s with `repeated` 2.
    if (const int repeated = std::exchange(seen.left, 0)) message.set("repeated", repeated);
    seen.until = now + kSilence;
    post(std::move(message), mode);
}

}
