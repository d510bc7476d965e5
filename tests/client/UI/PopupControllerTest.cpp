/*
 * Checks in what order popups open and their callbacks run, and that neither a failed dialog nor a
 * missing answer holds the queue for good. Dialogs are offered under short keys; opening one and
 * running its callback both write into said, and take empties it, so an expectation covers what
 * happened since the last one. tail and front go through the queue, popupDialogDirectly passes it
 * by, and popupDialogInTurn forms a line of its own ahead of it. Time passes only in app.play and
 * app.frame, so whatever shows without them happened within the call.
 */
#include "src/UI/PopupController.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/Common/FadeAway.h"
#include "src/Common/GameScene.h"
#include "src/Common/PlayerAttention.h"
#include "src/UI/DialogMotion.h"

#include "tests/client/Common/TestSlot.h"

#include <gtest/gtest.h>

namespace ravo {

namespace {

/// Writes down what happens, in order: "+a" opened, "-a" its callback ran.
class PopupControllerTest : public testing::Test {
protected:
    PopupControllerTest() {
        // The dialogs need a scene to open in, so it is entered, with one frame run, before
        // anything is offered.
        enterScene(std::make_unique<GameScene>("LobbyScene"));
        app.frame();
        for (const std::string key : {"a", "b", "c"}) offer(key);
        // The next three go wrong in different ways: no dialog, an exception, and a dialog that
        // closes while it is still being shown.
        offer("none", [](const Value&) { return nullptr; });
        offer("broken", [](const Value&) -> Own<Dialog> { throw std::runtime_error("no such thing"); });
        offer("shy", [this](const Value&) { return dialog("shy", [](Dialog& self) { self.hide(); }); });
    }
    // A dialog that reports its own opening. The base class shows it first, so an opens that calls
    // hide, as "shy" does, meets a dialog that is already up.
    struct Probe : CreatorNode {
        std::function<void()> opens;
        void show(double delay) override { CreatorNode::show(delay), opens(); }
        void onBackKey() override { hide(); }
    };
    Own<Dialog> dialog(const std::string& key, std::function<void(Dialog&)> onShow = {}) {
        auto made = std::make_unique<Probe>();
        // The raw pointer stays valid because the function lives inside the dialog it points to.
        made->opens = [this, key, onShow, self = made.get()] {
            said += "+" + key;
            if (onShow) onShow(*self);
        };
        return made;
    }
    // Merges a single entry into the config. The empty second part names no package, so the dialog
    // is made without a download. Without a maker, the key gets a plain Probe.
    void offer(const std::string& key, std::function<Own<Dialog>(const Value&)> make = {}) {
        if (!make) make = [this, key](const Value&) { return dialog(key); };
        popups().mergePopupConfig({{key, {std::move(make), {}}}});
    }
    // The callback for one popup; a missing or doubled call shows in said at once.
    Once<> note(const std::string& key) {
        return [this, key] { said += "-" + key; };
    }
    void tail(const std::string& key) { popups().addDialogToPopupTail(key, {}, note(key)); }
    void front(const std::string& key) { popups().addDialogToPopupFront(key, {}, note(key)); }
    std::string take() { return std::exchange(said, {}); }

    App app{{.draws = false}};
    std::string said;
    log::Capture log;
};

}

TEST_F(PopupControllerTest, QueuedPopupsOpenOneAfterTheOther) {
    // a opens within its own call, as nothing is before it. c is put in front of b, but cannot
    // pass the open a.
    tail("a"), tail("b"), front("c");
    EXPECT_EQ(take(), "+a");
    EXPECT_TRUE(popups().isPopupProcessing());
    popups().popupDialogDirectly("b", {}, note("direct"));  // waits for nobody
    EXPECT_EQ(take(), "+b");
    popups().getDialog("a")->hide();
    // The callback runs first and the next popup opens after it, all inside hide.
    EXPECT_EQ(take(), "-a+c");
    EXPECT_EQ(popups().getDialog("a"), nullptr);
    popups().getDialog("c")->hide();
    EXPECT_EQ(take(), "-c+b");
    app.play(1);  // the closed ones are removed: nothing runs twice
    EXPECT_EQ(take(), "");
}

// A popup that can't open still runs its callback, so whoever waits for it goes on, and the next
// in line opens.
TEST_F(PopupControllerTest, NothingStallsTheQueue) {
    for (const std::string key : {"unknown", "none", "broken", "shy"}) {
        tail(key), tail("a");
        // shy does open, so it alone has a "+" before its "-".
        EXPECT_EQ(take(), (key == "shy" ? "+shy-" : "-") + key + "+a");
        popups().getDialog("a")->hide();
        EXPECT_EQ(take(), "-a");
    }
    EXPECT_TRUE(log.has("unknown: nobody offers it"));
    // A rule is asked before the dialog is made; its exception must end only the popup in
    // question.
    popups().addPopupRule([](std::string_view) -> Popup { throw std::runtime_error("no such season"); });
    tail("odd"), tail("a");
    app.frame();
    EXPECT_EQ(take(), "-odd+a");
}

// These ends do not go through the dialog's own hide, so nobody tells the queue at that moment. It
// has to notice by itself, and two frames must be enough.
TEST_F(PopupControllerTest, ADialogMayEndWithoutASound) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"removed", [] { popups().getDialog("a")->removeFromParent(); }},
        {"closed past hide", [] { closeDialog(popups().getDialog("a"), popExitWin); }},
        {"forgotten", [] { popups().resetDialog("a"); }},
        {"scene change", [] { enterScene(std::make_unique<GameScene>("PlayScene")); }}};
    for (const auto& [how, end] : ends) {
        tail("a"), tail("b");
        take();
        end();
        app.frame(), app.frame();
        EXPECT_EQ(take(), "-a+b") << how;
        // Closes b and drops the record, so the next way of ending starts with an empty queue.
        popups().getDialog("b")->hide();
        take();
    }
}

TEST_F(PopupControllerTest, ACallbackMayOpenTheNextPopup) {
    // The callback runs before the next popup is chosen, so c, put in front from inside it, comes
    // before the waiting b.
    popups().addDialogToPopupTail("a", {}, [this] { front("c"); });
    tail("b");
    popups().getDialog("a")->hide();
    EXPECT_EQ(take(), "+a+c");
}

TEST_F(PopupControllerTest, ALongChainOfPopupsThatCantBeMadeStaysFlat) {
    // Each callback asks for the next popup, which fails at once and runs its callback in turn. If
    // each request ran inside the one before it, 10,000 of them would pile up on the stack.
    int left = 10'000;
    std::function<void()> next = [&] {
        if (left-- > 0) popups().addDialogToPopupTail("none", {}, Once<>(next));
    };
    // Each failure would otherwise write its own line to the log.
    log::setLevel(log::Level::Off);
    next();
    log::setLevel(log::Level::Warning);
    // The last call finds 0 and leaves -1, so a negative number proves that the chain reached its
    // end.
    EXPECT_LT(left, 0);
}

TEST_F(PopupControllerTest, TheQueueWaitsForSpinsAndForMarkedDialogs) {
    popups().setPopupState(false);
    tail("a");
    EXPECT_FALSE(popups().isPopupProcessing());  // a reel that waits for popups would wait for ever
    // Each reason to wait begins before the one before it ends, so the queue is never free in
    // between: the switched-off state, then the spin, then the key.
    popups().setThemeSpin(true);
    popups().setPopupState(true);
    popups().setShowKey("archer/ui/map");
    popups().setThemeSpin(false);
    app.play(0.1);
    EXPECT_EQ(take(), "");
    popups().setHideKey("archer/ui/map");
    // Taking away the last reason opens the popup at once, without a frame.
    EXPECT_EQ(take(), "+a");
}

TEST_F(PopupControllerTest, TheQueueWaitsForAShowUntilItFadesAway) {
    Node& show = *scene()->addChild(Node::create());
    // The mark on any node of the scene, not only on a dialog, holds the queue.
    show.setMark("holdsPopups", true);
    tail("a");
    app.play(1);
    EXPECT_EQ(take(), "");
    fadeAway(show, 5);
    app.play(0.1);
    // The queue goes on while the show is still fading; it does not wait for the node to be gone.
    EXPECT_EQ(take(), "+a");
}

TEST_F(PopupControllerTest, TheQueueWaitsForThePrizeThatFollowsAPrize) {
    offer("prize", [this](const Value&) {
        Own<Dialog> prize = dialog("prize");
        prize->setMark("holdsPopups", true);
        return prize;
    });
    // The callback queues a first and opens the second prize after it. The mark on the new prize
    // must still hold a back.
    popups().popupDialogDirectly("prize", {}, [this] {
        tail("a");
        popups().popupDialogDirectly("prize");
    });
    // The first record also contains the opening before the loop.
    for (const char* expected : {"+prize+prize", "+a"}) {
        popups().getDialog("prize")->hide();
        app.play(0.1);
        EXPECT_EQ(take(), expected);
    }
}

TEST_F(PopupControllerTest, APrizeWaitsForTheOneBeforeItAndGoesBeforeTheQueue) {
    offer("prize", [this](const Value&) {
        Own<Dialog> prize = dialog("prize");
        prize->setMark("holdsPopups", true);
        return prize;
    });
    // Both prizes have the same key and neither is dropped: the second waits until the first has
    // closed.
    popups().popupDialogInTurn("prize", {}, note("first"));
    popups().popupDialogInTurn("prize", {}, note("second"));
    tail("a");
    app.play(1);
    EXPECT_EQ(take(), "+prize");
    popups().clearPopupList();  // by a payment, or another slot
    tail("b");
    // Clearing the queue ends a without opening it, but leaves the prizes in their line.
    EXPECT_EQ(take(), "-a");
    // b was queued before the second prize opened and still comes after it.
    for (const char* expected : {"-first+prize", "-second+b"}) {
        popups().getDialog("prize")->hide();
        app.frame();
        EXPECT_EQ(take(), expected);
    }

    // The second prize's callback asks for yet another while everything is being cleared.
    popups().popupDialogInTurn("prize"), popups().popupDialogInTurn("prize", {}, [this] {
        said += "-late";
        popups().popupDialogInTurn("prize", {}, note("later"));
    });
    take();
    popups().clear();  // by a login
    // A full clear reaches the prizes as well. The one added meanwhile is ended too: its callback
    // runs and it never opens.
    EXPECT_EQ(take(), "-late-later");
}

TEST_F(PopupControllerTest, APrizeWaitsForTheReelsThatBringIt) {
    struct Slot : TestSlot {
        using TestSlot::TestSlot;
        bool areReelsTurning() const override { return turns; }
        bool turns = true;
    } slot(*scene());
    // Two things hold the prize: the turning reels and the spin itself, which lasts until its
    // result has shown. Stopping the reels alone is not enough.
    popups().setThemeSpin(true);
    popups().popupDialogInTurn("a"), tail("b");
    slot.turns = false;  // but the result has yet to show
    app.play(1);
    EXPECT_EQ(take(), "");
    popups().setThemeSpin(false);
    popups().showPopupDialog();
    EXPECT_EQ(take(), "+a") << "nothing covers a prize";
    popups().getDialog("a")->hide();
    app.frame();
    EXPECT_EQ(take(), "+b");

    slot.turns = true;
    Node& bigWin = *scene()->addChild(Node::create());
    bigWin.setMark("holdsPopups", true);
    // A paused show can't finish by itself, so waiting for it, or for reels that stand still under
    // a dialog, would never end.
    bigWin.pause();
    popups().popupDialogInTurn("c");
    EXPECT_EQ(take(), "+c") << "a dialog has stopped them";
}

TEST_F(PopupControllerTest, WhatATapDoesComesBeforeTheQueue) {
    const TestSlot slot(*scene());
    tail("a"), tail("b");
    app.play(0.1);
    Node& button = *popups().getDialog("a")->addChild(Node::create());
    addTouchListener(button, {.began = [](const Touch&) { return true; },
                              .ended =
                                  [this](const Touch&) {
                                      popups().getDialog("a")->hide();
                                      // The tap closes a and then asks the server something under
                                      // the number 1. b has to wait, since the answer may bring a
                                      // popup that belongs to the tap.
                                      playerAttention().onTapAsks(1);
                                      said += " asks";
                                  }});
    app.input().touchBegan({20, 20});
    app.input().touchEnded({20, 20});
    app.play(1.8);
    EXPECT_EQ(take(), "+a-a asks");
    EXPECT_TRUE(scene()->layer().isPaused()) << "the slot would move between the two";
    playerAttention().onReply(1);
    popups().popupDialogDirectly("c");  // shows what the answer brings
    // The wait ends when the answer has been dealt with, not when it arrives; otherwise b could
    // come before c.
    playerAttention().onReplyTaken(1);
    app.frame();
    EXPECT_EQ(take(), "+c+b");

    popups().getDialog("b")->hide();
    // The queue still waits after 1.8 seconds and has given up by 2.1.
    playerAttention().onTapAsks(1), tail("a");
    app.play(1.8);
    EXPECT_EQ(take(), "-b");
    app.play(0.3);  // no answer: it doesn't wait for ever
    EXPECT_EQ(take(), "+a");
}

TEST_F(PopupControllerTest, APageWhoseIconHeTapsDuringASpinComesOnceAndLetsHimRead) {
    struct Slot : TestSlot {
        using TestSlot::TestSlot;
        bool isAutoSpinning() const override { return true; }
    } const slot(*scene());
    // The listener below stays the same and runs whatever the current tap has put here, so the
    // requests are made during a real touch.
    std::function<void()> onTap;
    addTouchListener(*scene()->addChild(Node::create()), {.began = [&](const Touch&) {
        onTap();
        return true;
    }});
    const auto tap = [&](std::function<void()> does) {
        onTap = std::move(does);
        app.input().touchBegan({20, 20});
        app.input().touchEnded({20, 20});
        app.play(1);
    };
    // Gifts share a key and differ in their coins.
    const auto gift = [this](int coins) {
        popups().addDialogToPopupTail("b", Value::map({{"coins", coins}}), note("b"));
    };
    popups().setThemeSpin(true);
    tap([this] { tail("a"); });
    // The page is already waiting from the first tap, so this request ends at once with its
    // callback instead of opening it twice.
    tap([this] { front("a"); });
    EXPECT_EQ(take(), "-a") << "the second tap asks for nothing";
    // Two equal requests within one tap are two gifts, not a repeated tap, so both are kept.
    tap([&] { gift(1), gift(1); });
    tap([&] { gift(2); });
    popups().setThemeSpin(false);
    // The player asked for this page, so it stays open for the whole 15 seconds although the slot
    // spins by itself.
    app.play(15);
    EXPECT_EQ(take(), "+a");
    for (const char* expected : {"-a+b", "-b+b", "-b+b", "-b"}) {
        // The second character names the dialog to close: "-a+b" closes a.
        Dialog* open = popups().getDialog(expected[1] == 'a' ? "a" : "b");
        ASSERT_TRUE(open);
        open->hide();
        app.frame();
        EXPECT_EQ(take(), expected) << "each gift comes";
    }
}

TEST_F(PopupControllerTest, TheAnswerToATapKeepsNoPopupOpenThatCameBeforeIt) {
    struct Slot : TestSlot {
        using TestSlot::TestSlot;
        bool isAutoSpinning() const override { return true; }
    } const slot(*scene());
    tail("a");
    app.play(5);
    // a was not opened by a tap and closes by itself during automatic spins. An answer that comes
    // late must not turn it into a page the player asked for: it is gone within the 12 seconds
    // played here.
    playerAttention().onLateAnswer();
    app.play(7);
    EXPECT_EQ(take(), "+a-a");
}

TEST_F(PopupControllerTest, NothingBehindADialogThatIsAboutToOpenIsTouched) {
    int opened = 0;
    addTouchListener(*scene()->layer().addChild(Node::create()), {.began = [&](const Touch&) {
        // The dialog shows only after 0.3 seconds, but has to catch touches from the moment it is
        // requested.
        popups().popupDialogDirectly("a", Value::map({{"delay", 0.3}}));
        // The count is never zero here, so the listener also claims the touch.
        return ++opened;
    }});
    const auto tap = [&] {
        app.input().touchBegan({20, 20});
        app.input().touchEnded({20, 20});
    };
    tap(), tap();
    // Taps in each frame, through the delay and after the opening; none may reach the listener
    // behind.
    for (int frame = 0; frame < 40; ++frame) app.frame(), tap();
    EXPECT_EQ(opened, 1);

    popups().getDialog("a")->hide();
    app.play(1);
    tap();
    // Closing it before it shows must free the screen at once, so the next tap gets through and
    // makes the third.
    popups().getDialog("a")->hide();  // it has not even shown
    tap();
    EXPECT_EQ(opened, 3);
}

TEST_F(PopupControllerTest, ASlotStandsStillUntilTheLastDialogCloses) {
    TestSlot slot(*scene());
    const Node* reels = &scene()->layer();
    // a is opened directly and doesn't occupy the queue, so b opens over it at once.
    popups().popupDialogDirectly("a"), tail("b"), tail("c");
    const NodeHandle first(popups().getDialog("a"));
    for (const char* key : {"b", "c"}) {
        // Only what lies behind the dialogs stands still; a keeps running beneath b and c.
        EXPECT_TRUE(reels->isPaused() && !first->isPaused() && !popups().getDialog(key)->isPaused()) << key;
        popups().getDialog(key)->hide();
    }
    // The queue is empty, but a is still open and goes on holding the slot.
    EXPECT_TRUE(reels->isPaused());
    popups().getDialog("a")->hide();
    EXPECT_FALSE(reels->isPaused());
    // The slot is told once, after the last dialog, and not after b or c.
    EXPECT_EQ(slot.said, " judge");  // others let go of it, once
}

TEST_F(PopupControllerTest, NothingThatADialogNeedsStandsStillWithTheSlot) {
    const TestSlot slot(*scene());
    // One step below the popups, so an ordinary dialog covers it and pauses it.
    Node* announcement = scene()->addChild(Node::create(), DIALOG_ORDER::POPUP - 1);
    offer("late", [](const Value&) {
        struct Late : CreatorNode {
            void show(double) override {
                // Shows itself by an action of its own. If opening a paused the dialogs below it,
                // this action would never run and the dialog would stay invisible.
                run(action::sequence(action::wait(0.1f), action::call([this] { CreatorNode::show(0); })));
            }
        };
        return std::make_unique<Late>();
    });
    offer("low", [this](const Value&) {
        Own<Dialog> low = dialog("low");
        // Puts the dialog beneath the announcement.
        low->zorderCount = 0;
        return low;
    });
    popups().popupDialogDirectly("late"), popups().popupDialogDirectly("a");
    EXPECT_TRUE(announcement->isPaused());
    app.play(1);
    EXPECT_TRUE(popups().getDialog("late")->visible());

    popups().popupDialogDirectly("low");
    EXPECT_FALSE(announcement->isPaused()) << "it lies over the dialog";
    EXPECT_TRUE(scene()->layer().isPaused());
}

TEST_F(PopupControllerTest, ClearingRunsEachChainToItsEnd) {
    tail("a");
    // The callback queues c while the list is being cleared. c must be ended in the same go, or it
    // would open after the clearing.
    popups().addDialogToPopupTail("b", {}, [this] { said += "-b", tail("c"); });
    popups().clearPopupList();
    EXPECT_EQ(take(), "+a-b-c");  // the open one stays
    popups().getDialog("a")->hide();
    EXPECT_EQ(take(), "-a");
}

TEST_F(PopupControllerTest, ClearingReachesWhatMadeWayForADialog) {
    tail("a"), tail("b");
    // The clearing happens only when c ends, from its own callback.
    popups().popupDialogDirectly("c", {}, [] { popups().clearPopupList(); });
    // From here the queue waits for c as well: closing a does not open b.
    popups().makeWay(*popups().getDialog("a"));
    popups().getDialog("a")->hide();
    EXPECT_EQ(take(), "+a+c-a");
    // c goes without hide, so its callback runs within the next two frames; it clears the list,
    // and b ends unopened.
    popups().getDialog("c")->removeFromParent();
    app.frame(), app.frame();
    EXPECT_EQ(take(), "-b");
}

TEST_F(PopupControllerTest, APackageIsFetchedBeforeItsDialogIsMade) {
    // Keeps the controller's callback, so the test decides when and how the download ends.
    Once<bool> answer;
    popups().setPackageHook([&](const PopupPackage& package, Once<bool> done) {
        // The hook must see the key set by changeDownloadKey below, not "badge" from the config.
        EXPECT_EQ(package.download_key, "badge_german");
        answer = std::move(done);
    });
    popups().mergePopupConfig({{"get", {[this](const Value&) { return dialog("get"); }, {1, "badge"}}}});
    popups().changeDownloadKey("get", "badge_german");
    // While the package is on its way nothing opens, and a waits behind it.
    const auto ask = [&] {
        tail("get"), tail("a");
        EXPECT_EQ(take(), "");
    };
    // Closing get opens a, which the second turn then finds and closes: hence "-get+a-a".
    const auto closeAll = [&] {
        for (const char* key : {"get", "a"})
            if (Dialog* open = popups().getDialog(key)) open->hide();
    };
    ask(), answer(true);
    EXPECT_EQ(take(), "+get");
    closeAll();
    EXPECT_EQ(take(), "-get+a-a");
    // A failed download ends the popup as if it could not be made: callback, then the next.
    ask(), answer(false);
    EXPECT_EQ(take(), "-get+a");
    closeAll(), take();
    // The callback is dropped without an answer, which is noticed by the next frame.
    ask(), answer.drop(), app.frame();  // the downloader forgot it
    EXPECT_EQ(take(), "-get+a");
    closeAll(), take();
    ask(), popups().clear();  // a new login
    // The waiting a is ended first, then the one whose package was being fetched.
    EXPECT_EQ(take(), "-a-get");
    tail("a"), answer(true);
    EXPECT_EQ(take(), "+a") << "the late package brings nothing, and holds up nobody";

    // Two taps ask for the same dialog while its package is still being fetched. The second
    // request ends with its callback, the first stays and opens when the answer comes.
    for (int tap = 0; tap < 2; ++tap) {
        app.input().touchBegan({}), app.input().touchEnded({});
        popups().popupDialogDirectly("get", {}, note("get"));
        app.play(0.7);
    }
    EXPECT_EQ(take(), "-get") << "the second tap opens no second copy";
    answer(true);
    EXPECT_EQ(take(), "+get");
}

TEST_F(PopupControllerTest, EachPrizeOfAPurchaseComesThoughTheirPackageIsStillFetched) {
    std::vector<Once<bool>> answers;
    popups().setPackageHook([&](const PopupPackage&, Once<bool> done) { answers.push_back(std::move(done)); });
    popups().mergePopupConfig({{"prize", {[this](const Value&) { return dialog("prize"); }, {1, "prizes"}}}});
    for (int purchase = 0; purchase < 2; ++purchase) {
        // Marks the request as part of a purchase for one turn of the loop. Two such requests for
        // the same package are two prizes, so neither may be dropped like a repeated tap.
        const FromPurchase mark;
        popups().popupDialogInTurn("prize", {}, note("prize"));
    }
    EXPECT_EQ(take(), "");
    // Each request had its own callback from the hook, and each one has to be answered.
    for (const Once<bool>& answer : answers) answer(true);
    EXPECT_EQ(take(), "+prize+prize");
}

TEST_F(PopupControllerTest, ADialogMayKeepTheQueueUntilItsPrizeHasLanded) {
    const auto close = [] {
        // With this set, closing the dialog does not release the queue; that is left to
        // setHideKey, or to time.
        popups().getDialog("a")->not_on_destory_hideAction = true;
        closeDialog(popups().getDialog("a"), popExitWin);
    };
    tail("a"), tail("b"), close();
    app.play(1);
    // After one second the dialog has closed, but its callback and b are still held.
    EXPECT_EQ(take(), "+a");
    popups().setHideKey("a");
    EXPECT_EQ(take(), "-a+b");
    popups().getDialog("b")->hide();
    tail("a"), tail("b"), take(), close();
    // The limit lies between the one second above and these two.
    app.play(2);  // nobody says so: it does not wait for ever
    EXPECT_EQ(take(), "-a+b");
}

}
