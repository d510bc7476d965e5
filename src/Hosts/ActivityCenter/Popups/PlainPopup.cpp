#include "src/Hosts/ActivityCenter/Popups/PlainPopup.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/Popups/Announcement.h"
#include "src/Hosts/ActivityCenter/PrizeBoard.h"
#include "src/Network/Requests.h"
#include "src/UI/CountDown.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kTapPause = 0x7A95;  // the action that runs while taps are ignored
constexpr float kTapPauseSeconds = 2;
constexpr int kMotifMoves = 1;  // the action that places it
constexpr float kPopupMotifSide = 330;

/// A festival skin's `tid` names the skin, not a slot.
std::optional<int> slotOfActivity(std::string_view name) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    return entry && !checkIsAcFestival(entry->download_type) ? activityCenter().getActivityThemeID(name) : std::nullopt;
}

/// A purchase always brings coins and VIP points: they are part of its line's prize, or of the page's, or stand below
/// its price. A prize to collect has nothing of them.
void showWhatPurchasesBring(PlainPage& page) {
    for (PlainLine& line : page.lines) {
        if (!line.button || !line.button->brings) continue;
        const double coins = line.button->brings["coins"].asNumber(), shown = line.prize["coins"].asNumber();
        if (!line.prize.isMap()) line.prize = Value::map();
        if (coins > shown) line.prize.set("coins", shown + coins);
        line.prize.set("vip_point", line.button->brings["vip_point"]);
    }
    const bool isForSale = page.prize.isMap() && std::ranges::none_of(page.buttons, &PlainButton::collects);
    for (PlainButton& button : page.buttons) {
        const bool isInPrize = isForSale && button.brings["coins"].asNumber() <= page.prize["coins"].asNumber();
        if (!button.brings || !isInPrize) continue;
        page.prize.set("vip_point", button.brings["vip_point"]);
        button.brings = {};
    }
}

}

PlainPopup::PlainPopup(const Value& data, PlainRow row)
    : ActivityBaseDialog("poster/ui/plain_popup", data), _row(std::move(row)) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(activityName);
    _look = _row.look.value_or(entry ? entry->look : ActivityLook{.title = "PLAIN_POPUP.title_event"});
    _look.title = entry && !_row.look ? entry->title() : LanguageText{_look.title}.text();
    ignoreLeftTime = _row.outlasts || timeLeft() == 0;  // a prize is still shown when its activity is over
}

void PlainPopup::loadControls() {
    Node& ground = at("root.ground");
    ground.setVisible(false);
    root()->addChild(poster::makeBackdrop(_look, ground.size(), at("root.motif").position()), -1);
    Node& motif = *at("root.motif")
                       .addChild(_row.motif ? _row.motif(*this)
                                            : poster::makeMotif(_look, kPopupMotifSide, slotOfActivity(activityName)));
    at("root.timer").setVisible(false);
    if (_row.extra)
        if (Own<Node> extra = _row.extra(*this)) at("root.body.extra").addChild(std::move(extra));

    if (_row.board) addBoard(_row.board(), motif);

    _view.emplace(at("root.body"), hasPortraitRes ? 620.f : 520.f,
                  PlainPageView::Taps{.button = [this](size_t index) { press(index); },
                                      .line =
                                          [this](size_t index) {
                                              const PlainLine& line = _page.lines.at(index);
                                              press(line.button.value(), line.prize);
                                          },
                                      .choice = [this](size_t index) { pick(_page.choices.at(index)); }});
    refresh();
    listen();
}

void PlainPopup::addBoard(Own<PrizeBoard> board, Node& motif) {
    const bool isMotif = board->place == PrizeBoard::Place::Motif;
    if (isMotif) _pictureBehindBoard = &motif;
    _board = at(isMotif ? "root.motif" : "root.body.board").addChild(std::move(board));
    _board->onRest([this] { refresh(); });
}

void PlainPopup::listen() {
    const auto on = [this](const std::string& event, const std::function<void()>& call) {
        EventCenter::getInstance().registerObjectEvent(event, call, this);
        activityCenter().listenEvent(event, this, call);
    };
    for (const std::string& event : _row.refreshOn) on(event, [this] { refresh(); });
    for (const std::string& event : _row.closeOn) on(event, [this] { hide(); });
    on(std::string(EVENTNAMES::PURCHASE::SALES_CHANGED), [this] { refresh(); });
}

void PlainPopup::cancelEvent() {
    EventCenter::getInstance().removeObject(this);
    activityCenter().cancelEvent(this);
}

void PlainPopup::showCurrentFunc() {
    _hasOpened = true;
    if (_row.onOpen) _row.onOpen(*this);
    refresh();
}

/// COLLECT is all that can be tapped, so the player has nothing to decide.
bool PlainPopup::onlyCollects() const {
    const auto hasButton = [](const PlainLine& line) {
        return line.button && line.button->enabled && !line.done && !line.locked;
    };
    return !_page.asks && _page.buttons.size() == 1 && _page.buttons[0].collects &&
           std::ranges::none_of(_page.lines, hasButton);
}

/// A page that closes with its COLLECT is a prize like any other. One that stays open, or waits for the prize before
/// it, lets prizes come over it.
bool PlainPopup::isPrize() const {
    return onlyCollects() && _page.buttons[0].enabled && _page.buttons[0].then == PlainButton::Then::Close;
}

/// Who closes a prize takes it: often nothing would offer it again before the next login.
void PlainPopup::onClose() {
    if (onlyCollects()) press(0);
    if (!isHiding()) close();
}

void PlainPopup::onHide() {
    if (_row.onClose) _row.onClose(*this);
}

// ---- Time ----

std::optional<int64_t> PlainPopup::timeLeft() const {
    if (!_row.timeLeft) return ActivityBaseDialog::timeLeft();
    const int64_t left = _row.timeLeft();
    if (left >= 0) return left;
    // A clock that has run past its end is over; one that never ran is none.
    const Node* timer = item("root.timer");  // not there yet while the popup is being made
    return timer && timer->visible() ? std::optional<int64_t>(0) : std::nullopt;
}

void PlainPopup::showTime(std::optional<int64_t> left) {
    const CountDown format{.dayHourKey = "COMMON.time_d_h"};
    at("root.timer").setVisible(left > 0);
    at<Label>("root.timer.label").setText(format.text(static_cast<double>(left.value_or(0))));
    refresh();
}

// ---- The page ----

PlainPage PlainPopup::fillPage() const {
    PlainPage page{.data = data, .activity = activityName};
    if (_row.fill) _row.fill(page);
    showWhatPurchasesBring(page);

    const bool hasSlot = slotOfActivity(activityName).has_value();
    const bool hasList = !page.lines.empty() || !page.choices.empty();
    if (!hasList && !page.prize && page.text.text().empty() && page.headline.text().empty())
        fillAnnouncement(page, _look, ActivityCenterControl::getEntry(activityName), hasSlot);
    const bool hasTaps = std::ranges::any_of(page.lines, [](const auto& line) { return line.button.has_value(); }) ||
                         std::ranges::any_of(page.choices, [](const auto& choice) { return choice.tap != nullptr; });
    if (page.buttons.empty() && !hasTaps) page.buttons = {hasSlot ? plain::play() : plain::ok()};
    return page;
}

void PlainPopup::refresh() {
    if (isHiding()) return;
    PlainPage page = fillPage();
    if (page.closed && _hasOpened) return hide();
    if (_board) playBoard(page);
    if (hasLeftForInbox(page)) return hide();
    _page = std::move(page);
    setMark("holdsQueue", _board || onlyCollects());  // an offer would hide the game, or what it has won
    setMark("isPrizeNow", isPrize());
    drawTitle();
    if (!_view->draw(_page)) return;
    stopAction(kTapPause);
    if (hasPortraitRes) placeUpright();
}

/// What an activity still owes when it ends can no longer be collected here.
bool PlainPopup::hasLeftForInbox(const PlainPage& page) const {
    const bool isWaiting = _hasOpened && !_page.prize.empty() && !(_board && _board->isMoving());
    return isWaiting && page.prize.empty() && std::ranges::any_of(page.buttons, &PlainButton::collects) &&
           timeLeft() == 0;
}

/// The page tells the result when the board has shown it. It can be collected before.
void PlainPopup::playBoard(PlainPage& page) {
    _board->show(std::exchange(page.choices, {}));
    if (_pictureBehindBoard) {
        _pictureBehindBoard->setVisible(!_board->visible());
        if (!page.prize) page.prize = _board->shownPrize();
    }
    if (!_board->isMoving()) return;
    page.headline = {"SLOT.good_luck"};
    page.text = {};
    page.prize = {};
}

void PlainPopup::drawTitle() {
    std::string title = _page.title.text();
    if (title.empty()) title = _look.title;
    if (std::exchange(_title, title) == title) return;
    Node& holder = at("root.title");
    holder.removeAllChildren();
    holder.addChild(poster::makeTitle(title, hasPortraitRes ? Size{520, 132} : Size{410, 138}));
}

/// The page stands on the clock, and the motif takes the room that is left below the title.
void PlainPopup::placeUpright() {
    constexpr float kPageBottom = -448, kTitleBottom = 380;
    const float pageTop = kPageBottom + _view->height();
    at("root.body").setPosition({0, (kPageBottom + pageTop) / 2});
    Node& motif = at("root.motif");
    constexpr float kAbovePage = 6;  // the heap of coins reaches to the motif's lower edge
    const Vec2 place{0, (pageTop + kTitleBottom) / 2 + kAbovePage};
    const float scale = std::min(1.35f, (kTitleBottom - pageTop) / (kPopupMotifSide * 1.15f));
    if (_hasOpened && _pictureBehindBoard) {  // a wheel in sight makes room without a jump
        constexpr float kMoves = 0.25f;
        return motif.run(action::spawn(action::moveTo(kMoves, place), action::scaleTo(kMoves, scale)), kMotifMoves);
    }
    motif.setPosition(place);
    motif.setScale(scale);
}

// ---- Taps ----

void PlainPopup::press(size_t button) {
    const Value onBoard = _board ? _board->shownPrize() : Value();
    press(_page.buttons.at(button), onBoard ? onBoard : _page.prize);
}

void PlainPopup::press(PlainButton button, const Value& prize) {
    using enum PlainButton::Then;
    if (isHiding() || !button.enabled) return;
    if (button.then == Stay) {
        if (hasAction(kTapPause)) return;
        pauseTaps();
    }
    // Without a tap of its own the button only closes: whoever opened the popup pays, as the store does.
    if (button.collects && button.tap && prize) awaitTappedReward(at("root.body").worldPoint({}));
    if (button.tap) button.tap(*this);
    switch (button.then) {
        case Stay:
            return refresh();
        case Close:
            return close();
        case Play:
            return enterTheme(button.number ? std::optional(static_cast<int>(button.number)) : std::nullopt);
        case Store:
            return openStore();
        case Buy:
            break;
    }
    const PlainPurchase& purchase = button.purchase;
    buyHideFlag = purchase.stays;
    startPurchase({button.number, purchase.bought, purchase.beforeResult, purchase.tag, purchase.param});
}

/// Until its answer has changed the page, a second tap would only send the request again, and spend twice.
void PlainPopup::pauseTaps() {
    const auto goOn = [this] {
        if (requests().isWaiting()) pauseTaps();
    };
    run(action::sequence(action::wait(kTapPauseSeconds), action::call(goOn)), kTapPause);
}

void PlainPopup::pick(PlainChoice choice) {
    if (!choice.tap || choice.done || choice.locked) return;
    press({.tap = std::move(choice.tap), .then = choice.closes ? PlainButton::Then::Close : PlainButton::Then::Stay});
}

}
