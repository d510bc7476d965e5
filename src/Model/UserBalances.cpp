// Coins, chips, experience, level and VIP state.

#include "src/Common/Fonts.h"
#include "src/Event/EventCenter.h"
#include "src/Model/Attribution.h"
#include "src/Model/Levels.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

// Takes the map by value, so a listener that registers another during its call does not disturb
// the loop.
void User::tell(Listeners listeners) {
    for (const auto& [tag, listener] : listeners)
        if (listener.call && !listener.owner.gone()) listener.call();
}

void User::listenChipChange(std::string tag, std::function<void()> call, Owner owner) {
    _chipChange[std::move(tag)] = {std::move(call), owner};
}

void User::listenLevelChange(std::string tag, std::function<void()> call, Owner owner) {
    _levelChange[std::move(tag)] = {std::move(call), owner};
}

// False leaves coins as they were: 500 with a delta of -600 is refused, and so is NaN, for which
// >= is false.
bool User::addCoins(double delta, int ignoreHeader) {
    const double total = coins + delta;
    if (!(total >= 0) || !std::isfinite(total)) return false;
    setCoins(total, ignoreHeader);
    return true;
}

void User::setCoins(double total, int ignoreHeader) {
    constexpr double kMost = 9007199254740992;  // above it single coins no longer count
    if (!(total >= 0)) return;
    total = std::min(total, kMost);
    // The header gets the difference, so this comes before coins is overwritten.
    if (header && ignoreHeader != 1) header->addCoins(coins, total - coins);
    coins = total;
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::REFRESH_COINS, coins);
}

void User::takeCoins(double balance, int ignoreHeader) {
    _balance.emplace();
    setCoins(balance, ignoreHeader);
}

void User::checkCoins(double coins) {
    if (coins > this->coins) setCoins(coins);
}

// The reply's balance includes the held chips. With 100 shown, 30 held and a reply of 150, chips
// becomes 120; a reply of 20 cuts the held part to 20 and chips to 0.
void User::setChips(const Value& data, bool needUpdate) {
    if (!bringsChips(data)) return;
    const double balance = amount(data["chips"], chips + chipsHeld);
    chipsHeld = std::min(chipsHeld, balance);
    changeChips(balance - chipsHeld, needUpdate);
}

void User::addChips(double delta, bool needUpdate) { changeChips(std::max(0.0, chips + delta), needUpdate); }

double User::chipsWon(const Value& prize) const { return std::max(0.0, amount(prize["chips"]) - chips - chipsHeld); }

// Counts a win in chipsHeld without showing it, until payChips moves it over. The setChips call
// passes the stamp check a second time because an equal stamp is accepted.
double User::holdChips(const Value& prize) {
    if (!bringsChips(prize)) return 0;
    const double won = chipsWon(prize);
    chipsHeld += won;
    if (won == 0) setChips(prize);  // it may have had a price
    return won;
}

/// A login may have paid it already.
void User::payChips(double held, bool needUpdate) {
    const double due = std::min(held, chipsHeld);
    // Taken off before addChips tells the listeners, or one that calls chipsWon would see the sum
    // in both fields.
    chipsHeld -= due;
    addChips(due, needUpdate);
}

// Besides testing, this moves chipsAt forward. A balance older than the last one taken is refused,
// and one without chips_at counts as current.
bool User::bringsChips(const Value& data) {
    const double at = amount(data["chips_at"], chipsAt);
    if (!data.has("chips") || at < chipsAt) return false;
    chipsAt = at;
    return true;
}

void User::changeChips(double total, bool needUpdate) {
    const double before = std::exchange(chips, total);
    if (header && needUpdate) header->updateChipsCount();
    tellChips(before);
}

void User::tellChips(double before) {
    if (chips != before) tell(_chipChange);
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::REFRESH_CHIPS, chips);
}

// Returns the level reached, or 0 if none was gained. Without a header, or with a delta of 0 or
// less, exp still changes but level stays.
int User::addExp(double delta, bool animation, bool isPortrait, Vec2 startPosition, NodeHandle parent) {
    if (std::isnan(delta)) return 0;
    exp = std::clamp(exp + delta, 0.0, Levels::kMostExp);
    if (!header || delta <= 0) return 0;
    const int before = level;
    // One gain may cross several thresholds, and each level passed is told and reported by itself.
    // From level 5 to 7, levelsGained is 2 and level is 7.
    while (exp >= getDiamondLevel()) {
        setLevel(level + 1);
        Attribution::getInstance().levelReached(*this);
    }
    const int reached = level > before ? level : 0;
    setHeaderPercent({.animation = animation,
                      .isPortrait = isPortrait,
                      .levelsGained = level - before,
                      .level = reached,
                      .startPosition = startPosition,
                      .exp = exp,
                      .parent = parent});
    return reached;
}

void User::takeExp(const Value& reply) { addExp(amount(reply["experience"], exp) - exp); }

void User::setLevel(int next) { tellLevel(std::exchange(level, next)); }

// Leaving level 1 is not told: 1 to 2 is silent, 2 to 3 is announced.
void User::tellLevel(int before) {
    if (before == 1 || before == level) return;
    tell(_levelChange);
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::LEVEL);
}

double User::getDiamondLevel(int level) const { return Levels::getInstance().threshold(level, ABTest == 1); }
double User::levelUpCoins(int level) const { return Levels::getInstance().coins(level); }

double User::levelUpCoins(const Value& levels) const {
    double coins = 0;
    for (const Value& each : levels.items()) coins += amount(each["coins"], levelUpCoins(smallNumber(each["level"])));
    return coins;
}

User::NextLevel User::getNextLevelInfo() const { return {COIN_PARSER(getDiamondLevel() - exp), levelUpCoins()}; }

void User::setHeaderPercent(HeaderWidget::Exp change) {
    const double from = getDiamondLevel(level), to = getDiamondLevel(level + 1);
    // With thresholds 1000 and 3000, exp 1500 gives 25. The clamp matters when takeExp has lowered
    // exp below the level's own threshold.
    headerPercent = std::clamp((exp - from) / (to - from) * 100, 0.0, 100.0);
    change.percent = static_cast<float>(headerPercent);
    if (header) header->setExp(change);
}

void User::refreshVip(const Value& data, bool isFromHeader) {
    for (const Value& row : (isFromHeader ? data : Value::list({data})).items()) {
        vip_level = smallNumber(row["vip_level"], vip_level);
        const double delta = row["vip_points_delta"].asNumber();
        vip_points_delta = std::isfinite(delta) ? delta : 0;
        // A sent total wins over the delta: from 100 points with delta -20 and no total it is 80,
        // with a total of 95 it is 95.
        vip_points = amount(row["vip_points"], amount(std::max(0.0, vip_points + vip_points_delta), vip_points));
    }
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::REFRESH_VIP, vip_level);
}

void User::setRLevel(const Value& next) {
    if (std::exchange(rLevel, next) != next) EventCenter::getInstance().pushEvent(EVENTNAMES::USER::REFRESH_R_LEVEL);
}

// A new header starts from the model's values; null only detaches the old one.
void User::setHeader(HeaderWidget* next) {
    if (header.get() == next) return;
    header = next;
    refreshHeader();
}

void User::refreshHeader() {
    if (!header || !user_id) return;
    header->setCoins(coins);
    setHeaderPercent();
    header->setLevel(level);
    header->setVipLevel(vip_level);
}

void User::refreshHeaderCoins() {
    if (header && user_id) header->setCoins(coins);
}

}
