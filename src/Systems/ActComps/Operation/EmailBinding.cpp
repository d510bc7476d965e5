/*
 * Collects an e-mail address from the player and pays a prize for it. The state is _flag, which is
 * 1 once an address is bound, and _prize, which holds what can still be collected. sendUserEmail
 * sends the address, onUserBindingEmail takes the answer, and sendUserBindPrizeCollect claims the
 * prize. The last two change the state before they fire the events that refresh or close the
 * popups, since fillPage builds the page from that state.
 */
#include "src/Systems/ActComps/Operation/EmailBinding.h"

#include "src/Common/libMM.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/Operation/TextField.h"

namespace ravo {

namespace {

constexpr std::string_view kEmailActivity = "collect_user_email";
constexpr int kEmailActivityId = 20053;
constexpr std::string_view kCollectEmailPrize = "collect_bind_email_prize";
constexpr std::string_view kEmailShownDay = "collect_email_show_time";

// Whether an address is bound is read once, when the field is made. A field already on screen
// therefore listens for successBindingEmail and hides itself.
Own<Node> makeAddressField(bool isBound) {
    if (isBound) return nullptr;
    auto field = std::make_unique<TextField>(TextField::Kind::Address);
    activityCenter().listenEvent("successBindingEmail", field.get(), [&node = *field] { node.setVisible(false); });
    return field;
}

}

void EmailBinding::load() {
    systems().addRoutes({{"set_user_extra_info", [this](const Value& data) { onUserBindingEmail(data); }}});
    addPlainPopups({"collect_user_email_popup", "collect_user_email_levelup"},
                   {.fill = [this](PlainPage& page) { fillPage(page); },
                    .refreshOn = {"successBindingEmail", "failBindingEmail"},
                    .closeOn = {"successCollectEmail"},
                    .pays = {{std::string(kCollectEmailPrize), ""}},
                    .onClose = [this] { _wasRefused = false; },
                    .extra = [this](ActivityBaseDialog&) { return makeAddressField(_flag == 1); }});
    // Asked for once a day after a video, and by who has run out of coins.
    EventCenter::getInstance().registerEvent(EVENTNAMES::ADVERTISE::VIDEO_PAID, "EmailBinding", [this] {
        // The check stores the day as a side effect, so it is made only when the dialog will
        // follow: a call whose result isn't used would spend that day's chance.
        if (checkShouldShowEmailDialog(false))
            activityPopups().showActivityDialog(kEmailActivity, 0, {}, false, Value::map({{"from", "stamp_set"}}));
    });
    DialogControl::getInstance().setSource(DialogControl::Offer::collect_user_email,
                                           {[this] { return _flag == 0 && activities::canPlay(kEmailActivity); },
                                            [](Once<> next) {
                                                activities::openPopup("collect_user_email_popup", false,
                                                                      Value::map({{"delay", 0.5}, {"from", "ooc"}}),
                                                                      std::move(next));
                                            }});
    // After a push message.
    activities::addEnterHandler(kEmailActivity, [](const Value& pair, Once<> next) {
        DeepLinkControl::getInstance().dropNotification(pair);
        activityCenter().setCanShowOutsideOfTime(kEmailActivity, true);
        activities::openPopup("collect_user_email_popup", false, {}, std::move(next));
    });
    inbox().addSource({.lines = [this]() -> std::vector<PlainLine> {
        // Left out when the activity can't be played or the prize of a bound address is gone. A
        // bound address with a prize still gets its line, because the player may have closed the
        // popup without collecting.
        if (!activities::canPlay(kEmailActivity) || (_flag == 1 && !_prize)) return {};
        return {{.text = {"INBOX.email"},
                 .prize = Value::map({{"coins", getEmailPrizeNum()}}),
                 .button = inboxButton([] { activityPopups().showActivityDialog(kEmailActivity, 0, {}, true); })}};
    }});
}

void EmailBinding::setData(const Value& user_info) {
    if (!user_info) return;
    _flag = static_cast<int>(user_info["email_bind"].asInt());
    // Until the answer to the collect, older replies still tell of the prize.
    if (user_info.contains("bind_email_prize") && !requests().isWaiting(kCollectEmailPrize))
        _prize = user_info["bind_email_prize"];  // null: it is paid
}

int64_t EmailBinding::getEmailPrizeNum() const {
    return StoreControl::getInstance().getActivityDataById(kEmailActivityId, "coinPrize")["coins"].asInt();
}

bool EmailBinding::checkShouldShowEmailDialog(bool force) {
    if (!activities::canPlay(kEmailActivity) || _flag == 1) return false;
    if (force) return true;
    const auto today = static_cast<int64_t>(User::getInstance().getLastDayTs());
    // The first unforced call of a day stores that day and returns true; the next finds the same
    // value and returns false. A forced call returns earlier and leaves the stored day alone.
    if (libMM::getIntegerForKey(kEmailShownDay) == today) return false;
    libMM::setIntegerForKey(kEmailShownDay, today);
    return true;
}

void EmailBinding::sendUserEmail(const std::string& address) {
    _wasRefused = !checkRightEmail(address);
    if (!_wasRefused)
        sendRequest("set_user_extra_info", Value::map({{"email", address}}), {.resend = true, .modal = true});
}

void EmailBinding::onUserBindingEmail(const Value& data) {
    // There are three outcomes: an error refreshes the page with the complaint, a success goes on
    // below, and another type merely clears _wasRefused.
    _wasRefused = data["type"] == "error";
    if (_wasRefused) activityCenter().updateEvent("failBindingEmail");
    if (data["type"] != "success") return;
    _flag = 1;
    // The prize from the reply has to be in place before the event, because the refreshed page
    // offers the collect button only when _prize is set.
    _prize = data["bind_email_prize"];
    activityCenter().updateEvent("successBindingEmail");
    activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::SUCCESS_BIND_EMAIL);
}

void EmailBinding::sendUserBindPrizeCollect() {
    // The state below changes without waiting for the answer. While this request is waiting,
    // setData ignores bind_email_prize, so an older reply that arrives meanwhile can't bring the
    // prize back.
    activities::send(kCollectEmailPrize);
    _flag = 1;
    _prize = {};
    activityCenter().updateEvent("successCollectEmail");
    inbox().refresh();
}

void EmailBinding::fillPage(PlainPage& page) {
    page.prize = _prize;
    if (_flag == 1) {
        page.text = {"OPERATION.thanks"};
        if (_prize) page.buttons = {plain::collect([this] { sendUserBindPrizeCollect(); })};
        return;
    }
    if (!_prize) page.prize = Value::map({{"coins", getEmailPrizeNum()}});
    page.text = {_wasRefused ? "OPERATION.bad_email" : "OPERATION.enter_email"};
    page.buttons = {plain::button("btn_send", {"OPERATION.send"},
                                  [this](ActivityBaseDialog& popup) { sendUserEmail(typedInto(popup)); })};
}

}
