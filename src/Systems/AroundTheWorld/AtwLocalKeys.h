#pragma once
// What the device remembers of the feature.

namespace ravo::atwKeys {

// The plus-round intro shows once a season.
bool canShowPlusDialog();
bool isHasShowPlusDialog();
void setHasShowPlusDialog();
void clearAtwLocalStore();

// A free spin at the lowest bet was collected, and no spin has come since.
void setLowestBetData();
int getLowestBetData();
void resetLowestBetData();

// The two letters of season 4.
void setUserHasSeenLetter();
bool isUserHasSeenLetter();
void setUserHasSeenLetterTwice();
bool isUserHasSeenLetterTwice();
void clearLetterData();
bool isShowLetterTwiceInInBox();

}
