#pragma once
// Offers in which the player takes one of several: a deal of two, a pack of three, a slot of two.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

class ChooseOneDeal {
public:
    void load();
    void reset() { _record = {}; }

    void setChooseOneDealData(const Value& record);  ///< queues a deal that is bought and not finished for the lobby
    Value getChooseOneDealData() const;
    void setChooseOneDealGameCallback(const Value& disconnection);
    void resetChooseOneDealGameCallback();
    void onChooseOneDealGameEnterLobby(const Value& data);

    // The callback runs only when the offer cannot play; a popup that is queued does not get it.
    void addNewTwoChooseOneDealCollectDialog(const Value& data, Once<> callback = {});
    void addNewTwoChooseOneDealCollectDialogToPopupFront(const Value& data, Once<> callback = {});
    void addNewTwoChooseOneDealDialog(const Value& data, Once<> callback = {});

    void sendCollectNewTwoChooseOneDealPrize();

private:
    void onCollectNewTwoChooseOneDealPrize(const Value& data);
    void finishDeal();
    void fillOffer(PlainPage& page);
    void fillCollect(PlainPage& page);

    Value _record;
};

class PickOneSale {
public:
    void load();
    void reset() { _items = _showInfo = {}; }

    void setPickOneSalesData(const Value& store_item) { _items = store_item["item_list"]; }
    void setPickOneSalessShowInfo(const Value& record) { _showInfo = record; }
    Value getPickOneSalesData() const;
    Value getPickOneSalessShowInfo() const;  ///< on sale while its `purchase_flag` is 0

private:
    void fill(PlainPage& page) const;

    Value _items, _showInfo;
};

/// Its record lies in the centre's store, under (kActivityId, "data").
class ThemeDuel {
public:
    static constexpr int kActivityId = 20098;

    void load();
    void setStatus(const Value& status);
    void sendSlotPKSelect(int64_t day, int64_t tid);

private:
    void onSlotPKSelect(const Value& data);
    void fill(PlainPage& page);
};

}
