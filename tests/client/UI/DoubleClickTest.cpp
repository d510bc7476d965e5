// A double click reaches one button, whether both taps come within a frame or the second comes a little later.

#include "src/UI/Dialog.h"

#include "engine/scene/Input.h"
#include "src/Common/GameScene.h"
#include "tests/client/LiveGame.h"

#include <algorithm>

namespace ravo {

namespace {

// An empty page means that the button is looked for on the screen left after the popups are
// closed.
struct Case {
    const char *name, *page, *button;
    ptrdiff_t opens = 1;  ///< dialogs
};
std::ostream& operator<<(std::ostream& out, const Case& each) { return out << each.name; }

class DoubleClickTest : public LiveGame, public testing::WithParamInterface<Case> {
protected:
    /// The dialogs that are open, but for those that close.
    static ptrdiff_t openPages() {
        return std::ranges::count_if(scene()->children(), [](const auto& node) {
            const auto* dialog = dynamic_cast<const Dialog*>(node.get());
            return dialog && !dialog->isHiding();
        });
    }
    void doubleClick(const std::string& path, int framesBetween) {
        const Node* button = shown(path);
        ASSERT_TRUE(button) << path;
        // Worked out once, so the second tap hits the same point even if the button has moved or
        // been covered.
        const Vec2 middle = button->toWorld().apply(Vec2{button->size().width / 2, button->size().height / 2});
        // The frames run after the first tap, none after the second. With 0 between, both taps
        // arrive before any frame.
        for (const int frames : {framesBetween, 0}) {
            ravo::app().input().touchBegan(middle);
            ravo::app().input().touchEnded(middle);
            for (int i = 0; i < frames; ++i) ravo::app().frame();
        }
    }
};

}

TEST_P(DoubleClickTest, OpensOnePage) {
    logIn({"level 20", "activity on novice_fund"});
    for (const int framesBetween : {0, 1, 8}) {
        // The round before leaves its dialogs open, so each round starts by closing them.
        step("close popups");
        if (*GetParam().page) step(std::string("popup ") + GetParam().page);
        // Counted after the page has opened, so that the page itself does not add to the result.
        const ptrdiff_t before = openPages();
        doubleClick(GetParam().button, framesBetween);
        play(2);
        EXPECT_EQ(openPages() - before, GetParam().opens) << framesBetween << " frames between";
    }
}

// One double click on Payment's button is expected to bring two dialogs; the other cases keep the
// default of one.
INSTANTIATE_TEST_SUITE_P(, DoubleClickTest,
                         testing::Values(Case{"Payment", "novice_fund_popup", "btn_buy", 2},
                                         Case{"Rules", "novice_fund_popup", "btn_info"}, Case{"Store", "", "btn_buy"}),
                         [](const auto& info) { return std::string(info.param.name); });

}
