/*
 * Builds the popups of a mystery box and the chest on the header's buy button. The pages read the
 * box anew when they are filled, and the store list's event has them filled again after a pick or
 * a new record. Taps only send commands, so what the player sees changes when the component has
 * stored the reply. The chest follows both an event and a clock, as its visibility depends on data
 * and on the time left.
 */
#include "src/Systems/ActComps/BlindBox/BlindBoxViews.h"

#include "engine/render/Texture.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kBoxesToPick = 3;

ActivityComponent_BlindBox& blindBoxes() { return activity<ActivityComponent_BlindBox>(); }

Value nameOfBox(const MysteryBox& box) {
    return Value::map({{"act_id", activityCenter().getActivityID(box.activity)}});
}

void fillBoxPrize(PlainPage& page, const MysteryBox& box) {
    page.closed = !box.owesPrize();
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = box.record["prize"];
    page.buttons = {plain::collect([&box] { blindBoxes().sendCollectBlindBoxPromotionPrize(nameOfBox(box)); })};
}

// The same popup serves the whole deal: it offers the boxes, then the purchase, and turns into the
// prize page when the box owes its prize.
void fillBoxOffer(PlainPage& page, const MysteryBox& box) {
    if (box.owesPrize()) return fillBoxPrize(page, box);
    page.closed = !box.isOnSale();

    // A pick counts for the offer in which it was made.
    const bool isPickOfThisOffer = box.open["end_ts"] == box.record["end_ts"];
    // If the pick's end_ts is 500 and the record's is 900, the pick belongs to an older offer, and
    // the record's own choice is used.
    const int64_t chosen = isPickOfThisOffer ? box.chosen() : box.record["is_choosed"].asInt();
    page.prize = Value::map({{"coins", box.products["max_coins"]}, {"vip_point", box.products["vip_point"]}});
    for (int number = 1; number <= kBoxesToPick; ++number) {
        PlainChoice choice{.text = {"STORE_DEALS.box_x", {number}}, .icon = "chest", .lit = number == chosen};
        // Boxes can be tapped only while none is chosen, so a pick is final; the buy button
        // appears in its place.
        if (chosen == 0)
            choice.tap = [&box, number] { blindBoxes().sendPickBlindBox(nameOfBox(box).set("index", number)); };
        page.choices.push_back(std::move(choice));
    }
    page.text = {chosen == 0 ? "STORE_DEALS.pick_box" : "STORE_DEALS.buy_box",
                 {convertPriceNew(box.products["price"].asNumber())}};
    if (chosen != 0) page.buttons = {plain::buy(box.products)};
}

}

void addMysteryBoxPopups(const MysteryBox& box, std::function<int64_t()> timeLeft) {
    const std::vector<std::string> changes{std::string(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST)};
    addPlainPopup({.key = std::string(box.activity) + "_popup",
                   .fill = [&box](PlainPage& page) { fillBoxOffer(page, box); },
                   .refreshOn = changes,
                   .timeLeft = std::move(timeLeft),
                   .onClose = [] { activities::pushEvent(EVENTNAMES::BLIND_BOX_PROMOTION::COUNTDOWN); }});
    addPlainPopup({.key = box.collectPopupKey(),
                   .fill = [&box](PlainPage& page) { fillBoxPrize(page, box); },
                   .refreshOn = changes,
                   .timeLeft = [] { return int64_t{-1}; },
                   .outlasts = true});
}

void addBlindBoxMark(Node* buyButton) {
    constexpr float kScale = 0.4f;
    if (!buyButton) return;
    Node* mark = buyButton->addChild(Node::create());
    mark->setName("box_mark");
    mark->setPosition({buyButton->size().width - 14, 22});

    const auto show = [mark] {
        mark->setVisible(blindBoxes().isBlindBoxPromotionAvailable() && blindBoxes().isBlindBoxPromotionShowSpine());
        // The chest is created the first time it has to show. Later calls find the child and only
        // switch the visibility, so the breathing action is not started twice.
        if (!mark->visible() || !mark->children().empty()) return;
        app().frames().loadSheet("kit/textures/icons.plist");
        Node* chest = mark->addChild(Sprite::create("#kit/textures/icons/chest.png"));
        chest->setScale(kScale);
        libUI::runBreathAction(mark, 0.1f);
    };
    // No event marks the moment when the time left crosses a limit, so the state is polled once a
    // second.
    const auto followTime = [show] {
        if (blindBoxes().getBlindBoxPromotionState() == 1) show();
    };
    show();
    // The listener is registered for the mark, the node that the closure points to.
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::HEADER::BUY_BTN_REFRESH, show, mark);
    mark->run(action::forever(action::sequence(action::wait(1), action::call(followTime))));
}

}
