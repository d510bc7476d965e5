/*
 * Turns an XML property list into a Value by recursive descent over the tree that pugixml builds.
 * parse() runs one Reader: document() loads the text and hands the first element under plist to
 * value(), which calls itself for arrays and dicts. Faults do not unwind: fail() records the first
 * one and returns none, reading may go on, and parse() discards the whole result if one was
 * recorded.
 */
#include "engine/base/PropertyList.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <cmath>

namespace ravo::plist {

namespace {

constexpr int kDeepest = 512;

class Reader {
public:
    Value document(std::string_view text) {
        pugi::xml_document document;
        // The whitespace flag keeps a text of blanks alone, so a string element that holds one
        // blank does not come out empty.
        const auto result =
            document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
        if (!result) return fail(result.description(), result.offset);
        const auto whole = element(document.child("plist").first_child());
        return whole ? value(whole, 1) : fail("no property list", 0);
    }

    std::string fault;  // the first one; what was read is then worth nothing

private:
    Value fail(std::string_view what, std::ptrdiff_t byte) {
        if (fault.empty()) fault = fmt::format("byte {}: {}", byte + 1, what);
        return {};
    }

    /// This node or the first behind it that is no comment.
    static pugi::xml_node element(pugi::xml_node node) {
        while (node && node.type() != pugi::node_element) node = node.next_sibling();
        return node;
    }
    static pugi::xml_node next(pugi::xml_node node) { return element(node.next_sibling()); }

    Value value(pugi::xml_node node, int depth) {
        const std::string_view type = node.name();
        if (type == "string") return node.child_value();
        if (type == "true" || type == "false") return type == "true";
        if (type == "integer" || type == "real") {
            // The text must be a number to its last character: "12px" gives NAN and so a fault.
            const double number = Value(node.child_value()).asNumber(NAN);
            return std::isnan(number) ? fail("no number", node.offset_debug()) : number;
        }
        // Bounds the recursion. Scalars have returned above, so only containers are stopped: with
        // the root at depth 1, 512 nested ones pass and the 513th fails.
        if (depth > kDeepest) return fail("nested too deep", node.offset_debug());
        if (type == "array") {
            Value list = Value::list();
            for (auto item = element(node.first_child()); item; item = next(item)) list.push(value(item, depth + 1));
            return list;
        }
        if (type != "dict") return fail("an unknown type", node.offset_debug());
        Value map = Value::map();
        // Keys and values alternate as siblings, so each round takes two elements. A repeated key
        // overwrites the earlier field.
        for (auto key = element(node.first_child()); key;) {
            const auto held = next(key);
            if (key.name() != std::string_view("key") || !held)
                return fail("a key without its value", key.offset_debug());
            map.set(key.child_value(), value(held, depth + 1));
            key = next(held);
        }
        return map;
    }
};

}

Value parse(std::string_view text, std::string* error) {
    Reader reader;
    Value whole = reader.document(text);
    if (reader.fault.empty()) return whole;
    if (error) *error = reader.fault;
    return {};
}

}
