/*
 * Copies blocks of a reply into records, whole or field by field, and tells the caller whether
 * there was a block to copy.
 */
#include "src/Hosts/ActivityCenter/ActivityRecords.h"

namespace ravo {

bool keepBlock(const Value& block, Value& record) {
    if (!block) return false;
    record = block;
    return true;
}

bool mergeBlock(const Value& block, Value& record) {
    if (!block) return false;
    // A record that is no map yet becomes an empty one, or it could not take fields.
    if (!record.isMap()) record = Value::map();
    for (const auto& [key, field] : block.fields())
        if (!field.isNone()) record.set(key, field);
    return true;
}

bool keepBlocks(const Value& data, std::initializer_list<BlockRow> rows) {
    bool any = false;
    // The |= does not stop at the first hit, so later rows are kept too.
    for (const BlockRow& row : rows) any |= keepBlock(data[row.key], row.record);
    return any;
}

bool takeFields(const Value& block, Value& record, std::initializer_list<FieldRow> fields) {
    if (!block) return false;
    if (!record.isMap()) record = Value::map();
    for (const FieldRow& field : fields)
        if (block.has(field.from)) record.set(field.to, block[field.from]);
    return true;
}

}
