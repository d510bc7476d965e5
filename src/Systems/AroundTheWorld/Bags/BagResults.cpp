/*
 * Shows the result of opening bags in two stages inside one popup. onShown lines up the bags and
 * lets them burst on a timer; onSkip, reached by that timer, the button or the back key, swaps
 * them for a paged list of goods. The handle _pages tells the stages apart: it is empty until the
 * list exists, which keeps onSkip from running twice and sends the back key to the right action.
 * Collecting hands the kept end callback to the prize chain and closes the popup.
 */
#include "src/Systems/AroundTheWorld/Bags/BagResults.h"

#include "engine/scene/Action.h"
#include "engine/scene/Lists.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Spine.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/Bags/BagPrizeItem.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/Pager.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr Size kResultPage{820, 400};
// Entry 0 is for a lone bag, which stands in the middle and needs no step.
constexpr float kBagSteps[kAtwBagKinds] = {0, 370, 333, 314.5f, 296};  // by the number of bags
constexpr float kDotStep = 30;

}

ATW_Bag_Prize_Open_All_S10::ATW_Bag_Prize_Open_All_S10(const PopupData& result)
    : AtwDialog("bag_prize_pop_all_s10", {.closesOnSeasonChange = false, .sound = ""}),
      _result(result),
      _activityCallback(result.take<AtwChainCalls>().endCB) {}

void ATW_Bag_Prize_Open_All_S10::loadControls() {
    onTap("root.bag_stage.btn_skip_all", [this] { onSkip(); });
    onTap("root.all_item_list.btn_collect_all", [this] { collect(); });
}

// The back key does what the button of the current stage does.
void ATW_Bag_Prize_Open_All_S10::onBackKey() {
    if (_pages)
        collect();
    else
        onSkip();
}

void ATW_Bag_Prize_Open_All_S10::onShown() {
    std::vector<int> kinds;
    for (const Value& bag : _result["bags_list"].items()) {
        const int kind = smallNumber(bag["bag_type"]);
        if (smallNumber(bag["bag_count"]) > 0 && kind >= 1 && kind <= kAtwBagKinds) kinds.push_back(kind);
    }
    // The cap keeps the index into kBagSteps in range. With no bag to show, the loop below never
    // reads the table, and the timer still leads on to the list.
    const int count = std::min(static_cast<int>(kinds.size()), kAtwBagKinds);
    // The scale follows the number of records, including those left out above, while the spacing
    // follows the bags shown. Three bags from three records stand at -333, 0 and 333 with a scale
    // of 0.8.
    const int records = std::min(static_cast<int>(_result["bags_list"].size()), kAtwBagKinds);
    for (int i = 0; i < count; ++i)
        addBag(kinds[i], kBagSteps[count - 1] * (i - (count - 1) / 2.f), 1 - 0.1f * (records - 1));
    // Without a tap the list comes after 1.3 + 0.3 + 0.3 + 0.33 s, about 2.2 s.
    at("root.bag_stage.open_node")
        .run(action::sequence(action::wait(1.3f), action::moveBy(0.3f, {0, -20}), action::wait(0.3f),
                              action::fadeOut(10 / 30.f), action::call([this] { onSkip(); })));
}

void ATW_Bag_Prize_Open_All_S10::addBag(int kind, float x, float scale) {
    const auto clip = [kind](int number) { return fmt::format("animation{}_{}", kind, number); };
    // The scale sits on a holder and not on the bag, so it shrinks the distance from the middle
    // too: at 0.8 a bag at 333 shows at about 266.
    Node* holder = libUI::createNode(at("root.bag_stage.open_node"), {.scale = scale});
    Skeleton* bag = addSpineAnimation(holder, atwRes().getSpinePath("bag_prize_icon"),
                                      {.pos = {x, 0}, .animateName = clip(1), .isRetain = true});
    if (!bag) return;
    // The bag arrives with clip 1 and idles in clip 3 until the action below, after 1 s, cuts in
    // with clip 2 and leaves clip 4 looping.
    bag->queue(clip(3), true);
    bag->run(action::sequence(action::wait(1), action::call([bag, clip] {
                                  atwRes().playMusic("open_package");
                                  bag->play(clip(2));
                                  bag->queue(clip(4), true);
                              })));
}

void ATW_Bag_Prize_Open_All_S10::onSkip() {
    if (_pages) return;
    // Stops the timer of onShown, which would otherwise go on behind the list.
    at("root.bag_stage.open_node").stopActions();
    at("root.bag_stage").setVisible(false);
    Node& list = at("root.all_item_list");
    list.setVisible(true);
    _pages = at("root.all_item_list.content_view").addChild(std::make_unique<PageView>(kResultPage));
    _pages->setAnchor({});
    _pages->setPosition({-kResultPage.width / 2, -kResultPage.height / 2});
    // Swiping is off, so pages turn through the pager and showPage can build each one before it is
    // seen.
    _pages->setTouchEnabled(false);

    // A result without goods still gets one page, so the list and its collect button appear as
    // usual.
    const int count = std::max(1, atwGainPageCount(_result["target_list"]));
    Node& dots = at("root.all_item_list.dot_node");
    dots.setVisible(count > 1);
    // Three dots stand at 0, 30 and 60 inside the node, which moves to -30 to centre them. They
    // lie at z -1, below the marker dot_sp.
    dots.setPosition({-kDotStep * (count - 1) / 2, dots.position().y});
    for (int i = 0; i < count; ++i)
        libUI::createSprite(dots, atwRes().getImagePath("page_dot", true), {.position = {kDotStep * i, 0}, .z = -1});
    // The pager is the sole caller of showPage, for the first page too, so _pages has to be set
    // before this.
    Pager::attach(list, {.count = count,
                         .previous = list.item("left_btn"),
                         .next = list.item("right_btn"),
                         .show = [this](int page) { showPage(page); }});
    popWin_4(&list, {.duration = 0.36f, .scale = list.scale().x});
}

// Pages are built in order and when first needed, because their items start counting as soon as
// they are built. Turning back to a page does not play it again.
void ATW_Bag_Prize_Open_All_S10::showPage(int page) {
    while (_pages->pageCount() <= page) buildPage(_pages->pageCount());
    _pages->turnTo(page, 0.3f);
    at("root.all_item_list.dot_node.dot_sp").setPosition({kDotStep * page, 0});
}

void ATW_Bag_Prize_Open_All_S10::buildPage(int page) {
    // atwGainPlace gives places around an origin, so the items hang on a node in the middle of the
    // page.
    Node* middle = libUI::createNode(*_pages->addPage(std::make_unique<Node>()),
                                     {.position = {kResultPage.width / 2, kResultPage.height / 2}});
    const std::vector<AtwGain> gains = atwGainsOfPage(_result["target_list"], page);
    const int count = static_cast<int>(gains.size());
    for (int i = 0; i < count; ++i) {
        auto* item = middle->addChild(std::make_unique<ATW_Bag_Prize_Item>(gains[i]));
        item->setPosition(atwGainPlace(i, count, {195, 185}));
        item->playDutyAction(count, i + 1, 5 / 30.f);
    }
}

void ATW_Bag_Prize_Open_All_S10::collect() {
    // The chain gets the end callback from here on, so this popup does not call it itself.
    atwPrizes().checkPrizeCollectable(false, _activityCallback);
    hide();
}

}
