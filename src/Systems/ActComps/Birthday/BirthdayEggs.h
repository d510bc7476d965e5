#pragma once
// The birthday's two kinds of eggs. Eggs and days count from 1.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

class BirthdayCake;
struct PlainChoice;
struct PlainPage;

/// Eggs unlock one after another. The latest is hidden in a screen; one that was missed costs chips.
class BirthdayTreasure {
public:
    static constexpr int kEggOfChallengeZone = 5;

    void load();
    void setBirthdayTreasureData(const Value& record) { keepBlock(record, _record); }
    const Value& getBirthdayTreasureData() const { return _record; }

    int getBirthdayTreasureProgress() const { return countFlags(1); }
    bool isBirthdayTreasureComplete() const { return countFlags(0) == 0; }
    bool isBirthdayTreasureCollectedByIndex(int egg) const { return _record["prize_collected"][egg - 1] == 1; }
    bool isBirthdayTreasureUnlockedByIndex(int egg) const { return _record && latestEgg() >= egg; }
    int64_t getBirthdayTreasureLeftTime(int egg) const;  ///< until it unlocks
    const Value& getBirthdayTreasurePrize(int egg) const { return _record["prize_ls_info"][egg - 1]; }
    const Value& getBirthdayTreasurePrice() const { return _record["chip_price"]; }

    // For a screen that hides an egg.
    bool isBirthdayTreasureGiftAvailable(int egg) const;
    Own<Node> getBirthdayTreasureGiftNode(int egg) const;  ///< null unless it is available

    static void showBirthdayTreasureReward(const Value& data, Once<> callback = {});  ///< data: {index}
    static void sendCollectBirthdayEggsDailyPrize(int egg = 1);

private:
    int latestEgg() const { return static_cast<int>(_record["prize_index"].asInt()); }
    int countFlags(int flag) const;
    void onCollectBirthdayEggsDailyPrize(const Value& reply);
    PlainChoice eggChoice(int egg) const;
    void fillNest(PlainPage& page) const;
    void fillEgg(PlainPage& page, int egg) const;

    Value _record;
};

/// An egg a day, and a pinata for their tokens. The record is in the centre's store, under 60009.
class PinataWeek {
public:
    static constexpr const char* kPopup = "birthday_cake_pinata";

    explicit PinataWeek(BirthdayCake& cake) : _cake(cake) {}
    void load();
    static void dealBirthdayWeekCollectionData(const Value& record);
    static Value record();

    static void sendCollectBirthPinataEggs(int day);
    static void sendCollectBirthPinata();

private:
    void onCollectBirthPinataEggs(const Value& reply);
    void onCollectBirthPinata(const Value& reply);
    void collect(const Value& reply, std::string_view event, const Value& payload);

    BirthdayCake& _cake;
};

}
