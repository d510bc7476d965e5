// Free games, bonus games and jackpots, as every slot shows them.

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/SlotDialog.h"
#include "src/Hosts/Theme/View/SlotMachine.h"
#include "src/Model/HeldCoins.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

namespace {

constexpr double kFeatureFor = 1.6;  // seconds that the symbols that brought it are shown
constexpr Size kSign{430, 76};
constexpr Rect kPlateInsets{48, 0, 4, 76};

}

// ---- What brings them ----------------------------------------------------------------------------------------------

std::vector<WinShow::Cell> SlotMachine::cellsWith(std::string_view feature) const {
    std::vector<WinShow::Cell> cells;
    // A feature that machine() does not list has no cells, so showFeature() answers 0 for it.
    const auto found = machine().features.find(feature);
    if (found == machine().features.end()) return cells;
    // Columns and rows count from 1 here, as getRetCell() takes them; rows are asked for by
    // column, so the columns may differ in height.
    for (int col = 1; col <= reels().columns(); ++col)
        for (int row = 1; row <= reels().rows(col); ++row)
            if (reels().getRetCell(col, row)->symbol == found->second.symbol) cells.push_back({col, row});
    return cells;
}

// The answer is the time that the show takes. Where no cell has the symbol it is 0 and nothing
// sounds, so a caller that waits by the answer loses no time.
double SlotMachine::showFeature(std::string_view feature) {
    const auto cells = cellsWith(feature);
    if (cells.empty()) return 0;
    _sounds.play("feature");
    _wins->playOnce(cells, kFeatureFor);
    return kFeatureFor;
}

double SlotMachine::playFreeSpinItemAnimation(const Value&, bool) { return showFeature("free"); }
double SlotMachine::playBonusAnimate(const Value&) { return showFeature("bonus"); }

// ---- Free games ----------------------------------------------------------------------------------------------------

void SlotMachine::enterFreeSpin(bool isResume) {
    // Looked for first because setBackground() keeps the name even when no picture loads, and
    // place() would ask for it again after the window turns. The plain bg_free.png decides, also
    // upright.
    if (app().files().exists(getPic("nopack/bg_free.png"))) setBackground("bg_free");
    // Only resumed free games start their music here; otherwise freeStartClicked() does.
    if (isResume) _sounds.loop("free");
}

void SlotMachine::freeStartClicked(Once<> next, bool) {
    _sounds.loop("free");
    next();
}

void SlotMachine::showFreeSpinNode(int left, int total, bool) {
    // Counts upwards: with 7 left of 10 the format becomes "%s 3/10". fmt fills only the braces
    // and leaves %s standing.
    showSign({.string_key = "SLOT.free_games", .string_format = fmt::format("%s {}/{}", total - left, total)});
}

void SlotMachine::updatedFreeSpinCount(int left, int total) {
    // A new count changes a sign that is up, but does not bring one up.
    if (_sign) showFreeSpinNode(left, total, false);
}

void SlotMachine::hideFreeSpinNode() {
    hideSign();
    setBackground("bg");
}

// The plate is made at the first call and used again until hideSign(); later calls change only its
// text. The logo is hidden meanwhile, but still gives the sign its place and scale.
void SlotMachine::showSign(LanguageText text) {
    _logo->setVisible(false);
    if (!_sign) {
        auto plate =
            std::make_unique<Scale9Sprite>(app().frames().find("slot/textures/bar/bet_plate.png"), kPlateInsets);
        plate->setName("sign");
        plate->setSize(kSign);
        _sign = cabinet().addChild(std::move(plate), 4);
        Label* label = _sign->addChild(Label::bitmap("commonfonts/prize_fnt01.fnt"));
        // The lookup by "text" below finds the label by this name, also on later calls.
        label->setName("text");
        label->setPosition(kSign.center());
        placeSign();
    }
    ctorUIComponent<LanguageLabel>(_sign->item("text"))
        .setOriginMaxWidth(kSign.width - 50)
        .setStringConfig(std::move(text));
}

void SlotMachine::placeSign() {
    if (!_sign) return;
    // The lift goes with the logo's scale: 10 units at scale 1, 6.2 at 0.62.
    _sign->setPosition(_logo->position() + Vec2{0, 10 * _logo->scale().y});  // clear of the upper row
    _sign->setScale(_logo->scale());
}

void SlotMachine::hideSign() {
    // Once the plate is gone the handle is empty, which makes showSign() build a new one and
    // updatedFreeSpinCount() do nothing.
    if (_sign) _sign->removeFromParent();
    _logo->setVisible(true);
}

std::vector<Symbols> SlotMachine::getItemListForFreeSpin() {
    std::vector<Symbols> board;
    for (int col = 1; col <= reels().columns(); ++col) {
        // One list for each column, first column first: column 1 of the reels is board[0], its row
        // 1 is board[0][0].
        Symbols& symbols = board.emplace_back();
        for (int row = 1; row <= reels().rows(col); ++row) symbols.push_back(reels().getRetCell(col, row)->symbol);
    }
    return board;
}

Value SlotMachine::getFreeRetForFreeSpin() { return ctl->result().rets; }

void SlotMachine::playStartFreeSpinDialog(FreeSpinDialog dialog) { startFreeGames(std::move(dialog)); }
void SlotMachine::playMoreFreeSpinDialog(FreeSpinDialog dialog) { moreFreeGames(std::move(dialog)); }
void SlotMachine::playCollectFreeSpinDialog(CollectDialog dialog) { collectFreeGames(std::move(dialog)); }

void SlotMachine::onJackpotWin(Value& result, Once<> next) {
    const Value won = result["jackpot_win"];
    // Marks this result as the jackpot's own. getRollUpBet() holds the coins back as long as it is
    // asked with a result that has this field.
    result.set("setFeatureWinCoins", won["coins"]);
    _jackpot = won["coins"].asNumber();
    // STOP_BIG_WIN goes out when the show is over and before `next`, so its listeners hear of it
    // before the round goes on.
    showJackpot(won["level"].text(), _jackpot, Once<>(this, [next = std::move(next)] {
                    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::STOP_BIG_WIN);
                    next();
                }));
}

// A slot may override this with a show of its own. It must run `next` at the end: the rest of the
// round hangs on it.
void SlotMachine::showJackpot(std::string_view level, double coins, Once<> next) {
    _sounds.play("jackpot");
    showJackpotWin(level, coins, std::move(next));
}

void SlotMachine::playBetCompensateDialog(Value& result, Once<> next) {
    const double coins = amount(result["bet_reward"]["total_win"]);
    // Without a reward there is no dialog, and the caller goes on at once.
    if (coins <= 0) return next();
    // The hold on the coins is made together with the callback, before the dialog opens. It is
    // released when the dialog ends, and before `next`, so what follows no longer finds them held.
    showBetReward(coins, Once<>(this, [won = HeldCoins(coins), next = std::move(next)] {
                      won.release();
                      next();
                  }));
}

/// What the lines won comes first. Then the meter takes the jackpot in: it has had its show.
std::optional<double> SlotMachine::getRollUpBet(const Value& result) {
    // After a jackpot of 5000, a result with the field gives nothing and the 5000 stay. The next
    // result without it gives 5000, and the one after that nothing, as the exchange leaves 0.
    if (!_jackpot || result.has("setFeatureWinCoins")) return {};
    return std::exchange(_jackpot, 0);
}

// ---- What was left open --------------------------------------------------------------------------------------------

void SlotMachine::enterThemeByBonus(Value& bonus_game, Once<> next) {
    ctl->resume().open_old_bonus_game(bonus_game, std::move(next));
}

/// It was over when the player left; only its coins have not come yet.
void SlotMachine::overBonusByEndGame(const Value& bonus_game) {
    // The win is set first: the two calls after it take no amount of their own.
    ctl->wins().setWinCoins_noHandle(bonus_game["win"].asNumber());
    ctl->wins().updateFooterCoin();
    ctl->wins().addCoinsToHeader();
}

/// Free games that the inbox brings begin like those that wait behind a bonus.
Value SlotMachine::adjustEnterThemeRet(Value reply) {
    // Only an inbox gift for this very slot is taken over; one for another slot leaves the reply
    // as it came. The count goes in as "free_spins", where enterThemeByFirstFreeSpin() looks for
    // it.
    if (reply.has("inbox_fs_count") && reply["inbox_fs_theme"].asInt() == themeid)
        reply.set("first_free_game",
                  Value::map({{"free_spins", reply["inbox_fs_count"]}, {"bet", reply["inbox_fs_bet"]}}));
    return reply;
}

void SlotMachine::enterThemeByFirstFreeSpin(Value&, const Value& first_free_game, Once<> next) {
    const int count = freeGamesIn(first_free_game["free_spins"]);
    // No games to play: the way in goes on without a spin.
    if (count < 1) return next();
    // Neither step runs before startFreeSpins() calls back. Then `next` comes first, so that the
    // way in is finished before the spin begins.
    ctl->freeGames().startFreeSpins(count, {this, [this, next = std::move(next)] {
                                                next();
                                                ctl->spin().toSpin();
                                            }});
}

void SlotMachine::saveBonusCheckData(const Value& bonus_game) { slotRecords().saveBonus(themeid, bonus_game); }
// Cleaning is a save too: an empty Value under the same theme id.
void SlotMachine::cleanBonusSaveData() { slotRecords().saveBonus(themeid, {}); }

}
