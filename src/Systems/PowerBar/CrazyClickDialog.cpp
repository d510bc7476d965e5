#include "src/Systems/PowerBar/CrazyClickDialog.h"

#include "engine/base/Clock.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/Prices.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/ScreenControl.h"
#include "src/Include/Screen.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/Systems/Reward/CommonReward.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kPowerBarLeft = -290, kPowerBarLength = 560;
constexpr float kPlaySeconds = 20.5f, kTimeUpSeconds = 2.1f;
constexpr int kWaitsForPurchase = 1;  // an action's tag

PowerBarState& powerBarState() { return challengeHub().powerBar(); }

PowerBarGame::Terms powerBarTerms(const Value& prize) {
    return {amount(prize["coins"], 100000), amount(prize["chips"], 100),
            smallNumber(powerBarState().getPowerBarData()["critical_strike_count"])};
}

LanguageText wholeNumberText(double number) { return {.string_base = FONTS::format(std::floor(number), true)}; }
std::string stagePath(int milestone) { return "root.progress_node.stage" + std::to_string(milestone); }
void recordPowerBar(Value fields) { send_codeInfo(Splunk_Type::ACTION, fields.set("msg", "power_bar")); }

/// Around the holder's origin, no wider than `room`.
void showMilestonePrize(Node& holder, const Value& prize, float room, float x = 0) {
    Node* row = holder.addChild(Node::create());
    const float width = updateCommonReward(row, prize, {.order = {"coin"}, .can_show_info = false});
    const float scale = std::min(1.f, room / std::max(width, 1.f));
    row->setScale(scale);
    row->setPosition({x - width * scale / 2, 0});
}

}

CrazyClickDialog::CrazyClickDialog(const Value& /*data*/) : CreatorNode("crazy_click/ui/main") {
    hasPortraitRes = true;
}

void CrazyClickDialog::loadControls() {
    const Value& status = powerBarState().getPowerBarData();
    _rewards = status["progress_list"];
    for (int index = 0; index < PowerBarGame::kDeluxeMilestones; ++index) {
        if (status["collected_list"][index].asInt() == 1) _paid = index + 1;
        showMilestonePrize(at(stagePath(index + 1) + ".reward_node"), _rewards[index], 88);
    }
    if (status["premium"].asBool()) _game.turnDeluxe();
    _game.resume(amount(status["progress"]), _paid);
    _game.onHit = [this](bool critical) { showHit(critical); };

    onTap("root.rule_node.btn_ready", [this] { gameReady(); });
    at<Button>("root.btn_cannon").setOnTap([this] {
        if (_game.tap()) playMusic("click_btn");
    });
    onTap("root.collect_node.btn_collect", [this] { collect(); });
    onTap("root.buy_node.btn_buy", [this] { buy("btn_buy"); });
    onTap("root.buy_node.btn_close", [this] { showSureNode(); });
    onTap("root.sure_node.btn_buy", [this] { buy("btn_sure"); });
    onTap("root.sure_node.btn_close", [this] { hide(); });
    dress();
    redraw();
    showPanel("rule_node");
}

void CrazyClickDialog::place() {
    CreatorNode::place();
    node().setScale(SHRINKSCALE_H());
}

void CrazyClickDialog::show(double delay) {
    showActions();
    if (!isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    place();
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] {
                             setVisible(true);
                             showMask(true, 0.2, 255);
                             playTrack();
                         })));
}

void CrazyClickDialog::hide() {
    if (isHiding()) return;
    stopActions();
    recordPowerBar(Value::map({{"totalCount", _game.totalClickCount()}}));
    if (!isPortrait) ScreenControl::getInstance().setScreenOrientation(false);
    recoverLastMusic(this);
    CreatorNode::hide();
}

/// There is no way out before the offer.
void CrazyClickDialog::onBackKey() {
    if (_panel == "sure_node") return hide();
    if (_panel == "buy_node") showSureNode();
}

void CrazyClickDialog::gameReady() {
    constexpr float kCountIn = 4.7f;
    showPanel("");
    _game.start(powerBarTerms(powerBarState().getPowerBarPrizeInfo()), app().random());
    redraw();
    announce({"POWER_BAR.ready"});
    for (int count = 3; count > 0; --count) {
        run(action::sequence(action::wait(kCountIn - count),
                             action::call([this, count] { announce(wholeNumberText(count)); })));
    }
    after(kCountIn, &CrazyClickDialog::gameStart);
}

void CrazyClickDialog::gameStart() {
    at("root.notice").setVisible(false);
    at("root.btn_cannon").setVisible(true);
    const auto follow = [this, played = 0.0](Node&, float share) mutable {
        const double now = share * double{kPlaySeconds + kTimeUpSeconds};
        _game.advance(now - std::exchange(played, now));
        redraw();
    };
    run(action::sequence(action::tween(kPlaySeconds + kTimeUpSeconds, follow),
                         action::call([this] { showCollectNode(); })));
    run(action::sequence(action::wait(kPlaySeconds), action::call([this] {
                             at("root.btn_cannon").setVisible(false);
                             announce({"POWER_BAR.time_up"});
                         })));
}

void CrazyClickDialog::showCollectNode() {
    playMusic("level_up");
    setText("root.collect_node.label_coins.label", wholeNumberText(_game.coins()));
    setText("root.collect_node.label_chips.label", wholeNumberText(_game.chips()));
    Node& holder = at("root.collect_node.reward_node");
    holder.removeAllChildren();
    const int count = _game.reached() - _paid;
    for (int place = 0; place < count; ++place)
        showMilestonePrize(holder, _rewards[_paid + place], 105, (place - (count - 1) / 2.f) * 115);
    at<Button>("root.collect_node.btn_collect").setEnabled(true);
    showPanel("collect_node");
}

void CrazyClickDialog::collect() {
    Button& button = at<Button>("root.collect_node.btn_collect");
    button.setEnabled(false);
    _paid = _game.reached();
    const PowerBarResult result{_game.isNormal(), _game.coins(), _game.chips(), _paid, _game.fillToSend(), &button};
    powerBarState().sendCollectPowerBarPrize(result, {this, [this](bool paid) {
                                                          if (!paid || !_game.isNormal()) return hide();
                                                          changeMainToDeluxe();
                                                      }});
}

void CrazyClickDialog::changeMainToDeluxe() {
    showPanel("");
    _game.turnDeluxe();
    _game.start({}, app().random());  // clock and totals go back
    dress();
    redraw();
    recoverLastMusic(this);
    playTrack();
    announce({"POWER_BAR.deluxe"});
    after(2.9f, &CrazyClickDialog::showBuyNode);
}

void CrazyClickDialog::showBuyNode() {
    const auto offer = powerBarState().getPowerBarStoreInfo();
    const LanguageText price{"COMMON_BUTTON.only_x", {convertPriceNew(offer ? offer->price : 0)}};
    setText("root.buy_node.btn_buy.label", price, 300);
    setText("root.sure_node.btn_buy.label", price, 300);

    const bool discounted = offer && offer->origin_price;
    const Value& last = powerBarState().getLastPowerBarPrizeInfo();
    if (discounted) setText("root.buy_node.label_note", {"ACTIVITY_C.was_x", {convertPriceNew(*offer->origin_price)}});
    at("root.buy_node.label_note").setVisible(discounted || last);
    const auto to = powerBarTerms(powerBarState().getPowerBarPrizeInfo());
    const auto from = last && !discounted ? powerBarTerms(last) : to;
    run(action::tween(1.5f, [this, from, to](Node&, float share) {
        setText("root.buy_node.label_coins_max.label", wholeNumberText(std::lerp(from.max_coins, to.max_coins, share)));
        setText("root.buy_node.label_chips_max.label", wholeNumberText(std::lerp(from.max_chips, to.max_chips, share)));
    }));
    showPanel("buy_node");

    // The deluxe status comes when the purchase's prize is collected.
    run(action::forever(action::sequence(action::wait(0.2f), action::call([this] { buySuccessful(); }))),
        kWaitsForPurchase);
}

void CrazyClickDialog::showSureNode() { showPanel("sure_node"); }

void CrazyClickDialog::buy(std::string_view button) {
    const auto offer = powerBarState().getPowerBarStoreInfo();
    if (!offer) return;
    _buyButton = button;
    recordPowerBar(Value::map({{"touch_btn", button}}));
    activity<ActivityComponent_CActivityInB>().buyPowerBarPurchase({});
}

void CrazyClickDialog::buySuccessful() {
    const Value& status = powerBarState().getPowerBarData();
    if (!status["premium"].asBool()) return;
    stopAction(kWaitsForPurchase);
    _rewards = status["progress_list"];
    recordPowerBar(Value::map({{"touch_btn", _buyButton}, {"action", "buy_successful"}}));
    gameReady();
}

void CrazyClickDialog::dress() {
    at("root.bg_normal").setVisible(_game.isNormal());
    at("root.bg_deluxe").setVisible(!_game.isNormal());
    at("root.slime.crown").setVisible(!_game.isNormal());
    for (int milestone = 1; milestone <= PowerBarGame::kDeluxeMilestones; ++milestone) {
        Node& stage = at(stagePath(milestone));
        stage.setVisible(milestone <= _game.milestones());
        stage.run(action::moveTo(0.5f, {kPowerBarLeft + kPowerBarLength * milestone / _game.milestones(), 85}));
    }
}

void CrazyClickDialog::redraw() {
    const int hundredths = static_cast<int>(std::lround(_game.secondsLeft() * 100));
    const std::string clock = std::to_string(hundredths / 100) + "." + std::to_string(100 + hundredths % 100).substr(1);
    setText("root.time_node.label", {.string_base = clock + "s"});
    setText("root.label_coins.label", wholeNumberText(_game.coins()));
    setText("root.label_chips.label", wholeNumberText(_game.chips()));
    at<ProgressBar>("root.progress_node.progress.bar").setPercentage(static_cast<float>(_game.fill() * 100));
    for (int milestone = 1; milestone <= PowerBarGame::kDeluxeMilestones; ++milestone)
        at(stagePath(milestone) + ".yellow_node").setVisible(milestone <= _game.reached());
}

void CrazyClickDialog::showHit(bool critical) {
    playMusic(critical ? "coin_tick" : "reel_stop");
    Node& bolt = at("root.attack");
    bolt.setPosition({0, -480});
    bolt.setScale(critical ? 1.6f : 0.8f);
    bolt.run(action::sequence(action::show(), action::moveTo(0.3f, at("root.slime").position()), action::hide()));
    at("root.slime")
        .run(action::sequence(action::wait(0.3f), action::scaleTo(0.06f, Vec2{1.2f, 0.8f}), action::scaleTo(0.12f, 1)));
}

void CrazyClickDialog::showPanel(std::string_view name) {
    _panel = name;
    at("root.notice").setVisible(false);
    for (const std::string panel : {"rule_node", "collect_node", "buy_node", "sure_node"}) {
        Node& shown = at("root." + panel);
        shown.setVisible(panel == name);
        if (panel != name) continue;
        shown.setScale(0);
        shown.run(anim::createAnimPop(1.f));
    }
}

void CrazyClickDialog::announce(LanguageText text) {
    setText("root.notice.text", std::move(text), 600);
    Node& notice = at("root.notice");
    notice.setVisible(true);
    notice.setScale(0);
    notice.run(anim::createAnimPop(1.f));
}

void CrazyClickDialog::playTrack() {
    const char* track = _game.isNormal() ? "crazy_click/sounds/bg_normal" : "crazy_click/sounds/bg_deluxe";
    playBgMusic({.node = this, .music = track, .delay = 0.5});
}

void CrazyClickDialog::after(float seconds, void (CrazyClickDialog::*next)()) {
    run(action::sequence(action::wait(seconds), action::call([this, next] { (this->*next)(); })));
}

}
