#pragma once

#include "engine/base/Value.h"

namespace ravo {

/// What may be logged or reported: without credentials, passwords, tokens, receipts and the like, at any depth, also in
/// JSON that stands as a text and in the queries of links. Numbers called tokens stay: those are the game's.
Value withoutSecrets(const Value& value);

}
