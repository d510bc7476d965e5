/*
 * Splits and joins texts, divides with a quotient rounded down, finds nodes by name, and searches,
 * edits and converts Values. Both splitting functions run through splitStr_2. Among the list
 * helpers, remove takes its place from find, minus calls remove, and pop and randomPop share take.
 * These change the caller's list, while mergeArr and cp build a new Value.
 */
#include "src/Common/Tables.h"

#include "engine/App.h"
#include "engine/scene/Node.h"
#include "src/Common/Fonts.h"

#include <cmath>

namespace ravo {

namespace {

/// The characters that a delimiter stands for.
std::string plain(std::string_view delimiter) {
    std::string characters;
    for (size_t i = 0; i < delimiter.size(); ++i) {
        // A "%" at the very end escapes nothing and stays. So a delimiter that is not empty never
        // becomes an empty text, on which the loop in splitStr_2 would not advance.
        if (delimiter[i] == '%' && i + 1 < delimiter.size()) ++i;
        characters += delimiter[i];
    }
    return characters;
}

}

std::vector<std::string> splitStr(std::string_view str, std::string_view delimiter) {
    return splitStr_2(str, delimiter, delimiter);
}

std::vector<std::string> splitStr_2(std::string_view str, std::string_view delimiter, std::string_view addStr) {
    std::vector<std::string> pieces;
    if (str.empty() || delimiter.empty()) return pieces;
    const std::string whole = std::string(str).append(addStr), between = plain(delimiter);
    size_t start = 0;
    // What follows the last delimiter is dropped: "a,b" split at "," gives only "a", but "a" and
    // "b" once `addStr` is ",".
    for (size_t end; (end = whole.find(between, start)) != std::string::npos; start = end + between.size())
        pieces.push_back(whole.substr(start, end - start));
    return pieces;
}

std::string table2string(const Value& t) {
    std::string joined;
    for (const Value& value : t.items()) {
        if (!joined.empty()) joined += ',';
        joined += int2String(value);
    }
    return joined;
}

Division divide_with_remainder(double number, double divisor) {
    // -7 by 3 gives -3 and 2; 7 by -3 gives -3 and -2.
    const double quotient = std::floor(number / divisor);
    return {quotient, number - quotient * divisor};
}

Node* deepFind(const Node& root, std::string_view name) {
    for (const auto& child : root.children()) {
        if (child->name() == name) return child.get();
        if (Node* found = deepFind(*child, name)) return found;
    }
    return nullptr;
}

namespace table {

Value find(const Value& t, const Value& n) {
    for (const auto& [key, field] : t.fields())
        if (field == n) return key;
    if (t.isList())
        for (size_t place = 0; place < t.size(); ++place)
            if (t[place] == n) return place;
    return -1;
}

int64_t remove(Value& list, const Value& n) {
    // For a map, find answers a key, which is no place to erase at, so only lists are searched.
    const int64_t place = list.isList() ? find(list, n).asInt() : -1;
    if (place >= 0) list.erase(place);
    return place;
}

static Value take(Value& list, int64_t place) {
    Value taken = list.at(place);
    if (list.isList()) list.erase(place);
    return taken;
}

// The size is made signed before the subtraction: an empty list asks for place -1, not for a huge
// wrapped one.
const Value& last(const Value& list) { return list.at(static_cast<int64_t>(list.size()) - 1); }
Value pop(Value& list) { return take(list, static_cast<int64_t>(list.size()) - 1); }

Value randomPop(Value& list) { return take(list, app().random().whole(0, static_cast<int64_t>(list.size()) - 1)); }

void minus(Value& a, const Value& b) {
    for (const Value& item : b.items()) remove(a, item);
}

Value mergeArr(std::initializer_list<Value> lists) {
    Value merged;
    for (const Value& list : lists) {
        if (merged.isNone())
            merged = list;
        else
            for (const Value& item : list.items()) merged.push(item);
    }
    return merged;
}

Value cp(const Value& t) {
    Value copy = t;
    if (t.isText()) {
        const double number = t.asNumber(NAN);
        return std::isnan(number) ? Value() : Value(number);
    }
    if (t.isList()) {
        for (size_t i = 0; i < t.size(); ++i) copy.set(static_cast<int64_t>(i), cp(t[i]));
    }
    // Walks `t` and edits only the copy, so erasing cannot upset the loop. {"a": "5", "b": "x"}
    // comes out as {"a": 5}.
    for (const auto& [key, field] : t.fields()) {
        const Value read = cp(field);
        if (field.isText() && read.isNone())
            copy.erase(key);
        else
            copy.set(key, read);
    }
    return copy;
}

}

}
