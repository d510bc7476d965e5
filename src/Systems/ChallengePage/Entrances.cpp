/*
 * Builds two entrance buttons from ready layouts and opens the store or the zone when they are
 * tapped. In both, a handler on the button draws the pressed look while a separate touch event
 * does the opening. The store's entrance chooses its art by season: an older one plays a looping
 * animation and replays it on an event, a newer one shows a still picture that follows the
 * language. If the layout can't be made, the constructors stop before they connect anything.
 */
#include "src/Systems/ChallengePage/Entrances.h"

#include "engine/storage/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

// Season 170 has the plain store folder and the animation, 171 a folder with a season suffix, and
// 205 also the still icon.
constexpr int kFirstSeasonWithOwnStore = 171, kFirstSeasonWithStillIcon = 205;
constexpr float kEntrancePressed = 0.9f;

// A finger that slides off the button counts as released, and as held again when it slides back;
// the end of a touch is never held.
bool isHeldDown(const Button& button, Button::Event event, const Touch& touch) {
    return event == Button::Event::Began || (event == Button::Event::Moved && hits(button, touch.at));
}

// The key is taken by value because it is lowercased in place: "DE" would give "icon_de". The
// unsigned char keeps tolower within the range it accepts.
std::string storeIconName(std::string language) {
    if (language == LANGUAGE::ENGLISH) return "icon02";
    std::ranges::transform(language, language.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return "icon_" + language;
}

}

// ---- The store ----

BStoreEntranceBtn::BStoreEntranceBtn(bool need_guide, std::function<void()> callback)
    : _layout(libUI::createCreatorNode(*this, "b_system_common/ui/store_entrance")) {
    if (!_layout) return;
    const int season = challengeHub().getCurrentSeason();
    _rootPath = ACTIVITY_B_SYS::STORE;
    // The suffix is the store's own season number, which is asked for separately from the current
    // season compared above.
    if (season >= kFirstSeasonWithOwnStore)
        _rootPath += "_s" + std::to_string(challengeHub().getBSeasonByBTag(ACTIVITY_B_SYS::STORE));

    EventCenter& events = EventCenter::getInstance();
    if (season < kFirstSeasonWithStillIcon) {
        _animatedIcon = addSpineAnimation(_layout->item("spine_btn"), _rootPath + "/spines/btn_entrace/spine",
                                          {.isRetain = true, .isLoop = true});
        events.registerObjectEvent(
            EVENTNAMES::B_STORE::UPDATE_ENTRANCE, [this] { updateEntranceAnimation(); }, this);
    } else {
        // The event tells only of later changes, so the first icon has to be set here.
        updateLanguage();
        events.registerObjectEvent(
            EVENTNAMES::USER::LANGUAGE_CHANGED, [this] { updateLanguage(); }, this);
    }

    listenToTouches();
    addTouchEvent(_layout->item("btn_entrance"), [need_guide, closed = std::move(callback)] {
        challengeHub().store().showBStoreDialog(Value::map({{"need_guide", need_guide}}), [closed] {
            if (closed) closed();
        });
    });
}

void BStoreEntranceBtn::setTouchEnabled(bool enabled) {
    if (_layout) nodeAt<Button>(*_layout, "btn_entrance").setEnabled(enabled);
}

void BStoreEntranceBtn::listenToTouches() {
    Button& area = nodeAt<Button>(*_layout, "btn_entrance");
    area.setHandler([this, &area](Button::Event event, const Touch& touch) {
        const bool held = isHeldDown(area, event, touch);
        // The outer node changes at the press and at the end of the touch, but not while the
        // finger moves; the entrance itself follows the finger on and off the button.
        if (event != Button::Event::Moved) ClickEffect(held ? kEntrancePressed : 1);
        showPressed(held);
    });
}

void BStoreEntranceBtn::ClickEffect(float scale) const {
    // The scale is taken from zoom_multiple and not from the node's present scale, so repeated
    // presses don't add up: 1.2 gives 1.08 while pressed and 1.2 again after.
    if (click_effect_node) click_effect_node->setScale(zoom_multiple * scale);
}

void BStoreEntranceBtn::showPressed(bool pressed) const {
    if (ignoreNodeClickEffec) return;
    _layout->setScale(pressed ? kEntrancePressed : 1);
    _layout->setColor(pressed ? Color{200, 200, 200, 255} : Color{});
}

void BStoreEntranceBtn::updateEntranceAnimation() const {
    libUI::playSpineAnimation(_animatedIcon.get(), "animation", true);
}

// Each language's icon is made when it is first needed and then kept, so switching back only
// changes which one is visible. A language without a picture adds no entry, and the icons of the
// others are hidden.
void BStoreEntranceBtn::updateLanguage() {
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    const std::string path = _rootPath + "/nopack/" + storeIconName(language) + ".png";
    if (!_iconsByLanguage.contains(language) && app().files().exists(path)) {
        const float scale = language == LANGUAGE::ENGLISH ? 0.5f : 1.1f;
        _iconsByLanguage[language] =
            libUI::createSprite(nodeAt(*_layout, "spine_btn"), path, {.position = {-3, 0}, .scale = scale});
    }
    // This has to come after the creation above, so that a new icon is counted as the current one.
    for (const auto& [own, icon] : _iconsByLanguage) libUI::setNodeVisible(icon.get(), own == language);
}

// ---- The zone ----

CommonBEntranceNode::CommonBEntranceNode(std::function<void()> callback, std::string_view bg_path,
                                         std::string_view entrance_img) {
    if (!CreatorUITools::getInstance().createUi("b_system_common/ui/common_b_entrance", *this)) return;
    if (!bg_path.empty() && app().files().exists(bg_path)) updateSpriteWithFile(item<Sprite>("img_02"), bg_path);

    Node& emblem = nodeAt(*this, "spine");
    // The moving emblem rests at 0.95 and a given picture at 1. The touch handler keeps this
    // value, so a press shows 0.855 or 0.9 and the release returns to the right size.
    const float spine_scale = entrance_img.empty() ? 0.95f : 1.f;
    emblem.setScale(spine_scale);
    if (entrance_img.empty())
        addSpineAnimation(&emblem, "b_system_common/spines/b_entrance/spine", {.isRetain = true, .isLoop = true});
    else
        libUI::createSprite(emblem, entrance_img);

    Button& area = nodeAt<Button>(*this, "btn_b_zone");
    area.setHandler([&area, &emblem, spine_scale](Button::Event event, const Touch& touch) {
        emblem.setScale(spine_scale * (isHeldDown(area, event, touch) ? kEntrancePressed : 1));
    });
    addTouchEvent(&area, [first = std::move(callback)] {
        if (first) first();
        challengeHub().zone().showBZoneDialog(Value::map({{"from", "b_common_entrace"}}));
    });
}

void CommonBEntranceNode::setTouchEnabled(bool enabled) { nodeAt<Button>(*this, "btn_b_zone").setEnabled(enabled); }

}
