/*
 * Opens each sample dialog in a live game and checks that it closes properly. A sample supplies
 * the steps that prepare the game, the popup's key and data, and where needed its own steps for
 * closing. While the dialog stands, its texts and buttons are examined; then it is closed, and
 * both its end and a single call to its opener are awaited. Every sample runs twice, in German
 * with the Back key and upright with a button.
 */
#include "engine/base/Log.h"
#include "engine/scene/Button.h"
#include "engine/scene/Input.h"
#include "engine/scene/Label.h"
#include "rig/DialogSample.h"
#include "rig/Journey.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <algorithm>

namespace ravo {

/// One case for each file of tests/dialogs/.
struct EveryDialogTest : LiveGame, testing::WithParamInterface<std::string> {
    const DialogSample sample = DialogSample::load(GetParam());

    /// Opens the dialog, has it closed, and expects its opener to be called back once.
    void openAndClose(const std::function<void(Dialog&)>& close) {
        const log::Capture log;
        // Shared, because a failed ASSERT leaves this function while the dialog, and with it the
        // callback, may live on.
        const auto handedOn = std::make_shared<int>(0);
        popups().popupDialogDirectly(sample.key, sample.data, [handedOn] { ++*handedOn; });
        ASSERT_EQ(journey().waitFor(10, "the dialog", [&] { return popups().getDialog(sample.key) != nullptr; }), "");
        const Handle<Dialog> dialog = popups().getDialog(sample.key);
        play(1);
        ASSERT_TRUE(dialog) << "it closed by itself";
        EXPECT_EQ(*handedOn, 0);
        expectTextsFit(*dialog, nullptr);
        expectButtonsOutlastKeepAlive(*dialog);

        // Samples with closing steps of their own skip this. For the others a dialog that outlasts
        // the first attempt gets one more.
        if (sample.close.empty()) {
            close(*dialog);
            if (dialog) close(*dialog);
        }
        ASSERT_EQ(journey().steps(sample.close), "");
        EXPECT_EQ(journey().waitFor(15, "the dialog's end", [&] { return !dialog && *handedOn > 0; }), "");
        // Another second, so that a late second call would be counted.
        play(1);
        EXPECT_EQ(*handedOn, 1);
        EXPECT_FALSE(log.has("/ui/")) << "its layout has faults";
    }

    /// No text crosses the side of its window. One that lies beyond it belongs to another page.
    static void expectTextsFit(const Node& node, const Node* window) {
        if (!node.visible()) return;
        // The nearest "ground" above a text is its window, so a panel inside a dialog judges its
        // own texts.
        if (const Node* ground = node.childByName("ground")) window = ground;
        if (const auto* label = dynamic_cast<const Label*>(&node); label && window) {
            const float left = label->worldPoint().x, right = label->worldPoint({label->size().width, 0}).x;
            // With sides at 100 and 500, a text from 450 to 520 fails because 500 lies inside it.
            // One from 500 to 560 passes, as it only touches the side.
            for (const float side : {window->worldPoint().x, window->worldPoint({window->size().width, 0}).x})
                EXPECT_FALSE(left < side && side < right) << label->text();
        }
        for (const auto& child : node.children()) expectTextsFit(*child, window);
    }

    /// One that is built anew under the finger loses the tap.
    void expectButtonsOutlastKeepAlive(Dialog& dialog) {
        // The handles go empty when their buttons are destroyed, which shows a rebuild even if a
        // new button has the same path.
        std::vector<std::pair<std::string, Handle<Button>>> buttons;
        for (const auto& [path, button] : layoutButtons(dialog.node()))
            if (button->shown()) buttons.emplace_back(path, button);
        step("server clock 0");
        for (const auto& [path, button] : buttons) EXPECT_TRUE(button) << path << " was built anew by a keep-alive";
    }

    /// The close button, else the first one, else anywhere.
    static void tapToClose(Dialog& dialog) {
        // The first button is only a stopgap: each later one with "close" in its path replaces it,
        // so the last of those wins.
        Button* found = nullptr;
        for (const auto& [path, button] : layoutButtons(dialog.node()))
            if (!found || path.find("close") != std::string::npos) found = button;
        if (found) {
            found->tap();
            return;
        }
        app().input().touchBegan({20, 20});
        app().input().touchEnded({20, 20});
        app().frame();
    }
};

TEST_P(EveryDialogTest, OpensByItsKeyAndClosesOnce) {
    ASSERT_EQ(sample.prepare(journey()), "");
    step("language German");  // its texts are the longest
    openAndClose([](Dialog&) { app().input().keyReleased(Key::Back); });
}

TEST_P(EveryDialogTest, DoesSoUprightByItsButton) {
    ASSERT_EQ(sample.prepare(journey()), "");
    step("turn");
    openAndClose(tapToClose);
}

INSTANTIATE_TEST_SUITE_P(Samples, EveryDialogTest, testing::ValuesIn(DialogSample::names()), [](const auto& test) {
    std::string name = test.param;
    // GoogleTest takes only letters, digits and underscores in these names, while sample names may
    // hold dots.
    std::ranges::replace(name, '.', '_');
    return name;
});

using DialogSamplesTest = LiveGame;

TEST_F(DialogSamplesTest, EveryPopupKeyHasOne) {
    logIn();
    const std::vector<std::string> names = DialogSample::names();
    // Runs over the game's own popup table, so a popup added there without a sample fails here
    // unless it is marked absent.
    for (const auto& [key, popup] : popups().popupConfig())
        EXPECT_TRUE(popup.isAbsent || std::ranges::count(names, key)) << "tests/dialogs/" << key << ".json is missing";
}

}
