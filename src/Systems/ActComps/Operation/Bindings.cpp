/*
 * Runs the binding of an e-mail address and of a phone number, each as a popup page that is filled
 * anew from the binding's state. A button sends what was typed, the reply changes that state, and
 * an event then makes the open page refresh, so the state has to be set before the event is sent.
 * E-mail goes from address to prize; the phone goes from number to code to coins, and fillPage
 * works out the current step each time.
 */
#include "src/Systems/ActComps/Operation/Bindings.h"

#include "src/Common/libMM.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Operation/TextField.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/SystemController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kEmailShownDay = "collect_email_show_time";

bool isAsciiLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isAsciiLetterOrDigit(char c) { return isAsciiLetter(c) || (c >= '0' && c <= '9'); }

PlainButton sendButton(PlainCall tap) { return plain::button("btn_send", {"OPERATION.send"}, std::move(tap)); }

// Takes its own copy because it may add to it. The error type goes only to the second event; the
// default of -1 leaves it out.
void refreshPhoneScreens(Value news, int errorType = -1) {
    activities::pushEvent(EVENTNAMES::BIND_MOBILE_NUMBER::INTERFACE_REFRESH, news);
    if (errorType >= 0) news.set("error_type", errorType);
    activities::pushEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::INTERFACE_REFRESH, news);
}

}

std::string refreshStringToAdapt(std::string_view text) {
    std::string kept;
    for (const char c : text)
        if (isAsciiLetterOrDigit(c) || c == '.' || c == '-' || c == '_' || c == '@') kept += c;
    return kept;
}

bool checkRightEmail(std::string_view text) {
    if (text.size() < 6 || text.size() > 64 || refreshStringToAdapt(text) != text) return false;
    // Exactly one @ is required, which also guarantees that the search for it below succeeds.
    if (!isAsciiLetterOrDigit(text.front()) || std::ranges::count(text, '@') != 1) return false;
    const std::string_view domain = text.substr(text.find('@') + 1);
    const size_t dot = domain.rfind('.');
    if (dot == domain.npos || dot == 0 || domain.find('_') != domain.npos) return false;
    const std::string_view ending = domain.substr(dot + 1);
    return ending.size() >= 2 && ending.size() <= 5 && std::ranges::all_of(ending, isAsciiLetter);
}

// ---- E-mail ----

void EmailBinding::load() {
    systems().addRoutes({{"set_user_extra_info", [this](const Value& data) { onUserBindingEmail(data); }}});
    // Both popups share one page and one typed text. They refresh on the two events that
    // onUserBindingEmail sends.
    addPlainPopups({"collect_user_email_popup", "collect_user_email_levelup"},
                   {.fill = [this](PlainPage& page) { fillPage(page); },
                    .refreshOn = {"successBindingEmail", "failBindingEmail"},
                    .pays = {{"collect_bind_email_prize", ""}},
                    .extra = [this](ActivityBaseDialog&) { return makeTextField(_typed); }});
    activities::addEnterHandler("collect_user_email", [](const Value&, Once<> next) {
        activities::openPopup("collect_user_email_popup", false, {}, std::move(next));
    });
}

void EmailBinding::setData(const Value& user_info) {
    // Replies without user information must not touch the flag, or a bound address could look
    // unbound.
    if (!user_info) return;
    _flag = static_cast<int>(user_info["email_bind"].asInt());
    keepBlock(user_info["bind_email_prize"], _prize);
}

bool EmailBinding::checkShouldShowEmailDialog(bool force) {
    // A flag of 1 means bound, and then not even force brings up the dialog.
    if (!activities::canPlay("collect_user_email") || _flag == 1) return false;
    if (force) return true;
    const auto today = static_cast<int64_t>(User::getInstance().getLastDayTs());
    if (libMM::getIntegerForKey(kEmailShownDay) == today) return false;
    // Written before the answer is used, so the question itself spends today's showing. A forced
    // call returns earlier and spends nothing.
    libMM::setIntegerForKey(kEmailShownDay, today);
    return true;
}

void EmailBinding::sendUserEmail() {
    // An address that fails the local check is not sent, and the mark makes the page say so when
    // it is next filled.
    _wasRefused = !checkRightEmail(_typed);
    if (_wasRefused) return;
    libUI::showLoading();
    activities::send("set_user_extra_info", Value::map({{"email", _typed}}));
}

void EmailBinding::onUserBindingEmail(const Value& data) {
    // Comes before the result is looked at, so that a refusal also takes away the loading screen
    // that sendUserEmail put up.
    libUI::hideLoading();
    _wasRefused = data["type"] == "error";
    if (_wasRefused) activityCenter().updateEvent("failBindingEmail");
    // Any other type ends here, with the earlier refusal already cleared but nothing bound.
    if (data["type"] != "success") return;
    // Flag and prize are set before the events, because the refreshed page chooses its text and
    // button by them.
    _flag = 1;
    _prize = data["bind_email_prize"];
    activityCenter().updateEvent("successBindingEmail");
    activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::SUCCESS_BIND_EMAIL);
}

void EmailBinding::sendUserBindPrizeCollect() {
    activities::send("collect_bind_email_prize", Value::map(), true);
    // Does not wait for the reply: with the prize cleared at once, a refilled page has no collect
    // button to send the request again.
    _flag = 1;
    _prize = {};
    activityCenter().updateEvent("successCollectEmail");
}

void EmailBinding::fillPage(PlainPage& page) {
    page.prize = _prize;
    // Bound is tested first, so an earlier refusal cannot show through afterwards.
    page.text = {_flag == 1 ? "OPERATION.thanks" : _wasRefused ? "OPERATION.bad_email" : "OPERATION.enter_email"};
    // Unbound gets the send button, bound with a prize the collect button, and bound without one
    // no button.
    if (_flag != 1)
        page.buttons = {sendButton([this] { sendUserEmail(); })};
    else if (_prize)
        page.buttons = {plain::collect([this] { sendUserBindPrizeCollect(); }).closing()};
}

// ---- Phone ----

void PhoneBinding::load() {
    systems().addRoutes({{"send_verification_code", [this](const Value& data) { onRequestVerificationCode(data); }},
                         {"is_sure_verification_code", [this](const Value& data) { onSendBindPhone(data); }},
                         {"collect_bind_phone_coins", [this](const Value& data) { recvCollectBindPhoneCoins(data); }}});
    // The page listens to one of the two events that refreshPhoneScreens sends, so it refreshes
    // once for each news.
    addPlainPopups({"bind_mobile_number_popup", "bind_phone_number_common_popup"},
                   {.fill = [this](PlainPage& page) { fillPage(page); },
                    .refreshOn = {std::string(EVENTNAMES::BIND_MOBILE_NUMBER::INTERFACE_REFRESH)},
                    .pays = {{"collect_bind_phone_coins", ""}},
                    .extra = [this](ActivityBaseDialog&) { return makeTextField(_typed); }});
}

void PhoneBinding::setData(const Value& data) {
    keepBlocks(data, {{"verification_code", _verification}, {"bind_phone", _phone}, {"phone_num_status", _status}});
}

// Above zero while a code can still be entered; fillPage takes that as the sign for the code step.
int64_t PhoneBinding::getBindPhoneTime() const { return activities::leftUntil(_verification["bind_phone"]["end_ts"]); }

void PhoneBinding::onRequestVerificationCode(const Value& data) {
    // The reply replaces the whole block, and its end time decides whether the page moves on to
    // the code.
    _verification = data;
    // An existing binding outweighs a successful sending: a reply with both gives 2, and one with
    // neither gives 0.
    const int code = data.has("already_bound") ? 2 : data.has("send_success") ? 1 : 0;
    int errorType = code == 2 ? 5 : 0;
    // Later tests overrule earlier ones, so a reply with both send_fail and phone_num_err reports
    // 1, not 3. An existing binding reports 5 unless one of these applies.
    if (data.has("send_fail")) errorType = 3;
    if (data.has("send_max_num")) errorType = 2;
    if (data.has("phone_num_err")) errorType = 1;
    _wasRefused = code != 1;
    refreshPhoneScreens(Value::map({{"is_code", true}, {"code", code}}), errorType);
}

void PhoneBinding::onSendBindPhone(const Value& data) {
    // The reply names the number only when the code was accepted; without it the attempt counts as
    // refused.
    _wasRefused = !data.has("phone_num");
    if (!_wasRefused) {
        if (_phone) _phone.set("phone_num", data["phone_num"]);
        activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::REFRESH_TICKETS_NUM);
    }
    // Stored before the screens refresh, because the page reads its coins from the status.
    keepBlock(data["phone_num_status"], _status);
    refreshPhoneScreens(Value::map({{"is_code", false}}));
}

void PhoneBinding::recvCollectBindPhoneCoins(const Value& data) {
    _hasCollected = true;
    keepBlock(data["phone_num_status"], _status);
    activities::pushEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::COLLECT_BIND_COINS, Value::map());
}

void PhoneBinding::fillPage(PlainPage& page) {
    // With no coins the page shows no prize, and a bound phone gets no collect button.
    const bool hasCoins = _status["coins"].asInt() > 0;
    if (hasCoins) page.prize = Value::map({{"coins", _status["coins"]}});
    // The order makes the steps: a bound phone ends the matter, a running code time asks for the
    // code, and otherwise the number is asked for, also after the time has run out. The code and
    // the number are typed into the same text, and _wasRefused belongs to whichever was sent last.
    if (isBindPhone()) {
        page.text = {"OPERATION.thanks"};
        if (hasCoins) page.buttons = {plain::collect([] { activities::send("collect_bind_phone_coins"); }).closing()};
    } else if (getBindPhoneTime() > 0) {
        page.text = {_wasRefused ? "OPERATION.bad_code" : "OPERATION.enter_code"};
        page.buttons = {sendButton([this] {
            activities::send("is_sure_verification_code", Value::map({{"bind_phone_num", _typed}}));
        })};
    } else {
        page.text = {_wasRefused ? "OPERATION.bad_phone" : "OPERATION.enter_phone"};
        page.buttons = {sendButton([this] {
            activities::send("send_verification_code", Value::map({{"phone_num", _typed}}));
        })};
    }
}

}
