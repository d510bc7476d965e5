#pragma once
// What the offers of the catalogue share in their routes and popups.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo::catalogue {

void onReply(std::string_view command, std::function<void(const Value& reply)> handler);
/// Shows and credits a collected prize, chips included.
void showPrize(const Value& prize, Once<> then = {});

/// A cell for each prize. The one at `winner`, which counts from 1, is won.
std::vector<PlainChoice> prizeCells(const Value& prizes, int64_t winner = 0);
/// A pack's coins together with a further prize.
Value packWith(const Value& item, const Value& extra);
/// A buy button that says "3 SPINS $1.99", for {item_id, price, spin_num}.
PlainButton buySpins(const Value& item, PlainPurchase purchase = {});
PlainButton spin(PlainCall tap);  ///< "btn_spin"

inline Value orEmpty(const Value& record) { return record ? record : Value::map(); }

}
