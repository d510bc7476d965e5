/*
 * Copies fields one level deep: a nested block is replaced whole.
 */
#include "src/Common/tool.h"

namespace ravo::tool {

void mergeTable(Value& stored, const Value& incoming) {
    for (const auto& [key, value] : incoming.fields()) stored.set(key, value);
}

}
