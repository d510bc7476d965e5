/*
 * Fills the bag area from the season model and turns taps into requests or dialogs. attached()
 * finds the nodes and wires them, after which the two update methods redraw the counts whenever
 * they are called. Every way of opening bags first checks the shared busy flag and then
 * offerRoundPrizes(), so prizes that are due come before bags. A tap that finds no bag explains
 * itself, through the mask or through the host for the wild bag.
 */
#include "src/Systems/AroundTheWorld/Map/BagField.h"

#include "engine/base/SharedCallback.h"
#include "engine/scene/Action.h"
#include "src/Common/libMM.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr float kBagMaskFade = 10 / 30.f;
constexpr int kBagMaskOpacity = 153;
constexpr const char* kBagGuideKey = "AroundTheWorldGuide_s8";

Color bagTint(bool owned) { return owned ? Color{255, 255, 255, 255} : Color{123, 123, 123, 255}; }

AtwProgress progressToNextBag(const SeasonModel& model) {
    // Before season 7 the bar shows the progress through the levels, from then on the spins made
    // towards the next bag.
    if (model.getCurrentSeason() < 7) return {model.getCurrentLevelProgress(), model.getLevelCount()};
    const int spins = model.getBagSpinTimes();
    // The small addition keeps the cast from losing a spin to rounding: in double arithmetic 100 *
    // 0.29 lies just under 29 and would be cut to 28.
    return {static_cast<int64_t>(spins * model.getBagSpinProgress() + 1e-6), spins};
}

}

void AtwBagField::attached() {
    _bags = &nodeAt<Node>(node(), "bag_node");
    _openAll = &nodeAt<Node>(node(), "btn_node.btn_open_all");
    _mask = &nodeAt<Node>(node(), "btn_node.mask");
    _noBags = &nodeAt<Node>(node(), "btn_node.no_bags");
    for (int kind = 1; kind <= kAtwBagKinds; ++kind) {
        atwView::showBagIcon(slot(kind).item("bag_nd.spine_bag"), kind);
        addTouchEventZoom(slot(kind).item("btn_open"), [this, kind] { openOneKind(kind); }, 1.1f,
                          {slot(kind).item("bag_nd")});
    }
    addTouchEvent(_openAll.get(), [this] { openAll(); });
    addTouchEvent(_mask.get(), [this] { hideMask(); });
    configWildBag();
    atwView::showProgress(node().item("progress_node.track.bar"), node().item("progress_node.progress_label"),
                          progressToNextBag(atwModel()));
    updateWildBagNode();
    updateBagFiledNode();
}

Node& AtwBagField::slot(int kind) const { return nodeAt<Node>(*_bags, fmt::format("bag_{}", kind)); }

// ---- The five kinds ----

void AtwBagField::updateBagFiledNode() {
    const AtwBagCounts counts = atwModel().getATWBagNum();
    for (int kind = 1; kind <= kAtwBagKinds; ++kind) {
        // Kinds count from 1 as in the node names, the array of counts from 0.
        const int count = counts[kind - 1];
        nodeAt<Node>(slot(kind), "bag_nd").setColor(bagTint(count > 0));
        libUI::updateCommonRedCount(slot(kind).item("bag_nd.num_node"), count);
    }
    // A tap is handled without bags too: openAll() then shows the mask.
    static_cast<Button&>(*_openAll).setBright(atwModel().getBagTotal() > 0);
}

void AtwBagField::openOneKind(int kind) {
    // The busy flag is tested first, so that a tap during another opening cannot bring up the
    // prize dialogs.
    if (atw().getBagFieldBtn() || offerRoundPrizes()) return;
    if (atwModel().getATWBagNum()[kind - 1] > 0)
        atw().sendOpenBagOneType(kind);
    else
        showMask();
}

/// When all goods are full the round's prizes come first, and the bags are kept for the next round.
/// Returns false while there are goods to fill.
bool AtwBagField::offerRoundPrizes() {
    // Once the season's prize is collected this returns false again, and the bags can be opened.
    if (!atwModel().isSeasonComplete() || atwModel().isSeasonCollected()) return false;
    // In season 7 the prizes of goods are collected in the shops.
    if (!atwPrizes().checkPrizeCollectable()) popups().popupDialogDirectly(ATW_POPUP::FULL_SEASON);
    return true;
}

void AtwBagField::openAll() {
    if (atw().getBagFieldBtn() || offerRoundPrizes()) return;
    // A running guide moves on with this tap. If it has ended but the stored step is still 3, the
    // step is raised to 4 and the event sent; the next tap reads 4, so that happens once. The bags
    // are opened in either case.
    if (!atwModel().isGuideEnd()) {
        atw().nextGuide();
        libMM::setIntegerForKey(kBagGuideKey, 4);
    } else if (libMM::getIntegerForKey(kBagGuideKey, 0) == 3) {
        libMM::setIntegerForKey(kBagGuideKey, 4);
        atw().updateEvent("old_guide_index");
    }
    if (atwModel().getBagTotal() > 0)
        atw().sendOpenBagOneAll();
    else
        showMask();
}

// ---- The mask that tells where bags come from ----

void AtwBagField::showMask() {
    // Further taps do not restart the timer. This holds during the fade-out as well, because the
    // nodes turn invisible only at its end.
    if (_mask->visible()) return;
    for (Node* node : {_mask.get(), _noBags.get()}) {
        node->setVisible(true);
        node->setOpacity(0);
    }
    _noBags->run(action::fadeIn(kBagMaskFade));
    // The mask fades to 153 of 255, which is 60 percent, in a third of a second and hides itself
    // three seconds later.
    _mask->run(action::sequence(action::fadeTo(kBagMaskFade, kBagMaskOpacity), action::wait(3),
                                action::call([this] { hideMask(); })));
}

void AtwBagField::hideMask() {
    for (Node* node : {_mask.get(), _noBags.get()}) {
        // Stops the pending wait, so a mask closed by a tap is not hidden a second time by its
        // timer.
        node->stopActions();
        node->run(action::sequence(action::fadeOut(kBagMaskFade), action::hide()));
    }
}

// ---- The wild bag ----

void AtwBagField::configWildBag() {
    _wild = &nodeAt<Node>(node(), "wild_bag_node");
    addTouchEventZoom(_wild->item("btn_open"), [this] { openWildBag(); }, 1.1f, {_wild->item("wild_bag_icon")});
}

void AtwBagField::openWildBag() {
    // Comes before the other checks, so the explanation appears even while the dialog is still
    // opening.
    if (atwModel().getWildBagCount() == 0) return _host.explainWild();
    if (!_host.isOpen() || atw().getBagFieldBtn() || offerRoundPrizes()) return;
    // Holds back the other bag buttons until the end callback of the wild bag dialog clears the
    // flag.
    atw().setBagFieldBtn(true);
    atwOpeners().showWildBagDialog({}, SharedCallback([] { atw().setBagFieldBtn(false); }), true);
}

void AtwBagField::updateWildBagNode() {
    const bool live = atwModel().getWildBagLeftTime() > 0;
    // After the countdown has run out on screen, the node keeps its look and updates are skipped
    // until there is time left again. A field attached without a live wild bag has not set the
    // flag, so it is still drawn once.
    if (_wildEnded && !live) return;
    _wildEnded = false;
    // From season 9 on the wild bag stays visible but dimmed when it has no time left; in earlier
    // seasons it is hidden.
    _wild->setVisible(live || atwModel().getCurrentSeason() >= 9);
    nodeAt<Node>(*_wild, "time_node").setVisible(live);
    nodeAt<Node>(*_wild, "wild_bag_icon").setColor(bagTint(live));
    libUI::updateCommonRedCount(_wild->item("num_node"), atwModel().getWildBagCount());
    Node& time = nodeAt<Node>(*_wild, "time_node.label_time");
    // Ends a countdown that an earlier update may have left on the label.
    if (!live) return time.stopActions();
    libUI::configCountDownLabelInTime(
        &time, [] { return atwModel().getWildBagLeftTime(); }, [this] { _wildEnded = true; });
}

}
