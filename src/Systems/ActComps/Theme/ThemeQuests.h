#pragma once
// The raffle, the ultimate quest and the mission store. The first two can run twice, each time in a slot of its own.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>

namespace ravo {

/// Opens at once with `overlap`, else at the front of the queue. While the activity cannot play it only calls back.
void showThemeActivityPopup(std::string_view activity, std::string_view key, Value data, Once<> callback, bool overlap);

/// Tickets that a slot's wins bring, and a store for them.
class Raffle {
public:
    struct Twin {
        std::string_view activity, block;
        bool keepsDelta;
    };
    static constexpr Twin kFirst{"raffle_winner_new", "jp_raffle", true};
    static constexpr Twin kSecond{"raffle_winner_new_extend", "jp_raffle_another", false};

    explicit Raffle(const Twin& twin) : _twin(&twin) {}
    const Twin& twin() const { return *_twin; }
    const Value& getRaffleWinnerNewData() const { return _record; }
    bool setRaffleWinnerNewData(const Value& reply);  ///< false: the reply lacks its block
    void takeWonTickets(const Value& reply);          ///< and tells its icon
    void sendCollectJpRaffleStorePrize(int index) const;
    void showRaffleWinnerNewDialog(const Value& data = {}, Once<> callback = {}, bool overlap = false) const;

private:
    const Twin* _twin;
    Value _record;
};

/// A track of stages whose prizes are collected one by one.
class UltimateQuest {
public:
    struct Twin {
        std::string_view activity, block, rewardPopup;
        bool guardsCollected;  ///< a late update cannot make a collected prize wait again
    };
    static constexpr Twin kFirst{"ultimate_quest", "theme_ultimate_challenge_info", "ultimate_quest_reward_popup",
                                 true};
    static constexpr Twin kSecond{"ultimate_quest_extend", "theme_ultimate_challenge_info_another",
                                  "ultimate_quest_reward_extend_popup", false};
    enum { kWaiting = 1, kCollected = 2 };  // `prize_collected`

    explicit UltimateQuest(const Twin& twin) : _twin(&twin) {}
    const Twin& twin() const { return *_twin; }
    const Value& getUltimateQuestData() const { return _record; }
    bool setUltimateQuestData(const Value& reply);           ///< false: the reply lacks its block
    std::optional<int> getUltimateQuestRewardIndex() const;  ///< from 1
    void checkUltimateQuestReward(Once<> callback, bool overlap = false) const;
    void checkShowUltimateQuest();  ///< a waiting prize shows once, a moment later
    void sendCollectThemeUltimateChallenge(int index) const;

private:
    const Twin* _twin;
    Value _record;
    std::optional<int> _offered;  ///< the waiting prize that the player has seen
};

/// Missions in one slot earn tokens, which buy prizes.
class MissionStore {
public:
    const Value& getMissionStoreData() const { return _record; }
    bool setMissionStoreData(const Value& reply);  ///< false: the reply lacks its block
    void takeWonTokens(const Value& reply);        ///< and tells its icon
    bool canTake(int index) const;                 ///< from 1
    static void sendCollectMissionStoreChallenge(int index, int count);
    void onCollectMissionStoreChallenge(const Value& data);
    static void showMissionStoreDialog(const Value& data = {}, Once<> callback = {}, bool overlap = false);

private:
    Value _record;
};

}
