/*
 * Plays the flight of won points into the shop: the counter pops up, holds, and flies with a
 * handful of token sprites. updateBtokenAddNode ends a running flight, stores the new one and
 * starts a sequence on this node that calls fly, land and finish in turn. For that time the layout
 * may hang under the start node and the shop's parent under this node. finish puts both back and
 * hands over the callback, so each way out goes through it.
 */
#include "src/Systems/ChallengePage/LuckyLootFlight.h"

#include "engine/base/Clock.h"
#include "engine/storage/Files.h"
#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

const std::string kLootFolder = "b_system_common/b_fly_lucky_loot/";
constexpr int kFirstSeasonWithBigToken = 205;
// Both the single flights and the main sequence are timed by this value, counted from the call of
// fly.
constexpr float kLootArrival = 1.7f;  // seconds after the flight has begun

std::string lootSpine(const std::string& name) { return kLootFolder + "spines/" + name + "/spine"; }
void playLootSound(std::string_view name) { playMusic(name, kLootFolder + "sounds/"); }

/// The season's own picture of a token; empty when it has none.
std::string seasonTokenImage() {
    const std::string path = challengeHub().store().getBStoreBigIconPath();
    const bool hasOwn = challengeHub().getCurrentSeason() >= kFirstSeasonWithBigToken && app().files().exists(path);
    return hasOwn ? path : std::string();
}

/// The later an icon starts the faster it flies: all land together.
Action lootFlight(int number, Vec2 target, float endScale) {
    // Number 1 starts at 0.6 and flies for 1.1 seconds, number 6 starts at 1.1 and flies for 0.6.
    // The number has to stay below 12, or no flying time is left.
    const float start = 0.5f + 0.1f * number;
    const float seconds = kLootArrival - start;
    return action::sequence(action::wait(start), action::show(),
                            action::spawn(getBezierAction_n({}, target, seconds, {.p1_l = -0.5f, .p2_l = -0.3f}),
                                          action::scaleTo(seconds, endScale)));
}

}

CommonBLuckyLootFlyNode::CommonBLuckyLootFlyNode(Node* shopNode)
    : _shop(shopNode), _layout(libUI::createCreatorNode(*this, "b_system_common/ui/b_fly_lucky_loot")) {
    if (!_layout) return;
    _layout->setVisible(false);
    addSpineAnimation(_layout->item("action_node.shine_spine"), lootSpine("cookpop_light"),
                      {.isRetain = true, .isLoop = true});
    if (const std::string image = seasonTokenImage(); !image.empty())
        updateSpriteWithFile(_layout->item<Sprite>("action_node.btoken_icon"), image);
}

void CommonBLuckyLootFlyNode::updateBtokenAddNode(LootFlight flight) {
    finish();  // one that still runs
    _flight = std::move(flight);
    // With nothing to show, finish still runs the callback at once, so the caller isn't left
    // waiting.
    if (!_layout || _flight.count <= 0 || !_shop || !_shop->parent()) return finish();
    _layout->setVisible(true);
    nodeAt(*_layout, "shadow_panel").setVisible(!_flight.noDimmer);
    nodeAt<Label>(*_layout, "action_node.count_label").setText(FONTS::format(_flight.count, true));
    playActionAddBToken(static_cast<int>(app().random().whole(5, 7)));
}

void CommonBLuckyLootFlyNode::playActionAddBToken(int icons) {
    if (_flight.startNode) _layout->changeParent(*_flight.startNode);
    // The parent and z-order are noted before the move, since finish needs them to put the
    // container back. A container without a parent of its own stays where it is.
    _container = _shop->parent();
    _containerHome = _container->parent();
    _containerOrder = _container->zOrder();
    if (_containerHome) libUI::changeOnlyParent(_container.get(), this, 1);

    const ActivityBController& hub = challengeHub();
    const bool holds = hub.isOpen(ACTIVITY_B::BINGO) || hub.isOpen(ACTIVITY_B::JOURNEY);
    // The counter is resized only while bingo or journey is open: 0.8 from season 205 on, 1.4
    // before. These games also make it hold for half a second unless the flight sets its own time.
    const float heldSize = hub.getCurrentSeason() >= kFirstSeasonWithBigToken ? 0.8f : 1.4f;
    const float size = holds ? heldSize : 1;
    const float hold = _flight.delayTime.value_or(holds ? 0.5f : 0.f);

    Node& counter = nodeAt(*_layout, "action_node");
    // The last flight left the counter at the shop, shrunk and perhaps raised, so its actions,
    // order, place and scale are all reset.
    counter.stopActions();
    counter.setGlobalZOrder(hub.isOpen(ACTIVITY_B::BINGO) ? 3 : 0);
    counter.setPosition({});
    counter.setScale(0);
    counter.run(anim::AnimJump({{0.25f, 1.3f}, {0.25f, 0.95f}, {1.f / 6, 1}}, size));
    // The first wait is the length of the jump above, 0.25 + 0.25 + 1/6 = 2/3 of a second, so the
    // two have to change together. With a hold of 0.5 the icons start at about 1.17 and land is
    // called at about 2.97.
    run(action::sequence(action::wait(2.f / 3 + hold), action::call([this, icons] { fly(icons); }),
                         action::wait(kLootArrival + 0.1f), action::call([this] { land(); }),
                         action::wait(_flight.callbackDelay), action::call([this] { finish(); })));
}

void CommonBLuckyLootFlyNode::fly(int icons) {
    // The shop may have gone during the hold.
    if (!_layout || !_shop) return;
    playLootSound("prize_tunnel");
    // The target is worked out in the layout's own space, because the layout may hang under the
    // start node by now.
    const Vec2 target = _layout->localPoint(_shop->worldPoint());
    const std::string seasonImage = seasonTokenImage();
    const std::string image = seasonImage.empty() ? kLootFolder + "images/btoken_icon.png" : seasonImage;
    const float scale = seasonImage.empty() ? 1.f : 0.6f;

    nodeAt(*_layout, "fly_item_node").removeAllChildren();
    // The loop stops one short because the counter flies as the last number: with 6 icons, five
    // sprites and the counter. A season picture at 0.6 and a draw of 13 starts at 0.78 and ends at
    // 0.48.
    for (int number = 1; number < icons; ++number)
        addIcon(number, target, image, scale * static_cast<float>(app().random().whole(13, 14)) / 10, scale * 0.8f);
    Node& counter = nodeAt(*_layout, "action_node");
    counter.setGlobalZOrder(3);
    counter.run(lootFlight(icons, target, scale * 0.8f));
}

void CommonBLuckyLootFlyNode::addIcon(int number, Vec2 target, const std::string& image, float startScale,
                                      float endScale) {
    Sprite* icon = libUI::createSprite(nodeAt(*_layout, "fly_item_node"), image, {.z = -1, .scale = startScale});
    if (!icon) return;
    if (challengeHub().isOpen(ACTIVITY_B::BINGO)) icon->setGlobalZOrder(2);
    icon->setVisible(false);
    icon->run(lootFlight(number, target, endScale));
    const auto arrive = [shop = _shop] {
        addSpineAnimation(shop.get(), lootSpine("shop_collect"), {.pos = {0, 5}});
        playLootSound("lucky_loot_get");
    };
    // This runs beside the flight. The shop's effect starts at 1.6 seconds, just before the
    // touchdown, and the fade is over at 1.8, when land is called.
    icon->run(action::sequence(action::wait(kLootArrival - 0.1f), action::call(arrive), action::fadeOut(0.2f),
                               action::removeSelf()));
}

void CommonBLuckyLootFlyNode::land() {
    playLootSound("lucky_loot_get");
    // Only the layout goes home here; the shop's parent stays lifted through the callback delay,
    // until finish.
    takeLayoutHome();
}

void CommonBLuckyLootFlyNode::takeLayoutHome() {
    if (!_layout) return;
    if (_layout->parent() != this) _layout->changeParent(*this);
    _layout->setVisible(false);
}

void CommonBLuckyLootFlyNode::finish() {
    stopActions();
    takeLayoutHome();
    if (_container && _containerHome) libUI::changeOnlyParent(_container.get(), _containerHome.get(), _containerOrder);
    // Clearing the handle keeps a second finish from moving the container again.
    _container = nullptr;
    // The flight is emptied before its callback runs, so the callback is called only once even if
    // finish is reached again.
    if (const auto callback = std::exchange(_flight, {}).callback) callback();
}

}
