#pragma once
// A running jackpot, made by JackpotControl::configJackpotUI. It follows the bet:
//
//   if (auto* meter = label->component<JackpotMeter>()) meter->updateBet(totalBet / baseBet);
//
// Set `maxWidth` and `baseScale` before it is configured.

#include "src/HControllers/JackpotUpdateClass.h"

#include <string_view>

namespace ravo {

class JackpotMeter : public JackpotUpdateClass {
public:
    void updateMul(double newMul);          ///< times what the bet plays for
    void resetJPByThemeId(int newThemeId);  ///< the same jackpot of another room, its highest tier
    void lockJackpotMeter(bool lock);       ///< inside a slot: it stands still
    void updateBet(double newBetMul);       ///< inside a slot

private:
    friend class JackpotControl;
    bool config(int themeId, std::string_view level, std::optional<double> betMul, bool allowK, bool inTheme);
    std::shared_ptr<JackpotPoolRecord> findRecord(int themeId, double betMul, bool inTheme) const;
    void follow(int themeId, double betMul, bool inTheme);

    int _themeId = 0;  ///< 0: it shows nothing
    std::string _level;
    double _betMul = 1, _mul = 1;
    bool _inTheme = false, _lock = false;
};

}
