/*
 * Walks through the bags of a result, with _bagIndex as the place in bags_list. checkNextBag
 * announces a bag, onTouchOpen moves it aside and opens it, and showPage throws out its goods page
 * by page, then raises the index and returns to checkNextBag. The walk ends when no bag is left,
 * or at a bag with goods beyond their target, which brings up the full screen instead. The steps
 * are chained by timers and actions, so each one has to start the next.
 */
#include "src/Systems/AroundTheWorld/Bags/BagWalk.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Spine.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Bags/BagPrizeItem.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// Marks the action that opens the bag by itself, so that a tap can cancel it alone.
constexpr int kWalkOpenTag = 1;
// The point, in the space of item_node, from which the goods fly out.
constexpr Vec2 kBagMouth{-300, 0};

// Where the bag stands when it is announced, and where and how small it stands while its goods are
// shown.
struct BagPlaces {
    Vec2 big_pos, small_pos;
    float small_scale;
};
constexpr BagPlaces kAcross{{0, -26}, {-313, -21}, 0.8f};
constexpr BagPlaces kUpright{{0, -19}, {-262, 12}, 0.7f};

}

ATW_Bag_Prize_Pop::ATW_Bag_Prize_Pop(const Value& data) : AtwDialog("bag_prize_pop", {.sound = ""}), _data(data) {
    showDelay = 0.5;
}

void ATW_Bag_Prize_Pop::loadControls() {
    // The skeleton may be missing; playBag then does nothing and the walk goes on without the
    // picture.
    _skeleton = addSpineAnimation(&at("root.bag_node"), atwRes().getSpinePath("bag_prize_icon"),
                                  {.animateName = "animation6", .isRetain = true});
    onTap("root.show_node.open_btn", [this] { onTouchOpen(); });
    onTap("root.full_node.btn_go", [this] {
        atwOpeners().showLevelDialog(Value::map({{"from", "ATW_Bag_Prize_Pop_Btn_Go"}}), {}, true);
        hide();
    });
}

void ATW_Bag_Prize_Pop::onShown() {
    lowerMusic(0.35f);
    steps(this).wait(0.36).then([this] { checkNextBag(); });
}

void ATW_Bag_Prize_Pop::leaveScene() {
    AtwDialog::leaveScene();
    atw().updateEvent("on_hide_bag_prize_pop");
}

// Clamped so that clip() names a kind in range; a bag without a type counts as kind 1.
int ATW_Bag_Prize_Pop::kind() const { return std::clamp(smallNumber(bag()["bag_type"], 1), 1, kAtwBagKinds); }

std::string ATW_Bag_Prize_Pop::clip(int number) const { return fmt::format("animation{}_{}", kind(), number); }

// Plays `once` and then repeats `loop`: for kind 2, playBag(1, 3) runs animation2_1 and stays in
// animation2_3. For bags from a spin, the arrival is preceded by animation6.
void ATW_Bag_Prize_Pop::playBag(int once, int loop) {
    if (!_skeleton) return;
    const std::string first = clip(once);
    if (once == 1 && _data.has("is_spin")) {
        _skeleton->play("animation6");
        _skeleton->queue(first);
    } else {
        _skeleton->play(first);
    }
    _skeleton->queue(clip(loop), true);
}

void ATW_Bag_Prize_Pop::checkNextBag() {
    if (isHiding()) return;
    // An index past the end has to read as an empty value, which is how the walk finds its end.
    // The full screen starts no further bag; its button leads to the level dialog.
    if (bag()) return checkBagFull() ? showBagFull() : playActionShowBag();
    hide();
    if (atwModel().SeasonPrizeCollectable())
        atwOpeners().showLevelDialog(Value::map({{"from", "ATW_Bag_Prize_Pop"}}), {}, true);
}

void ATW_Bag_Prize_Pop::playActionShowBag() {
    atwRes().playMusic("receive_bag");
    playBag(1, 3);
    // The bag before this one was left small and at the side, so place and scale are set anew.
    Node& holder = at("root.bag_node");
    holder.setVisible(true);
    holder.setPosition((hasPortraitRes ? kUpright : kAcross).big_pos);
    holder.setScale(1);
    const int count = smallNumber(bag()["bag_count"], 1);
    setText("root.show_node.title_label", {"ATW.you_got_bags", {atwView::getBagNameLanguage(kind(), count).text()}});
    at("root.show_node").setVisible(true);
    at("root.reward_node").setVisible(false);
    _waitsToOpen = true;
    // With get_bag the bag waits for a tap. Otherwise it opens by itself, later for a spin, whose
    // arrival has an extra clip.
    if (_data.has("get_bag")) return;
    run(action::sequence(action::wait(_data.has("is_spin") ? 1.5f : 0.75f), action::call([this] { onTouchOpen(); })),
        kWalkOpenTag);
}

void ATW_Bag_Prize_Pop::onTouchOpen() {
    // Both the tap and the timer end up here, and the first one clears the flag, so a bag opens
    // once.
    if (!std::exchange(_waitsToOpen, false)) return;
    stopAction(kWalkOpenTag);
    at("root.show_node").setVisible(false);
    // Runs after the half second of moving aside, so the goods leave a bag that already stands in
    // its small place.
    const auto open = [this] {
        playBag(2, 4);
        at("root.reward_node").setVisible(true);
        at("root.reward_node.ATW_prizes_lbl01")
            .setVisible(atwModel().isSeasonComplete() && !atwModel().isSeasonCollected());
        showPage(0);
    };
    const BagPlaces& places = hasPortraitRes ? kUpright : kAcross;
    at("root.bag_node")
        .run(action::sequence(
            action::spawn(action::moveTo(0.5f, places.small_pos), action::scaleTo(0.5f, places.small_scale)),
            action::call(open)));
}

void ATW_Bag_Prize_Pop::showPage(int page) {
    Node& holder = at("root.reward_node.item_node");
    holder.removeAllChildren();
    // Page numbers run one past the last to end the bag, so a bag without goods goes straight to
    // the next.
    if (page >= atwGainPageCount(bag()["delta_exp"])) {
        ++_bagIndex;
        return checkNextBag();
    }
    const std::vector<AtwGain> gains = atwGainsOfPage(bag()["delta_exp"], page);
    const int count = static_cast<int>(gains.size());
    float seconds = 0;
    for (int i = 0; i < count; ++i) {
        auto* item = holder.addChild(std::make_unique<ATW_Bag_Prize_Item>(gains[i]));
        const Vec2 place = atwGainPlace(i, count, {150, 202});
        const float delay = 0.2f * (i + 1);
        // The flight has a constant speed of 1000 units a second: from the mouth to a lone item at
        // the origin it takes 300 / 1000 = 0.3 s.
        const float flight = std::hypot(place.x - kBagMouth.x, place.y) / 1000;
        item->configSetprogress();
        item->setScale(0);
        item->setPosition(kBagMouth);
        item->run(action::sequence(
            action::wait(delay), action::call([] { atwRes().playMusic("open_bag"); }),
            action::spawn(action::moveTo(flight, place),
                          action::sequence(action::scaleTo(0.7f * flight, 1.1f), action::scaleTo(0.3f * flight, 1))),
            action::call([=] { item->playDutyAction(count, i + 1, flight); })));
        // Each pass overwrites this, so the last item sets the length of the page. A lone item
        // gives 0.2 + 0.3 + 1.5 + 0.2 = 2.2 s, and a page whose entries carry no points is passed
        // at once.
        seconds = delay + flight + 1.5f + delay;
    }
    steps(this).wait(seconds).then([this, page] { showPage(page + 1); });
}

bool ATW_Bag_Prize_Pop::checkBagFull() const {
    for (const Value& triple : bag()["delta_exp"].items()) {
        const AtwGoodsId goods = AtwGain::fromTriple(triple).goods;
        const AtwProgress progress = atwModel().getCommodityProgress(goods.level, goods.index);
        // Compares the uncapped points: 100 of 100 is not yet over, 101 of 100 is.
        if (progress.current > progress.target) return true;
    }
    return false;
}

void ATW_Bag_Prize_Pop::showBagFull() {
    for (const char* path : {"root.title", "root.bag_node", "root.show_node", "root.reward_node"})
        at(path).setVisible(false);
    at("root.full_node").setVisible(true);
    Node& holder = at("root.full_node.spine_bag");
    Skeleton* full = addSpineAnimation(&holder, atwRes().getSpinePath("bag_prize_icon"),
                                       {.animateName = clip(3), .isRetain = true, .isLoop = true});
    // The wait belongs to the skeleton, and the clip name is worked out now, so the later step
    // needs nothing from the popup.
    if (full) steps(full).wait(35 / 60.0).then([full, opening = clip(2)] { full->play(opening); });
    libUI::nodePopupAction(&holder);
    libUI::nodePopupAction(&at("root.full_node.ATW_prizes_lbl04"), 40 / 60.f);
    libUI::nodePopupAction(&at("root.full_node.ATW_prizes_lbl05"), 40 / 60.f);
    libUI::nodePopupAction(&at("root.full_node.btn_go"), 1);
}

}
