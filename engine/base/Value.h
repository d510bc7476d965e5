#pragma once
// The server's records. A reply is an open table: an absent field has a meaning, features add fields to records that
// they hold, and a lookup never fails: reply["levelup"]["coins"] of nothing is none. Copies are cheap, and each thread
// may do with its own what it likes.

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace ravo {

template <class T>
concept WholeLike = std::is_integral_v<T> || std::is_enum_v<T>;
template <class T>
concept NumberLike = (WholeLike<T> && !std::same_as<T, bool>) || std::is_floating_point_v<T>;

class Value {
public:
    enum class Type : uint8_t { None, Bool, Number, Text, List, Map };

    constexpr Value() : _plain{} {}
    constexpr Value(std::nullptr_t) : Value() {}
    template <std::same_as<bool> B>
    constexpr Value(B flag) : _plain{Type::Bool, flag} {}
    template <NumberLike N>
    constexpr Value(N number) : _plain{Type::Number, 0, {}, {static_cast<double>(number)}} {}
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const Value& other) : _words(other._words) {
        if (isShared()) retain();
    }
    Value(Value&& other) noexcept : _words(other._words) { other._words = {}; }
    Value& operator=(const Value& other) { return *this = Value(other); }
    Value& operator=(Value&& other) noexcept {
        Value old(std::move(*this));
        _words = other._words;
        other._words = {};
        return *this;
    }
    ~Value() {
        if (isShared()) release();
    }

    static Value list(std::initializer_list<Value> items = {});
    static Value map(std::initializer_list<std::pair<std::string_view, Value>> fields = {});

    Type type() const { return _plain.type; }
    bool isNone() const { return type() == Type::None; }
    bool isNumber() const { return type() == Type::Number; }
    bool isText() const { return type() == Type::Text; }
    bool isList() const { return type() == Type::List; }
    bool isMap() const { return type() == Type::Map; }
    /// True unless none or false: 0, "" and {} count as there.
    explicit operator bool() const { return type() == Type::Bool ? _plain.detail : !isNone(); }

    // Reading. The fallback is the answer when the type does not fit; digits in a text are read as a number.
    bool asBool(bool fallback = false) const { return type() == Type::Bool ? _plain.detail : fallback; }
    double asNumber(double fallback = 0) const;
    int64_t asInt(int64_t fallback = 0) const;  ///< towards zero, within ±(2^62 - 1); NaN gives fallback
    std::string asText(std::string_view fallback = {}) const;  ///< a number reads as its shortest text
    std::string_view text() const;                             ///< without a copy; empty unless Type::Text

    // Lookups never fail. A field is found by text or by number: 122 and "122" name the same field of a map.
    // In a list a number is a place, from 0.
    size_t size() const;  ///< items or fields; 0 for everything else
    bool empty() const { return size() == 0; }
    const Value& operator[](std::string_view key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }
    template <WholeLike N>
    const Value& operator[](N index) const {
        return at(static_cast<int64_t>(index));
    }
    const Value& at(int64_t index) const;
    /// True unless the field is absent, none or false.
    bool has(std::string_view key) const { return static_cast<bool>((*this)[key]); }
    template <WholeLike N>
    bool has(N key) const {
        return static_cast<bool>((*this)[key]);
    }
    bool contains(std::string_view key) const { return find(key) != nullptr; }  ///< there, be it null or false

    // Both walk over the content as it was when the loop began: the value may be written to meanwhile.
    struct Field;
    template <class Seen>
    class Walk;
    Walk<const Value&> items() const;  ///< for (const Value& item : list.items()); of a map its values
    Walk<Field> fields() const;        ///< for (const auto& [key, field] : map.fields()), in the order they were added

    // Writing. A copy is its own value: writing to one never shows in another.
    // set and edit turn a none into a map, push a none into a list; on another type they replace it.
    // What edit answers is for writing at once: the next write to the whole, or a copy of it, makes it stale.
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
    friend class JsonReader;
    struct Payload;  // what copies share, until one of them is written to
    static constexpr uint8_t kShared = 0xFF;
    static constexpr size_t kShort = 14;

    explicit Value(Type type, Payload* payload = nullptr)
        : _plain{type, payload ? kShared : uint8_t(0), {}, {.payload = payload}} {}
    /// Moves `count` cells into a new list, or into a map as key, value, key, value; of equal keys the last one wins.
    static Value gather(Type type, Value* cells, size_t count);

    /// Of two texts.
    bool isSameText(const Value& o) const {
        return _words == o._words || (isShared() && o.isShared() && text() == o.text());
    }
    bool isShared() const { return _plain.detail == kShared; }
    void retain() const;
    void release();
    const Value* cells() const;  // of a list its items; of a map key, value, key, value
    size_t cellCount() const;
    const Value* find(std::string_view key) const;
    Payload& own(Type type, size_t more);  // made unshared, of this type, with room for `more` cells
    void eraseCells(size_t at, size_t count);

    // 16 bytes that may be moved as they are. A text of up to 14 bytes stands in them, zeros behind it, so that two
    // short texts are equal when their words are.
    struct Plain {
        Type type = Type::None;
        uint8_t detail = 0;  // a bool itself; the size of a short text; kShared: the payload holds a reference
        uint8_t unused[6] = {};
        union {
            double number = 0;
            Payload* payload;
        };
    };
    struct Short {
        Type type;
        uint8_t size;
        char chars[kShort];
    };
    struct Words {
        uint64_t first = 0, second = 0;
        bool operator==(const Words&) const = default;
    };
    static Words shortText(std::string_view text);
    union {
        Plain _plain;
        Short _short;
        Words _words;
    };
};

struct Value::Field {
    std::string_view key;
    const Value& value;
};

template <class Seen>
class Value::Walk {
public:
    class Iterator {
    public:
        using value_type = std::remove_cvref_t<Seen>;
        using difference_type = std::ptrdiff_t;
        Iterator() = default;
        Iterator(const Value* cell, int step) : _cell(cell), _step(step) {}
        Seen operator*() const {
            if constexpr (std::is_same_v<Seen, Field>)
                return {_cell[0].text(), _cell[1]};
            else
                return _cell[_step - 1];
        }
        Iterator& operator++() { return _cell += _step, *this; }
        Iterator operator++(int) { return std::exchange(*this, {_cell + _step, _step}); }
        bool operator==(const Iterator&) const = default;

    private:
        const Value* _cell = nullptr;
        int _step = 1;
    };
    explicit Walk(Value whole) : _whole(std::move(whole)) {}
    Iterator begin() const { return {_whole.cells(), 1 + _whole.isMap()}; }
    Iterator end() const { return {_whole.cells() + _whole.cellCount(), 1 + _whole.isMap()}; }
    size_t size() const { return _whole.size(); }

private:
    Value _whole;
};

inline Value::Walk<const Value&> Value::items() const { return Walk<const Value&>(*this); }
inline Value::Walk<Value::Field> Value::fields() const { return Walk<Field>(isMap() ? *this : Value()); }

namespace json {
/// Reads UTF-8 JSON. On a fault the answer is none and `error`, when given, says what and where in one line.
/// Nesting is held to 512 levels; null is kept apart from an absent field.
Value parse(std::string_view text, std::string* error = nullptr);
/// Whole numbers are written without a fraction; keys in their order; `indent` spaces a level, 0 for one line.
std::string write(const Value& value, int indent = 0);
}

}
