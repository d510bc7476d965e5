/*
 * Drives the dialog toolkit inside a running game that draws nothing: layouts, queued popups,
 * pager, guide, reel, rich text and animations. A test builds nodes on the lobby stage or opens a
 * dialog, sends touches through the app's input, and lets time pass by running frames itself. It
 * then reads positions, children or a string that callbacks append to, so the order of calls is
 * checked along with their number. Faults that the toolkit reports land in a list, where a test
 * can demand either certain entries or none.
 */
#include "engine/base/SharedCallback.h"
#include "engine/render/View.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/UI/BaseReel.h"
#include "src/UI/GuideOverlay.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/Pager.h"
#include "src/UI/PopupController.h"
#include "src/UI/RichTextLanguage.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libSpine.h"

#include "tests/client/UI/GameFixture.h"
#include "tests/client/UI/PackageFixture.h"

namespace ravo {

namespace {

class DialogToolkitTest : public GameFixture {
protected:
    // The base class has entered the lobby before this sink is set, so faults from that step are
    // not collected here. The sink holds `this`; the destructor must put an empty one in its place
    // before the list is gone.
    DialogToolkitTest() {
        setFaultSink([this](std::string_view where, std::string_view what) {
            reported.push_back(fmt::format("{}: {}", where, what));
        });
    }
    ~DialogToolkitTest() override { setFaultSink({}); }
    // Counts 60 frames to a second and rounds a fraction up: play(0.5) runs 30 frames, play(0.01)
    // runs one.
    void play(double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame) app.frame();
    }
    // Positive is to the right. No frame and no move lies between the two touches, so the distance
    // alone has to make the swipe.
    void swipe(float distance) {
        app.input().touchBegan({640, 300});
        app.input().touchEnded({640 + distance, 300});
    }
    std::vector<std::string> reported;
};

using DialogLayoutTest = PackageFixture;

}

TEST_F(DialogLayoutTest, AnUprightWindowTakesTheUprightLayoutWithTheSharedLanguageTable) {
    const std::string nodes =
        R"({"type": "RVNode", "name": "root", "children": [{"type": "RVNode", "name": "title"}]})";
    for (const char* layout : {"shop/ui/both", "shop/ui/both_v", "shop/ui/wide"}) writeLayout(layout, nodes);
    // The table is written for the plain name only, yet the upright layout below must get its 7
    // from it. Table keys part the names with a slash, at() with a dot.
    write("shop/src/LanguageConfig/both", R"({"root/title": {"default": {"pos_x": 7}}})");
    EXPECT_EQ(makeCreatorNode<CreatorNode>("shop/ui/both")->layout(), "shop/ui/both");

    app.view().setPortrait(true);
    const auto upright = makeCreatorNode<CreatorNode>("shop/ui/both");
    EXPECT_EQ(upright->layout(), "shop/ui/both_v");
    EXPECT_EQ(upright->at("root.title").position().x, 7);
    // There is no wide_v file, so this layout has no upright form even while the window is
    // upright.
    EXPECT_FALSE(makeCreatorNode<CreatorNode>("shop/ui/wide")->hasPortraitRes);
}

TEST_F(DialogLayoutTest, ADialogFitsTheWindowAlsoWhenTheDeviceIsTurned) {
    // 720 / 1280 = 0.5625, the scale at which a dialog 1280 long fits across a side of 720.
    constexpr float kAcross = 720.f / 1280;
    for (const char* layout : {"shop/ui/both", "shop/ui/both_v", "shop/ui/wide"})
        writeLayout(layout, R"({"type": "RVNode", "name": "root"})");
    // The window must be turned before place(), which works out the scale for the window as it is
    // then.
    const auto scaleIn = [this](CreatorNode& dialog, bool isUpright) {
        app.view().setPortrait(isUpright);
        dialog.place();
        return dialog.node().scale().x;
    };
    // A dialog with both forms keeps the one it was made with: full size in that position, 0.5625
    // in the other. One with a single form is judged by the window alone, however it stood when
    // made.
    for (const bool madeUpright : {false, true}) {
        app.view().setPortrait(madeUpright);
        const auto both = makeCreatorNode<CreatorNode>("shop/ui/both"),
                   wide = makeCreatorNode<CreatorNode>("shop/ui/wide");
        EXPECT_FLOAT_EQ(scaleIn(*both, madeUpright), 1);
        EXPECT_FLOAT_EQ(scaleIn(*both, !madeUpright), kAcross);
        EXPECT_FLOAT_EQ(scaleIn(*wide, false), 1);
        EXPECT_FLOAT_EQ(scaleIn(*wide, true), kAcross);
    }
}

TEST_F(DialogToolkitTest, AMissingNodeIsReportedByNameAndTheDialogGoesOn) {
    faults.expect("layout lobby/ui/setting");
    int closed = 0;
    CreatorNode* dialog = openDialog(makeCreatorNode<CreatorNode>("lobby/ui/setting"), 0, [&] { ++closed; });
    // item() may be used to ask whether a node exists, so a miss here is no fault. The calls below
    // need their node and do report.
    EXPECT_FALSE(dialog->item("root.nothing"));
    EXPECT_TRUE(reported.empty());

    // Three calls name nodes that do not exist and one sets a text on a button. Each must add
    // exactly one report, and at() must still return something that can be called.
    dialog->onTap("root.btn_wrong", [] {});
    dialog->setText("root.btn_close", {"LOBBY.language"});
    dialog->at<Skeleton>("root.spine").play("animation");
    dialog->at<Button>("root.btn_lost").setEnabled(false);
    ASSERT_EQ(reported.size(), 4u);
    EXPECT_EQ(reported[0], "layout lobby/ui/setting: no node \"root.btn_wrong\"");

    play(1);
    dialog->at<Button>("root.btn_close").tap();
    // Read with no frame after the tap, so the callback has to run within tap() itself.
    EXPECT_EQ(closed, 1);
}

TEST_F(DialogToolkitTest, ACallbackTravelsWithTheDataIsHandedOnOrDropped) {
    struct Calls {
        Once<> endCB;
    };
    struct Prize : CreatorNode {
        explicit Prize(const PopupData& data) : coins(data["coins"].asInt()), calls(data.take<Calls>()) {}
        int64_t coins;
        Calls calls;
    };
    popups().mergePopupConfig({{"prize", {popup<Prize>, {}}}});
    std::string said;
    // The callback rides along with the plain values; the dialog's constructor takes it out by its
    // type, Calls.
    const auto data = PopupData(Value::map({{"coins", 5}})).with(Calls{[&] { said += "end "; }});
    popups().addDialogToPopupTail("prize", data, [&] { said += "closed "; });
    auto& first = dynamic_cast<Prize&>(*popups().getDialog("prize"));
    EXPECT_EQ(first.coins, 5);
    first.calls.endCB();

    // The first dialog's closing callback moves to the second. Hiding the first therefore adds
    // nothing to the text, and "closed" comes only when the second is hidden.
    popups().addDialogToPopupTail("prize", {}, first.takeCallback());
    first.hide();
    EXPECT_EQ(said, "end ");
    popups().getDialog("prize")->hide();
    EXPECT_EQ(said, "end closed ");

    popups().popupDialogDirectly("prize", {}, [&] { said += "dropped "; });
    // Once dropped, the callback must stay silent on hide(), so "dropped" never shows up in the
    // text.
    popups().getDialog("prize")->dropCallback();
    popups().getDialog("prize")->hide();
    {
        // One callback is given to nobody and must say nothing. The other goes to two dialogs and
        // must still be heard just once after both are hidden.
        const SharedCallback unused([&] { said += "unused "; }), shared([&] { said += "shared"; });
        for (int i = 0; i < 2; ++i) popups().popupDialogDirectly("prize", {}, shared);
    }
    for (int i = 0; i < 2; ++i) popups().getDialog("prize")->hide();
    EXPECT_EQ(said, "end closed shared");
    EXPECT_TRUE(reported.empty());
}

TEST_F(DialogToolkitTest, ANodeHearsOfItsLifeInOrder) {
    struct Probe : Node {
        std::string& said;
        explicit Probe(std::string& said) : said(said) {}
        void entered() override { said += "enter "; }
        void enterFinished() override { said += "start "; }
        void visibilityChanged() override { said += visible() ? "shown " : "hidden "; }
        void exitStarted() override { said += "leave "; }
        void exited() override { said += "left "; }
        void cleanedUp() override {
            // The text is added first, because removing itself may end the probe's life. It leaves
            // while its parent is being cleaned up, which that walk over the children has to bear.
            said += "cleanup";
            removeFromParent();
        }
    };
    std::string said;
    Node* parent = box({10, 10});
    Node* probe = parent->addChild(std::make_unique<Probe>(said));
    const NodeHandle sibling = parent->addChild(Node::create());
    // Only real changes are told: the first true and the second false alter nothing, so four calls
    // give "hidden shown".
    for (const bool visible : {true, false, false, true}) probe->setVisible(visible);
    parent->removeFromParent();
    EXPECT_EQ(said, "enter start hidden shown leave left cleanup");
    // The sibling comes after the probe in the parent, and its handle must be empty once the
    // parent has gone.
    EXPECT_FALSE(sibling);
}

TEST_F(DialogToolkitTest, ThePagerTurnsBySwipeArrowAndWheelAndStopsAtItsEnds) {
    Node* window = box({10, 10});
    Node *left = box({50, 50}, {100, 100}), *right = box({50, 50}, {300, 100});
    std::string pages;
    Pager::attach(*window, {.count = 3, .previous = left, .next = right, .show = [&](int page) {
                                pages += std::to_string(page);
                            }});
    EXPECT_FALSE(left->visible());
    // On the first page 50 to the right has nowhere to go, 49 to the left is too short, and 50 to
    // the left turns to page 1. The arrow then turns to page 2, where the swipe by -80 is ignored.
    // The swipes start at y 300, outside the 10 by 10 window node, and count all the same.
    for (const float distance : {50.0f, -49.0f, -50.0f}) swipe(distance);
    tap({310, 110});
    swipe(-80);
    EXPECT_EQ(pages, "012");
    EXPECT_FALSE(right->visible());

    // With no frame between them, three notches are one gesture: from page 2 back to 1, not on to
    // 0.
    for (int i = 0; i < 3; ++i) app.input().mouseScrolled({640, 360}, {0, 1});
    EXPECT_EQ(pages, "0121") << "one gesture turns one page";
}

TEST_F(DialogToolkitTest, AGuideLetsOnlyLiftedNodesBeTouchedAndPutsThemBackWhenRemoved) {
    Node *wanted = box({50, 50}, {100, 100}), *other = box({50, 50}, {300, 100});
    std::string taps;
    addTouchEvent(wanted, [&] { taps += "wanted "; });
    addTouchEvent(other, [&] { taps += "other "; });
    auto* guide = scene()->addChild(std::make_unique<GuideOverlay>());
    // Placed away from the origin, so that a lift or a return which mixes up the two coordinate
    // systems shows in the position checked below.
    guide->setPosition({640, 360});
    guide->lift(wanted);
    tap({110, 110});
    tap({310, 110});
    EXPECT_EQ(taps, "wanted ");

    guide->removeFromParent();
    // The node must return to its old place among its siblings, not to the end, since that order
    // decides what is drawn on top.
    EXPECT_EQ(stage().children().front().get(), wanted);
    EXPECT_EQ(wanted->position(), (Vec2{100, 100}));
    tap({110, 110});
    tap({310, 110});
    EXPECT_EQ(taps, "wanted wanted other ");
}

TEST_F(DialogToolkitTest, AReelStopsOnItsKeyOnceByItselfOrWhenOrdered) {
    for (const bool ordered : {false, true}) {
        std::vector<BaseReel::Item> items;
        for (int key = 1; key <= 7; ++key) items.push_back({key, Node::create()});
        int stops = 0;
        // An ordered reel would turn for 100 seconds, far longer than the test plays, so only
        // doStopSpin() can bring it to rest.
        const BaseReel::Options options{.rotateTime = ordered ? 100.0f : 0.5f};
        auto* reel = stage().addChild(std::make_unique<BaseReel>(std::move(items), options, [&] { ++stops; }));
        // The second spin starts from where the first one ended. Each must still be turning after
        // two seconds and have stopped once after four.
        for (const int key : {5, 1}) {
            stops = 0;
            reel->setFinishKey(key);
            reel->startSpin();
            if (ordered) reel->doStopSpin();
            play(2);
            EXPECT_EQ(stops, 0);
            play(2);
            EXPECT_EQ(stops, 1);
            EXPECT_EQ(reel->currentKey(), key);
            // Keys run from 1 to 7 in the order of the children, so key 5 is child 4; the chosen
            // one rests at height 0.
            EXPECT_NEAR(reel->children()[key - 1]->position().y, 0, 0.01);
        }
    }
}

TEST_F(DialogToolkitTest, RichTextWrapsAroundItsImageAndFollowsTheLanguage) {
    RichTextLanguage text({.fontSize = 20, .maxWidth = 150, .image = "commonImages/common_coin.png"});
    text.setMarkup("Collect <img> in <color=#FF0000>any slot</color> today");
    // Collect, the image, in, any, slot, today: each word is a piece of its own, also inside the
    // color tag.
    ASSERT_EQ(text.children().size(), 6u);
    EXPECT_TRUE(dynamic_cast<Sprite*>(text.children()[1].get()));
    EXPECT_LE(text.size().width, 150);
    EXPECT_LT(text.children().back()->position().y, text.children().front()->position().y);

    text.setMarkup("收集金幣 <color=#12");
    // Four characters and the unfinished tag make five pieces.
    EXPECT_EQ(text.children().size(), 5u) << "each character may wrap; a broken tag is plain text";

    text.setMarkup("收集金幣收集金，幣");
    const auto heightOf = [&](size_t piece) { return text.children()[piece]->position().y; };
    // The comma is piece 7. If a character is as wide as the font size, seven take 140 of the 150,
    // so the comma would overflow; it stays on the first line and piece 8 moves down.
    EXPECT_EQ(heightOf(7), heightOf(0)) << "a line begins with a comma";
    EXPECT_LT(heightOf(8), heightOf(0));

    // Looks the first child up afresh at each call, since a change of language may replace the
    // pieces.
    const auto firstWord = [&] { return dynamic_cast<Label&>(*text.children().front()).text(); };
    text.setStringConfig({"LOBBY.language"});
    const std::string english = firstWord();
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    EXPECT_NE(firstWord(), english);
}

TEST_F(DialogToolkitTest, QueuedAnimationsFollowEachOtherUntilOneIsPlayed) {
    Skeleton* gift = stage().addChild(Skeleton::create("daily_share/spines/gift/spine"));
    ASSERT_TRUE(gift);
    std::string ended;
    gift->setOnComplete([&](const std::string& name) { ended += name + " "; });
    for (const char* name : {"open", "ready", "closed"}) gift->queue(name);
    play(10);
    EXPECT_EQ(ended, "open ready closed ");

    // play() must clear the queue: were "closed" still waiting, it would follow "open" and be the
    // animation found at the end.
    gift->play("ready");
    gift->queue("closed");
    gift->play("open");
    play(10);
    EXPECT_EQ(gift->animation(), "open");
}

TEST_F(DialogToolkitTest, ASlotsIconReplacesTheEarlierOne) {
    Node* holder = box({});
    EXPECT_TRUE(libUI::getThemeIcon_coming(holder, 101));
    EXPECT_TRUE(libUI::getThemeIcon_person_name(holder, 102));
    EXPECT_EQ(holder->children().size(), 1u);
    // An unknown number gives no icon, but the earlier one is removed all the same and no fault is
    // reported.
    EXPECT_FALSE(libUI::getThemeIcon_coming(holder, 99999));
    EXPECT_TRUE(holder->children().empty());
    EXPECT_TRUE(reported.empty());
}

}
