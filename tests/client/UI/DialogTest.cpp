/*
 * Message dialogs are opened through their controller and driven as a player would, by taps, the
 * back key and time. Their callbacks append words to `said`, which shows what ran, how often and
 * in which order. Dialogs are held by handles that turn empty on destruction, so an empty handle
 * means that the dialog was really removed. Opening and closing take time, so the app plays on
 * between a step and its check. The last test covers the waiting indicator.
 */
#include "src/UI/Dialog.h"

#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "src/Common/ThemePause.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

struct DialogTest : GameFixture {
    CommonPopDialog* open(CommonPop pop = {.title = {"COMMON_POP.title_oops"},
                                           .content = {"COMMON_POP.content_exit"}}) {
        // Set here for each message, so a caller's own onClose would be replaced.
        pop.onClose = [this] { said += " closed"; };
        return CommonPopController::getInstance().showCommonSmallPop1(std::move(pop), [this] { said += " callback"; });
    }
    std::string said;
};

TEST_F(DialogTest, EveryFrameOfAMessageHasItsButtons) {
    using enum CommonPopDialog::Frame;
    // A message with one label has the button "btn"; a second label gives it "btn1" and "btn2"
    // instead. Only "btn2" runs the second function.
    for (const auto frame : {Small, Middle, Big}) {
        for (const std::string button : {"btn", "btn1", "btn2"}) {
            SCOPED_TRACE(button + " of frame " + std::to_string(static_cast<int>(frame)));
            CommonPop pop{.title = {"COMMON_POP.title_oops"},
                          .content = {"COMMON_POP.content_exit"},
                          .btnFunc = [this] { said += "first"; },
                          .btnFunc2 = [this] { said += "second"; }};
            if (button != "btn") pop.btnLabel2 = {"COMMON_BUTTON.quit_now"};
            const Handle<CommonPopDialog> dialog = CommonPopController::getInstance().showCommonPop(frame, pop);
            app.play(1);
            auto* found = dialog->root()->item<Button>(button);
            ASSERT_TRUE(found);
            found->tap();
            app.play(1);
            // The exchange also empties the text for the next round.
            EXPECT_EQ(std::exchange(said, {}), button == "btn2" ? "second" : "first");
            EXPECT_FALSE(dialog);
        }
    }
}

TEST_F(DialogTest, OpensTakesTouchesAndWheelAndClosesOnce) {
    int behind = 0;
    Node& lobby = *box({1280, 720}, {});
    addTouchListener(lobby, {.began = [&](const Touch&) { return ++behind; }});
    addMouseListener(lobby, {.scrolled = [&](Vec2, Vec2) { return ++behind; }});
    const Handle<CommonPopDialog> dialog = open();
    app.play(1);
    EXPECT_FLOAT_EQ(dialog->root()->scale().x, 1);
    EXPECT_EQ(dialog->root()->opacity(), 255);
    // A point in the corner of the window, beside the panel: the dialog has to hold touches and
    // the wheel there too, or the lobby would react.
    tap({20, 20});
    app.input().mouseScrolled({20, 20}, {0, 1});
    EXPECT_EQ(behind, 0);

    dialog->root()->item<Button>("btn")->tap();
    EXPECT_EQ(said, " callback");  // before the closing motion
    // The tap has already started the closing. This second call must neither start it again nor
    // add a callback.
    dialog->hide();
    app.play(0.3);
    EXPECT_TRUE(dialog);
    app.play(0.2);
    EXPECT_FALSE(dialog);
    // "closed" is absent: the button runs its callback alone, while the back key brings both
    // words.
    EXPECT_EQ(said, " callback");
    tap({20, 20});
    EXPECT_EQ(behind, 1);
}

TEST_F(DialogTest, EachStepOfClosingRunsOnceWhateverFails) {
    // Calls the step from inside the closing, so that a test can hide the dialog again or throw at
    // just that point.
    struct Probe : CreatorNode {
        std::function<void(const std::string&)> step;
        void onClosing() override { step("closing"); }
        void leaveScene() override {
            CreatorNode::leaveScene();
            step("leaving");
        }
    };
    for (const std::string fails : {"nothing", "closing", "callback"}) {
        // Announces the error that this round throws on purpose; the round named "nothing" has
        // none.
        if (fails != "nothing") faults.expect(fails + " fails");
        auto made = std::make_unique<Probe>();
        // `self` is a plain pointer, as the owner is moved away below. `fails` is held by
        // reference, so the dialog has to be gone before the round ends.
        const auto step = [&, self = made.get()](const std::string& name) {
            // The word is added before the throw, so a step that fails still counts as run.
            said += name + " ";
            self->hide();
            if (name == fails) throw std::runtime_error(name + " fails");
        };
        made->step = step;
        const Handle<Dialog> dialog = openDialog(std::move(made), 0, [step] { step("callback"); });
        app.play(1);
        dialog->hide();
        // All three steps run within hide(), before another frame. An error in one doesn't keep
        // the next from running.
        EXPECT_EQ(std::exchange(said, {}), "closing callback leaving ") << fails;
        app.play(0.5);
        EXPECT_FALSE(dialog) << fails;
    }
}

TEST_F(DialogTest, OneThatClosesBeforeItOpensIsNeverSeen) {
    // It is to open after 0.2 seconds but is hidden at 0.1. The check at 0.3 lies past the opening
    // time, so an opening that was not called off would show.
    const Handle<Dialog> dialog =
        openDialog(makeCreatorNode<CommonPopDialog>(CommonPopDialog::Frame::Small, CommonPop()), 0.2);
    app.play(0.1);
    dialog->hide();
    app.play(0.2);
    EXPECT_FALSE(dialog->visible());
}

TEST_F(DialogTest, OneThatWasPausedWithTheSlotClosesAllTheSame) {
    const Handle<Dialog> dialog = open();
    app.play(1);
    // The closing must still come to its end after the dialog's actions were paused.
    pauseAllActionsOnNode(dialog.get());
    dialog->hide();
    app.play(0.5);
    EXPECT_FALSE(dialog);
}

TEST_F(DialogTest, TheBackKeyClosesOnlyTheTopMost) {
    const Handle<Dialog> below = open(), above = open();
    app.play(1);
    app.input().keyReleased(Key::Back);
    EXPECT_TRUE(above->isHiding());
    EXPECT_FALSE(below->isHiding());
    // Both dialogs write to the same text, so one pair of words means that only one of them was
    // closed.
    EXPECT_EQ(said, " callback closed");
}

TEST_F(DialogTest, ATapAnywhereMayCloseIt) {
    const Handle<Dialog> dialog = open();
    app.play(1);
    tap({20, 20});
    // By default a tap beside the panel is swallowed and closes nothing.
    EXPECT_FALSE(dialog->isHiding());
    dialog->changeHideMaskEnable(true);
    tap({20, 20});
    EXPECT_TRUE(dialog->isHiding());
}

TEST_F(DialogTest, MessagesSpeakThePlayersLanguageAndFitTheirPanel) {
    // A word of 900 letters offers no place to break between words, so the width holds only if the
    // text is made to fit in some other way.
    const std::string longText(900, 'x');
    const Handle<Dialog> dialog =
        open({.title = {"COMMON_POP.title_sure"}, .content = {.string_base = longText + " " + longText}});
    const auto* title = dialog->root()->item<Label>("label_title");
    EXPECT_EQ(title->text(), "ARE YOU SURE?");
    // The dialog stays open: the title must change on the label that is already shown.
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    EXPECT_EQ(title->text(), "BIST DU SICHER?");
    EXPECT_EQ(dialog->root()->item<Label>("btn.label")->text(), "OK");
    const Node* text = dialog->root()->item("node_content")->children().front().get();
    EXPECT_LT(text->size().width, 620);
}

TEST_F(DialogTest, TheWaitingIndicatorTakesTouchesUntilItGoes) {
    // Takes away an indicator that may be up already, so that the test starts without one.
    libUI::hideLoading();
    int behind = 0;
    addTouchListener(*box({1280, 720}, {}), {.began = [&](const Touch&) { return ++behind; }});
    libUI::showLoading();
    // Calls aren't counted: after showing it twice, hiding it once is enough.
    libUI::showLoading();
    tap({640, 360});
    EXPECT_EQ(behind, 0);
    libUI::hideLoading();
    tap({640, 360});
    EXPECT_EQ(behind, 1);
    libUI::showLoading();
    app.play(31);  // an answer that never comes doesn't lock the game
    tap({640, 360});
    EXPECT_EQ(behind, 2);

    libUI::showLoading();
    app.view().setPortrait(true);
    app.play(0.1);
    // The indicator is the last child of the overlay. The node inside it has to take the new size
    // of the window, or a strip of the turned screen would stay open to touches.
    EXPECT_EQ(app.overlay().children().back()->children().front()->size(), app.view().size());
    libUI::hideLoading();
}

}
