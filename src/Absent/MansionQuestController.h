/*
 * Reports a quest that can't be played, with no sidebar id and 0 progress; entering it and both
 * loading calls do nothing, even without a check of canPlay.
 */
#pragma once
// The mansion quest.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

namespace ravo {

class MansionQuestController : public Absent<MansionQuestController> {
public:
    virtual bool canPlay() const { return false; }
    virtual bool isInMansionTheme() const { return false; }
    virtual Value getActivityBTag() const { return {}; }  ///< its id in the sidebar
    virtual double getThemeMissionTotalProgress() const { return 0; }
    virtual void enterMansion() {}
    virtual void preload() {}
    virtual void onThemeLoadingPortrait() {}
};

}
