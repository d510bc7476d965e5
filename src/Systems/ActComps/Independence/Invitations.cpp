/*
 * Runs the invitation popups: it lists the prizes for friends and missions, collects them, and
 * takes the code of the friend who invited the player. Each reply that carries `invite_friends`
 * replaces the record in _state, from which the page is filled and the variant chosen. The flags
 * isUpdating, isUpdateFromMain and isAwaited tie the dialog to a running update: a request made
 * meanwhile is only noted, and the dialog opens when the update has ended well. Events are sent
 * after the record is stored, so a popup that refreshes on them reads the new state.
 */
#include "src/Systems/ActComps/Independence/Invitations.h"

#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"
#include "src/Systems/ActComps/Operation/TextField.h"

namespace ravo {

void Invitations::load() {
    using namespace EVENTNAMES::MULTI_SHARE_INVITE;
    catalogue::onReply("collect_invite_num_prize", [this](const Value& data) { onCollectInviteNumPrize(data); });
    catalogue::onReply("collect_invite_mission_prize",
                       [this](const Value& data) { onCollectInviteMissionPrize(data); });
    catalogue::onReply("update_invite_prize", [this](const Value& reply) { onUpdateInvitePrize(reply); });
    // Both variants share one page. Opening either asks for an update with `from_main` set, so
    // that the reply refreshes this dialog and does not open it once more.
    addPlainPopups({"multi_share_invite_popup", "multi_share_invite2_popup"},
                   {.fill = [this](PlainPage& page) { fill(page); },
                    .refreshOn = {std::string(UPDATE), std::string(COLLECT_NUM_REWARD),
                                  std::string(COLLECT_MISSION_REWARD), std::string(BTN_COLLECT_ENABLE)},
                    .onOpen = [this] { sendUpdateInvitePrize(true); }});
    addPlainPopup({.key = "multi_share_invite_code",
                   .activities = {"multi_share_invite", "multi_share_invite2"},
                   .fill = [this](PlainPage& page) { fillCodeEntry(page); },
                   .extra = [](ActivityBaseDialog&) { return std::make_unique<TextField>(TextField::Kind::Digits); }});
    DialogControl::getInstance().setSource(DialogControl::Offer::multi_share_invite_popup,
                                           {.show = [this](Once<> next) { offerWhenOutOfCoins(std::move(next)); }});
}

void Invitations::reset() { _state = {}; }

// ---- The record ----

void Invitations::setMultiShareInviteData(const Value& record) {
    _state.record = record;
    setMultiShareInviteIsNew(record);
}

void Invitations::setMultiShareInviteIsNew(const Value& record) {
    // A record without `test_player` leaves the variant as it was, so partial replies do not
    // switch the player to the other popup.
    if (const Value& group = record["test_player"]) _state.isNew = group.asNumber() > 0;
}

Value Invitations::getMultiShareInviteData() const { return catalogue::orEmpty(_state.record); }

std::string Invitations::variant() const { return _state.isNew ? "multi_share_invite2" : "multi_share_invite"; }

// ---- Prizes ----

void Invitations::sendCollectInviteNumPrize(int64_t index) {
    // Remembered for the event that follows the prize, which names the place from 1: index 2 is
    // reported as 3.
    _state.numPrizePlace = index + 1;
    activities::send("collect_invite_num_prize", Value::map({{"index", index}}));
}

void Invitations::onCollectInviteNumPrize(const Value& data) {
    const Value& record = data["invite_friends"];
    if (!record) return;
    setMultiShareInviteData(record);
    // The record doubles as the prize to show. The events wait until that is done, and only then
    // do the rows refresh and the collect button come back.
    catalogue::showPrize(record, [this] {
        activities::pushEvent(EVENTNAMES::MULTI_SHARE_INVITE::COLLECT_NUM_REWARD,
                              Value::map({{"index", _state.numPrizePlace}}));
        activities::pushEvent(EVENTNAMES::MULTI_SHARE_INVITE::BTN_COLLECT_ENABLE,
                              Value::map({{"btn_enable", true}, {"delay", 0.5}}));
    });
}

void Invitations::sendCollectInviteMissionPrize(int64_t index, int64_t num) {
    activities::send("collect_invite_mission_prize", Value::map({{"index", index}, {"num", num}}));
}

void Invitations::onCollectInviteMissionPrize(const Value& data) {
    const Value& record = data["invite_friends"];
    if (!record) return;
    setMultiShareInviteData(record);
    // Here the place comes from the reply: a `mission_id` of 0 is reported as 1. It is computed
    // now and kept by value, because the reply may be gone when the prize has been shown.
    catalogue::showPrize(record, [place = record["mission_id"].asNumber() + 1] {
        activities::pushEvent(EVENTNAMES::MULTI_SHARE_INVITE::COLLECT_MISSION_REWARD, Value::map({{"index", place}}));
    });
}

void Invitations::sendSetInvitedFrom(const Value& from) {
    activities::send("set_invited_from", Value::map({{"from", from}}));
}

// ---- A fresh record before the dialog ----

void Invitations::sendUpdateInvitePrize(bool from_main) {
    const auto ended = [this](const Answer& answer) {
        // Read before the next line clears the flags. An update asked for by the open dialog never
        // opens another.
        const bool isAwaited = _state.isAwaited && !_state.isUpdateFromMain;
        // Cleared on failure as well, or later requests for the dialog would wait for an update
        // that is over. It must also come before showMultiShareDialog, which would otherwise only
        // note the request again.
        _state.isUpdating = _state.isUpdateFromMain = _state.isAwaited = false;
        if (answer && isAwaited) showMultiShareDialog();
    };
    // Modal only when no dialog asked, as the player is then waiting for one to open.
    sendRequest("update_invite_prize", Value::map(), {.resend = true, .modal = !from_main}, {this, ended});
    _state.isUpdating = true;
    _state.isUpdateFromMain = from_main;
}

void Invitations::onUpdateInvitePrize(const Value& reply) {
    if (const Value& record = reply["invite_friends"]) setMultiShareInviteData(record);
    // Sent even when the reply holds no record; the popup then fills from the old one.
    activities::pushEvent(EVENTNAMES::MULTI_SHARE_INVITE::UPDATE);
}

void Invitations::showMultiShareDialog(const Value& data, Once<> callback) {
    // The variant is read at this moment, so after an update the popup matches the record that has
    // just arrived.
    if (!_state.isUpdating) return activities::openPopup(variant() + "_popup", true, data, std::move(callback));
    callback.drop();
    _state.isAwaited = true;
}

// ---- The popups ----

void Invitations::offerWhenOutOfCoins(Once<> next) const {
    // If the player's variant cannot play, the turn passes straight to the next offer.
    if (!activities::canPlay(variant())) return next();
    activities::openPopup(variant() + "_popup", false, Value::map({{"delay", 0.5}, {"from", "ooc"}}), std::move(next));
}

void Invitations::fill(PlainPage& page) {
    const Value& record = _state.record;
    page.text = {"CATALOGUE.invite_about", {std::to_string(User::getInstance().user_id)}};
    const double friends = record["invite_num"].asNumber();
    for (int64_t i = 0; i < static_cast<int64_t>(record["num_prizes"].size()); ++i) {
        const Value& step = record["num_prizes"][i];
        const double target = step["target"].asNumber();
        // With 3 friends and a target of 5 the row shows 3 of 5 and its button is off; at 5 it can
        // be collected. `done` depends on the server's `collected` alone, not on the count.
        page.lines.push_back(
            {.text = {"CATALOGUE.invite_friends"},
             .progress = {friends, target},
             .prize = step["prize"],
             .button = plain::collect([this, i] { sendCollectInviteNumPrize(i); }).onlyIf(friends >= target),
             .done = step["collected"].asInt() == 1});
    }
    for (int64_t i = 0; i < static_cast<int64_t>(record["missions"].size()); ++i) {
        const Value& mission = record["missions"][i];
        // The number due goes back to the server as `num` with the mission's place: 2 due at place
        // 0 sends index 0 and num 2. With nothing due the button is off.
        const int64_t due = mission["due"].asInt();
        page.lines.push_back(
            {.text = {"CATALOGUE.invite_mission", {mission["level"].asInt()}},
             .prize = mission["prize"],
             .button = plain::collect([this, i, due] { sendCollectInviteMissionPrize(i, due); }).onlyIf(due > 0)});
    }
    // The code button is added only when the server allows an inviter to be set; otherwise the
    // page ends with its rows.
    if (record["can_set_inviter"].asInt() != 1) return;
    const auto askForCode = [] { activities::openPopup("multi_share_invite_code", true); };
    page.buttons = {plain::button("btn_code", {"CATALOGUE.have_code"}, askForCode).closing()};
}

void Invitations::fillCodeEntry(PlainPage& page) {
    const auto confirm = [this](ActivityBaseDialog& popup) {
        // The order matters. The code goes out first, so the update is asked for after it; the
        // update raises isUpdating, so the last call only notes that the dialog is awaited. Shown
        // before the update, the dialog would open at once with the old record.
        sendSetInvitedFrom(typedInto(popup));
        sendUpdateInvitePrize();
        showMultiShareDialog();
    };
    page.text = {"CATALOGUE.enter_code"};
    page.buttons = {plain::button("btn_confirm", {"COMMON_BUTTON.confirm"}, confirm).closing()};
}

}
