#pragma once
// A paid check-in: once it is bought, one prize a server day, seven in all. Its paid period may outlast the schedule.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

struct PlainPage;

/// All in which the two check-ins differ.
struct CheckInKind {
    std::string_view activity;
    std::string_view recordKey;
    std::string_view command;
    std::string_view collectedEvent;
    std::string_view reminderTitle;
    Value (*offer)();                ///< the store's
    void (*collectEgg)() = nullptr;  ///< left out: it has none
};

class CheckIn {
public:
    static constexpr int kDays = 7;
    explicit CheckIn(CheckInKind kind) : _kind(kind) {}
    const CheckInKind& kind() const { return _kind; }

    void load();  ///< its popups
    void reset() { _record = {}; }
    /// Also arms its reminders for the next trip to the background, in place of the other check-in's.
    void keep(const Value& record);
    const Value& record() const { return _record; }

    int activityId() const { return static_cast<int>(_record["activity_id"].asInt()); }
    std::string activityName() const;
    bool isActive() const { return _record["is_active"].asInt() == 1; }
    int64_t prizeGiftTs() const { return _record["today_ts"].asInt(); }
    int64_t prizeGetTime() const;  ///< seconds; below 0: today's prize is not taken
    bool isPrizeReady() const { return isActive() && prizeGetTime() < 0; }
    bool isTakenToday() const { return isActive() && !isPrizeReady(); }
    int prizeIndex() const { return static_cast<int>(_record["prize_index"].asInt()); }
    bool isAllCollected() const { return prizeIndex() >= kDays; }
    bool owesPrize() const { return isPrizeReady() && !isAllCollected(); }
    Value prizeList() const { return _record.has("prize_list") ? _record["prize_list"] : Value::list(); }
    bool hasEgg() const { return _record["bonus_coins"].asInt() == 1; }
    void clearEgg();

    int64_t endTime() const;  ///< of the paid period, else of the schedule; -1 without either
    int64_t leftTime() const;
    bool canPlay(std::string_view name) const { return name == activityName() && leftTime() >= 0; }
    bool isOffered() const;  ///< it runs, and its last prize was not taken before today
    bool canAddToEvents(int activity_type) const;
    bool canAddToLobby(int activity_type) const;

    void showDaysPrize(Once<> callback) const;  ///< calls back at once when none is owed
    void sendCollect() const;
    void onCollect(const Value& reply);
    void addReminders() const;

private:
    void fillWeek(PlainPage& page) const;
    void fillDaysPrize(PlainPage& page) const;

    const CheckInKind _kind;
    Value _record;
};

}
