/*
 * Checks which bet counts after a new list, a step up or down, a lock or a payout offer. The rig
 * opens a slot whose bets are 100, 200 and 500, and each change the control announces is collected
 * in told. That record is cleared once the slot is open, so a test sees only the changes it
 * caused. New lists go through take(), because the control adopts one only together with a new
 * level.
 */
#include "src/Common/AudioControl.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {
namespace {

struct Bets : SlotRig {
    std::vector<Value> told;  // everybody, of each bet that counts now

    Bets() {
        EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::CHANGE_BET, "test",
                                                 [this](const Value& data) { told.push_back(data); });
        open();
        told.clear();
    }
    BetControl& bets() { return ctl->bets(); }
    /// The server's bets, taken at a new level.
    void take(double defaultBet, std::vector<double> list) {
        // The list is only laid ready here. Without the higher level the refresh below would keep
        // the old bets.
        bets().setNextBets(std::move(list), defaultBet);
        ++user.level;
        bets().refreshBetList();
    }
};

TEST_F(Bets, NearestBetOfTheListIsChosenWhenTheLevelChanges) {
    // From 5000 the three bets are 4000, 3000 and 5000 away, so 2000 is taken. Its index is 2
    // because this index counts from one.
    take(5000, {1000, 2000, 10000});
    EXPECT_EQ(ctl->bets().getCurBet(), 2000);
    EXPECT_EQ(ctl->bets().getCurBetIndex(), 2);
    take(5000, {4000, 6000});
    EXPECT_EQ(ctl->bets().getCurBet(), 4000) << "of two as near the smaller";

    bets().setCurBet(6000);
    bets().setNextBets({1, 2}, 1);
    bets().refreshBetList();
    EXPECT_EQ(ctl->bets().getCurBet(), 6000) << "it stays until the level changes";
    // An empty list leaves a bet of 0, and stepping or asking for the maximum must cope with it.
    take(0, {});
    EXPECT_EQ(ctl->bets().getCurBet(), 0);
    ctl->bets().changeToUpBet();
    ctl->bets().setMaxBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 0) << "nothing to choose from";
}

TEST_F(Bets, UpAndDownGoRoundTheList) {
    ctl->bets().changeToUpBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    ctl->bets().setMaxBet();
    EXPECT_TRUE(ctl->bets().checkIsMaxBet());
    ctl->bets().changeToUpBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 100);
    ctl->bets().changeToDownBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 500);

    ctl->bets().setCurBet(9000);  // of no list: a gold spin's
    // Nothing in the list is above 9000, so going up keeps it, while going down finds 500. From
    // 150, which lies between two bets, up leads to the next higher one.
    ctl->bets().changeToUpBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 9000);
    ctl->bets().changeToDownBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 500);
    ctl->bets().setCurBet(150);
    ctl->bets().changeToUpBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
}

TEST_F(Bets, HigherBetsSoundHigher) {
    std::vector<double> list;
    for (int i = 1; i <= 30; ++i) list.push_back(i * 10);
    take(10, list);
    AudioControl& audio = AudioControl::getInstance();
    // A sound that is asked for singly does not play again.
    const auto wasHeard = [&](const std::string& name) {
        const bool heard = !audio.playEffect("sounds/bet/" + name + ".mp3", false, true);
        // Silence is restored so that the next question is not answered by a sound still playing.
        audio.stopAllEffects();
        return heard;
    };
    // The sound follows the place in the list and stops rising at 25, so the 28th and 30th bets
    // sound alike. A bet between two takes the lower one's place: 35 sounds as 30, and 275 as 270.
    // Outside the list, as at 5 or 300.5, it is the first sound.
    for (const auto& [bet, sound] : {std::pair{30.0, "bet3"},
                                     {280, "bet25"},
                                     {300, "bet25"},
                                     {300.5, "bet1"},
                                     {275, "bet25"},
                                     {35, "bet3"},
                                     {5, "bet1"}}) {
        ctl->bets().setCurBet(bet);
        EXPECT_TRUE(wasHeard(sound)) << bet;
    }
    ctl->bets().setCurBet(290);
    EXPECT_FALSE(wasHeard("global_max_bet"));
    ctl->bets().setCurBet(300);
    EXPECT_TRUE(wasHeard("global_max_bet"));
}

TEST_F(Bets, LockedBetCountsWhateverIsChosenMeanwhile) {
    ctl->bets().setPointBet(200);
    EXPECT_EQ(told.back(), json::parse(R"({"bet": 200, "isPointBet": true, "base_bet": 50})"));
    // The choice is remembered but not in force: the lock keeps 200 in what is read and announced,
    // and 500 counts once it is removed.
    ctl->bets().setCurBet(500);
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    EXPECT_EQ(told.back()["bet"], 200);
    ctl->bets().removePointBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 500);
    EXPECT_EQ(told.back(), json::parse(R"({"bet": 500, "isPointBet": false, "base_bet": 50})"));
}

TEST_F(Bets, PayoutBetOnlyRaises) {
    theme->themeid = 325;
    user.setThemePayoutTest(3);
    // This index counts from zero, so 1 means 200. The offer lifts 100 to 200 but leaves 500 as it
    // is.
    ctl->bets().setPayoutInfoData(json::parse(R"({"payout_bet_idx": 1})"));
    EXPECT_FALSE(ctl->bets().checkIsPayoutBet());
    ctl->bets().setPayoutBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 200);
    EXPECT_TRUE(ctl->bets().checkIsPayoutBet());
    ctl->bets().setMaxBet();
    ctl->bets().setPayoutBet();
    EXPECT_EQ(ctl->bets().getCurBet(), 500);
    // Three bets allow the indexes 0 to 2; one outside them must never pass as the payout bet.
    for (const char* beyond : {R"({"payout_bet_idx": 3})", R"({"payout_bet_idx": -1})"}) {
        ctl->bets().setPayoutInfoData(json::parse(beyond));
        EXPECT_FALSE(ctl->bets().checkIsPayoutBet()) << beyond;
    }
}

}
}
