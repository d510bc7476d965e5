#pragma once
// The links of the prize chain: the prize of a goods, of a shop and of the season.

#include "src/Network/Requests.h"
#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/UI/PopupController.h"

namespace ravo {

/// Closes once both the coins have flown and the server has answered. The chain goes on unless the prize is still due.
class AtwPrizePop : public AtwDialog {
public:
    void place() override;
    bool showsPrize() const override { return true; }

protected:
    struct Collecting {
        bool sendsAfterFlight = false;
        float rest = 0;  ///< seconds between the flight and the close
    };
    AtwPrizePop(std::string_view layout, std::string_view sound, const PopupData& data, AtwGoodsId prize,
                Collecting collecting);

    /// Shows the amount and wires the collect button.
    void offer(double coins, double shownCoins);
    virtual bool send(AnswerCall then) = 0;
    virtual void goOn();
    void onShown() override;
    void leaveScene() override;
    void bounceIn(std::string_view path, float delay);

    const AtwGoodsId _prize;
    SharedCallback _endCB;
    bool _failed = false;

private:
    void onTouchCollect();
    void onCollected();

    Collecting _collecting;
    double _coins = 0;
};

class ATW_Commodity_Prize_Pop : public AtwPrizePop {
public:
    explicit ATW_Commodity_Prize_Pop(const PopupData& data);
    void loadControls() override;

private:
    bool send(AnswerCall then) override;
    void onShown() override;
};

class ATW_Shop_Prize_Pop : public AtwPrizePop {
public:
    explicit ATW_Shop_Prize_Pop(const PopupData& data);
    void loadControls() override;

private:
    bool send(AnswerCall then) override;
    void onShown() override;
    void leaveScene() override;
};

/// Reopens the feature when it closes, and hands the chain's end callback to that dialog.
class ATW_Season_Prize_Pop : public AtwPrizePop {
public:
    explicit ATW_Season_Prize_Pop(const PopupData& data);
    void loadControls() override;

private:
    bool send(AnswerCall then) override;
    void goOn() override;
    void onShown() override;
    void leaveScene() override;
    void onSeasonChange() override;

    bool _seasonChanges = false;
};

}
