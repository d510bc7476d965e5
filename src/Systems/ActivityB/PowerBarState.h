#pragma once
// What the server has granted of the power-bar tapping game, its collect command, and the offer of the deluxe round.

#include "engine/base/Handle.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>

namespace ravo {

class Node;

struct PowerBarOffer {
    int64_t id = 0;    ///< of the store item
    std::string item;  ///< the product id
    double price = 0;
    std::optional<double> origin_price;
    Value benefit;
};

struct PowerBarResult {
    bool is_normal = true;
    double coins = 0, chips = 0;
    int reached = 0;               ///< the highest milestone
    double fill = 0;               ///< as a share of the deluxe bar
    const Node* button = nullptr;  ///< the coins fly from it before the request goes out
};

class PowerBarState : public Tracked {
public:
    ~PowerBarState() { _whenCollected.drop(); }
    void reset();

    /// {critical_strike_count, progress_list, collected_list, progress, prize_info, premium}; empty when there is none.
    const Value& getPowerBarData() const { return _status; }
    void setPowerBarData(const Value& status);
    const Value& getPowerBarPrizeInfo() const { return _topPrize; }  ///< {coins, chips}: the most that a game pays
    const Value& getLastPowerBarPrizeInfo() const { return _lastTopPrize; }
    std::optional<PowerBarOffer> getPowerBarStoreInfo() const;

    /// For who plays a normal game: one that he has bought waits, or was told of meanwhile.
    bool isBoughtGameNext() const { return _next["premium"].asBool() || _status["premium"].asBool(); }

    /// Without the game's package the callback comes at once.
    void showCrazyClickDialog(const Value& data = {}, Once<> callback = {});
    void showInTurn();  ///< after the prizes that are shown, unless it is open already

    /// Credits the tapped coins and sends the result. `done` hears true when the reply's prize has been shown; false at
    /// a refusal, which takes the coins back, or when no reply comes. Returns the seconds of the coins' flight.
    float sendCollectPowerBarPrize(const PowerBarResult& result, Once<bool> done = {});

    void onLogin(const Value& reply);
    void onCollectStore(const Value& reply);
    void onCollectPowerBarPrize(const Value& reply);

private:
    void begin(const Value& status);

    Value _next;  ///< the status of a game that waits behind the one that is played
    Value _status = Value::map(), _topPrize = Value::map(), _lastTopPrize, _offer;
    Once<bool> _whenCollected;
};

}
