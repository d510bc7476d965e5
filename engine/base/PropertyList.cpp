#include "engine/base/PropertyList.h"

#include <pugixml.hpp>

namespace ravo::plist {

namespace {

constexpr int kDeepest = 64;

Value read(const pugi::xml_node& node, int depth, std::string& fault) {
    const std::string_view type = node.name();
    if (depth > kDeepest) fault = "nested too deeply";
    if (!fault.empty()) return {};
    if (type == "dict") {
        Value dict = Value::map();
        for (pugi::xml_node key = node.first_child(); key; key = key.next_sibling()) {
            const std::string_view name = key.text().get();
            if (std::string_view(key.name()) != "key" || !key.next_sibling()) {
                fault = "a dict needs a key before each value";
                return {};
            }
            key = key.next_sibling();
            dict.set(name, read(key, depth + 1, fault));
        }
        return dict;
    }
    if (type == "array") {
        Value list = Value::list();
        for (const pugi::xml_node& item : node.children()) list.push(read(item, depth + 1, fault));
        return list;
    }
    if (type == "string") return Value(node.text().get());
    if (type == "integer") return Value(node.text().as_llong());
    if (type == "real") return Value(node.text().as_double());
    if (type == "true") return Value(true);
    if (type == "false") return Value(false);
    fault = "unknown element <" + std::string(type) + ">";
    return {};
}

}

Value parse(std::string_view text, std::string* error) {
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    std::string fault = result ? "" : result.description();
    Value value;
    const pugi::xml_node top = document.child("plist").first_child();
    if (fault.empty() && !top) fault = "no <plist>";
    if (fault.empty()) value = read(top, 0, fault);
    if (fault.empty()) return value;
    if (error) *error = fault;
    return {};
}

}
