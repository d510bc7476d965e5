/*
 * Turns "rate_us" in a reply into the footer's flag and a type, and keeps a wish pending until
 * playRateUs() can show the dialog.
 */
#include "src/Hosts/Theme/SlotRating.h"

#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Hosts/Theme/ThemeFooter.h"

namespace ravo {

// No type gives an empty name, -1 "spin", 0 "free_spin", 1 and 2 "bonus", and 3 or more "feature".
static std::string_view origin(std::optional<int> type) {
    if (!type) return "";
    if (*type < 0) return "spin";
    if (*type == 0) return "free_spin";
    return *type <= 2 ? "bonus" : "feature";
}

void SlotRating::onSpin(bool isFreeGame) {
    if (!isFreeGame) _isPending = false;
    if (_footer) _footer->setPopRateUsFlag(false);
}

void SlotRating::onSpinReply(const Value& result) {
    if (result["rate_us"].asInt() != 1) return;
    if (_footer) _footer->setPopRateUsFlag(true);
    setPopRateUsType(-1);
}

void SlotRating::onCollect(const Value& reply) {
    if (reply["rate_us"].asInt() != 1) return;
    if (_footer) _footer->setPopRateUsFlag(true);
    _isPending = true;
    setPopRateUsType(static_cast<int>(reply["type"].asInt(-1)));
}

void SlotRating::waitForLastFreeGame(const Value& rate_us) { _isPending = _isPending || rate_us.asInt() == 1; }

void SlotRating::playRateUs(const Value& rate_us) {
    const bool wanted = _isPending || rate_us.asInt() == 1;
    // A pending wish that is refused here stays pending for the next call.
    if (!wanted || !canDisturbTheme() || !SettingControl::getInstance().isRateusSupported()) return;
    _isPending = false;
    SettingControl::getInstance().showRateUsDialog(origin(_type));
}

}
