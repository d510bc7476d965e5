#pragma once
// Repeat win, with its plus and deluxe forms.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_RepeatWin : public ActivityComponent, public Single<ActivityComponent_RepeatWin> {
public:
    void updateRepeatWinLimit(double bet);
};

}
