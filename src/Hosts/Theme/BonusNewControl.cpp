/*
 * Runs one bonus game on top of the slot, from the server's record to the callback that lets the
 * slot go on. Both ways in, a new game and one left unfinished, fill `data` and meet in play(),
 * which locks the controls, has BonusDialogList build the game as a child, and starts it. The game
 * reports back through end(), and the `_end` it fires runs finish(), which frees the controls
 * unless another feature follows. `_theme` and `_themeCtl` are handles, since the slot may go
 * before the host does.
 */
#include "src/Hosts/Theme/BonusNewControl.h"

#include "engine/base/Log.h"
#include "src/Common/Rooms.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <algorithm>

namespace ravo {

static constexpr int kOverReels = 100;
/// Slots whose high-limit room does not play the same bonus game.
static constexpr int kOtherInHighLimit[] = {314, 320, 326, 335, 342, 347};

void ThemeBonusGame::end() { host._end(); }

// A name that is not listed falls through to the slot's id. An id that is not listed is tried once
// more less kRoomStep, which leads from a high-limit room to its slot. For the slots in
// kOtherInHighLimit that second try is left out, so such a room needs an entry of its own.
Own<ThemeBonusGame> BonusDialogList::make(std::string_view name, BonusNewControl& host) const {
    if (const auto named = _byName.find(name); named != _byName.end()) return named->second(host);
    const int themeId = host.themeCtl().getThemeId();
    auto found = _byTheme.find(themeId);
    if (found == _byTheme.end() && !std::ranges::count(kOtherInHighLimit, themeId - kRoomStep))
        found = _byTheme.find(themeId - kRoomStep);
    return found == _byTheme.end() ? nullptr : found->second(host);
}

BonusNewControl& BonusNewControl::create(ThemeControl& themeCtl, Once<> callback) {
    return *themeCtl.getCurTheme()->addChild(std::make_unique<BonusNewControl>(themeCtl, std::move(callback)),
                                             kOverReels);
}

BonusNewControl::BonusNewControl(ThemeControl& themeCtl, Once<> callback)
    : _themeCtl(&themeCtl),
      _theme(themeCtl.getCurTheme()),
      _callback(std::move(callback)),
      _end([this] { finish(); }, "end of the bonus game") {}

/// A player may leave the slot, or be led out of it, in the middle of a game.
BonusNewControl::~BonusNewControl() {
    // Both are dropped, not called: a game that was cut short must not go on with the slot's flow.
    _end.drop();
    _callback.drop();
}

void BonusNewControl::enterBonusGame(const Value& bonus_game, bool tryResume) {
    data = Value::map();
    if (bonus_game.has("bonus_id")) {
        // Saved before play starts, so that a later visit finds a record whose id it can compare.
        _theme->saveBonusCheckData(bonus_game);
        data.set("bonus_id", bonus_game["bonus_id"]);
    }
    data.set("core_data", bonus_game);
    play(tryResume);
}

void BonusNewControl::tryResumeBonusGame(const Value& bonus_game) {
    const auto stored = [this] { return slotRecords().getBonus(_themeCtl->getThemeId()); };
    Value record = stored();
    // A stored record counts only with an id, and with the server's id if the server sent a game.
    // With 7 stored and 8 sent, the record of 7 is cleaned, 8 is saved, and the record is read
    // again.
    if (!record.has("bonus_id") || (bonus_game && bonus_game["bonus_id"] != record["bonus_id"])) {
        _theme->cleanBonusSaveData();
        if (bonus_game.has("bonus_id")) _theme->saveBonusCheckData(bonus_game);
        record = stored();
    }
    if (!record) return enterBonusGame(bonus_game, true);
    if (record.has("end_game")) {       // only its coins were not collected
        const Value game = bonus_game;  // it belongs to the flow that goes on now
        _theme->hideActivitysNode();
        _end();
        if (_theme) _theme->overBonusByEndGame(game);
        if (_themeCtl) _themeCtl->commands().collectCoins(1);
        return;
    }
    // The game's own stored fields stay in the record, and only `core_data` is replaced by what
    // the server says now.
    data = record.set("core_data", bonus_game);
    _backToMusic = true;
    play(true);
}

void BonusNewControl::play(bool tryResume) {
    _themeCtl->bars().getFooter()->setSpinButtonState(true);
    _theme->lockLobbyBtn();
    _theme->hideActivitysNode();
    if (initCurBonusGame()) return _dialog->enterBonusGame(tryResume);
    log::error("slot {}: it has no bonus game", _themeCtl->getThemeId());
    // finish() also undoes the locks set above, so a slot without a game does not stay blocked.
    _end();
}

bool BonusNewControl::initCurBonusGame() {
    // A game from an earlier call goes first, so the host holds one at a time.
    removeAllChildren();
    Own<ThemeBonusGame> game = BonusDialogList::getInstance().make(_theme->getBonusClass(), *this);
    _dialog = game ? addChild(std::move(game)) : nullptr;
    return _dialog.alive();
}

void BonusNewControl::directCollectResumeCoins() {
    // Without an id or with 0 coins nothing is paid or sent, but the host ends all the same.
    if (resumeBonusGameId && resumeBonusGameCoins) {
        User::getInstance().addCoins(resumeBonusGameCoins);
        potp().send(COLLECT_BONUS_GAME_COINS,
                    Value::map({{"bonus_game_id", resumeBonusGameId}, {"bonus_game_coins", resumeBonusGameCoins}}),
                    true);
    }
    _end();
}

void BonusNewControl::onResumeDialogClick(int index) {
    if (index == 0) directCollectResumeCoins();
    if (index == 1 && initCurBonusGame()) _dialog->resumeBonusGame();
}

/// Another feature goes on with the bet, and holds the player in the slot.
bool BonusNewControl::isFollowed() const {
    return _theme->showFreeSpinBoard || _theme->remainPointBet || _themeCtl->freeGames().isInFG() ||
           !_themeCtl->noFeatureLeft();
}

void BonusNewControl::finish() {
    _themeCtl->freeGames().setADFeatureState(false);
    if (_backToMusic) _theme->sounds().dealMusic_ExitBonusGame();
    if (!isFollowed()) {
        _theme->unlockLobbyBtn();
        _themeCtl->bets().removePointBet();
        // While a spin is still being processed the button keeps its state.
        if (!_themeCtl->spin().inSpinProcessing()) _themeCtl->bars().getFooter()->setSpinButtonState(false);
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::IS_OUT_BONUS);
    }
    _callback();
    // The callback may have led out of the slot, so the handle is asked again.
    if (_theme) _theme->showActivitysNode();
    removeFromParent();
}

}
