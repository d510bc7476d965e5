#pragma once
// Santa's gifts: tickets buy gifts, gifts fill each character's bar, and each full bar gives a reward.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainLine;
struct PlainPage;

class SantasGift {
public:
    void load();
    void take(const Value& record, std::string_view from);

    void setSantasGiftData(const Value& record) { mergeBlock(record, _record); }
    const Value& getSantasGiftData() const { return _record; }
    std::vector<Value> getSantasGiftDailyData() const;  ///< by their tickets, rising; each has its `key`
    std::map<int64_t, Value> getSantasGiftUnlimitedData() const;
    int64_t getSantasGiftRefreshTime() const { return activities::leftUntil(_record["daily_mission_end_ts"]); }
    int getLastChosenGiftIndex() const { return _lastChosenGift; }  ///< from 1; 0 when it has run out
    void resetLastChosenGiftIndex() { _lastChosenGift = 0; }

    void sendChristmasGift(int gift_id, int npc_id);  ///< both from 0
    static void sendBuyChristmasGift(int index);      ///< from 1
    static void sendCollectChristmasReward(int reward_id);

private:
    void onSendChristmasGift(const Value& message);
    void onSendBuyChristmasGift(const Value& message);
    void onCollectChristmasReward(const Value& message);
    bool announceCharacter(const Value& record) const;  ///< returns whether the reward of the last receiver is due

    std::optional<int> giftToSend() const;
    PlainLine characterLine(int npc_id);
    void addCharacters(PlainPage& page);
    void fillCharacters(PlainPage& page);
    void fillMissions(PlainPage& page) const;

    Value _record;
    int _npcId = 0;  // who got the last gift, from 1
    int _lastChosenGift = 0;
};

}
