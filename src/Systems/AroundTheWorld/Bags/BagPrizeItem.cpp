/*
 * Turns the triples of a bag's result into gains, splits them into pages and places, and shows one
 * gain as an item with a bar that counts up. An item reads the goods from the model, which already
 * holds the state after the result, and works out the earlier value from the points gained unless
 * the caller gives it. playDutyAction then either counts up or, for goods already collected, shows
 * a stamp in place of the bar.
 */
#include "src/Systems/AroundTheWorld/Bags/BagPrizeItem.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

AtwGain AtwGain::fromTriple(const Value& triple) {
    return {{smallNumber(triple[0]), smallNumber(triple[1])}, smallNumber(triple[2])};
}

// Rounds up: 9 entries give (9 + 7) / 8 = 2 pages, and an empty list gives 0.
int atwGainPageCount(const Value& triples) {
    return (static_cast<int>(triples.size()) + kAtwGainsPerPage - 1) / kAtwGainsPerPage;
}

std::vector<AtwGain> atwGainsOfPage(const Value& triples, int page) {
    std::vector<AtwGain> gains;
    for (int i = 0; i < kAtwGainsPerPage; ++i) {
        // On the last page this reads past the end of the list and relies on such an entry
        // carrying no points, so that it is dropped below.
        const AtwGain gain = AtwGain::fromTriple(triples[page * kAtwGainsPerPage + i]);
        if (gain.expValue > 0) gains.push_back(gain);
    }
    return gains;
}

// With 5 items and a step of {150, 202}, the upper row holds 2, the first at (-75, 101), and the
// lower row 3, the last at (150, -101).
Vec2 atwGainPlace(int i, int count, Vec2 step) {
    const auto centred = [&](int place, int length) { return step.x * (place - (length - 1) / 2.f); };
    if (count <= 2) return {centred(i, count), 0};
    const int upper = count / 2;
    if (i < upper) return {centred(i, upper), step.y / 2};
    return {centred(i - upper, count - upper), -step.y / 2};
}

ATW_Bag_Prize_Item::ATW_Bag_Prize_Item(AtwGain gain) : _gain(gain) {
    setName("item");
    // The layout has to be the first child, because part() looks up its paths in
    // children().front().
    libUI::createCsbNode(*this, atwRes().getRoundUIPath("bag_prize_item_s10"));
    atwView::showStars(&part("star_node"), gain.goods, atwModel().getCurrentSeason() >= 10 ? 17 : 20);
    atwView::showGoodsIcon(&part("icon_sp"), gain.goods);
    if (auto* points = dynamic_cast<Label*>(&part("count_label"))) points->setText(fmt::format("+{}", gain.expValue));
}

Node& ATW_Bag_Prize_Item::part(std::string_view path) const {
    return nodeAt<Node>(*children().front(), fmt::format("root.{}", path), "bag_prize_item_s10");
}

bool ATW_Bag_Prize_Item::isCollected() const {
    return atwModel().isCommodityCollected(_gain.goods.level, _gain.goods.index);
}

AtwProgress ATW_Bag_Prize_Item::endProgress() const {
    return atwModel().getCommodityProgress(_gain.goods.level, _gain.goods.index).capped();
}

// Goods now at 40 that gained 30 start at 10, and a gain larger than the current points starts at
// 0. A known pre_cur goes before this sum.
int64_t ATW_Bag_Prize_Item::startValue() const {
    return std::max<int64_t>(0, _gain.pre_cur.value_or(endProgress().current - _gain.expValue));
}

void ATW_Bag_Prize_Item::showValue(int64_t value) {
    atwView::showProgress(&part("progress_node.track.bar"), &part("progress_node.label_progress"),
                          {value, endProgress().target});
}

void ATW_Bag_Prize_Item::configSetprogress() {
    part("progress_node").setVisible(!isCollected());
    showValue(startValue());
}

// Up to season 7 the items of a page wait for each other. ATW_Bag_Prize_Pop launches item
// `showIndex` after 0.2 s times its index and passes its flight as `timeOffset`; both are
// subtracted here, so 4 items all start 0.3 * 4 + 0.2 = 1.4 s into the page. From season 8 each
// starts as soon as it is called.
void ATW_Bag_Prize_Item::playDutyAction(int totalCount, int showIndex, float timeOffset) {
    configSetprogress();
    if (isCollected()) return playDutySpine();
    float stagger = 0;
    if (atwModel().getCurrentSeason() <= 7)
        stagger = std::max(0.f, 0.3f * totalCount - 0.2f * showIndex - timeOffset + 0.2f);
    popPoints(stagger);
    countUp(stagger + 0.55f);
}

// The start is read once, before the tween, and the last step sets the exact end, which is capped
// at the target and free of the rounding down on the way.
void ATW_Bag_Prize_Item::countUp(float delay) {
    const AtwProgress end = endProgress();
    const auto count = [this, start = startValue()](Node&, float done) {
        showValue(start + static_cast<int64_t>(static_cast<double>(_gain.expValue) * done));
    };
    part("progress_node")
        .run(action::sequence(action::wait(delay), action::tween(0.5f, count),
                              action::call([this, end] { showValue(end.current); })));
    // The completed mark is for goods that have reached the target. It fades in 0.6 s after the
    // half second of counting is over.
    if (end.current < end.target) return;
    Node& mark = part("completed_node");
    mark.setOpacity(0);
    mark.run(action::sequence(action::wait(delay + 1.1f), action::show(), action::fadeIn(0.3f)));
}

void ATW_Bag_Prize_Item::popPoints(float delay) {
    Node& points = part("count_label");
    // The resting place is read before the label moves to the origin, where it grows before it
    // curves back. A second call before it is back would take the origin for its rest.
    const Vec2 rest = points.position();
    const float scale = points.scale().x;
    points.setPosition({});
    points.run(action::sequence(action::wait(delay), action::show(), action::scaleTo(10 / 60.f, 2.14f * scale),
                                action::scaleTo(0.1f, 1.9f * scale), action::scaleTo(0.1f, 2.06f * scale),
                                action::scaleTo(0.1f, 2 * scale),
                                action::call([&points, rest] { libUI::spineCurvePos(&points, {}, rest, 0.3f); }),
                                action::scaleTo(0.3f, scale)));
}

void ATW_Bag_Prize_Item::playDutySpine() {
    Node& stamp = part("duty_store_spine");
    // Starts with no width but full height, so the stamp unfolds sideways.
    stamp.setScale({0, 1});
    stamp.run(action::sequence(action::wait(0.3f), action::show(), action::scaleTo(0.5f, 1)));
    part("count_label").run(action::sequence(action::wait(0.3f), action::show()));
}

}
