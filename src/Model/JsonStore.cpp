#include "src/Model/JsonStore.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Database.h"

namespace ravo {

JsonStore::JsonStore(std::string name) : dbName(std::move(name)), _table(app().databases().open(dbName)) {}

Value JsonStore::get(std::string_view key, Value fallback) const {
    const auto text = _table.get(key);
    if (!text) return fallback;
    std::string error;
    Value value = json::parse(*text, &error);
    if (error.empty()) return value;
    log::warning("{}: the entry \"{}\" cannot be read and counts as absent: {}", dbName, key, error);
    return fallback;
}

void JsonStore::set(std::string_view key, const Value& value) { _table.set(key, json::write(value)); }

}
