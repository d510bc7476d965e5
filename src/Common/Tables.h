#pragma once
// Helpers over texts, lists of records and node trees. A Value copies deep by itself, and knows its size.

#include "engine/base/Value.h"

#include <initializer_list>
#include <string>
#include <vector>

namespace ravo {

class Node;

/// The pieces between delimiters, empty ones too; none for an empty text. A "%" in the delimiter makes the next
/// character stand for itself. Full stops are split with splitStr_2(str, "%.", "."): here "%." leaves a "%" at the end.
std::vector<std::string> splitStr(std::string_view str, std::string_view delimiter);
/// Only pieces that a delimiter follows, once `addStr` stands behind the text.
std::vector<std::string> splitStr_2(std::string_view str, std::string_view delimiter, std::string_view addStr = {});
/// The texts and numbers of a list or map, joined by ",".
std::string table2string(const Value& t);

struct Division {
    double quotient;   ///< rounded down
    double remainder;  ///< with the divisor's sign
};
Division divide_with_remainder(double number, double divisor);

/// The first descendant of that name, each child's own before the next child; or nullptr.
Node* deepFind(const Node& root, std::string_view name);

namespace table {

/// The place in a list, or the key in a map, of the first entry that equals `n`; -1 when there is none.
Value find(const Value& t, const Value& n);
int64_t remove(Value& list, const Value& n);         ///< takes out the first that equals `n`; its place, or -1
const Value& last(const Value& list);                ///< none when there is none
Value pop(Value& list);                              ///< takes out the last; none when there is none
Value randomPop(Value& list);                        ///< takes out any
void minus(Value& a, const Value& b);                ///< takes out of `a` one item for each equal one in `b`
Value mergeArr(std::initializer_list<Value> lists);  ///< one behind the other; those that are none are left out
Value cp(const Value& t);  ///< with each text as the number that it reads as; without the texts that read as none

}

}
