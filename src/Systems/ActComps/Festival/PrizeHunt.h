#pragma once
// The prize hunt sells gift packs of stamps. A bought pack is opened, its stamps are shown, and only then the purchase
// is collected.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

/// The screen that sells the packs. Either call may be left out.
struct PrizeHuntView {
    NodeHandle node;
    std::function<void()> updateLabelNode;
    std::function<void(Once<> done)> showBuyAction;
};

class PrizeHunt {
public:
    void load();
    void reset();
    void take(const Value& record, std::string_view from);

    void setPrizeHuntData(const Value& record);
    /// The offers by their keys, beside `count` and `pull_prize_type`; none before the first record.
    const Value& getPrizeHuntData() const { return _data; }
    void setPrizeHuntUI(PrizeHuntView view) { _view = std::move(view); }
    const PrizeHuntView& getPrizeHuntUI() const { return _view; }
    static void setBuyPrizeHuntOption(int packs = 1);
    static int getBuyPrizeHuntOption();  ///< 1 or 10

    // A bought pack. `data`: {pull_prize, p_identify, need_collect_store}.
    void showStampGiftPackDialog(Value data, Once<> callback = {});
    void showPrizeHuntCollectDialog(const Value& data, Once<> callback = {}, bool overlap = false);
    void showPrizeHuntCollectBoxPrizeDialog(const Value& data, Once<> callback = {});
    void showHalloweenPrizeHuntCollectBoxPrizeDialog(const Value& data, Once<> callback = {});
    void collectPrizeHuntPrize(const Value& data, Once<> callback = {});
    static void sendCollectStorePrizeHunt(const Value& data = {});
    static void prizeHuntPlayMusic(std::string_view name);

    // The stamps of all packs that were opened since the last collect.
    void setPrizeHuntCollectAllPrize(const Value& pull_prize);
    const Value& getPrizeHuntCollectAllPrize() const { return _stamps; }
    void resetPrizeHuntCollectAllPrize() { _stamps = Value::map(); }

private:
    void showBox(std::string_view key, const Value& data, Once<> callback);
    void addStamp(const Value& stamp);
    void fillShop(PlainPage& page) const;
    void fillPack(PlainPage& page) const;
    const Value& chosenOffer() const;

    Value _data;
    Value _stamps = Value::map();
    PrizeHuntView _view;
};

}
