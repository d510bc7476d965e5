#pragma once
#include "engine/base/Value.h"

namespace ravo {

/// The dialog of a slot's own store is one of these too.
class ThemeStoreDialog {
public:
    virtual ~ThemeStoreDialog() = default;
    virtual void showBuyResult(const Value& reply) = 0;
};

}
