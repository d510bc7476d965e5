#pragma once
// The Christmas raffle: a prize machine played with tokens, whose draws also give the pieces of two jigsaws. Its record
// stands in the activity centre's store.

#include "src/Event/EventNames.h"
#include "src/Hosts/FeatureController.h"
#include "src/Systems/ChristmasRaffle/RaffleDraw.h"

namespace ravo {

namespace EVENTNAMES::CHRISTMAS_RAFFLE {
inline constexpr std::string_view RECV_LOTTERY_COLLECT = "CHRISTMAS_RAFFLE.RECV_LOTTERY_COLLECT",
                                  RECV_PUZZLE_COLLECT = "CHRISTMAS_RAFFLE.RECV_PUZZLE_COLLECT",
                                  RECV_GRAPH_COLLECT = "CHRISTMAS_RAFFLE.RECV_GRAPH_COLLECT";
}

/// Popup keys.
namespace RAFFLE_SCREEN {
inline constexpr char MACHINE[] = "christmas_raffle_dialog", OFFER[] = "christmas_raffle_offer_dialog",
                      PRIZE[] = "christmas_raffle_prize_node", PRIZES[] = "christmas_raffle_prizes_dialog",
                      RULES[] = "christmas_raffle_rule_dialog", JIGSAW[] = "christmas_jigsaw_dialog",
                      JIGSAW_PRIZE[] = "christmas_jigsaw_prize_dialog", JIGSAW_RULES[] = "christmas_jigsaw_rule_dialog";
}

class c60036Controller : public FeatureController, public Single<c60036Controller> {
public:
    static constexpr int kId = 60036;
    static constexpr char kName[] = "christmas_raffle";

    c60036Controller();
    void load();
    void reset() override { draw.reset(); }
    bool isAvailable() const override;
    /// Opens one of RAFFLE_SCREEN at once. When the raffle can't play, only the callback runs.
    void showScreen(std::string_view key, const Value& data = {}, Once<> callback = {}) const;

    // The record.
    Value record() const;
    int64_t getTokenNum() const { return record()["token"].asInt(); }
    double getOneDollarCoins() const { return record()["one_dollar"].asNumber(); }
    Value getAllReward() const { return record()["all_reward"]; }
    int getAllRewardNums() const { return static_cast<int>(getAllReward().size()); }
    static constexpr size_t getLotteryPayMaxCount() { return 3; }
    int countPieces(std::string_view jigsaw) const;  ///< "gold" or "silver"
    bool isJigsawComplete(std::string_view jigsaw) const;
    bool canCollectPushGraph() const;
    Value getRazododUzederezuTokenByIndex(int index) const;  ///< a mission's third reward, or none
    /// The raffle's status in the reply to a mission's collect; it waits here until the tokens are credited.
    void setBCCollcetData(Value status);
    Value getBCCollcetData() const;

    void handleActivityData(const Value& status, bool isLogin);
    void collectToken(const Value& data);

    // The draws that the server holds.
    Value getDisconnectSpin() const { return record()["disconnect"]["spin"]; }
    size_t getDisconnectSpinIdx() const;  ///< how many of them have been shown
    RaffleResult takeHeldDraw();
    Value getSpinReward() const;  ///< their sum

    bool canSkipSpin() const;
    void setSkipSpinSelect(bool status);

    // Commands.
    void sendChristmasLotterySpin(int num);
    void sendChristmasLotteryCollect();
    void sendChristmasPuzzleCollect(std::string_view puzzle_type);
    void sendChristmasLotteryPushGraphCollect();
    bool isCollecting() const;

    RaffleDraw draw;

private:
    void onLogin(const Value& data);
    void onStatus(const Value& data);
    void onChristmasLotterySpin(const Value& data);
    void onChristmasLotteryCollect(const Value& data);
    void onChristmasPuzzleCollect(const Value& data);
    void onChristmasLotteryPushGraphCollect(const Value& data);
    void onCollected(const Value& data, std::string_view event);
    void showOwed(const Value& entry, Once<> next) const;
};

inline c60036Controller& christmasRaffle() { return c60036Controller::getInstance(); }

}
