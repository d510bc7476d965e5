/*
 * Shows the player's balances, level and VIP tier along the window's upper edge. build() loads a
 * layout and wires its buttons, place() fits it to the window, and user events or direct calls
 * bring the values. Coins and chips go through a Balance each, which knows its final amount before
 * the counter gets there. A gained level runs from setExp() through the bar to the level-up show,
 * which waits until a tip has gone.
 */
#include "src/Controllers/Lobby/View/Header.h"

#include "engine/base/Log.h"
#include "engine/base/Steps.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/GameScene.h"
#include "src/Common/Nodes.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/LevelUp.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Event/EventCenter.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/Scale9ProgressBar.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// A layout no wider than kUprightWidth counts as drawn for an upright window. kFill is the seconds
// the level bar takes to move.
constexpr float kHeight = 84, kUprightWidth = 720, kLevelWidth = 40, kFill = 0.5f;
constexpr float kBesideCoins = 125, kBesideChips = 75;  // of their plates

// The room for the digits: a coin plate 300 wide leaves 300 - 125 = 175. A layout without the
// plate gives 0.
float widthOf(const Node* plate, float beside) { return plate ? plate->size().width - beside : 0; }

void openStore() {
    RecordControl::getInstance().recordSpecialUser(CLICK_TYPE::Button_Buy);
    popups().popupDialogDirectly("store");
}
void openVault() {
    // A second tap while the dialog stands must not open another one.
    if (!popups().getDialog("zorlex_vault")) popups().popupDialogDirectly("zorlex_vault");
}
void openSettings() { popups().popupDialogDirectly("setting"); }

}

float wideBarScale() {
    // Upright, the full design width is squeezed into the window: if the product below were 1440,
    // a window 720 wide would give 0.5.
    if (!app().view().portrait()) return HEADER_FOOTER_SCALE_H();
    return app().view().size().width / (DESIGN_WIDTH * HEADER_FOOTER_RATE_H());
}

Header::Header(std::string_view layout) {
    build(layout);
    // The constructor can run only this class's place(). The callback below calls it virtually, so
    // later window changes do reach an override.
    Header::place();
    onWindowChanged(*this, [this] { place(); });
}

Header::~Header() = default;

void Header::build(std::string_view layout) {
    // The balances hold nodes of the old layout, so they are made anew with each build. The new
    // layout is not placed here: its width may change _isDrawnUpright, so place() has to follow.
    removeAllChildren();
    CreatorUITools::getInstance().createUi(layout, *this);
    const Node* root = part("root");
    _isDrawnUpright = root && root->size().width <= kUprightWidth;
    Node *coins = part("root.coins"), *chips = part("root.chips");
    _coins = std::make_unique<Balance>(coins, ANIMATE::coinFrames(), widthOf(coins, kBesideCoins));
    _chips = std::make_unique<Balance>(chips, ANIMATE::chipFrames(), widthOf(chips, kBesideChips));
    wire();
}

void Header::wire() {
    libUI::updateCommonHeadSelf(part("root.btn_head.head"), 60, true);
    addTouchEvent(part("root.btn_head"), openVault);
    addTouchEvent(part("root.btn_settings"), openSettings);
    addTouchEvent(part("root.coins.btn_plus"), openStore);
    addTouchEvent(part("root.btn_buy"), openStore);
    ctorUIComponent<LanguageLabel>(part("root.btn_buy.label")).setOriginMaxWidth(126).setStringConfig({"LOBBY.buy"});
    libUI::runBreathAction(part("root.btn_buy"), 0.03f);
    addActivityMark(part("root.btn_buy"),
                    {.place = "header", .parts = {"sale", "gift"}, .position = {110, 4}, .scale = 0.7f});
    // The activities list the VIP icon with the footer's, where it has a second place.
    addActivityMark(
        part("root.vip"),
        {.place = "footer", .parts = {"vip"}, .says = ActivityMark::Says::Title, .position = {0, -34}, .scale = 0.5f});

    HeaderFooterControl::getInstance().wireHeader(*this);

    // Set at once, without a roll; later changes come in through the event below.
    _chips->show(User::getInstance().chips);
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        EVENTNAMES::USER::REFRESH_CHIPS, [this] { updateChipsCount(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::USER::REFRESH_VIP, [this](const Value& level) { setVipLevel(static_cast<int>(level.asInt())); },
        this);
}

void Header::place() {
    const Size window = app().view().size();
    const float scale = scaleInWindow();
    const float width = _isDrawnUpright ? kUprightWidth : DESIGN_WIDTH * HEADER_FOOTER_RATE_H();
    setScale(scale);
    // Centres the scaled layout: 720 units at scale 1 in a window 800 wide start at x = 40.
    setPosition({(window.width - width * scale) / 2, window.height - height()});
    if (Node* root = part("root")) root->setSize({width, kHeight});
    if (Node* bar = part("bar")) {
        // The bar is a child and shares the scale, so the window's width is divided by it. At 0.5
        // a window of 1000 needs 2000 units; the 4 extra let it overhang both edges a little.
        bar->setSize({window.width / scale + 4, kHeight});
        bar->setPosition({width / 2, bar->position().y});
    }
}

float Header::scaleInWindow() const { return _isDrawnUpright ? HEADER_FOOTER_SCALE_V : wideBarScale(); }

float Header::height() const { return kHeight * scaleInWindow(); }

// ---- Balances ----

void Header::setCoins(double balance) { _coins->show(balance); }
// The goal comes from the arguments, not from the label: 1000 and 250 roll to 1250, whatever shows
// at the moment.
void Header::addCoins(double oldBalance, double delta) { _coins->rollTo(oldBalance + delta); }

// With 100 chips and 50 in flight the target is already 150. An event that reports 150 changes
// nothing, while 170 starts a roll at once.
void Header::updateChipsCount() {
    // What flies in is known already: the counter waits for it.
    if (const double chips = User::getInstance().chips; chips != _chips->target()) _chips->rollTo(chips);
}

float Header::flyCoins(Vec2 from, double balanceBefore, double amount, Node* parent, Vec2 offset) {
    return _coins->fly(from, balanceBefore, amount, parent, offset);
}

float Header::flyChips(Vec2 from, double chipsBefore, double amount, Node* parent, Vec2 offset) {
    return _chips->fly(from, chipsBefore, amount, parent, offset);
}

// ---- Level, VIP ----

void Header::setLevel(int level) {
    Label* label = item<Label>("root.level.star.label");
    if (!label) return;
    label->setText(std::to_string(level));
    // Follows the new text, since the shrinking depends on how wide that is.
    shrinkLabel(label, kLevelWidth, 1);
}

void Header::setVipLevel(int level) {
    // The emblem pictures end at this tier: level 9 shows picture 7. Level 0 has no emblem and
    // shows the plain badge instead.
    constexpr int kTiers = 7;
    const bool hasTier = level >= 1;
    libUI::setNodeVisible(part("root.vip.badge"), !hasTier);
    libUI::setNodeVisible(part("root.vip.emblem"), hasTier);
    if (auto* emblem = item<Sprite>("root.vip.emblem"); emblem && hasTier)
        emblem->setImage(fmt::format("commonpics/ico_common_vip{}_1.png", std::min(level, kTiers)));
}

Scale9ProgressBar& Header::levelBar() const { return ctorUIComponent<Scale9ProgressBar>(part("root.level.bar")); }
float Header::getExpCurPercent() const { return levelBar().percentage(); }

void Header::showPercent(float percent, float seconds) {
    if (seconds > 0)
        levelBar().progressTo(seconds, percent);
    else
        levelBar().setPercentage(percent);
    // Rounded down, so that 99.7 reads 99% and a full 100% appears only with a full bar.
    if (Label* label = item<Label>("root.level.percent")) label->setText(fmt::format("{:.0f}%", std::floor(percent)));
}

void Header::setExp(const Exp& exp) {
    // Without a new level the bar goes straight to the percentage, over kFill seconds if an
    // animation is wanted.
    if (!exp.levelsGained) return showPercent(exp.percent, exp.animation ? kFill : 0);
    // The bar fills up first, and the step below waits just as long. Only then is it emptied and
    // run to the player's current percentage, so that the gain reads as one movement across the
    // level.
    showPercent(100, kFill);
    steps(this, "level bar").wait(kFill).then([this, gained = exp.levelsGained] {
        const User& user = User::getInstance();  // he may have come further meanwhile
        showPercent(0);
        showPercent(static_cast<float>(user.headerPercent), kFill);
        setLevel(user.level);
        if (isInLobby()) showLevelInLobby(user.level, gained);
    });
}

void Header::showLevelInLobby(int level, int gained) {
    LobbyThemeControl& themes = LobbyThemeControl::getInstance();
    // Must come before getThemeInfo() is read below, which is to reflect the new level.
    themes.updateThemeData();
    LobbyFooterControl::getInstance().refreshFooter();
    Value levels = Value::list();
    // One entry for each level gained: level 12 after a gain of 2 gives 11 and 12.
    for (int each = level - gained + 1; each <= level; ++each) levels.push(Value::map({{"level", each}}));
    playLevelUp(levels, {});
    Value opened = Value::list();
    // The same span as above: for level 12 and a gain of 2, slots that open at 11 or 12 are
    // announced, and one that opened at 10 is not.
    for (const LobbyTheme& theme : themes.getThemeInfo())
        if (theme.level <= level && theme.level > level - gained) opened.push(theme.theme_id);
    if (opened.size())
        HeaderFooterControl::getInstance().pushHeaderTipData("new_theme", Value::map({{"theme_list_tip", opened}}));
}

// The flag covers the wait for the tip, the handle the show itself.
bool Header::getLevelUpDoing() const { return _isLevelUpDue || _levelUp; }

void Header::playLevelUp(const Value& levels, Once<int> onEnd) {
    // One show at a time: a call during another goes to the base class together with its onEnd.
    if (getLevelUpDoing()) return HeaderWidget::playLevelUp(levels, std::move(onEnd));
    // Set before the wait, so that a second call in the meantime already finds a show under way.
    _isLevelUpDue = true;
    steps(this, "level-up show")
        .until([](Once<> next) { HeaderFooterControl::getInstance().afterTip(std::move(next)); })
        .then([this, levels, onEnd = std::move(onEnd)]() mutable {
            // From here on the handle answers for the show. It may come back empty if the show
            // could not be made, and the next one is then free to start.
            _isLevelUpDue = false;
            _levelUp = showLevelUp(levels, std::move(onEnd));
        });
}

}
