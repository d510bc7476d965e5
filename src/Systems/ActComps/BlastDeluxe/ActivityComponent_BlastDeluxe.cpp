#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::BlastDeluxe() { return activity<ActivityComponent_BlastDeluxe>(); }

void ActivityComponent_BlastDeluxe::showStoreBlastWheel(const Value&, Once<> callback) { callback(); }

void ActivityComponent_BlastDeluxe::showStoreBlasDeluxetWheel(const Value&, Once<> callback) { callback(); }

void ActivityComponent_BlastDeluxe::showPurchaseBlasDeluxetRes(const Value&, Once<> callback, bool) { callback(); }

void ActivityComponent_BlastDeluxe::showBigWinnerRes(const Value&, Once<> callback) { callback(); }

}
