#pragma once
// One family of badge activities: its skins, its record, and the popup of its next prize.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class BadgePrizeFamily {
public:
    enum class Rule {
        Reached,             ///< a prize is ready while its progress is at its target
        ReachedUncollected,  ///< and `collected_list` says 0
        Marked,              ///< `collected_list` says 1; 2 is collected, -1 out of reach
    };
    struct Skin {
        std::string activity, rewardPopup;
    };
    struct Row {
        std::string block, command;
        Rule rule;
        std::vector<Skin> skins;  ///< the first that can play counts
    };

    explicit BadgePrizeFamily(Row row) : _row(std::move(row)) {}
    void load();
    void reset();

    const Value& record() const { return _record; }
    bool take(const Value& data);  ///< false when the reply lacks the family's block
    int readyPrize() const;        ///< the lowest, from 1; 0: none
    void checkPopReward();         ///< queues its popup, unless one waits or is open
    void showRewardPop(const Value& data, Once<> callback, bool overlap) const;

private:
    bool isReady(int index) const;
    void sendCollect(int prize) const;
    void onCollect(const Value& data);
    void fillPrizes(PlainPage& page) const;
    void fillReward(PlainPage& page) const;

    Row _row;
    Value _record = Value::map();
    bool _popupWaits = false;
    bool _prizeShows = false;
};

}
