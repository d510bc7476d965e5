/*
 * Builds the slot's reels from the configured strips, spins them together and stops them one after
 * another on the keys of a result. build() has to come first, as the other steps use the reels it
 * makes. Each reel reports its stop to onReelStop(): the last but one sets off an effect on the
 * last reel, and the last one ends the scrolling sound, celebrates and calls _onStopped.
 */
#include "src/Systems/DailyBonus/Slot/WheelReels.h"

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

void playWheelSound(std::string_view name, bool loop) { playMusic(name, "wheel/sounds/", loop); }

void WheelReels::build() {
    for (size_t reel = 0; reel < _reels.size(); ++reel) {
        std::vector<BaseReel::Item> items = makeItems(dailySlot().getReelConfig()[reel]);
        // An empty strip has no index to draw, as the range would run from 0 to -1. With 20 items
        // the draw is from 0 to 19.
        const int start = items.empty() ? 0 : static_cast<int>(app().random().whole(0, std::ssize(items) - 1));
        const BaseReel::Options options{.cellHeight = 160,
                                        .itemCount = 5,
                                        .startIndex = start,
                                        .speedUpTime = 1,
                                        .rotateTime = 100,
                                        .maxSpeed = 5000,
                                        .speedDownTime = 1.5f,
                                        .downBounce = 20,
                                        .downBounceTime = 0.05f};
        Node& holder = _view.at(fmt::format("root.slot_node.reel_view.reel_{}", reel + 1));
        _reels[reel] =
            holder.addChild(std::make_unique<BaseReel>(std::move(items), options, [this, reel] { onReelStop(reel); }));
    }
}

/// From the strip's last key to its first, so that it reads downwards.
std::vector<BaseReel::Item> WheelReels::makeItems(const Value& strip) const {
    std::vector<BaseReel::Item> items;
    // The index is tested before it is lowered: a strip of 3 gives 2, 1, 0, and an empty one gives
    // nothing.
    for (size_t place = strip.size(); place-- > 0;) {
        const Value& item = dailySlot().getReelItemConfig()[strip[place].asText()];
        Own<Node> icon = item ? Sprite::create("wheel/images/" + item["icon"].asText() + ".png") : nullptr;
        // An unknown item or a missing picture still gets an empty node, so the strip keeps its
        // length and order.
        if (!icon) icon = Node::create();
        if (const Value& rows = item["lanuage"]["x"])
            LanguageController::getInstance().updateLanguageByConfig(
                *icon, {DOWNLOAD_TYPE::SYSTEM, "wheel", Value::map({{"", rows}})});
        items.push_back({static_cast<int>(strip[place].asInt()), std::move(icon)});
    }
    return items;
}

void WheelReels::start(bool isDeluxe) {
    const auto pull = [this, isDeluxe] {
        const char* machine = isDeluxe ? "bg_gold" : "bg_normal";
        Skeleton& lever = _view.at<Skeleton>(fmt::format("root.slot_node.{}.machine_spine.lever", machine));
        lever.play("animation2");
        playWheelSound("pull");
    };
    const auto roll = [this] {
        for (const auto& reel : _reels) reel->startSpin();
    };
    // The lever is pulled after 0.1 s and the reels start at 0.3 s, while the scrolling sound
    // begins at once.
    _view.run(action::sequence(action::wait(0.1f), action::call(pull), action::wait(0.2f), action::call(roll)));
    playWheelSound("reel_scroll", true);
    _isScrolling = true;
}

void WheelReels::stopReel(const dailySlotRules::SpinResult& result) {
    // Seconds for the first, second and third reel. The last must stay the latest, as onReelStop()
    // takes its stop for the end of the spin.
    constexpr float kDelays[] = {0, 1, 3};
    for (size_t index = 0; index < _reels.size(); ++index) {
        BaseReel* reel = _reels[index].get();
        reel->setFinishKey(result.stops[index]);
        reel->run(action::sequence(action::wait(kDelays[index]), action::call([reel] { reel->doStopSpin(); })));
    }
}

void WheelReels::stopSound() {
    // The flag makes a repeated call do nothing.
    if (std::exchange(_isScrolling, false)) stopMusic("reel_scroll");
}

void WheelReels::onReelStop(size_t reel) {
    const size_t last = _reels.size() - 1;
    playWheelSound("reel_stop");
    if (reel == last - 1) {
        playWheelSound("active");
        addEffect(last, "animation1");
    }
    if (reel != last) return;

    stopSound();
    playWheelSound("celebrate");
    // Removes the last reel's waiting effect first; otherwise it would go on looping along with
    // the new one.
    clearEffects();
    for (size_t each = 0; each <= last; ++each) addEffect(each, "animation2");
    playMusic("wheel/wheel_hoary");
    _onStopped();
}

void WheelReels::addEffect(size_t reel, const char* animation) {
    addAnimationSimple(&effectHolder(reel), "wheel/spines/reel/spine", {.animateName = animation, .isLoop = true});
}

void WheelReels::clearEffects() {
    for (size_t reel = 0; reel < _reels.size(); ++reel) effectHolder(reel).removeAllChildren();
}

Node& WheelReels::effectHolder(size_t reel) const {
    return _view.at(fmt::format("root.slot_node.reel_{}_spine", reel + 1));
}

}
