/*
 * Keeps the share tasks as the server last sent them and reports the player's two steps, shared
 * and reward taken. Login, keepalive and collect replies all pass through takeRecords, which
 * stores them and announces the change through onChanged. Two sets bridge the time until the
 * server answers: _sharing holds back repeated shares, and _taking makes getShareData report a
 * reward as taken before the stored record says so. Code that needs a task's state should
 * therefore ask getShareData, not _records.
 */
#include "src/Systems/DailyShare/DailyShareController.h"

#include "src/Controllers/Reward/TapCollect.h"
#include "src/Hosts/Theme/JackpotShares.h"
#include "src/Systems/DailyShare/DailyShareDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr const char* kCollectShare = "collect_solitaire";
constexpr int kShareFooterId = 29;
enum ShareStep { kShared = 1, kRewardTaken };  // also a record's `collected` after that step

Value sharePayload(int kind, int step) { return Value::map({{"type", kind}, {"step", step}}); }

}

void DailyShareController::load() {
    route("login", &DailyShareController::takeRecords);
    route("keepalive", &DailyShareController::takeRecords);
    route(kCollectShare, &DailyShareController::onCollect);
    addLobbyEntry({.id = kShareFooterId,
                   .key = "share",
                   .icon = "#lobby/textures/lobby/icon_friends.png",
                   .open = [this] { showDailyShareDialog(); },
                   .count = [this] { return countWaitingRewards(); }});
}

void DailyShareController::reset() {
    _records = {};
    _taking.clear();
    _sharing.clear();
}

void DailyShareController::showDailyShareDialog(const Value& options, Once<> closed) {
    // When nothing opens the callback runs at once, so a caller waiting for the dialog to close
    // can go on.
    if (!_records || popups().getDialog("daily_share")) return closed();
    popups().popupDialogDirectly("daily_share", options, std::move(closed));
}

void DailyShareController::share(int kind) {
    // The insertion fails while a share of this kind awaits its answer, so repeated taps send one
    // request. The answer frees the kind, whatever its outcome.
    if (!_sharing.insert(kind).second) return;
    sendRequest(kCollectShare, sharePayload(kind, kShared), {.resend = true},
                {this, [this, kind](const Answer&) { _sharing.erase(kind); }});
}

void DailyShareController::takeReward(int kind, const Node* from) {
    const Value record = getShareData(kind);
    if (record["collected"].asInt() != kShared) return;
    // Marked before the request goes out: getShareData now gives 2 instead of 1, so a second tap
    // stops at the check above.
    _taking.insert(kind);
    collectAtTap({.command = kCollectShare,
                  .payload = sharePayload(kind, kRewardTaken),
                  .coins = record["coins"].asNumber(),
                  .button = from,
                  .prizeField = "share_prize"},
                 {this, [this, kind](const Answer& answer) {
                      // After a refusal the stored record counts again and the reward is offered
                      // once more. Other outcomes keep the mark until takeRecords drops it.
                      if (answer.outcome == Answer::Outcome::Refused) _taking.erase(kind);
                      onChanged();
                  }});
    onChanged();
}

void DailyShareController::sendCollectSoliaire(int kind, int step) {
    sendRequest(kCollectShare, sharePayload(kind, step), {.resend = true});
}

Value DailyShareController::getShareData(int kind) const {
    Value record = _records[std::to_string(kind)];
    if (record.isMap() && _taking.contains(kind)) record.set("collected", static_cast<int>(kRewardTaken));
    return record;
}

void DailyShareController::takeRecords(const Value& reply) {
    if (!reply["daily_share"].isMap()) return;
    _records = reply["daily_share"];
    // A record still at 1 does not yet know of the taking, so its mark stays. Once the server says
    // anything else, the record speaks for itself.
    std::erase_if(_taking, [this](int kind) { return _records[std::to_string(kind)]["collected"].asInt() != kShared; });
    onChanged();
}

void DailyShareController::onCollect(const Value& reply) {
    takeRecords(reply);
    EventCenter::getInstance().pushEvent(EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE);
}

void DailyShareController::onChanged() {
    refreshLobbyEntry();
    updateEvent(kChanged);
}

int DailyShareController::countWaitingRewards() const {
    int count = 0;
    // Counts the dialog's kinds 1 to 5. The jackpot share, kind 6, adds nothing to the lobby's
    // number.
    for (int kind = 1; kind <= DailyShareDialog::kRows; ++kind)
        count += getShareData(kind)["collected"].asInt() == kShared;
    return count;
}

namespace {

struct DailyJackpotShares : JackpotShares {
    static constexpr int kJackpotShare = 6;  // among the kinds of daily shares
    Value record() const override { return DailyShareController::getInstance().getShareData(kJackpotShare); }
    void sendCollect(int step) override {
        DailyShareController::getInstance().sendCollectSoliaire(kJackpotShare, step);
    }
};

}

void loadDailyShare() {
    app().single<DailyJackpotShares>().signIn();
    DailyShareController::getInstance().load();
    popups().mergePopupConfig({{"daily_share", {popup<DailyShareDialog>, {DOWNLOAD_TYPE::SYSTEM, "daily_share"}}}});
}

}
