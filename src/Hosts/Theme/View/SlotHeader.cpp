/*
 * Runs the bar at the top of a slot: the way back to the lobby, the locks on its buttons and a
 * reminder when coins run low. The constructor and place() both go through wireLobby(), since a
 * layout that is built anew needs its touch events, added buttons and locks again. Requests to
 * lock or hide only set flags, which showLocks() turns into button states. Changes of balance or
 * bet end in remind(), which compares the two.
 */
#include "src/Hosts/Theme/View/SlotHeader.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"

namespace ravo {

namespace {
const char* layoutFor(bool upright) { return upright ? "slot/ui/header_v" : "slot/ui/header"; }

struct SlotHeaderButtons : Single<SlotHeaderButtons> {
    std::vector<std::function<void(Node&, Vec2)>> add;
};
}

// `add` is kept and run again at each wireLobby(), so it must bear many calls. A header that
// already stands gets the button only when it is wired anew.
void addSlotHeaderButton(std::function<void(Node& gear, Vec2 position)> add) {
    SlotHeaderButtons::getInstance().add.push_back(std::move(add));
}

SlotHeader::SlotHeader() : Header(layoutFor(app().view().portrait())), _upright(app().view().portrait()) {
    wireLobby();
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        EVENTNAMES::THEME::HEADER_SHOW_PART, [this] { hideButtons(false); }, this);
    events.registerObjectEvent(
        EVENTNAMES::THEME::HEADER_HIDE_PART, [this] { hideButtons(true); }, this);
}

void SlotHeader::wireLobby() {
    addTouchEvent(part("root.btn_lobby"), [this] { toLobbyScene(); });
    if (Node* gear = part("root.btn_settings"))
        for (const auto& add : SlotHeaderButtons::getInstance().add) add(*gear, {gear->size().width / 2, -44});
    showLocks();
    ctorUIComponent<LanguageLabel>(part("root.low_balance.label"))
        .setOriginMaxWidth(290)
        .setStringConfig({"SLOT.low_balance"});
    ctorUIComponent<ScaleBubble>(part("root.low_balance")).setOptions({.autoDelay = 3});
}

void SlotHeader::place() {
    if (_upright != app().view().portrait()) {
        _upright = !_upright;
        build(layoutFor(_upright));
        wireLobby();
        // The new layout's labels need the balances put in again.
        User::getInstance().refreshHeader();
    }
    Header::place();
}

void SlotHeader::toLobbyScene() {
    // Only the first call leaves; a second tap, or a timeout during the way out, does nothing.
    if (std::exchange(_leaves, true)) return;
    ThemeScene::leave();
}

void SlotHeader::lockHeaderButtons(bool lock) {
    _allLocked = lock;
    showLocks();
}

void SlotHeader::lockLobbyBtn(bool locked) {
    _lobbyLocked = locked;
    showLocks();
}

void SlotHeader::hideButtons(bool hidden) {
    _buttonsHidden = hidden;
    showLocks();
}

void SlotHeader::showLocks() {
    for (const char* path : {"root.btn_lobby", "root.coins.btn_plus", "root.btn_buy", "root.btn_settings"})
        if (auto* button = item<Button>(path)) {
            button->setVisible(!_buttonsHidden);
            button->setEnabled(!_allLocked);
            button->setBright(true);  // all are locked for a moment only: no reason to flicker
        }
    // After the loop, which may just have enabled this button: the lobby's own lock holds even
    // when the others are open.
    if (auto* lobby = item<Button>("root.btn_lobby"); lobby && _lobbyLocked) lobby->setEnabled(false);
}

// ---- Few coins left ----

void SlotHeader::setCoins(double balance) {
    Header::setCoins(balance);
    remind(balance);
}

void SlotHeader::addCoins(double oldBalance, double delta) {
    Header::addCoins(oldBalance, delta);
    // Judged by the balance that the addition ends at.
    remind(oldBalance + delta);
}

void SlotHeader::loseCoinsReminder(double bet) {
    _bet = bet;
    remind(User::getInstance().getCoins());
}

/// Says so once, until he has more again.
void SlotHeader::remind(double balance) {
    constexpr double kSpins = 5;
    // With a bet of 100, 499 coins are low and 500 are not. Until a bet is known nothing is low.
    const bool isLow = _bet > 0 && balance < _bet * kSpins;
    // The exchange runs only when coins are low, so the bubble comes on the change from enough to
    // low. The line below clears the flag once he has more.
    if (isLow && !std::exchange(_isLow, isLow)) ctorUIComponent<ScaleBubble>(part("root.low_balance")).updateShow({});
    _isLow = isLow;
}

}
