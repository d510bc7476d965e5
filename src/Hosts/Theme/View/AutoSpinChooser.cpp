/*
 * Lets the player pick how many spins run by themselves. The constructor builds the panel from a
 * layout, gives each button the same road (sound, fold, callback) and lets it grow from scale 0;
 * the owner then puts it in place with placeAbove(). A choice, a tap elsewhere and the back key
 * all end in close().
 */
#include "src/Hosts/Theme/View/AutoSpinChooser.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/Common/Music.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {
constexpr int kCounts[] = {10, 25, 50, 100, 500};
constexpr float kWidth = 300, kGrows = 0.22f, kFolds = 0.12f;
}

AutoSpinChooser::AutoSpinChooser(std::function<void(std::optional<int> count)> chosen) {
    setName("auto_spin");
    if (Node* layout = libUI::createCreatorNode(*this, "slot/ui/auto_spin")) layout->setNoStep(true);
    const auto choose = [this, chosen](std::optional<int> count) {
        return [this, chosen, count] {
            playMusic("click_btn");
            // Folding takes 0.12 s and only then removes the node, so the captured callback is
            // still there for the next line.
            close();
            chosen(count);
        };
    };
    ctorUIComponent<LanguageLabel>(item("root.label_title"))
        .setOriginMaxWidth(kWidth - 40)
        .setStringConfig({"SLOT.auto_spin"});
    for (const int count : kCounts) {
        Node* button = item("root.btn_" + std::to_string(count));
        ctorUIComponent<CommonButton>(button).label().setStringConfig({.string_base = std::to_string(count)});
        addTouchEvent(button, choose(count));
    }
    Node* endless = item("root.btn_fast");
    ctorUIComponent<CommonButton>(endless).languageLabel({.languageConfig = {"SLOT.auto_fast"}});
    addTouchEvent(endless, choose({}));

    addTouchListener(*this, {.began = [](const Touch&) { return true; }, .ended = [this](const Touch&) { close(); }});
    addKeyListener(*this, [this](Key key) { return key == Key::Back && (close(), true); });
    setScale(0);
    run(action::scaleTo(kGrows, 1).eased(ease::backOut()));
}

void AutoSpinChooser::placeAbove(Vec2 point) {
    // In the parent's units, with x = 0 at the window's middle: 1280 wide at scale 1 leaves 640 -
    // 150 - 6 = 484 to either side.
    const float reach = app().view().size().width / 2 / (parent() ? parent()->scale().x : 1) - kWidth / 2 - 6;
    setPosition({std::clamp(point.x, -reach, reach), point.y + 4});
}

void AutoSpinChooser::close() {
    // A tap elsewhere or a key during the folding must not start it a second time.
    removeAllListeners(*this);
    run(action::sequence(action::scaleTo(kFolds, 0).eased(ease::cubicIn()), action::removeSelf()));
}

}
