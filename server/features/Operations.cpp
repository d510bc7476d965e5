// Prizes for an e-mail address and a phone number, the lucky draw, and the spin-up's farewell. No mail or text message
// is sent: a phone's code stands in the player's record "phone".

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/VipTier.h"
#include "server/activities/Rules.h"

#include <random>

namespace ravo::server {

namespace {

// Hands out one-time coin prizes for an e-mail address, a phone number and the spin-up's end, and
// runs a lucky draw fed by purchases. The bindings keep their data in the player's records "email"
// and "phone", where "paid" marks the prize as given; the draw and the farewell keep theirs in the
// state of the activity. A phone is bound in two steps, asking for a code and then confirming it,
// before its coins can be collected.
constexpr int64_t kCodesADay = 5;
constexpr int64_t kCodeSeconds = 120;

// The e-mail, the phone and the farewell share this amount, so a change here moves all three.
Value bindingPrize(Request& request) { return coinPrize(atHisBets(request, 1'000'000)); }

/// Due once for each player, when the record has that field; none when it is not.
Value takeBindingCoins(Request& request, const char* name, const char* field) {
    Value& record = request.record(name);
    if (!record.has(field) || record.has("paid")) return {};
    // Marked before the prize is returned, so a second call finds nothing. The caller must
    // therefore hand over what it gets: the owes callbacks return it, and collectBindingCoins
    // grants it.
    record.set("paid", true);
    return bindingPrize(request);
}

Value collectBindingCoins(Request& request, const char* name, const char* field) {
    const Value prize = takeBindingCoins(request, name, field);
    return prize ? request.grant(prize) : request.refuse("no prize is due");
}

Value unpaidEmailPrize(Request& request) {
    // Becomes empty once paid, so the replies stop advertising the prize even if the address is
    // changed later.
    return request.record("email").has("paid") ? Value() : bindingPrize(request);
}

void addEmailBinding(Commands& commands) {
    ActivityFeature email(commands, {"collect_user_email"});
    email.owes([](ActivityPlay& play) { return takeBindingCoins(play.request, "email", "address"); });
    email.addBlock("user_info", {"login", "keepalive"}, [](ActivityPlay& play) {
        return Value::map({{"email_bind", play.request.record("email").has("address") ? 1 : 0},
                           {"bind_email_prize", unpaidEmailPrize(play.request)}});
    });
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        // Also while the activity is off: a push message leads to its popup all the same.
        if (!request.record("email").has("paid"))
            info.edit("activities").edit("20053").set("coinPrize", bindingPrize(request));
    });
    commands.addShared("set_user_extra_info", [](Request& request) {
        // The command is shared, so a request without an e-mail gets an empty value rather than an
        // error.
        if (!request.data.contains("email")) return Value();
        const std::string address = request.data["email"].asText();
        // Only the length and the presence of an "@" are checked: 64 characters pass, 65 are an
        // error.
        if (address.size() > 64 || address.find('@') == address.npos) return Value::map({{"type", "error"}});
        request.record("email").set("address", address);
        return Value::map({{"type", "success"}, {"bind_email_prize", unpaidEmailPrize(request)}});
    });
    commands.add("collect_bind_email_prize",
                 [](Request& request) { return collectBindingCoins(request, "email", "address"); });
}

Value phoneRewardStatus(Request& request) {
    const bool isPaid = request.record("phone").has("paid");
    // Paid is the test here, not bound: a bound number whose coins are not collected yet still
    // shows its prize.
    return Value::map({{"is_show", isPaid ? 0 : 1}, {"coins", isPaid ? 0 : bindingPrize(request)["coins"].asInt()}});
}

Value sendVerificationCode(ActivityPlay& play) {
    Value& phone = play.request.record("phone");
    const std::string number = play.request.data["phone_num"].asText();
    // A bound number is final, so this comes before any check of the new one and uses up none of
    // the day's codes.
    if (phone.has("number")) return Value::map({{"already_bound", 1}});
    if (number.size() < 6 || number.size() > 15 || number.find_first_not_of("0123456789") != number.npos)
        return Value::map({{"phone_num_err", 1}});
    const int64_t today = play.request.server.today();
    // The count belongs to the stored day. With 5 sent today the next request is turned down; on
    // another day the stored day differs and the count starts from 0.
    const int64_t sentToday = phone["day"] == today ? phone["sent"].asInt() : 0;
    if (sentToday >= kCodesADay) return Value::map({{"send_max_num", 1}});
    // Only a request that passed the checks above is counted.
    phone.set("day", today).set("sent", sentToday + 1);
    const int64_t end = static_cast<int64_t>(play.request.server.now()) + kCodeSeconds;
    // The number stays under "asked" until the code is confirmed. The code lies between 100,000
    // and 999,999, so it has six digits and no leading zero. A new request replaces the previous
    // code and its end.
    phone.set("asked", number)
        .set("code", std::to_string(100'000 + std::random_device()() % 900'000))
        .set("code_end", end);
    return Value::map({{"send_success", 1}, {"bind_phone", Value::map({{"end_ts", end}})}});
}

Value checkVerificationCode(ActivityPlay& play) {
    Value& phone = play.request.record("phone");
    const bool isInTime = play.request.server.now() < phone["code_end"].asNumber();
    // A late code and a wrong one get the same empty map, so the client cannot tell them apart by
    // the reply.
    if (!isInTime || play.request.data["bind_phone_num"].asText() != phone["code"].asText()) return Value::map();
    // Binds the number the code was made for, not one taken from the confirming request.
    const Value number = phone["asked"];
    phone.set("number", number);
    return Value::map({{"phone_num", number}, {"phone_num_status", phoneRewardStatus(play.request)}});
}

void addPhoneBinding(Commands& commands) {
    ActivityFeature phone(commands, {"bind_phone_number_common", "bind_mobile_number"});
    phone.owes([](ActivityPlay& play) { return takeBindingCoins(play.request, "phone", "number"); });
    phone.addBlock("bind_phone", {"login", "keepalive"}, [](ActivityPlay& play) {
        // "0" stands for no bound number.
        return Value::map({{"phone_num", play.request.record("phone")["number"].asText("0")},
                           {"url", "Read the rules at https://ravo.example/phone-bonus"}});
    });
    phone.addBlock("phone_num_status", {"login", "keepalive"},
                   [](ActivityPlay& play) { return phoneRewardStatus(play.request); });
    phone.addBlock("verification_code", {"login"}, [](ActivityPlay& play) {
        return Value::map({{"bind_phone", Value::map({{"end_ts", play.request.record("phone")["code_end"].asInt()}})}});
    });
    phone.add("send_verification_code", sendVerificationCode);
    phone.add("is_sure_verification_code", checkVerificationCode);
    phone.add("collect_bind_phone_coins", [](ActivityPlay& play) {
        Value reply = collectBindingCoins(play.request, "phone", "number");
        // After a refusal the reply is empty and goes back as it is, without a status.
        return reply ? reply.set("phone_num_status", phoneRewardStatus(play.request)) : reply;
    });
}

// The first spin is free; each purchase gives one more.
constexpr int64_t kLuckyDrawCoins[] = {50'000, 100'000, 200'000, 1'000'000};

// The coins are fitted to his bets first and to his VIP tier after that.
Value luckyDrawPrize(Request& request, int64_t coins) {
    return coinPrize(atVipTier(request, atHisBets(request, coins)));
}

// The prizes keep the order of kLuckyDrawCoins, so an index into one is valid for the other; the
// spin relies on this for "win_index".
Value luckyDrawPrizes(ActivityPlay& play) {
    Value prizes = Value::list();
    for (const int64_t coins : kLuckyDrawCoins) prizes.push(luckyDrawPrize(play.request, coins));
    return prizes;
}

Value luckyDrawStatus(ActivityPlay& play) {
    const WaitingResult result(play.state);
    return Value::map({{"end_ts", play.run.end},
                       {"spin_num", Tokens(play.state).count()},
                       {"first_spin", play.state.has("spins") ? 1 : 0},
                       {"disconnect", result.shown()},
                       {"reward", result.table(luckyDrawPrizes(play))}});
}

// Plays out the tokens that are left, for the activity's owes. The coins are added up before they
// are scaled: wedges of 50,000 and 200,000 make one prize from 250,000. Without tokens the result
// is empty. The free spin is not played here.
Value spinLuckyDraws(ActivityPlay& play) {
    int64_t coins = 0;
    while (Tokens(play.state).spend(1))
        coins += kLuckyDrawCoins[play.request.server.random().whole(0, std::ssize(kLuckyDrawCoins) - 1)];
    return coins > 0 ? luckyDrawPrize(play.request, coins) : Value();
}

void addLuckyDraw(Commands& commands) {
    ActivityFeature draw(commands, {"live_lottery_tickets"});
    draw.owes(spinLuckyDraws);
    draw.onPurchase([](ActivityPlay& play, Sale&, Value&) { Tokens(play.state).add(1); });
    draw.addBlock("lucky_draw", {"login", "keepalive", "collect_store"}, luckyDrawStatus);
    draw.add("lucky_draw_spin", [](ActivityPlay& play) {
        // The order of the two tests makes the first spin free: without "spins" no token is
        // touched.
        if (play.state.has("spins") && !Tokens(play.state).spend(1)) return play.request.refuse("no spin is left");
        play.state.set("spins", play.state["spins"].asInt() + 1);
        const int64_t wedge = play.request.server.random().whole(0, std::ssize(kLuckyDrawCoins) - 1);
        // One list serves for both the prize won and the table shown with it, so the two agree.
        const Value prizes = luckyDrawPrizes(play);
        // The prize is not granted here. It waits in the state until "collect_lucky_draw" takes
        // it.
        WaitingResult(play.state).put(prizes[wedge], Value::map({{"win_index", wedge}}), prizes);
        return Value::map({{"lucky_draw", luckyDrawStatus(play)}});
    });
    draw.addAnyTime("collect_lucky_draw", [](ActivityPlay& play) {
        Value reply = WaitingResult(play.state).collect(play.request);
        return reply ? reply.set("lucky_draw", luckyDrawStatus(play)) : reply;
    });
}

Value spinupFarewell(ActivityPlay& play) {
    return Value::map(
        {{"coins", bindingPrize(play.request)["coins"]}, {"collected", play.state.has("collected") ? 1 : 0}});
}

void addSpinupFarewell(Commands& commands) {
    ActivityFeature farewell(commands, {"spinup_close"});
    farewell.addBlock("spinup_close_prize", {"login", "keepalive"}, spinupFarewell);
    farewell.owes(
        [](ActivityPlay& play) { return play.state.has("collected") ? Value() : bindingPrize(play.request); });
    farewell.add("collect_spinup_close_reward", [](ActivityPlay& play) {
        if (play.state.has("collected")) return play.request.refuse("it is collected");
        // Set before the status is built, so the reply already says collected, and the owes
        // callback then finds nothing more to give.
        play.state.set("collected", true);
        const Value prize = play.request.grant(bindingPrize(play.request));
        return Value::map({{"prize_result", prize}, {"spinup_close_prize", spinupFarewell(play)}});
    });
}

}

void loadOperations(Commands& commands) {
    addEmailBinding(commands);
    addPhoneBinding(commands);
    addLuckyDraw(commands);
    addSpinupFarewell(commands);
}

}
