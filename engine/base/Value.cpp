/*
 * Implements a 16-byte variant whose short texts stand in the value itself, while longer texts,
 * lists and maps live in a reference-counted Payload. Copies share a Payload; whatever changes a
 * list or map goes through own() first, which makes the Payload unshared and roomy enough. A map
 * is a run of cells, key then field, in order of insertion, and a large one also has an Index from
 * hash to cell place. References and pointers into the cells hold only until the next change that
 * may move them.
 */
#include "engine/base/Value.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>
#include <random>
#include <stdexcept>

namespace ravo {

namespace {

// Lookups that miss return a reference to this one, so value["a"]["b"] needs no check in between.
constinit const Value kNone;
constexpr size_t kIndexFrom = 16;       // fields; below, looking at each is faster
constexpr int64_t kMaxPlace = 1 << 24;  // a list that is set at a place beyond is no list

/// Puts a short text into a register by whole reads. (Copying its bytes one by one and reading them back as a word
/// makes the processor wait for them.)
uint64_t upTo8(const char* text, size_t size) {
    // Two reads of four bytes may overlap: for "hello" head is "hell" and tail is "ello", shifted
    // by 8 bits. The shared bytes coincide, so the OR leaves them as they are.
    if (size >= 4) {
        uint32_t head, tail;
        std::memcpy(&head, text, 4);
        std::memcpy(&tail, text + size - 4, 4);
        return head | static_cast<uint64_t>(tail) << (size - 4) * 8;
    }
    uint64_t word = 0;
    for (size_t i = 0; i < size; ++i) word |= static_cast<uint64_t>(static_cast<unsigned char>(text[i])) << i * 8;
    return word;
}

/// The text of a whole number, as it names a field.
class Digits {
public:
    explicit Digits(int64_t number) : _end(std::to_chars(_chars, _chars + sizeof _chars, number).ptr) {}
    operator std::string_view() const { return {_chars, static_cast<size_t>(_end - _chars)}; }

private:
    // Just enough for the longest, -9223372036854775808, which has 20 characters; no terminator is
    // written.
    char _chars[20];
    char* _end;
};

/// SipHash-1-3 with a secret of this process: nobody outside can choose keys that all fall on one place.
uint64_t hashOf(std::string_view key) {
    // Drawn once per process, so hashes are comparable within it but must not be stored or sent.
    static const auto secret = [] {
        std::random_device random;
        const auto word = [&] { return uint64_t{random()} << 32 | random(); };
        return std::array{word(), word()};
    }();
    uint64_t a = secret[0] ^ 0x736f6d6570736575, b = secret[1] ^ 0x646f72616e646f6d;
    uint64_t c = secret[0] ^ 0x6c7967656e657261, d = secret[1] ^ 0x7465646279746573;
    const auto mix = [&] {
        a += b, b = std::rotl(b, 13) ^ a, a = std::rotl(a, 32);
        c += d, d = std::rotl(d, 16) ^ c;
        a += d, d = std::rotl(d, 21) ^ a;
        c += b, b = std::rotl(b, 17) ^ c, c = std::rotl(c, 32);
    };
    const auto take = [&](uint64_t word) {
        d ^= word;
        mix();
        a ^= word;
    };
    const uint64_t size = key.size();
    for (; key.size() >= 8; key.remove_prefix(8)) take(upTo8(key.data(), 8));
    // The last word holds the 0 to 7 bytes left over and the low byte of the size on top, which
    // tells "a" from "a" followed by a zero byte.
    take(upTo8(key.data(), key.size()) | size << 56);
    c ^= 0xff;
    for (int i = 0; i < 3; ++i) mix();
    return a ^ b ^ c ^ d;
}

/// Finds a key's field in a large map. Linear probing; a slot holds half of the hash and the place + 1.
class Index {
public:
    // 16 fields get 64 slots, and roomFor() allows up to 32 of them. At least half of the slots
    // thus stay empty, which is what ends the probing loops.
    explicit Index(size_t fields) : _mask(std::bit_ceil(fields * 4) - 1), _slots(new uint64_t[_mask + 1]()) {}
    // The slots can be copied as they are, since they hold places and not pointers.
    Index(const Index& o) : _mask(o._mask), _slots(new uint64_t[_mask + 1]) {
        std::copy_n(o._slots.get(), _mask + 1, _slots.get());
    }

    bool roomFor(size_t fields) const { return fields * 2 <= _mask + 1; }

    template <class Same>
    size_t find(std::string_view key, Same same) const {  ///< the place, or npos
        const uint64_t hash = hashOf(key);
        // The low bits of the hash choose the slot. The stored upper half is compared first, so
        // `same` has to look at the key's text only when the halves agree.
        for (size_t at = hash & _mask; _slots[at]; at = (at + 1) & _mask)
            if (half(_slots[at]) == half(hash) && same(placeOf(_slots[at]))) return placeOf(_slots[at]);
        return npos;
    }
    // Does not look for an equal key: the caller must know that it is absent.
    void add(std::string_view key, size_t place) {
        const uint64_t hash = hashOf(key);
        size_t at = hash & _mask;
        while (_slots[at]) at = (at + 1) & _mask;
        // The + 1 keeps a used slot from being 0, which means empty.
        _slots[at] = half(hash) << 32 | (place + 1);
    }

    static constexpr size_t npos = ~size_t(0);

private:
    static uint64_t half(uint64_t x) { return x >> 32; }
    static size_t placeOf(uint64_t slot) { return static_cast<uint32_t>(slot) - 1; }
    size_t _mask;
    std::unique_ptr<uint64_t[]> _slots;
};

}

/// A text's bytes, or the cells of a list or map, stand behind it in the same piece of memory.
struct Value::Payload {
    // The first reference belongs to the Value that takes the new Payload.
    std::atomic<uint32_t> references{1};
    uint32_t size = 0, capacity = 0;  // bytes or cells
    Index* index = nullptr;           // of a large map

    char* bytes() { return reinterpret_cast<char*>(this + 1); }
    Value* cells() { return reinterpret_cast<Value*>(this + 1); }
    // Acquire pairs with the decrement in release(): what former holders did is complete before
    // this one writes in place.
    bool unshared() const { return references.load(std::memory_order_acquire) == 1; }

    // Leaves the room behind the header uninitialised and size at 0; the caller fills it and then
    // sets size, so that release() destroys only cells that exist.
    static Payload* make(size_t capacity, size_t unit) {
        if (capacity > UINT32_MAX) throw std::length_error("a value of more than 4 GB");
        void* memory = std::malloc(sizeof(Payload) + capacity * unit);
        if (!memory) throw std::bad_alloc();
        auto* made = new (memory) Payload;
        made->capacity = static_cast<uint32_t>(capacity);
        return made;
    }
    // Builds the index anew from the cells, or leaves the map without one below 16 fields. Needed
    // whenever places have shifted or the slots run short.
    void reindex() {
        delete std::exchange(index, nullptr);
        if (size / 2 < kIndexFrom) return;
        index = new Index(size / 2);
        for (size_t i = 0; i < size; i += 2) index->add(cells()[i].text(), i);
    }
};

inline Value::Words Value::shortText(std::string_view text) {
    static_assert(std::endian::native == std::endian::little);
    const char* chars = text.data();
    const size_t size = text.size();
    const uint64_t head = upTo8(chars, std::min<size_t>(size, 8)), tail = size > 8 ? upTo8(chars + 8, size - 8) : 0;
    // Byte 0 is the type, byte 1 the size, and the characters follow from byte 2. The first 6 of
    // them fit into the first word, the others into the second. Unused bytes are zero, so equal
    // short texts have equal words; find() relies on that.
    return {static_cast<uint64_t>(Type::Text) | size << 8 | head << 16, head >> 48 | tail << 16};
}

Value::Value(std::string_view text) : _words{} {
    if (text.size() <= kShort) {
        _words = shortText(text);
        return;
    }
    Payload* payload = Payload::make(text.size(), 1);
    payload->size = payload->capacity;
    std::memcpy(payload->bytes(), text.data(), text.size());
    _plain = {Type::Text, kShared, {}, {.payload = payload}};
}

Value Value::list(std::initializer_list<Value> items) {
    Value made(Type::List);
    // Reserves once, so that the pushes below do not reallocate.
    if (items.size()) made.own(Type::List, items.size());
    for (const Value& item : items) made.push(item);
    return made;
}

Value Value::map(std::initializer_list<std::pair<std::string_view, Value>> fields) {
    Value made(Type::Map);
    if (fields.size()) made.own(Type::Map, fields.size() * 2);
    for (const auto& [key, field] : fields) made.set(key, field);
    return made;
}

// Takes over `count` cells by their bits, without touching reference counts. For a map they must
// alternate between key text and field.
Value Value::gather(Type type, Value* cells, size_t count) {
    if (!count) return Value(type);
    Value made(type, Payload::make(count, sizeof(Value)));
    Payload& payload = *made._plain.payload;
    std::memcpy(static_cast<void*>(payload.cells()), cells, count * sizeof(Value));
    // The source cells become none, so destroying them later does not release what has moved.
    std::memset(static_cast<void*>(cells), 0, count * sizeof(Value));
    payload.size = static_cast<uint32_t>(count);
    if (type != Type::Map) return made;
    // Equal keys are rare: find out whether there are any, and only then build the map field by field.
    const auto rebuilt = [&] {
        Value map(Type::Map);
        for (size_t i = 0; i < count; i += 2) map.set(payload.cells()[i].text(), std::move(payload.cells()[i + 1]));
        return map;
    };
    // With at most 15 fields that is no more than 105 comparisons of keys.
    if (count / 2 < kIndexFrom) {
        for (size_t i = 2; i < count; i += 2)
            for (size_t j = 0; j < i; j += 2)
                if (payload.cells()[i].isSameText(payload.cells()[j])) return rebuilt();
    } else {
        // The same index serves to find duplicates and then stays with the finished map.
        payload.index = new Index(count / 2);
        for (size_t i = 0; i < count; i += 2) {
            const std::string_view key = payload.cells()[i].text();
            if (payload.index->find(key, [&](size_t at) { return payload.cells()[at].text() == key; }) != Index::npos)
                return rebuilt();
            payload.index->add(key, i);
        }
    }
    return made;
}

// Relaxed is enough, because the caller already holds a reference and the count cannot reach 0
// meanwhile.
void Value::retain() const { _plain.payload->references.fetch_add(1, std::memory_order_relaxed); }

void Value::release() {
    Payload* payload = _plain.payload;
    // Only the holder that takes the count from 1 to 0 goes on to destroy. Cells are destroyed one
    // by one, which may release further payloads.
    if (payload->references.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    if (type() != Type::Text) std::destroy_n(payload->cells(), payload->size);
    delete payload->index;
    std::free(payload);
}

// Makes this value the only holder of a list or map with room for `more` further cells, and
// returns its Payload. A value of another type is replaced by an empty one first, so its content
// is lost. Size does not change here; the caller constructs the new cells and counts them.
Value::Payload& Value::own(Type type, size_t more) {
    if (this->type() != type) *this = Value(type);
    Payload* old = isShared() ? _plain.payload : nullptr;
    const size_t size = old ? old->size : 0, room = old ? old->capacity : 0;
    if (old && old->unshared() && size + more <= room) return *old;
    constexpr size_t kFirstRoom = 8;  // most records have a few fields
    // A shared payload with enough room is copied at its old capacity. Otherwise room at least
    // doubles: the first push gives 8 cells, the ninth 16, so that appending stays cheap on
    // average.
    const size_t capacity =
        size + more <= room ? room : std::max(size + more, more ? std::max(size * 2, kFirstRoom) : 0);
    Payload* made = Payload::make(capacity, sizeof(Value));
    if (old && old->unshared()) {
        std::memcpy(static_cast<void*>(made->cells()), old->cells(), size * sizeof(Value));
        made->index = std::exchange(old->index, nullptr);
        // The cells have moved by their bits; with size 0 the old payload does not destroy them
        // when it is released.
        old->size = 0;
    } else if (old) {
        // Others still use the old cells, so these are true copies, each sharing what it holds.
        // Places stay the same, so the index can be copied too.
        std::uninitialized_copy_n(old->cells(), size, made->cells());
        if (old->index) made->index = new Index(*old->index);
    }
    made->size = static_cast<uint32_t>(size);
    *this = Value(type, made);
    return *made;
}

const Value* Value::cells() const { return isShared() ? _plain.payload->cells() : nullptr; }
size_t Value::cellCount() const { return isShared() && !isText() ? _plain.payload->size : 0; }
// A map has two cells to a field: 6 cells are 3 fields.
size_t Value::size() const { return cellCount() >> isMap(); }

std::string_view Value::text() const {
    if (!isText()) return {};
    if (isShared()) return {_plain.payload->bytes(), _plain.payload->size};
    // This view points into the value itself, so it ends when the value is moved, changed or
    // destroyed.
    return {_short.chars, _short.size};
}

double Value::asNumber(double fallback) const {
    if (isNumber()) return _plain.number;
    const std::string_view digits = text();
    double number = 0;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The whole text has to be a number: "12" counts, "12px" and an empty text give the fallback.
    const bool whole = !digits.empty() && fault == std::errc() && end == digits.data() + digits.size();
    return whole && std::isfinite(number) ? number : fallback;
}

int64_t Value::asInt(int64_t fallback) const {
    // NAN as the inner fallback tells "no number" from any number that could be given.
    const double number = asNumber(NAN);
    if (std::isnan(number)) return fallback;
    constexpr int64_t kMost = (int64_t{1} << 62) - 1;  // the difference of any two fits
    // Clamped before the cast, which would be undefined for a double outside the range of int64_t.
    // Within it the cast cuts towards zero: -2.7 gives -2.
    if (std::abs(number) >= 0x1p62) return number > 0 ? kMost : -kMost;
    return static_cast<int64_t>(number);
}

std::string Value::asText(std::string_view fallback) const {
    if (isText()) return std::string(text());
    if (!isNumber()) return std::string(fallback);
    const double number = _plain.number;
    // Whole numbers print as integers, so 3.0 gives "3"; the bound keeps the cast within int64_t.
    if (number == std::trunc(number) && std::abs(number) < 0x1p63)
        return std::string(Digits(static_cast<int64_t>(number)));
    char chars[32];
    return std::string(chars, std::to_chars(chars, chars + sizeof chars, number).ptr);
}

const Value* Value::find(std::string_view key) const {
    if (!isMap() || !isShared()) return nullptr;
    Payload& payload = *_plain.payload;
    Value* cells = payload.cells();
    if (payload.index) {
        const size_t at = payload.index->find(key, [&](size_t i) { return cells[i].text() == key; });
        // The index knows the place of the key, and the field is the cell behind it.
        return at == Index::npos ? nullptr : cells + at + 1;
    }
    // A short key is stored within its cell, so comparing two words replaces comparing texts.
    if (key.size() <= kShort) {
        const Words same = shortText(key);
        for (size_t i = 0; i < payload.size; i += 2)
            if (cells[i]._words == same) return cells + i + 1;
    } else {
        for (size_t i = 0; i < payload.size; i += 2)
            if (cells[i].text() == key) return cells + i + 1;
    }
    return nullptr;
}

const Value& Value::operator[](std::string_view key) const {
    const Value* found = find(key);
    return found ? *found : kNone;
}

const Value& Value::at(int64_t index) const {
    // A map is asked for the field named by the number: at(7) looks for "7".
    if (isMap()) return (*this)[Digits(index)];
    return isList() && index >= 0 && static_cast<size_t>(index) < size() ? cells()[index] : kNone;
}

Value& Value::edit(std::string_view key) {
    if (const Value* found = find(key)) {
        // The place is taken before own(), which may move the cells to new memory.
        const size_t at = static_cast<size_t>(found - cells());
        return own(Type::Map, 0).cells()[at];
    }
    Value name(key);  // before anything moves: the key may stand in this very map
    Payload& payload = own(Type::Map, 2);
    const size_t at = payload.size;
    new (payload.cells() + at) Value(std::move(name));
    Value* field = new (payload.cells() + at + 1) Value;
    // Counted only now that both cells are constructed.
    payload.size += 2;
    // The 16th field brings the first index, with 64 slots; the 33rd no longer fits and leads to a
    // new one with 256.
    if (payload.index && payload.index->roomFor(payload.size / 2))
        payload.index->add(payload.cells()[at].text(), at);
    else
        payload.reindex();
    return *field;
}

Value& Value::edit(int64_t key) {
    // Whatever is no list is treated as a map, so a none edited at 0 becomes a map with the field
    // "0".
    if (!isList()) return edit(Digits(key));
    if (key < 0 || key > kMaxPlace) throw std::out_of_range("no such place in a list: " + std::to_string(key));
    const size_t place = static_cast<size_t>(key), filled = size();
    // Setting place 5 in a list of 2 asks for 4 more cells; the loop fills places 2 to 5 with
    // none.
    Payload& payload = own(Type::List, place < filled ? 0 : place + 1 - filled);
    for (; payload.size <= place; ++payload.size) new (payload.cells() + payload.size) Value;
    return payload.cells()[place];
}

Value& Value::set(std::string_view key, Value value) {
    edit(key) = std::move(value);
    return *this;
}

Value& Value::set(int64_t key, Value value) {
    edit(key) = std::move(value);
    return *this;
}

// The item comes by value, so it may be a copy of one of this list's own cells even though own()
// can move them. A value that is no list becomes one and loses its content.
Value& Value::push(Value item) {
    Payload& payload = own(Type::List, 1);
    new (payload.cells() + payload.size++) Value(std::move(item));
    return *this;
}

void Value::eraseCells(size_t at, size_t count) {
    Payload& payload = own(type(), 0);
    // Closes the gap in order, then destroys the cells left over at the end.
    std::move(payload.cells() + at + count, payload.cells() + payload.size, payload.cells() + at);
    std::destroy_n(payload.cells() + payload.size - count, count);
    payload.size -= static_cast<uint32_t>(count);
    // The places behind the gap have shifted, and Index has no removal.
    if (payload.index) payload.reindex();
}

void Value::erase(std::string_view key) {
    // find() points at the field; its key stands one cell before it.
    if (const Value* found = find(key)) eraseCells(static_cast<size_t>(found - cells()) - 1, 2);
}

void Value::erase(int64_t index) {
    if (isMap())
        erase(Digits(index));
    else if (isList() && index >= 0 && static_cast<size_t>(index) < size())
        eraseCells(static_cast<size_t>(index), 1);
}

void Value::clear() {
    // Lets go of the payload and keeps the type; other holders still see their content.
    if (isList() || isMap()) *this = Value(type());
}

bool Value::operator==(const Value& other) const {
    // Same bits mean the same short text or the same payload, which settles it without a walk.
    if (_words == other._words) return true;
    if (type() != other.type()) return false;
    if (isNumber()) return _plain.number == other._plain.number;
    if (isText()) return text() == other.text();
    // None and booleans have nothing beyond their words, and those differ.
    if (!isList() && !isMap()) return false;
    if (size() != other.size()) return false;
    if (isList()) return std::equal(cells(), cells() + size(), other.cells());
    // With equal sizes and no key twice, one direction is enough; the order of the fields does not
    // count.
    for (const auto& [key, field] : fields())
        if (const Value* same = other.find(key); !same || *same != field) return false;
    return true;
}

}
