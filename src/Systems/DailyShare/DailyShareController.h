#pragma once
// The day's share tasks. A task is open (`collected` 0), has its reward waiting (1), or is done (2). No social service
// is connected: a share posts nothing, and only tells the server.

#include "src/Hosts/FeatureController.h"

#include <set>

namespace ravo {

class DailyShareController : public FeatureController, public Single<DailyShareController> {
public:
    static constexpr std::string_view kChanged = "share_data_changed";  ///< its own event

    DailyShareController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "daily_share"}) {}
    void load();
    void reset() override;

    /// Today's task of that kind: {coins, collected}, or none.
    virtual Value getShareData(int kind) const;
    /// Options: {delay, deal_pop, from}. Without tasks nothing opens.
    void showDailyShareDialog(const Value& options = {}, Once<> closed = {});

    virtual void share(int kind);
    void takeReward(int kind, const Node* from);  ///< the coins fly from that node
    /// Step 1: the player has shared; 2: he has taken the coins, which the caller has added.
    virtual void sendCollectSoliaire(int kind, int step);

private:
    void takeRecords(const Value& reply);
    void onCollect(const Value& reply);
    void onChanged();
    int countWaitingRewards() const;

    Value _records;          // by kind
    std::set<int> _sharing;  // kinds that were shared, before the server has answered
    std::set<int> _taking;   // kinds whose coins the player has, likewise
};

/// Sets up the daily share when the game starts.
void loadDailyShare();

}
