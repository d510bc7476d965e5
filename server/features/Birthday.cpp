// The birthday gift, and the player's avatar. The record "birthday": {ts, paid: the ts whose gift he has}.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"

namespace ravo::server {

namespace {

constexpr int64_t kBirthdayCoins = 2'000'000;

/// Pays once a birthday; asked again it gives nothing.
Value collectBirthdayGift(Request& request) {
    Value& birthday = request.record("birthday");
    if (birthday["paid"] == birthday["ts"]) return request.grant({});
    const Value ts = birthday["ts"];
    birthday.set("paid", ts);
    return request.grant(Value::map({{"coins", atHisBets(request, kBirthdayCoins)}}));
}

Value setUserExtraInfo(Request& request) {
    if (request.data.contains("email")) return {};  // the e-mail binding answers
    const int64_t avatar = request.data["user_icon_id"].asInt();
    if (avatar <= 0) return request.refuse("no such avatar");
    request.player().set("user_icon_id", avatar);
    return Value::map({{"user_icon_id", avatar}});
}

}

void loadBirthday(Commands& commands) {
    commands.addShared("set_user_extra_info", setUserExtraInfo);
    commands.join("login", [](Request& request, Value& reply) {
        if (const Value& avatar = request.player()["user_icon_id"]) reply.set("user_icon_id", avatar);
    });

    Feature birthday(commands, "birthday");
    birthday.add("collect_facebook_birthday_gift", collectBirthdayGift);
    birthday.join("login", [](Request& request, Value& reply) {
        if (const Value& ts = request.player()["birthday"]["ts"]) reply.set("birthday", Value::map({{"ts", ts}}));
    });
    birthday.addOrder("at", [](GameServer&, Account& player, const Value& arguments) {
        player.edit("birthday").set("ts", arguments[0]);
    });
}

}
