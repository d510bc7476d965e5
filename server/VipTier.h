#pragma once
// What the player's VIP tier brings him.

#include "engine/base/Value.h"

#include <cstdint>

namespace ravo::server {

struct Request;

/// His row of VIP_STATUS_BOOST in res/config/store.json, which the client's benefits page shows too: factors, and
/// bonuses in percent. While a status boost runs it is that of the next tier.
const Value& vipBenefits(const Request& request);

/// As many coins at his tier as these are at the lowest.
int64_t atVipTier(const Request& request, int64_t coins);

}
