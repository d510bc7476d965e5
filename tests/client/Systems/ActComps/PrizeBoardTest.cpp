/*
 * Plays the prize popups from the tap to the payment and compares what wheels, reels and cards
 * show with what the server drew. The server puts a draw into the account's waiting list; the
 * board moves until it rests on that entry, and collecting empties the list. The tests therefore
 * read the waiting entry before they call collect(), and watch isMoving() to tell a running board
 * from a resting one.
 */
#include "rig/PopupSteps.h"
#include "server/Account.h"
#include "src/Hosts/ActivityCenter/PrizeBoard.h"
#include "src/UI/BaseReel.h"
#include "src/UI/Dialog.h"
#include "src/UI/LuckyWheel.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

// Searches depth first, a parent before its children, and leaves out the starting node. The
// pointers belong to the tree and last as long as its nodes.
template <class T>
void collectNodes(const Node& from, std::vector<T*>& found) {
    for (const auto& child : from.children()) {
        if (auto* node = dynamic_cast<T*>(child.get())) found.push_back(node);
        collectNodes(*child, found);
    }
}

struct PrizeBoardTest : LiveGame {
    template <class T>
    std::vector<T*> nodes() const {
        std::vector<T*> found;
        // The search starts from the motif's parent, so it covers the motif's siblings too. With
        // no popup open there is no motif and the result is empty, which isMoving() relies on.
        if (const Node* motif = shown("root.motif")) collectNodes(*motif->parent(), found);
        return found;
    }
    bool isMoving() const { return !nodes<PrizeBoard>().empty() && nodes<PrizeBoard>().front()->isMoving(); }
    const Value& shownPrize() const { return nodes<PrizeBoard>().at(0)->shownPrize(); }
    void open(const std::string& key) {
        step("popup " + key);
        play(1);
    }
    void collect(const std::string& record) {
        tap("btn_collect");
        play(3);
        if (shown("node_prize")) tap("root.btn");  // it shows what is no money
        play(3);
        EXPECT_EQ(account()[record]["waiting"].size(), 0u);
        EXPECT_FALSE(isMoving());
        step("expect ledger");
    }
};

TEST_F(PrizeBoardTest, AWheelTurnsOnceForItsAnswerHoweverThatComes) {
    for (const std::string line : {"good", "late", "repeated", "lost", "refused"}) {
        SCOPED_TRACE(line);
        logIn({"activity on zorlex_ferris", R"(set zorlex_ferris {"spins": 1})"});
        open("zorlex_ferris_popup");
        if (line == "late") order("late 3 zorlex_ferris_spin");
        if (line == "repeated") order("repeat zorlex_ferris_spin");
        if (line == "lost") order("cut after zorlex_ferris_spin");
        if (line == "refused") order(R"(set zorlex_ferris {"spins": 0})");
        tap("btn_spin");
        play(1.5);
        // After 1.5 seconds an answer has come on the good and the repeated line. The late one
        // takes 3, the lost one was cut off, and the refused one brings no draw, so the wheel must
        // stand still. 25 seconds later every case has to be at rest.
        EXPECT_EQ(isMoving(), line == "good" || line == "repeated");
        play(25);
        EXPECT_FALSE(isMoving());
        if (line == "refused") continue;
        const Value waiting = account()["zorlex_ferris"]["waiting"][0];
        ASSERT_TRUE(waiting);
        EXPECT_EQ(shownPrize(), waiting["prize"]);
        // The wheel counts its segments from 0 and the server from 1: a win_index of 1 means that
        // pointed() is 0.
        EXPECT_EQ(nodes<LuckyWheel>().at(0)->pointed() + 1, waiting["shown"]["win_index"]);
        collect("zorlex_ferris");
    }
}

TEST_F(PrizeBoardTest, ADrawTurnsTheWheelToItsPrize) {
    for (const std::string activity : {"thanksgiving_lottery", "halloween_coupon_blast"}) {
        SCOPED_TRACE(activity);
        logIn({"activity on " + activity, "chips 10"});
        open(activity + "_popup");
        tap("btn_spin");
        play(1.5);
        EXPECT_TRUE(isMoving());
        play(8);
        EXPECT_EQ(shownPrize(), account()[activity]["waiting"][0]["prize"]);
        collect(activity);
    }
}

TEST_F(PrizeBoardTest, APrizeIsCollectedInMidSpinOrAfterThePopupWasClosed) {
    for (const bool isClosed : {false, true}) {
        SCOPED_TRACE(isClosed);
        logIn({"activity on zorlex_matrix", R"(set zorlex_matrix {"spins": 1})"});
        open("zorlex_matrix_popup");
        tap("btn_spin");
        play(1.5);
        EXPECT_TRUE(isMoving());
        // After reopening, the reels must come to rest on the stored draw instead of asking for a
        // new one, as the single spin is spent. In the other round the back key in mid-spin has to
        // collect the prize.
        if (isClosed) {
            frontDialog()->hide();
            play(2);
            open("zorlex_matrix_popup");
            play(6);
            const Value waiting = account()["zorlex_matrix"]["waiting"][0];
            for (const BaseReel* reel : nodes<BaseReel>()) EXPECT_EQ(reel->currentKey(), waiting["shown"]["win_idx"]);
        }
        step(isClosed ? "tap btn_collect" : "back");
        play(3);
        if (shown("node_prize")) tap("root.btn");  // he has not seen the prize before
        play(3);
        EXPECT_EQ(account()["zorlex_matrix"]["waiting"].size(), 0u);
        EXPECT_FALSE(isMoving());
        step("expect ledger");
    }
}

TEST_F(PrizeBoardTest, CardsPinballAndBlastShowWhatWasDrawn) {
    const auto waits = [](const std::string& record, const std::string& shown) {
        return "set " + record + R"( {"waiting": [{"prize": {"coins": 700}, "shown": )" + shown + "}]}";
    };
    struct Game {
        const char *activity, *popup, *shown;
        bool starts;  ///< by a tap
    };
    // The shown data must agree with itself: in the pinball entry the index_list 0, 7, 7 gives a
    // picked_list with 1 at place 0 and 2 at place 7. The first two games present the waiting draw
    // unasked, while store_blast waits for btn_spin.
    for (const auto& [activity, popup, draw, starts] :
         {Game{"texas_party", "texas_party_popup", R"({"special_card": 2, "win_idx": 3})", false},
          Game{"pinball_madness", "pinball_madness_popup",
               R"({"reward_list": [1, 1, 1], "index_list": [0, 7, 7], "picked_list": [1, 0, 0, 0, 0, 0, 0, 2]})",
               false},
          Game{"store_blast", "store_blast_wheel", R"({"segment": 7, "aid": 20040})", true}}) {
        SCOPED_TRACE(activity);
        logIn({std::string("activity on ") + activity, waits(activity, draw)});
        play(2);
        ASSERT_TRUE(popups().getDialog(popup)) << "what waits opens with the lobby";
        if (starts) tap("btn_spin");
        play(6);
        EXPECT_TRUE(shownPrize());
        collect(activity);
    }
}

}
}
