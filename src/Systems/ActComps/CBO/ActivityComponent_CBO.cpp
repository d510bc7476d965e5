#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::CBO() { return activity<ActivityComponent_CBO>(); }

void ActivityComponent_CBO::showCboDialog(const Value&) {}

CBODialog ActivityComponent_CBO::getCBOCommonDialogStr() const { return {}; }

void ActivityComponent_CBO::showCBOCommonDialog(const Value&, const CBODialog&) {}

}
