#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "src/Entrance/StartSteps.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/PopupController.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

/// What an opener hands over, where a dialog is nothing without it.
static const std::map<std::string_view, Value> kData = {
    {"broadcast", Value::map({{"coins", 500}})},
    {"common_reward_info", Value::map({{"key", "coins"}, {"coins", 500}})},
    {"deep_link", Value::map({{"gift_coins", 500}})},
};

struct EveryDialogTest : GameFixture {
    EveryDialogTest() {
        for (const StartStep& step : startList())
            if (step.kind == StartStep::normal) step.load();
        popups().setPackageHook([](const PopupPackage&, const Once<bool>& there) { there(true); });
    }
    /// The close button, else the only one.
    Button* closeButton(const Dialog& dialog) {
        Button* found = nullptr;
        for (const auto& [path, button] : layoutButtons(dialog.node()))
            if (!found || path.find("close") != std::string::npos) found = button;
        return found;
    }
};

TEST_F(EveryDialogTest, OpensByItsKeyAndClosesOnce) {
    enum Way { BackKey, ByButton };
    for (const auto& [key, popup] : PopupConfig(popups().popupConfig()))
        for (const Way way : {BackKey, ByButton}) {
            SCOPED_TRACE(key + (way == BackKey ? " by the back key" : " by its button"));
            app.view().setPortrait(way == ByButton);
            int handedOn = 0;
            const auto data = kData.find(key);
            popups().popupDialogDirectly(key, data == kData.end() ? Value() : data->second, [&] { ++handedOn; });
            const Handle<Dialog> dialog = popups().getDialog(key);
            ASSERT_TRUE(dialog);
            app.play(1);
            EXPECT_EQ(handedOn, 0);
            Button* button = closeButton(*dialog);
            for (int i = 0; i < 2; ++i) {
                if (way == BackKey)
                    app.input().keyReleased(Key::Back);
                else if (button)
                    button->tap();
                else
                    tap({20, 20});
            }
            app.play(3);
            EXPECT_FALSE(dialog);
            EXPECT_EQ(handedOn, 1);
            EXPECT_FALSE(log.has("/ui/")) << "its layout has faults";
        }
}

}
