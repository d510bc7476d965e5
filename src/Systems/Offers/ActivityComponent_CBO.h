/*
 * Gives callers hooks for the coin booster offers that do nothing by default, or return a
 * CBODialog with an empty key and tag 0, until a subclass overrides them.
 */
#pragma once
// The coin booster offers.

#include "engine/base/Value.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"

#include <string>

namespace ravo {

struct CBODialog {
    std::string popupKey;
    int tag = 0;
};

class ActivityComponent_CBO : public ActivityComponent, public Single<ActivityComponent_CBO> {
public:
    virtual void showCboDialog(const Value& /*purchase*/) {}
    virtual CBODialog getCBOCommonDialogStr() const { return {}; }
    virtual void showCBOCommonDialog(const Value& /*purchase*/, const CBODialog& /*dialog*/) {}
};

}
