#pragma once
// E-mail and phone binding, surveys, social tasks, the lucky draw.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Operation : public ActivityComponent, public Single<ActivityComponent_Operation> {
public:
    int getUserBindedEmailFlag() const;  ///< 1 when an address is bound
    bool isSpinupCloseCollected() const;
    bool checkShouldShowEmailDialog(bool /*force*/ = false) { return false; }  ///< true at most once a day
};

}
