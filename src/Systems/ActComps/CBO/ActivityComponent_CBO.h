#pragma once
// The coin booster offers.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct CBODialog {
    std::string popupKey;
    int tag = 0;
};

class ActivityComponent_CBO : public ActivityComponent, public Single<ActivityComponent_CBO> {
public:
    virtual void showCboDialog(const Value& purchase);
    CBODialog getCBOCommonDialogStr() const;
    virtual void showCBOCommonDialog(const Value& purchase, const CBODialog& dialog);
};

}
