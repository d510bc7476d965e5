#pragma once
// The coin rush, or new-year bonus. After a purchase the player picks a bonus, or sends it to his inbox.
// Its record has a `price` until he has picked, and then a `total_credit`.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class CoinRush {
public:
    void load();
    void take(const Value& data, std::string_view from);
    void onCollectGiftCoin(const Value& data);
    void onPickOrSendInbox(const Value& data);

    void setNewYearBonusData(const Value& record) { _record = record; }
    const Value& getNewYearBonusData() const { return _record; }
    static bool getBonusABTest() { return activities::canPlay("2020_bonus"); }

    static void purchaseEndData(Once<> callback, const Value& data);  ///< the pick
    static void showNewYearBonusDialog(const Value& data, bool overlap, Once<> callback = {});
    void sendNewYearBonusCollectCoin(const Value& data);

private:
    void showInLobby(const Value& queued, Once<> next) const;
    void fillResult(PlainPage& page);

    Value _record;
};

}
