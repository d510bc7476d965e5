/*
 * Runs two popups that close by themselves. The first walks through the result's target_list: the
 * action of each item starts the next index and then removes the item, until an index past the end
 * hides the popup. The second builds a picture and a name for each kind of bag with a count, sizes
 * and places them by how many were built, and hides after a time that grows with that number.
 */
#include "src/Systems/AroundTheWorld/Bags/BagNotices.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Bags/BagPrizeItem.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

ATW_Bag_Prize_Single_Pop::ATW_Bag_Prize_Single_Pop(const Value& result)
    : AtwDialog("bag_prize_single_pop", {.closesOnSeasonChange = false, .sound = ""}), _result(result) {
    showDelay = 0.5;
}

void ATW_Bag_Prize_Single_Pop::onShown() {
    steps(this).wait(0.3).then([this] { showSingleItem(0); });
}

void ATW_Bag_Prize_Single_Pop::showSingleItem(int index) {
    if (isHiding() || index >= static_cast<int>(_result["target_list"].size())) return hide();
    AtwGain gain = AtwGain::fromTriple(_result["target_list"][index]);
    // With pre_cur set, the bar starts from the model's figure for this entry; without it the item
    // would count back from its final points.
    gain.pre_cur = atwModel().getPreCommodityCur(_result, index + 1);
    auto* item = at("root.item_node").addChild(std::make_unique<ATW_Bag_Prize_Item>(gain));
    atwRes().playMusic("open_bag");
    item->configSetprogress();
    item->setScale(0);
    // The item itself runs this sequence, so the raw item pointer holds for as long as the steps
    // do. removeSelf has to stay last, since it takes away the node that the sequence runs on.
    item->run(action::sequence(action::scaleTo(0.2f, 1.4f), action::scaleTo(0.2f, 0.95f), action::scaleTo(0.2f, 1),
                               action::call([item] { item->playDutyAction(); }), action::wait(2),
                               action::call([this, index] { showSingleItem(index + 1); }), action::removeSelf()));
}

ATW_Bag_Prize_Get_Common_Pop::ATW_Bag_Prize_Get_Common_Pop(const Value& counts)
    : AtwDialog("bag_prize_get_common", {.sound = "get_vault"}), _counts(counts) {}

void ATW_Bag_Prize_Get_Common_Pop::loadControls() {
    Node& bags = at("root.atw_node");
    for (int kind = 1; kind <= kAtwBagKinds; ++kind) {
        // The counts are stored from 0, so kind 1 is entry 0.
        const int count = smallNumber(_counts[kind - 1]);
        if (count == 0) continue;
        Node* bag = libUI::createCsbNode(bags, atwRes().getUIPath("bag_prize_get_common_item"));
        if (!bag) continue;
        atwView::showBagIcon(bag->item("icon"), kind);
        ctorUIComponent<LanguageLabel>(bag->item("label_node"))
            .setOriginMaxWidth(420)
            .setStringConfig(atwView::getBagNameLanguage(kind, count));
    }
    // Counts the nodes that were really built, so a kind whose layout is missing leaves no gap.
    // The holder has to start empty for this to be right.
    const int kinds = static_cast<int>(bags.children().size());
    arrange(kinds);
    // Three kinds stay for 2.8 + 1.5 = 4.3 s, measured from here and not from onShown.
    steps(this).wait(2.8 + 0.5 * kinds).then([this] { hide(); });
}

void ATW_Bag_Prize_Get_Common_Pop::arrange(int kinds) {
    // Both tables are indexed by the number of kinds, with entry 0 for none, so they reach up to
    // five kinds.
    constexpr float kScales[] = {1, 1, 0.9f, 0.8f, 0.65f, 0.65f};
    constexpr float kUprightScales[] = {1, 1, 0.8f, 0.8f, 0.65f, 0.55f};
    const bool twoRows = kinds > (isPortrait ? 2 : 3);
    Node& bags = at("root.atw_node");
    bags.setScale((isPortrait ? kUprightScales : kScales)[kinds]);
    // Five kinds split into rows of 2 and 3. For a single row the braces make a list with the one
    // entry `kinds`.
    libUI::setOtherNodePos(&bags, twoRows ? std::vector{kinds / 2, kinds - kinds / 2} : std::vector{kinds},
                           {isPortrait ? 430.f : 444.f, 407});
    const float low = isPortrait ? 318 : 225;
    const float high = isPortrait ? 395 : 271;
    at("root.title").setPosition({0, twoRows ? high : low});
}

void ATW_Bag_Prize_Get_Common_Pop::onShown() {
    Node& title = at("root.title");
    title.setScale(0);
    title.run(action::sequence(action::wait(0.36f), action::scaleTo(10 / 60.f, 1.2f)));
    Node& bags = at("root.atw_node");
    // Passes on the scale that arrange has set, as bounceIn would otherwise end at 1.
    atwView::bounceIn(&bags, bags.scale().x, 0.36f + 5 / 60.f);
    steps(this).wait(0.36 + 45 / 60.0).then([this] { _closable = true; });
}

// Closing is ignored until onShown has set the flag after 1.11 s. The timed hide does not come
// through here.
void ATW_Bag_Prize_Get_Common_Pop::onClose() {
    if (_closable) hide();
}

}
