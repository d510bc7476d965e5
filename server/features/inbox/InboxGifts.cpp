#include "server/features/inbox/InboxGifts.h"

#include "server/GameServer.h"
#include "server/activities/Rules.h"

#include <algorithm>

namespace ravo::server::inbox {

namespace {
constexpr const char* kGiftListHook = "inbox gifts";
}

void addGift(Commands& commands, Gift gift) {
    const int type = static_cast<int>(gift.type);
    commands.addHook(kGiftListHook, [gift, type](Request& request, Value& list) {
        if (Value line = gift.shown(request)) list.push(line.set("gift_id", gift.id).set("gift_type", type));
    });
    commands.addShared("collect_gift_coin", [gift, type](Request& request) {
        if (request.data["gift_id"] != gift.id) return Value();
        if (!request.server.isOn("inbox") || !gift.shown(request)) return request.refuse("there is no such gift");
        Value reply = gift.collect(request);
        return reply ? reply.set("gift_type", type) : reply;
    });
}

Value giftList(Request& request) {
    Value list = Value::list();
    request.server.commands().runHook(kGiftListHook, request, list);
    return list;
}

void addLeftOvers(Commands& commands, std::vector<std::string> skins) {
    addLeftOversWhile(commands, skins.front(), [skins](Request& request) {
        return std::ranges::none_of(skins,
                                    [&](const std::string& skin) { return PlayersCalendar(request).isOn(skin); });
    });
}

void addLeftOversWhile(Commands& commands, const std::string& record, std::function<bool(Request&)> isLeftOver) {
    const auto shown = [record, isLeftOver](Request& request) {
        const WaitingResult results(request.record(record));
        if (results.count() == 0 || !isLeftOver(request)) return Value();
        return Value::map({{"prize", request.record(record)["waiting"][0]["prize"]}});
    };
    const auto collect = [record](Request& request) {
        return Value::map({{"prize", WaitingResult(request.record(record)).collect(request)}});
    };
    addGift(commands, {record + "_left_over", GiftType::Prize, shown, collect});
}

}
