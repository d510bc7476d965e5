#include "src/Systems/ChallengePage/LuckyLootFlight.h"

#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

namespace {

constexpr int kLootIcons = 6;  // the counter is the last
constexpr float kLootPopIn = 2.f / 3;

/// The later an icon starts the faster it flies: all land together.
Action lootFlight(int number, Vec2 target) {
    const float seconds = 1.2f - 0.1f * number;
    return action::sequence(action::wait(0.5f + 0.1f * number),
                            action::spawn(getBezierAction_n({}, target, seconds), action::scaleTo(seconds, 0.48f)));
}

}

void flyLuckyLoot(Node& holder, Node& shop, double count, std::function<void()> landed) {
    if (count <= 0) return landed();
    CreatorNode* view = holder.addChild(std::make_unique<CreatorNode>("b_system_common/ui/b_fly_lucky_loot"), 10);
    view->build();
    view->node().setScale(1);
    const Vec2 target = shop.position();
    const bool holds = challengeHub().isOpen(ACTIVITY_B::BINGO) || challengeHub().isOpen(ACTIVITY_B::JOURNEY);
    const float size = holds ? 0.8f : 1.f;
    const float hold = holds ? 0.5f : 0.f;

    for (int number = 1; number < kLootIcons; ++number) {
        view->at("root.icon" + std::to_string(number))
            .run(action::sequence(action::wait(kLootPopIn + hold), action::show(), lootFlight(number, target),
                                  action::fadeOut(0.1f)));
    }
    view->setText("root.action_node.count_label", {.string_base = FONTS::format(count, true)});
    Node& counter = view->at("root.action_node");
    counter.setScale(0);
    counter.run(action::sequence(action::scaleTo(0.25f, 1.3f * size), action::scaleTo(0.25f, 0.95f * size),
                                 action::scaleTo(1.f / 6, size), action::wait(hold), lootFlight(kLootIcons, target)));
    const float arrival = kLootPopIn + hold + 1.7f;
    shop.run(action::sequence(action::wait(arrival - 0.1f), action::call([] { playMusic("coin_tick"); }),
                              action::scaleTo(0.1f, 1.2f), action::scaleTo(0.2f, 1)));
    view->run(action::sequence(action::wait(arrival + 0.1f), action::removeSelf(), action::call(std::move(landed))));
}

}
