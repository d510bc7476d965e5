#pragma once
// One player's season of Razodod Uzederezu, kept in his record "razodod". docs/protocol/razodod.md.

#include "server/Request.h"

namespace ravo::server {

class FlameSeason {
public:
    static constexpr int kLoginSlot = 1, kGameSlot = 2, kVipSlot = 3;
    static constexpr int kVideoSlot = 5, kPreSaleSlot = 6, kPremiumSlot = 7;
    static constexpr int kVipMission = 2007, kVideoMission = 2014, kLoginMission = 2015, kPurchaseMission = 9005;
    static constexpr int kBoosterOffer = 31003;
    static constexpr int kDayChallenge = 3;

    static FlameSeason current(Request& request);  ///< brought up to date
    static void bringUpToDate(Request& request);   ///< ends a season that is over, and deals the day's missions

    Value block() const;
    Value reply() const { return Value::map({{"razodod", block()}}); }
    Value ranking() const;

    // What moves missions.
    void countSpin(const Spin& spin);
    void count(int missionType, double amount);
    void countGameStep();  ///< in the seasonal game that the player has chosen
    void startBooster(int64_t seconds);
    bool isDayChallengeDone() const;  ///< that many missions were collected today

    // Commands: each returns its reply, or refuses.
    Value collectMission(int64_t index);
    Value collectPremium();
    Value completeWithChips(int64_t index);
    Value replaceVideoMission();
    Value collectReward(int64_t level, int64_t item);
    Value collectAll();
    Value collectSeason();
    Value collectGame(int64_t id, int64_t picks);
    Value restartGame(int64_t id);

private:
    explicit FlameSeason(Request& request);
    int64_t now() const;
    int playerLevel() const;
    int level() const;  ///< from 0
    bool isOpen() const;
    int64_t baseCoins() const;  ///< what prizes are multiples of; it follows his bets
    Value mission(int64_t index) const { return _record["missions"][index - 1]; }
    void setMission(int64_t index, Value mission) { _record.edit("missions").set(index - 1, std::move(mission)); }
    bool isPremiumLocked() const { return mission(kPremiumSlot)["type"] == kPurchaseMission; }
    bool isFinished(int64_t index) const;  ///< its flames are due; the purchase that unlocks the premium one has none

    void beginSeason();
    void endSeason();
    void payTrack();  ///< adds to what he is owed: finished missions and reached rewards
    void dealMissions();
    void countVipPoints();
    int gameMission() const;      ///< the type that counts his seasonal game's steps; 0: none does
    bool hasChangedGame() const;  ///< since its mission was dealt
    Value slotMission(int64_t index);
    Value nextMission(int64_t index);
    int64_t preSaleTheme() const;  ///< 0: no slot is on pre-sale
    bool isPreSaleMission() const;
    Value clubBooster() const;  ///< what a mission with enough flames gives besides; none: nothing
    bool isBoosterOn() const { return now() < _record["booster_end"].asInt(); }
    bool keepsBooster(int64_t index) const { return !isBoosterOn() && mission(index)["boosted"].asBool(); }
    void endBooster();  ///< once it is over: finished missions keep their doubled flames
    double flamesOf(int64_t index) const;
    Value shownMissions() const;
    void addFlamesOf(int64_t index);  ///< of a finished mission
    Value premiumPrize() const;
    Value raffleToken();  ///< none when it is not due
    Value rewards() const;
    bool isDue(const Value& reward) const;
    int64_t takeReward(int64_t level, int64_t item, const Value& reward);  ///< returns its coins
    struct Taken {
        int rewards = 0;
        int64_t coins = 0;
    };
    Taken takeRewards();                 ///< all that are due
    int64_t findGame(int64_t id) const;  ///< its place, or -1
    int placing() const;                 ///< from 0; -1: none
    Value bandPrize(int band) const;

    Request& _request;
    Value& _record;
};

}
