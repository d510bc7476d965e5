/*
 * Binds a phone number in two steps, first the number and then the code sent to it, and pays coins
 * for it. _verification says how long a code holds, _phone whether a number is bound, and _status
 * what coins there are; fillPage and the text field both derive the current step from them. The
 * replies to both steps update these values first and then push two events, one for the popups and
 * one for the field. A last command collects the coins, and its reply closes the popups.
 */
#include "src/Systems/ActComps/Operation/PhoneBinding.h"

#include "engine/scene/Action.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Systems/ActComps/Operation/Links.h"
#include "src/Systems/ActComps/Operation/TextField.h"

namespace ravo {

namespace {

constexpr std::string_view kPhoneActivity = "bind_phone_number_common";

enum class CodeState { NotSent, Sent, NumberBound };

struct CodeError {
    std::string_view field;  ///< of the reply
    int error_type;
    std::string_view text;
};
// The first that the reply has counts.
constexpr CodeError kCodeErrors[] = {{"phone_num_err", 1, "OPERATION.bad_phone"},
                                     {"send_max_num", 2, "OPERATION.too_many_codes"},
                                     {"send_fail", 3, "OPERATION.code_not_sent"},
                                     {"already_bound", 5, "OPERATION.phone_taken"}};

// Goes through the table in order, so a reply with both phone_num_err and send_fail gives the
// first, type 1. Without a known field the result has type 0 and no text, which clears the
// complaint in onRequestVerificationCode.
CodeError errorOfCodeReply(const Value& reply) {
    for (const CodeError& error : kCodeErrors)
        if (reply.has(error.field)) return error;
    return {};
}

/// It takes the number, then the code, and goes away once the number is bound.
Own<Node> makePhoneField(const PhoneBinding& binding) {
    if (binding.isBindPhone()) return nullptr;
    auto field = std::make_unique<TextField>(TextField::Kind::Digits);
    const auto refresh = [&binding, &node = *field](const Value& news) {
        // Once a code is sent the typed number must go, since the same field now takes the code.
        // The news from onSendBindPhone has no "code" entry, so a mistyped code stays for
        // correction.
        if (news["code"] == CodeState::Sent) node.clear();
        node.setVisible(!binding.isBindPhone());
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::INTERFACE_REFRESH, refresh,
                                                   field.get());
    // When the code has run out, the field takes a number again.
    field->run(
        action::forever(action::call([&binding, &node = *field, awaited = binding.getBindPhoneTime() > 0]() mutable {
            const bool awaits = binding.getBindPhoneTime() > 0;
            // exchange returns the state of the step before and stores the new one, so the field
            // is cleared only in the step where the code runs out, not in those after it.
            if (std::exchange(awaited, awaits) && !awaits) node.clear();
        })));
    return field;
}

}

void PhoneBinding::load() {
    systems().addRoutes({{"send_verification_code", [this](const Value& data) { onRequestVerificationCode(data); }},
                         {"is_sure_verification_code", [this](const Value& data) { onSendBindPhone(data); }},
                         {"collect_bind_phone_coins", [this](const Value& data) { recvCollectBindPhoneCoins(data); }}});
    addPlainPopups({"bind_mobile_number_popup", "bind_phone_number_common_popup"},
                   {.fill = [this](PlainPage& page) { fillPage(page); },
                    .refreshOn = {std::string(EVENTNAMES::BIND_MOBILE_NUMBER::INTERFACE_REFRESH)},
                    .closeOn = {std::string(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::COLLECT_BIND_COINS)},
                    .pays = {{"collect_bind_phone_coins", ""}},
                    .onClose = [this] { _complaint.clear(); },
                    .extra = [this](ActivityBaseDialog&) { return makePhoneField(*this); }});
    inbox().addSource({.lines = [this]() -> std::vector<PlainLine> {
        if (!activities::canPlay(kPhoneActivity) || !canShow50014Inbox()) return {};
        return {{.text = {"INBOX.phone"},
                 .prize = Value::map({{"coins", _status["coins"]}}),
                 .button = inboxButton([] { activityPopups().showActivityDialog(kPhoneActivity, 0, {}, true); })}};
    }});
}

void PhoneBinding::setData(const Value& data) {
    keepBlocks(data, {{"verification_code", _verification}, {"bind_phone", _phone}, {"phone_num_status", _status}});
}

std::string PhoneBinding::getBindPhoneUrl() const { return linkInText(_phone["url"].text()); }

int64_t PhoneBinding::getBindPhoneTime() const {
    // Seconds left: with end_ts at 1000 and the server at 940 it is 60. From 1000 on it is 0 or
    // less, and a page filled then asks for a number again.
    return _verification["bind_phone"]["end_ts"].asInt() - serverSeconds();
}

void PhoneBinding::requestVerificationCode(const std::string& phone_num) {
    activities::send("send_verification_code", Value::map({{"phone_num", phone_num}}));
}

void PhoneBinding::onRequestVerificationCode(const Value& data) {
    // The whole reply replaces the block that setData keeps here, and getBindPhoneTime reads
    // bind_phone.end_ts from it. This has to happen before the events, which make the page look at
    // the time left.
    _verification = data;
    const CodeState code = data.has("already_bound")  ? CodeState::NumberBound
                           : data.has("send_success") ? CodeState::Sent
                                                      : CodeState::NotSent;
    const CodeError error = errorOfCodeReply(data);
    _complaint = error.text;
    Value news = Value::map({{"is_code", true}, {"code", code}});
    // The first event refreshes the popups, the second reaches the text field; only the second is
    // given error_type.
    activities::pushEvent(EVENTNAMES::BIND_MOBILE_NUMBER::INTERFACE_REFRESH, news);
    activities::pushEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::INTERFACE_REFRESH,
                          news.set("error_type", error.error_type));
}

void PhoneBinding::sendBindPhone(const std::string& code) {
    activities::send("is_sure_verification_code", Value::map({{"bind_phone_num", code}}));
}

void PhoneBinding::onSendBindPhone(const Value& data) {
    // A reply with phone_num means that the code was accepted; without it the player is told that
    // the code was bad.
    _complaint = data.has("phone_num") ? "" : "OPERATION.bad_code";
    // This is what turns isBindPhone true, so it comes before the events that hide the field and
    // switch the page to its thanks.
    if (_phone && data.has("phone_num")) _phone.set("phone_num", data["phone_num"]);
    keepBlock(data["phone_num_status"], _status);
    const Value news = Value::map({{"is_code", false}});
    activities::pushEvent(EVENTNAMES::BIND_MOBILE_NUMBER::INTERFACE_REFRESH, news);
    activities::pushEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::INTERFACE_REFRESH, news);
}

void PhoneBinding::sendCollectBindPhoneCoins() { activities::send("collect_bind_phone_coins"); }

void PhoneBinding::recvCollectBindPhoneCoins(const Value& data) {
    _hasCollected = true;
    keepBlock(data["phone_num_status"], _status);
    activities::pushEvent(EVENTNAMES::BIND_PHONE_NUMBER_COMMON::COLLECT_BIND_COINS, Value::map());
    inbox().refresh();
}

void PhoneBinding::fillPage(PlainPage& page) {
    const bool hasCoins = _status["coins"].asInt() > 0;
    if (hasCoins) page.prize = Value::map({{"coins", _status["coins"]}});
    if (isBindPhone()) {
        page.text = {"OPERATION.thanks"};
        if (hasCoins) page.buttons = {plain::collect([this] { sendCollectBindPhoneCoins(); })};
        return;
    }
    const bool awaitsCode = getBindPhoneTime() > 0;
    // awaitsCode is copied into the button, so its action matches the step that this page was
    // filled for.
    const auto send = [this, awaitsCode](ActivityBaseDialog& popup) {
        if (awaitsCode)
            sendBindPhone(typedInto(popup));
        else
            requestVerificationCode(typedInto(popup));
    };
    // A complaint takes the place of the instruction until a reply without an error, or closing
    // the popup, clears it.
    page.text = {!_complaint.empty() ? _complaint : awaitsCode ? "OPERATION.enter_code" : "OPERATION.enter_phone"};
    page.buttons = {linkButton({"COMMON_BUTTON.see_more"}, getBindPhoneUrl()),
                    plain::button("btn_send", {"OPERATION.send"}, send)};
}

}
