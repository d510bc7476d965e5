/*
 * Sells the deluxe game in stages: a logo, an offer with totals and price, and, when the player
 * closes that, a second panel that asks once more. _panel tells which of the two panels can be
 * acted on; it is None while one gives way to the next, so taps and purchase events do nothing
 * then. A purchase comes back as an event, and bought() shrinks the panel away before it runs the
 * callback. Much of the show is timed actions on the dialog's nodes, so delays in one method lean
 * on those in another.
 */
#include "src/Systems/PowerBar/DeluxeOffer.h"

#include "src/Common/Reports.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Store/BenefitsPreview.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/PowerBar/PowerBarEffects.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr std::string_view kBoughtEvent = "POWER_BAR.BOUGHT";  // the purchase was collected; its payload: the button
constexpr float kTopTotalWidth = 450;
constexpr Size kRaiseBar{560, 101};
constexpr float kPriceDropDelay = 35.f / 60;
constexpr Color kPriceOutline{11, 51, 8, 255};

bool playerSpeaks(std::string_view language) { return LanguageController::getInstance().getLanguageKey() == language; }
// Chinese takes the width the caller names, and every other language gets 350.
float priceWidth(float inChinese) { return playerSpeaks(LANGUAGE::CHINESE) ? inChinese : 350; }

Value purchaseRecord(std::string_view touch_btn) {
    return Value::map({{"msg", "power_bar"}, {"touch_btn", touch_btn}});
}

// The preview takes the place of the node btn_benefit. Without an offer there is nothing to
// preview and the result is null, which callers have to expect.
Node* addOfferBenefits(Node& panel, const std::optional<PowerBarOffer>& offer) {
    if (!offer) return nullptr;
    const Vec2 place = nodeAt(panel, "btn_benefit").position();
    return showBenefitsPreviewNode(panel, {.position = place, .benefitsData = offer->benefit, .scale = 0.7f});
}

// The ribbons wait at a scale of {1, 0}, set in showBuyNode, so growing to 1 opens them in height
// alone.
void unfoldRibbon(Node& ribbon, float delay) {
    ribbon.run(action::sequence(action::wait(delay), action::scaleTo(0.2f, 1)));
}

void pulseTotal(Node& total, float peak) {
    total.run(action::forever(action::sequence(action::scaleTo(3, peak), action::scaleTo(3, 1))));
}

}

// The tap handlers and both event listeners hold `this`, while they are registered on the dialog.
// The offer therefore has to live as long as the dialog can call them.
DeluxeOffer::DeluxeOffer(CreatorNode& dialog, std::function<void()> onBought)
    : _dialog(dialog), _onBought(std::move(onBought)) {
    crazyClick::addLogo(at("buy_node.spine_title"), "animation3");
    crazyClick::addLogo(at("sure_node.spine_title"), "animation3");
    dialog.onTap("root.buy_node.btn_buy", [this] { buy("btn_buy"); });
    dialog.onTap("root.buy_node.btn_close", [this] { closeBuyNode(); });
    // The second panel reports "btn_sure", although its node is also called btn_buy, so that the
    // records tell the two panels apart.
    dialog.onTap("root.sure_node.btn_buy", [this] { buy("btn_sure"); });
    dialog.onTap("root.sure_node.btn_close", [this] { _dialog.hide(); });
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::PURCHASE::SALES_CHANGED, [this] { refreshButtons(); }, &dialog);
    EventCenter::getInstance().registerObjectEvent(
        kBoughtEvent, [this](const Value& button) { bought(button.asText()); }, &dialog);
    // The event tells of later changes only, so the present state has to be read once here.
    refreshButtons();
}

// The clips change after 1 s and again 0.73 s later. After one more second the logo shrinks for
// 0.2 s, so `then` runs about 2.9 s after the call.
void DeluxeOffer::showLogoNode(std::function<void()> then) {
    using crazyClick::after;
    at("logo_node").setVisible(true);
    // The mask stays dark behind both panels; bought() is what clears it.
    crazyClick::dim(at("logo_node.mask"));
    crazyClick::playSound("mini_logo");
    Node& holder = at("logo_node.spine_logo");
    Skeleton* logo = crazyClick::addLogo(holder, "animation1");
    crazyClick::popIn(holder);
    holder.run(action::sequence(after(1, [logo] { libUI::playSpineAnimation(logo, "animation2"); }),
                                after(22.f / 30, [logo] { libUI::playSpineAnimation(logo, "animation3"); }),
                                after(1, [&holder, then = std::move(then)] { crazyClick::shrinkAway(holder, then); })));
}

// ---- The offer ----

void DeluxeOffer::showBuyNode(const PowerBarGame::Terms& top, const std::optional<PowerBarGame::Terms>& before) {
    using crazyClick::after;
    _panel = Panel::Offer;
    const auto offer = challengeHub().powerBar().getPowerBarStoreInfo();
    const bool discounted = offer && offer->origin_price;
    // A discount and a raise are not shown together. Going from 100000 to 200000 coins, the label
    // starts at 100000 and rolls; with a discount it starts at 200000 and stays there.
    const bool raises = before && !discounted;
    const PowerBarGame::Terms& first = raises ? *before : top;
    crazyClick::showTotal(label("buy_node.coins_max.label_coins_max"), first.max_coins, kTopTotalWidth);
    crazyClick::showTotal(label("buy_node.chips_max.label_chips_max"), first.max_chips, kTopTotalWidth);

    if (offer) showPrice("buy_node.node_price.normal_node.label_price", offer->price, 200);
    if (discounted) showOriginalPrice(*offer->origin_price);
    at("buy_node.node_price.original_node").setVisible(discounted);
    // The new price moves down by 10 to leave room for the old one above it.
    at("buy_node.node_price.normal_node").setPosition({0, discounted ? -10.f : 0.f});

    Node& panel = at("buy_node");
    // Both ribbons are flattened, even the one that stays hidden; unfoldRibbon opens the one that
    // applies later on.
    for (const auto& [name, shows] : {std::pair("label_first", discounted), std::pair("label_prize_up", raises)}) {
        nodeAt(panel, name).setVisible(shows);
        nodeAt(panel, name).setScale({1, 0});
    }
    // These come in step by step. As long as btn_close is hidden, onBackKey does nothing on this
    // panel, so the back key cannot cut the entrance short.
    for (const char* later :
         {"up_bg_coins", "up_bg_chips", "coins_max", "chips_max", "btn_buy", "node_price", "btn_close"})
        nodeAt(panel, later).setVisible(false);
    Node* benefits = addOfferBenefits(panel, offer);
    libUI::setNodeVisible(benefits, false);

    const auto stampTotals = [this] {
        libUI::hitDownAction(&at("buy_node.coins_max"));
        libUI::hitDownAction(&at("buy_node.chips_max"), 0.2f);
    };
    // This runs after showBuyNode has returned, hence the copies: [=] copies the Terms behind the
    // reference `top` as well.
    const auto showRest = [=, this] {
        showButtons(benefits, discounted);
        if (raises) raiseTotals(top);
    };
    const auto pulse = [this] {
        pulseTotal(at("buy_node.coins_max"), 1.05f);
        pulseTotal(at("buy_node.chips_max"), 1.1f);
    };
    crazyClick::popIn(panel);
    // The totals land at 0.4 s, the buttons and any raise follow at 0.9 s, and the pulse starts at
    // 1.9 s.
    panel.run(action::sequence(after(0.4f, stampTotals), after(0.5f, showRest), after(1, pulse)));
}

void DeluxeOffer::showPrice(std::string_view path, double price, float chineseWidth) const {
    ctorUIComponent<LanguageLabel>(&label(path))
        .setTTFStroke(kPriceOutline, 3)
        .setOriginOffset({0, playerSpeaks(LANGUAGE::GERMAN) ? 2.f : -2.f})
        .setOriginMaxWidth(priceWidth(chineseWidth))
        .setStringConfig({"COMMON_BUTTON.only_x", {convertPriceNew(price)}});
}

/// Twice: large, to be struck out, and small, as it stays above the new price.
void DeluxeOffer::showOriginalPrice(double price) const {
    const LanguageText was{"ACTIVITY_C.was_x", {convertPriceNew(price)}};
    const Node& original = at("buy_node.node_price.original_node");
    ctorUIComponent<LanguageLabel>(original.item("middle_node.label_original"))
        .setTTFStroke(kPriceOutline, 2)
        .setOriginOffset({0, playerSpeaks(LANGUAGE::GERMAN) ? 0.f : -8.f})
        .setStringConfig(was);
    const LanguageLabel& small = ctorUIComponent<LanguageLabel>(original.item("final_node.label_original"))
                                     .setTextColor({11, 51, 2, 255})
                                     .setOriginMaxWidth(priceWidth(200))
                                     .setStringConfig(was);
    // The line is 10 wider than the text, so it can be sized only after the text and its greatest
    // width are set.
    nodeAt(original, "final_node.line").setSize({small.getLanguageSize().width + 10, 3});
    nodeAt(original, "final_node").setVisible(false);
}

void DeluxeOffer::showButtons(Node* benefits, bool discounted) const {
    libUI::popupSuccessively({&at("buy_node.btn_buy"), benefits, &at("buy_node.node_price")});
    libUI::nodePopupAction(&at("buy_node.btn_close"), 0.5f);
    if (discounted) dropPrice();
}

// The old price is struck out after 0.58 s. At 0.83 s the large copy starts to move up and shrink,
// and at 0.98 s it is hidden and the small one appears in its stead. The ribbon opens last, at
// 1.58 s.
void DeluxeOffer::dropPrice() const {
    Node& large = at("buy_node.node_price.original_node.middle_node");
    Node& small = at("buy_node.node_price.original_node.final_node");
    libUI::playLineationActions(large.item("label_original"), &at("buy_node.node_price.normal_node"), kPriceDropDelay);
    large.run(action::sequence(action::wait(kPriceDropDelay + 0.25f),
                               action::spawn(action::moveTo(0.15f, {0, 24}), action::scaleTo(0.15f, 0.65f)),
                               action::hide(), action::call([&small] { small.setVisible(true); })));
    unfoldRibbon(at("buy_node.label_first"), 1 + kPriceDropDelay);
}

void DeluxeOffer::raiseTotals(const PowerBarGame::Terms& top) const {
    const auto widen = [](Node& bar, float share) { bar.setSize({kRaiseBar.width * share, kRaiseBar.height}); };
    for (const char* path : {"buy_node.up_bg_coins", "buy_node.up_bg_chips"}) {
        Node& bar = at(path);
        // The bar is brought to no width before it becomes visible, or it would flash at full size
        // before the tween's first step.
        widen(bar, 0);
        bar.setVisible(true);
        bar.run(action::tween(0.5f, widen));
    }
    // The totals roll for 1 s once the bars are full, and the ribbon waits 1.1 s so that it opens
    // just after they have stopped. `top` is copied because the caller's object may be gone by
    // then.
    at("buy_node").run(crazyClick::after(0.5f, [this, top] {
        crazyClick::rollTotal(label("buy_node.coins_max.label_coins_max"), top.max_coins, 1, kTopTotalWidth);
        crazyClick::rollTotal(label("buy_node.chips_max.label_chips_max"), top.max_chips, 1, kTopTotalWidth);
        unfoldRibbon(at("buy_node.label_prize_up"), 1.1f);
    }));
}

// ---- Leaving ----

void DeluxeOffer::onBackKey() {
    // On the second panel the back key leaves the game. On the offer it leads to the second panel,
    // and only once the close button shows.
    if (_panel == Panel::Leave) return _dialog.hide();
    if (at("buy_node.btn_close").shown()) closeBuyNode();
}

void DeluxeOffer::closeBuyNode() {
    if (_panel != Panel::Offer) return;
    // With None set before the panel shrinks, a second tap on close or a tap on buy finds nothing
    // to act on until showSureNode sets Leave.
    _panel = Panel::None;
    at("buy_node.btn_close").run(action::fadeOut(0.2f));
    crazyClick::shrinkAway(at("buy_node"), [this] { showSureNode(); });
}

void DeluxeOffer::showSureNode() {
    _panel = Panel::Leave;
    const auto offer = challengeHub().powerBar().getPowerBarStoreInfo();
    // When the store has no offer, the price reads as 0; the benefits are then left out.
    showPrice("sure_node.label_price", offer ? offer->price : 0, 280);
    addOfferBenefits(at("sure_node"), offer);
    crazyClick::popIn(at("sure_node"));
    crazyClick::popIn(at("sure_node.btn_close"), 0.5f);
}

// ---- Buying ----

void DeluxeOffer::buy(std::string_view touch_btn) {
    // The buttons can still be tapped while their panel shrinks, and such a tap must not start a
    // purchase.
    if (_panel == Panel::None) return;
    // A purchase that was verified late has brought the game already.
    if (challengeHub().powerBar().getPowerBarData()["premium"].asBool()) return bought(std::string(touch_btn));
    // The purchase callback below keeps touch_btn beyond this call. It is a view, so callers have
    // to pass text that lasts, as the literals in the constructor do.
    send_codeInfo(Splunk_Type::RECORD, purchaseRecord(touch_btn));
    // By then this game may have closed, and the next one's offer show.
    activity<ActivityComponent_CActivityInB>().buyPowerBarPurchase(
        [touch_btn] { EventCenter::getInstance().pushEvent(kBoughtEvent, touch_btn); });
}

void DeluxeOffer::refreshButtons() const {
    const auto offer = challengeHub().powerBar().getPowerBarStoreInfo();
    // Without an offer the buttons stay enabled. Both panels are set together, since the player
    // can go from one to the other without another event.
    const bool isForSale = !offer || !PurchaseControl::getInstance().isPaidFor(offer->id);
    for (const char* path : {"buy_node.btn_buy", "sure_node.btn_buy"})
        _dialog.at<Button>("root." + std::string(path)).setEnabled(isForSale);
}

void DeluxeOffer::bought(const std::string& touch_btn) {
    // The exchange lets one purchase through once: a second event finds None, as does an event
    // that comes before the offer has shown. The old value is kept because it tells which panel
    // has to shrink.
    const Panel shown = std::exchange(_panel, Panel::None);
    if (shown == Panel::None || _dialog.isHiding()) return;
    _dialog.setMark("holdsQueue", true);  // offers come after the game
    crazyClick::shrinkAway(at(shown == Panel::Offer ? "buy_node" : "sure_node"), [this, touch_btn] {
        send_codeInfo(Splunk_Type::RECORD, purchaseRecord(touch_btn).set("action", "buy_successful"));
        crazyClick::undim(at("logo_node.mask"));
        _onBought();
    });
}

}
