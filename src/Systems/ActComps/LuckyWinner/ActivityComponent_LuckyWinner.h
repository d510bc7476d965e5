#pragma once
// The ticket draws: purchases and gifts earn tickets, and an award waits after the draw until it is collected.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

struct TicketInfo {
    Value ticket, lucky_end_ts, awardList, prize_type, collected;
    int64_t type = 0;  ///< which draw the award belongs to
};

class ActivityComponent_LuckyWinner : public ActivityComponent, public Single<ActivityComponent_LuckyWinner> {
public:
    void load() override;
    void reset() override { _tickets = {}; }
    void setData(const Value& data, std::string_view from) override;
    void onCollectStore(const Value& data) override;
    void onCollectGiftCoin(const Value& data) override;

    const TicketInfo& getTicketInfo() const { return _tickets; }
    /// Merges ticket data and shows the tickets just gained. Only the popup of "lucky_winnerIV" gets the callback.
    void setTicketInfo(const Value& data, Once<> callback = {});

    bool isLuckyWinnerIIRewardsAvailable() const { return hasAward(2); }
    bool isLuckyWinnerIIIRewardsAvailable() const { return hasAward(8); }
    bool isLuckyWinnerIVRewardsAvailable() const { return hasAward(10); }
    bool isBonusWinnerRewardsAvailable() const { return hasAward(9); }
    /// Appends the id of the rewards activity whose award is there.
    void addAdvertiseNotConfigButShowLuckyWinner(std::vector<int>& ids) const;

    void collectLuckyWinner();
    void collectPrizeLuckyWinner();

private:
    bool hasAward(int type) const { return _tickets.awardList && _tickets.type == type; }
    bool isAwardDue() const { return _tickets.awardList && _tickets.collected.asInt() != 1; }
    void onLuckyWinnerCollect(const Value& data);
    void onLuckyWinnerPrizeCollect(const Value& data);
    void showTickets(const Value& count, Once<> callback) const;
    void loadPopups();
    void fillDraw(PlainPage& page);
    void fillAward(PlainPage& page);

    TicketInfo _tickets;
};

}
