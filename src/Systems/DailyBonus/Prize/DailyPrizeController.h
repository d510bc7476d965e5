#pragma once
// The daily prize: one stamp a day in a cycle of days, each with its prize, and chests at certain counts of stamps.

#include "src/Hosts/FeatureController.h"

#include <vector>

namespace ravo {

struct DailyPrizeRecord {
    static constexpr size_t kWeekDays = 7, kChests = 5;

    struct Chest {
        int stamps = 0;  ///< opens it
        Value prize;
    };
    int stamps = 0, cycle = 0;  ///< the cycle is 0 while the server offers nothing
    size_t weekDay = 0;         ///< how many of the week's cells are stamped
    bool isOpen = false;        ///< today's stamp is still to be had
    double nextDayAt = 0;       ///< server seconds
    std::vector<Value> week;    ///< the cells' prizes
    std::vector<Chest> chests;

    static DailyPrizeRecord read(const Value& block);
};

class DailyPrizeMap;

class DailyPrizeController : public FeatureController, public Single<DailyPrizeController> {
public:
    /// On the controller's own bus, when the server's record differs from the last one.
    static constexpr std::string_view kChanged = "daily_prize_changed";

    DailyPrizeController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "daily_prize"}) {}
    void load();
    void reset() override;

    const DailyPrizeRecord& record() const { return _record; }
    bool isAvailable() const override { return _record.cycle > 0; }
    bool isOpen() const { return _record.isOpen; }
    double getTimeLeft() const;  ///< seconds until the next day

    /// Takes today's stamp. The reply books its prize, and that of the chest which it opens.
    void sendCollect(AnswerCall then);
    Handle<DailyPrizeMap> stampingMap;  ///< shows them; without it they are credited at once

private:
    void takeRecord(const Value& reply);
    void onEnterLobby(const Value& reply);
    void onCollect(const Value& reply);

    Value _block;
    DailyPrizeRecord _record;
};

inline DailyPrizeController& dailyPrize() { return DailyPrizeController::getInstance(); }

}
