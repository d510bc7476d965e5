#pragma once
// Around the World: bags from spins fill the goods of a season's shops. The controller takes the server's replies into
// the model, sends the commands and tells the views over its bus; docs/around-the-world.md lists the events.

#include "src/Hosts/FeatureController.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"
#include "src/Systems/AroundTheWorld/WildBagAllocation.h"

#include <set>

namespace ravo {

class AroundTheWorldController : public FeatureController, public Single<AroundTheWorldController> {
public:
    virtual ~AroundTheWorldController() = default;
    void load();
    void reset() override;

    const SeasonModel& model() const { return _model; }
    WildBagAllocation& wild() { return _wild; }

    // Availability.
    int getUnlockLevel() const override;
    bool isEnabled() const { return _enabled; }
    bool hasDownloaded() const override;
    bool isDownloadResLevelAvailable() const;
    std::vector<Package> getResource() const override;

    // Storing. Each fires the events of the fields that it is given.
    void setAtwData(const Value& block);  ///< a whole block
    void store(const Value& fields);
    void setATWBagNum(const Value& counts, bool add = false);
    void setWildBagInfo(const Value& bags) { store(Value::map({{"wild_bags", bags}})); }
    void updateDataByBag(const Value& result);

    // The tutorial.
    void nextGuide();
    void finishGuide() { sendATWGuide(SeasonModel::getMaxGuideIndex()); }

    // Prizes. The reply adds the coins to the player but not to the header: the view flies them, and calls
    // showBalance() when it is done. False: that prize is being collected already, and `then` is dropped.
    bool sendCollectATWProduct(int level, int index, AnswerCall then = {});
    bool sendCollectATWShop(int level, AnswerCall then = {});
    bool sendCollectATWAllShop(AnswerCall then = {});
    bool isCollecting(AtwGoodsId goods) const { return _collecting.contains({goods.level, goods.index}); }
    void showBalance() const;

    // Bags. Both lock the bag field and show the loading indicator; the result popup releases the lock.
    void sendOpenBagOneType(int kind) { sendOpenBags("open_atw_bag", Value::map({{"type", kind}})); }
    void sendOpenBagOneAll() { sendOpenBags("open_all_atw_bag", Value::map()); }
    void setBagFieldBtn(bool locked) { _bagFieldLocked = locked; }
    bool getBagFieldBtn() const { return _bagFieldLocked; }

    // The wild bag.
    bool stepWildBag(AtwGoodsId goods, bool raise);
    void resetWildBagInfo();  ///< gives an unconfirmed allocation up
    void setWildBagSelectedIndex(std::optional<AtwGoodsId> goods = {});
    std::optional<AtwGoodsId> getWildBagSelectedIndex() const { return _selectedGoods; }
    void ConsumeAtwWildBag(AnswerCall then = {});
    void setPrizeCollectCallback(std::function<void()> call);  ///< runs when the chain after the consume reply ends

    // Replies.
    void onLogin(const Value& reply);
    void onKeepAlive(const Value& reply);
    void onBatchSpin(const Value& reply);
    void onEnterTheme(const Value& reply);
    void onCollectDashboard(const Value& reply);

private:
    void setCurrentSeason(const Value& season);
    void updateEnableState(const Value& dailyConfig);
    void sendATWGuide(int index);
    bool sendCollect(AtwGoodsId prize, std::string_view command, Value payload, AnswerCall then);
    void sendOpenBags(std::string_view command, Value payload);
    void onATWGuide(const Value& reply);
    void onCollectATWProduct(const Value& reply);
    void onCollectATWShop(const Value& reply);
    void onCollectATWAllShop(const Value& reply);
    void oncollectOpenBagOneType(const Value& reply);
    void oncollectOpenBagOneAll(const Value& reply);
    void onConsumeAtwWildBag(const Value& reply);
    void takePrize(const Value& reply);
    void takeBagResult(Value result, const Value& reply);

    SeasonModel _model;
    WildBagAllocation _wild{_model};
    bool _enabled = false;
    bool _bagFieldLocked = false;
    std::set<std::pair<int, int>> _collecting;  // shop and goods; a shop's prize has no goods, the season's neither
    std::optional<AtwGoodsId> _selectedGoods;
    std::function<void()> _prizeCollectCallback;
};

inline AroundTheWorldController& atw() { return AroundTheWorldController::getInstance(); }
inline const SeasonModel& atwModel() { return atw().model(); }

}
