/*
 * Keeps the feature's small marks in device storage, where 1 means seen or done. The plus-round
 * intro has one key per season, so a new season starts with its own mark; the letters and the
 * lowest-bet mark share one key across seasons and last until something here resets them.
 */
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"

#include "src/Common/libMM.h"
#include "src/Event/EventNames.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"

namespace ravo::atwKeys {

namespace {

constexpr const char* kLowestBet = "after_collect_lowest_free_spin";
constexpr const char* kLetter = "atw_user_has_seen_duty_free_letter";
constexpr const char* kSecondLetter = "atw_user_has_seen_duty_free_letter_twice";

// Season 9 gives "atw_user_has_seen_plus_dialog9".
std::string plusIntroKey() { return "atw_user_has_seen_plus_dialog" + std::to_string(atwModel().getCurrentSeason()); }

}

bool canShowPlusDialog() { return atwModel().isAtwPlus() && !isHasShowPlusDialog(); }
bool isHasShowPlusDialog() { return libMM::getIntegerForKey(plusIntroKey()) == 1; }
void setHasShowPlusDialog() { libMM::setIntegerForKey(plusIntroKey(), 1); }

void clearAtwLocalStore() {
    // Resets the intro mark of the current season; those of other seasons stay.
    libMM::setIntegerForKey(plusIntroKey(), 0);
    libMM::setIntegerForKey("atw_opening_animation_s9", 0);
}

void setLowestBetData() { libMM::setIntegerForKey(kLowestBet, 1); }
int getLowestBetData() { return static_cast<int>(libMM::getIntegerForKey(kLowestBet)); }

void resetLowestBetData() {
    // The write is skipped when nothing is set, but the event below goes out on each call, so
    // listeners must cope with repeats.
    if (getLowestBetData() != 0) libMM::setIntegerForKey(kLowestBet, 0);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::ON_CHANGE_BET);
}

void setUserHasSeenLetter() {
    libMM::setIntegerForKey(kLetter, 1);
    atw().updateEvent("user_has_seen_letter");
}

bool isUserHasSeenLetter() { return libMM::getIntegerForKey(kLetter) == 1; }
void setUserHasSeenLetterTwice() { libMM::setIntegerForKey(kSecondLetter, 1); }
bool isUserHasSeenLetterTwice() { return libMM::getIntegerForKey(kSecondLetter) == 1; }

void clearLetterData() {
    libMM::setIntegerForKey(kLetter, 0);
    libMM::setIntegerForKey(kSecondLetter, 0);
}

bool isShowLetterTwiceInInBox() {
    // Turns false once the second letter is marked as seen, and can come back after
    // clearLetterData.
    return atwModel().getCurrentSeason() == 4 && !isUserHasSeenLetterTwice() && atw().canPlay();
}

}
