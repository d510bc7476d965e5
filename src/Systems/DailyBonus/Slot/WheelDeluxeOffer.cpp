/*
 * Sells the deluxe spin through two sets of buttons, one on the golden machine and one in a last
 * offer that opens when the player taps close. enter() reads the price record, which the price
 * labels and the purchase share, and isSocShowAdsUI() decides at each refresh whether a video or
 * money is asked. Refreshing the buttons also makes WheelAwards follow the multiplier on offer.
 * build() has to come first, as it fills the video buttons and keeps the machine's buttons at
 * scale 0 until popIn(); updatePayState() turns buying into spinning.
 */
#include "src/Systems/DailyBonus/Slot/WheelDeluxeOffer.h"

#include "engine/scene/Action.h"
#include "src/Absent/LuckyCharmController.h"
#include "src/Common/Music.h"
#include "src/Common/PageIds.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Model/User.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/Systems/DailyBonus/Slot/LandscapeDialog.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/LittleGame.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

const std::string kDeluxeButtons = "root.slot_node.top_gold.deluxe_btn_node";
const std::string kCloseOffer = "root.close_node";
const std::string kDeluxeClose = "root.btn_close_gold";
constexpr int kOfferOpening = 2;  // an action's tag

// Each call with isShown true reports another showing, so a refresh counts again, while
// watchVideo() reports a click once per button.
void showVideoButton(Node& button, bool isShown, std::string_view page) {
    button.setVisible(isShown);
    if (!isShown) return;
    setLabelLanguageString(button.childByName("label"), {"COMMON_BUTTON.vedivere_btn_ad_des"}, 0.7f, -12, 230);
    adControl().recordADBtnShow(Value::map({{"pid", page}}));
}

}

void WheelDeluxeOffer::build() {
    _machineVideo = {kDeluxeButtons + ".btn_ad", kDeluxeClose, PID::soc_ad1_click};
    _offerVideo = {kCloseOffer + ".btn_ad", kCloseOffer + ".btn_close", PID::soc_ad2_click};
    // These are pointers to the two members, not copies: watchVideo() marks wasClicked in them, so
    // they have to stay in place as long as taps can come.
    for (VideoButton* video : {&_machineVideo, &_offerVideo})
        _view.onTap(video->button, [this, video] { watchVideo(*video); });

    _view.onTap(kCloseOffer + ".btn_close", [this] {
        setButtonTouchable(_view.at(kCloseOffer + ".btn_close"), false);
        _view.hide();
        playMusic("05_layer_close");
    });
    _view.onTap(kCloseOffer + ".btn_buy", [this] { dailySlot().buySpin(socDeluxePriceData); });
    loadLanguageSpineToNode(&_view.at(kCloseOffer + ".logo_spine"), "wheel", "spines/logo_deluxe",
                            {{"animation", true}});
    showGoldenSpinCloseButton();

    // Scale 0 hides the buttons even while showGoldenSpinButton() sets parts of them visible.
    _view.at(kDeluxeButtons).setScale(0);
    _view.onTap(kDeluxeButtons + ".spin_btn", [this] { onSpinButton(); });
    _view.onTap(kDeluxeButtons + ".benefits.benefit_btn", [this] {
        Node& bubble = _view.at(kDeluxeButtons + ".benefits.bubble");
        bubble.setVisible(!bubble.visible());
    });
    _view.onTap(kDeluxeClose, [this] { showCloseNode(); });
}

// ---- The machine's buttons ----

void WheelDeluxeOffer::enter() {
    socDeluxePriceData = dailySlot().getSocData();
    showMachinePrice();
    showGoldenSpinButton();
}

void WheelDeluxeOffer::popIn() {
    Node& buttons = _view.at(kDeluxeButtons);
    buttons.run(action::sequence(action::scaleTo(0.3f, 1.2f), action::scaleTo(0.1f, 1.0f)));
    showLuckyCharmBubble(buttons);
}

void WheelDeluxeOffer::showLuckyCharmBubble(Node& buttons) const {
    if (dailySlotRules::completesLuckyCharms(User::getInstance().stamp_data["stamp_count"].asInt(), socDeluxePriceData))
        LuckyCharmController::getInstance().showLuckyCharmBubbleNode(*_view.root(), buttons,
                                                                     Value::map({{"ani_index", 3}}));
}

void WheelDeluxeOffer::showGoldenSpinButton() {
    // A video goes before money, and a payment overrules both. Unpaid, without a video and without
    // a price, the spin button shows but no price with it.
    const bool forVideo = !_isPayed && dailySlot().isSocShowAdsUI();
    const bool forMoney = !_isPayed && !forVideo && socDeluxePriceData.has("price");
    const auto setShown = [this](const char* name, bool isShown) {
        _view.at(kDeluxeButtons + "." + name).setVisible(isShown);
    };
    setShown("spin_btn", !forVideo);
    setShown("spin_spine", !forVideo);
    setShown("price_label", forMoney);
    setShown("price_original_label", forMoney && hasFormerPrice());
    setShown("spine_marked", forMoney);
    setShown("benefits", forMoney);
    setShown("spin_sp", _isPayed);
    showVideoButton(_view.at(_machineVideo.button), forVideo, PID::soc_ad1_show);
    _view.at(kDeluxeClose).setVisible(!_isPayed);
    _awards.followDeluxeOffer();
}

void WheelDeluxeOffer::showMachinePrice() {
    if (!socDeluxePriceData.has("price")) return;
    // A former price takes room: the price then gets a width of 245 instead of 315 and sits at -12
    // instead of 0.
    const float width = hasFormerPrice() ? 245 : 315;
    Label& price = _view.at<Label>(kDeluxeButtons + ".price_label");
    price.setText(convertPriceNew(socDeluxePriceData["price"].asNumber()));
    price.setPosition({price.position().x, hasFormerPrice() ? -12.f : 0});
    libUI::adjustLabelByWidth(&price, width, 0.9f);
    showFormerPrice(kDeluxeButtons, "price_original_label", width, {-30, 0});
    _view.setText(kDeluxeButtons + ".benefits.bubble.label",
                  {"DAILY_SLOT.vip_points", {socDeluxePriceData["vip_point"].asInt()}});
}

void WheelDeluxeOffer::showFormerPrice(const std::string& holder, const std::string& label, float maxWidth, Vec2 mark) {
    constexpr float kLineHeight = 3;
    if (!hasFormerPrice()) return;
    Node& former = _view.at(holder + "." + label);
    setLabelLanguageString(&former,
                           {"COMMON_BUTTON.was_x", {convertPriceNew(socDeluxePriceData["origin_price"].asNumber())}},
                           0.9f, -12, maxWidth);
    // Takes away the line of an earlier call. It is made anew because its width follows the text
    // just set.
    former.removeAllChildren();
    const Size size = former.size();
    Node* line = former.addChild(std::make_unique<ColorLayer>(Color{230, 30, 30, 255}, Size{size.width, kLineHeight}));
    // Centres the line on the label's height: 40 gives (40 - 3) / 2 = 18.5.
    line->setPosition({0, (size.height - kLineHeight) / 2});

    // The mark loops on, so it is added only while its holder is empty; otherwise a second call
    // would stack another.
    Node& marked = _view.at(holder + ".spine_marked");
    if (marked.children().empty())
        addAnimationSimple(&marked, "wheel/spines/marked/spine", {.pos = mark, .isLoop = true});
}

void WheelDeluxeOffer::onSpinButton() {
    playMusic("wheel/wheel_starter");
    // One button has two uses: before payment it buys, afterwards it spins. It is disabled on the
    // spin so that a second tap cannot start another.
    if (!_isPayed) return dailySlot().buySpin(socDeluxePriceData);
    setButtonTouchable(_view.at(kDeluxeButtons + ".spin_btn"), false);
    _view.at(kDeluxeButtons + ".spin_spine").setVisible(false);
    _onSpin();
}

void WheelDeluxeOffer::updatePayState() {
    // Later reports of a payment do nothing, so the button is not enabled again after the spin has
    // begun.
    if (std::exchange(_isPayed, true)) return;
    hideCloseNode();
    showGoldenSpinButton();
    // The purchase's other rewards may still be showing.
    Node& button = _view.at(kDeluxeButtons + ".spin_btn");
    setButtonTouchable(button, false);
    _view.run(action::sequence(action::wait(1), action::call([&button] { setButtonTouchable(button, true); })));
}

// ---- The last offer ----

void WheelDeluxeOffer::showCloseNode() {
    playMusic("05_layer_close");
    // Disabled here so that a second tap in the half second before the offer opens does not start
    // the opening again.
    setButtonTouchable(_view.at(kDeluxeClose), false);
    showOfferPrice();
    showGoldenSpinCloseButton();
    const auto open = [this] {
        Node& offer = _view.at(kCloseOffer);
        offer.setVisible(true);
        popWin(&offer, {.duration = 0.22f});
        _view.at("root.mask").setOpacity(200);
    };
    _view.run(action::sequence(action::wait(0.5f), action::call(open)), kOfferOpening);
}

void WheelDeluxeOffer::hideCloseNode() {
    // Payment may come in while the offer is still waiting to open; without the stop it would
    // appear over the paid machine.
    _view.stopAction(kOfferOpening);
    _view.at(kCloseOffer).setVisible(false);
    _view.at("root.mask").setOpacity(0);
}

void WheelDeluxeOffer::showGoldenSpinCloseButton() {
    const bool forVideo = dailySlot().isSocShowAdsUI();
    for (const char* name : {".btn_buy", ".label_price", ".spine_marked"})
        _view.at(kCloseOffer + name).setVisible(!forVideo);
    _view.at(kCloseOffer + ".label_price_original").setVisible(!forVideo && hasFormerPrice());
    showVideoButton(_view.at(_offerVideo.button), forVideo, PID::soc_ad2_show);
    _awards.followDeluxeOffer();
}

void WheelDeluxeOffer::showOfferPrice() {
    if (!socDeluxePriceData.has("price")) return;
    Node& price = _view.at(kCloseOffer + ".label_price");
    setLabelLanguageString(&price, {"COMMON_BUTTON.only_x", {convertPriceNew(socDeluxePriceData["price"].asNumber())}},
                           0.9f, 0, hasFormerPrice() ? 230 : 280);
    price.setPosition({price.position().x, hasFormerPrice() ? -199.f : -187.f});
    showFormerPrice(kCloseOffer, "label_price_original", 0, {});
}

void WheelDeluxeOffer::onBackKey() {
    // The back key taps the close button of whatever is open, and only if that button is shown and
    // enabled. During the wait before the offer opens the machine's is disabled, so the key does
    // nothing.
    const bool isOfferOpen = _view.at(kCloseOffer).visible();
    Button& close = _view.at<Button>(isOfferOpen ? kCloseOffer + ".btn_close" : kDeluxeClose);
    if (close.shown() && close.enabled()) close.tap();
}

// ---- Videos ----

void WheelDeluxeOffer::watchVideo(VideoButton& video) {
    if (!std::exchange(video.wasClicked, true)) adControl().recordADBtnClick(Value::map({{"pid", video.clickPage}}));
    if (!dailySlot().isSocShowAdsUI()) {  // it has lapsed since the button was shown
        showGoldenSpinButton();
        return showGoldenSpinCloseButton();
    }
    // Holds node handles instead of this, as the callback may come after the nodes are gone. Then
    // nothing is touched.
    const auto setTouchable = [button = NodeHandle(&_view.at(video.button)),
                               close = NodeHandle(&_view.at(video.closeButton))](bool touchable) {
        if (!button || !close) return;
        setButtonTouchable(*button.get(), touchable);
        setButtonTouchable(*close.get(), touchable);
    };
    // The close button is disabled together with the video button, so the player cannot leave
    // through it until the callback gives both back.
    setTouchable(false);
    dailySlot().tryShowSOCAds([setTouchable] { setTouchable(true); });
    dailySlot().setNewSocData({});
    dailySlot().setNewSocPremiumData({});
}

}
