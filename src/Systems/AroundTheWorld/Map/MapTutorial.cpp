/*
 * Lays the guide overlay over the map and, for the step that the model holds, lifts the parts the
 * tip speaks of. attached() shows the step the player is at, and showStep() follows each change of
 * it. Step 5 is left by flyBags(), which advances the tutorial itself.
 */
#include "src/Systems/AroundTheWorld/Map/MapTutorial.h"

#include "engine/scene/Action.h"
#include "src/Common/Flights.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/Map/BagField.h"
#include "src/Systems/AroundTheWorld/Map/GuideNode.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/Map/ShopRow.h"

#include <fmt/format.h>

namespace ravo {

void AtwMapTutorial::attached() {
    _overlay = node().addChild(std::make_unique<ATW_Guide_Node>([this] { flyBags(); }), 10);
    point(atwModel().getGuideIndex());
}

bool AtwMapTutorial::showStep() {
    const int step = atwModel().getGuideIndex();
    // Before season 7 this step has no tip here, but true tells the dialog that the tutorial isn't
    // over yet.
    if (step == 7 && atwModel().getCurrentSeason() < 7) {
        _overlay->hideSteps();
        return true;
    }
    point(step);
    return !atwModel().isGuideEnd();
}

void AtwMapTutorial::point(int step) {
    // The step is shown first, which also puts back whatever the last one lifted. If the tutorial
    // is then ended because the player is past the first shop, nothing new may be lifted.
    if (!_overlay->updateGuideStep(step) || atwMap::finishGuideBeyondFirstShop()) return;
    if (step == 1 && _map.isFromLobby) _overlay->lift(_map.season.get());
    if (Node* shop = step == 2 ? _map.shops.shop(1) : nullptr) {
        _overlay->liftTouchable(shop);
        _overlay->tipOf(step)->parent()->setPosition({shop->position().x, 0});  // the row begins at the window's edge
    }
    if (step == 4 || step == 6) _overlay->lift(&_map.bags.bags());
    if (step != 7) return;
    Node& button = _map.bags.openAllButton();
    _overlay->liftTouchable(&button);
    _overlay->tipOf(step)->parent()->setPosition(button.position());
}

void AtwMapTutorial::flyBags() {
    constexpr float kSeconds = 20 / 30.f;
    Node& tip = *_overlay->tipOf(5);
    for (const int kind : {1, 2}) {
        Node& bag = nodeAt<Node>(tip, fmt::format("bag_{}", kind));
        // The slot lies in another branch of the scene, so its world point is turned into the
        // tip's coordinates, in which the bag moves.
        const Vec2 target = tip.localPoint(_map.bags.slot(kind).worldPoint());
        bag.run(getBezierAction_n(bag.position(), target, kSeconds, {.p1_l = -0.5f, .p2_l = -0.3f}));
    }
    // Waits exactly as long as the flight, so the field fills as the bags land. The step advances
    // only then, because showing the next one would take away the tip that holds them.
    node().run(action::sequence(action::wait(kSeconds), action::call([this] {
                                    _map.bags.updateBagFiledNode();
                                    atw().nextGuide();
                                })));
}

}
