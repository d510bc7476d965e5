/*
 * Puts a running jackpot amount on a label and keeps it at the pool that the bet plays for.
 * `config` stores the slot, level and bet and starts the roll. A later change of bet, factor or
 * room looks up another record through `findRecord`, and `follow` hands it to the roll that is
 * under way. A slot id of 0 means that no pool was found, and then those changes do nothing.
 */
#include "src/Controllers/Jackpot/JackpotMeter.h"

#include "engine/base/Log.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/UI/UIComponent/Attach.h"

namespace ravo {

bool JackpotControl::configJackpotUI(int themeId, std::string_view level, std::optional<double> betMul, Node* ui,
                                     bool allowK, bool inTheme) {
    return ctorUIComponent<JackpotMeter>(ui).config(themeId, level, betMul, allowK, inTheme);
}

bool JackpotMeter::config(int themeId, std::string_view level, std::optional<double> betMul, bool allowK,
                          bool inTheme) {
    initial(allowK);
    _level = level;
    _betMul = betMul ? *betMul : JackpotControl::getInstance().getJackpotMultiplier(themeId, level);
    _mul = 1;
    _inTheme = inTheme;
    _lock = false;
    auto record = findRecord(themeId, _betMul, inTheme);
    _themeId = record ? themeId : 0;
    startRoll(std::move(record));
    return _themeId != 0;
}

// The growth is written into the record, which the meters of a tier share, so the latest lookup
// sets it for them too.
std::shared_ptr<JackpotPoolRecord> JackpotMeter::findRecord(int themeId, double betMul, bool inTheme) const {
    const JackpotControl& jackpots = JackpotControl::getInstance();
    const double tier = jackpots.getJackpotMultiplier(themeId, _level, betMul);
    auto record = jackpots.getJackportData(themeId, _level, betMul, tier);
    if (record)
        record->increaseRate = record->resetValue * jackpots.getIncreaseRate(themeId, _level, inTheme);
    else
        log::debug("slot {}: no {} jackpot", themeId, _level);
    return record;
}

// Without a record for the new bet the meter keeps the one it has.
void JackpotMeter::follow(int themeId, double betMul, bool inTheme) {
    if (auto record = findRecord(themeId, betMul, inTheme)) updateRollData(std::move(record));
}

// The factor applies to the stored bet, which stays as it is, so factors don't pile up: bet 2 with
// factor 3 looks up 6, and factor 4 after that looks up 8.
void JackpotMeter::updateMul(double newMul) {
    if (!_themeId || newMul == _mul) return;
    _mul = newMul;
    follow(_themeId, _mul * _betMul, _inTheme);
}

void JackpotMeter::resetJPByThemeId(int newThemeId) {
    if (!_themeId || !newThemeId) return;
    _betMul = JackpotControl::getInstance().getJackpotMultiplier(newThemeId, _level);
    follow(newThemeId, _betMul, false);
}

void JackpotMeter::lockJackpotMeter(bool lock) {
    if (!_inTheme || lock == _lock) return;
    _lock = lock;
    lock ? pauseRoll() : resumeRoll();
}

void JackpotMeter::updateBet(double newBetMul) {
    if (!_themeId || !_inTheme || newBetMul == _betMul) return;
    _betMul = newBetMul;
    follow(_themeId, _betMul, true);
}

}
