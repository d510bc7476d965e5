#pragma once
// The server's records. A reply is an open table: an absent field has a meaning, features add fields to records that
// they hold, and a lookup never fails: reply["levelup"]["coins"] of nothing is none.

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace ravo {

class Value {
public:
    enum class Type : uint8_t { None, Bool, Number, Text, List, Map };
    class Items;   // for (const Value& item : value.items())           items of a list, values of a map
    class Fields;  // for (const auto& [key, field] : value.fields())   fields of a map, in the order they were added

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool flag);
    template <class N>
        requires(std::is_arithmetic_v<N> && !std::is_same_v<N, bool>) || std::is_enum_v<N>
    Value(N number) : Value(Number{static_cast<double>(number)}) {}
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    static Value list(std::initializer_list<Value> items = {});
    static Value map(std::initializer_list<std::pair<std::string_view, Value>> fields = {});

    Type type() const;
    bool isNone() const { return type() == Type::None; }
    bool isNumber() const { return type() == Type::Number; }
    bool isText() const { return type() == Type::Text; }
    bool isList() const { return type() == Type::List; }
    bool isMap() const { return type() == Type::Map; }
    /// True unless none or false: 0, "" and {} count as there.
    explicit operator bool() const;

    // Reading. The fallback is the answer when the type does not fit; digits in a text are read as a number.
    bool asBool(bool fallback = false) const;
    double asNumber(double fallback = 0) const;
    int64_t asInt(int64_t fallback = 0) const;  ///< towards zero, held inside the range of int64_t; NaN gives fallback
    std::string asText(std::string_view fallback = {}) const;  ///< a number reads as its shortest text
    std::string_view text() const;                             ///< without a copy; empty unless Type::Text

    // Lookups never fail. A field is found by text or by number: 122 and "122" name the same field of a map.
    // In a list a number is a place, from 0.
    size_t size() const;  ///< items or fields; 0 for everything else
    bool empty() const { return size() == 0; }
    const Value& operator[](std::string_view key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }
    template <class N>
        requires std::is_integral_v<N> || std::is_enum_v<N>
    const Value& operator[](N index) const { return at(static_cast<int64_t>(index)); }
    const Value& at(int64_t index) const;
    /// True unless the field is absent, none or false.
    bool has(std::string_view key) const { return static_cast<bool>((*this)[key]); }
    Items items() const;
    Fields fields() const;

    // Writing. A copy is its own value: writing to one never shows in another.
    // set and edit turn a none into a map, push a none into a list; on another type they replace it.
    Value& set(std::string_view key, Value value);  ///< none removes nothing: it stores null. Returns *this
    Value& set(int64_t key, Value value);           ///< on a list: the place, filled up with none; else the digit key
    Value& edit(std::string_view key);              ///< the field to write into, made when absent
    Value& edit(int64_t key);
    Value& push(Value item);
    void erase(std::string_view key);
    void erase(int64_t index);
    void clear();  ///< empties a list or map, keeping its type

    bool operator==(const Value& other) const;  ///< by content; the order of a map's fields does not count

private:
    struct Number { double number; };
    struct Text;
    struct List;
    struct Map;
    explicit Value(Number number);
    friend class JsonReader;
    // 16 bytes: the type and a number, a flag, or a shared payload that is copied on the first write.
    Type _type = Type::None;
    union {
        bool _flag;
        double _number;
        Text* _text;
        List* _list;
        Map* _map;
        uint64_t _bits = 0;
    };
};

namespace json {
/// Reads UTF-8 JSON. On a fault the answer is none and `error`, when given, says what and where in one line.
/// Nesting is held to 512 levels; null is kept apart from an absent field.
Value parse(std::string_view text, std::string* error = nullptr);
/// Whole numbers are written without a fraction; keys in their order; `indent` spaces a level, 0 for one line.
std::string write(const Value& value, int indent = 0);
}

}
