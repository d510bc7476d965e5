/*
 * Fills the inbox and pays out its gifts. Each source registers two things: a hook that adds its
 * line to the list, and a shared handler of "collect_gift_coin" that answers for its own gift ids
 * and returns an empty value for the others. No gift is stored here: lines are made from the
 * features' records whenever the list is asked for. Both halves must therefore agree on the id.
 */
#include "server/features/inbox/InboxGifts.h"

#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/activities/Rules.h"

namespace ravo::server::inbox {

namespace {

constexpr const char* kGiftListHook = "inbox gifts";
// Joined to the source's name it makes the gift's id, and collecting cuts it off again.
constexpr std::string_view kOwedSuffix = "_left_over";

/// The client takes the gift's name and picture from the activity.
void nameActivity(Request& request, const std::string& name, Value& gift) {
    if (const Tables::Activity* activity = request.server.tables().findActivity(name))
        gift.set("activity", activity->ids.front());
}

Value owedGift(Request& request, const std::string& source) {
    Value gift = Value::map({{"gift_id", source + std::string(kOwedSuffix)},
                             {"gift_type", GiftType::Prize},
                             {"prize", Owed(request, source).shown()},
                             {"source", source}});
    nameActivity(request, Owed(request, source).activity(), gift);
    return gift;
}

}

void addGift(Commands& commands, Gift gift) {
    const int type = static_cast<int>(gift.type);
    commands.addHook(kGiftListHook, [gift, type](Request& request, Value& list) {
        // An empty line means that there is nothing to collect now, so the gift stays out of the
        // list.
        if (Value line = gift.shown(request)) list.push(line.set("gift_id", gift.id).set("gift_type", type));
    });
    commands.addShared("collect_gift_coin", [gift, type](Request& request) {
        if (request.data["gift_id"] != gift.id) return Value();
        // The client's list may be old, and `collect` relies on a gift that is still shown, so
        // that is checked again here.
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

void addOwedPrizes(Commands& commands) {
    commands.addHook(kGiftListHook, [](Request& request, Value& list) {
        for (const std::string& source : Owed::sources(request)) list.push(owedGift(request, source));
    });
    commands.addShared("collect_gift_coin", [](Request& request) {
        const std::string_view id = request.data["gift_id"].text();
        if (!request.server.isOn("inbox") || !id.ends_with(kOwedSuffix)) return Value();
        // "razodod_left_over" leads back to the source "razodod".
        const Value prize = Owed(request, std::string(id.substr(0, id.size() - kOwedSuffix.size()))).collect();
        return prize ? Value::map({{"prize", prize}, {"gift_type", GiftType::Prize}}) : prize;
    });
}

void addResults(Commands& commands, const std::string& record) {
    const auto shown = [record](Request& request) {
        // The first waiting result is the one shown. With none waiting the prize is empty, and so
        // is the gift.
        const Value prize = request.record(record)["waiting"][0]["prize"];
        if (!prize) return Value();
        Value gift = Value::map({{"prize", prize}});
        nameActivity(request, record, gift);
        return gift;
    };
    const auto collect = [record](Request& request) {
        return Value::map({{"prize", WaitingResult(request.record(record)).collect(request)}});
    };
    // The id ends in "_result", so the handler of owed prizes passes it by.
    addGift(commands, {record + "_result", GiftType::Prize, shown, collect});
}

}
