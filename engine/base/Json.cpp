/*
 * Reads JSON text into a Value and writes a Value back as JSON. The reader descends recursively:
 * each method moves `_at` over what it accepts and pushes the result onto `_cells`, and a closing
 * bracket gathers the cells since its opening into one. The first fault ends the reading, and
 * `_at` then stands where the error message counts its line and byte. The writer appends to one
 * string and keeps to the same depth limit, so that the reader takes back its nesting.
 */
#include "engine/base/Budget.h"
#include "engine/base/Utf8.h"
#include "engine/base/Value.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>
#include <vector>

namespace ravo {

namespace {

constexpr int kDeepest = Budget().depth;
// The two run in parallel: the letter behind a backslash at one index stands for the character at
// the same index, as n at 5 for the line feed. The reader looks up one way, the writer the other.
constexpr std::string_view kEscapes = "\"\\/bfnrt", kMeant = "\"\\/\b\f\n\r\t";

/// Past one character; false when the bytes at `at` are none.
bool skipCharacter(std::string_view text, size_t& at) {
    const size_t start = at;
    // The sign for a bad character takes three bytes when it is really written in the text, so a
    // step of more than one byte tells it from a broken byte.
    return utf8::next(text, at) != utf8::kBad || at - start > 1;  // the sign for a bad character may itself be written
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }

}

/// Works on a copy with zeros behind it: the zero stops every loop, so that nothing has to ask for the end, and whole
/// words may be read anywhere.
class JsonReader {
public:
    explicit JsonReader(std::string_view text)
        : _copy(new char[text.size() + kBehind]), _at(_copy.get()), _end(_at + text.size()) {
        if (!text.empty()) std::memcpy(_copy.get(), text.data(), text.size());
        std::memset(_copy.get() + text.size(), 0, kBehind);
    }

    bool read(Value& whole) {
        // A byte order mark is skipped here. On a shorter text the comparison runs into the zeros,
        // not past the copy.
        if (std::memcmp(_at, "\xEF\xBB\xBF", 3) == 0) _at += 3;
        if (!value(0)) return false;
        skipSpace();
        if (_at != _end) return fail("something behind the end");
        // Each value leaves exactly one cell, so after value(0) the whole is the one cell there
        // is.
        whole = std::move(_cells.back());
        return true;
    }

    std::string error() const {
        const std::string_view read(_copy.get(), static_cast<size_t>(_at - _copy.get()));
        const size_t line = 1 + static_cast<size_t>(std::ranges::count(read, '\n'));
        const size_t byte = read.size() - (read.rfind('\n') + 1) + 1;
        return fmt::format("line {}, byte {}: {}", line, byte, _at == _end ? "it ends too early" : _fault);
    }

private:
    // Must be at least 8, because skipPlain() may load a whole word starting at `_end`.
    static constexpr size_t kBehind = 16;

    bool fail(const char* fault) {
        _fault = fault;
        return false;
    }
    void skipSpace() {
        while (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t') ++_at;
    }
    bool take(char c) { return *_at == c ? ++_at, true : false; }

    // Each of these puts what it read behind _cells.

    bool value(int depth) {
        skipSpace();
        switch (*_at) {
            case '{':
                return map(depth + 1);
            case '[':
                return list(depth + 1);
            case '"':
                return text();
            case 't':
                return word("true", true);
            case 'f':
                return word("false", false);
            case 'n':
                return word("null", nullptr);
            default:
                // Anything else lands here, the zero at the end included, and is refused for want
                // of a digit.
                return number();
        }
    }

    template <class T>
    bool word(const char* name, T meaning) {
        const size_t length = std::strlen(name);
        // What follows the word is left to the caller: in "truex" the x fails there, as it is no
        // comma, bracket or end.
        if (std::strncmp(_at, name, length) != 0) return fail("no JSON value");
        _at += length;
        _cells.emplace_back(meaning);
        return true;
    }

    bool number() {
        const char* start = _at;
        const bool minus = take('-');
        const char* digits = _at;
        if (!isDigit(*_at)) return fail("no JSON value");
        uint64_t whole = 0;
        // May wrap on a long number. That does no harm, as the result is used only up to 18
        // digits, which always fit into 64 bits.
        for (; isDigit(*_at); ++_at) whole = whole * 10 + static_cast<uint64_t>(*_at - '0');
        if (*digits == '0' && _at - digits > 1) return fail("a number starts with 0");
        if (*_at != '.' && *_at != 'e' && *_at != 'E' && _at - digits <= 18) {
            const double number = static_cast<double>(whole);
            // The sign is put on the double, not on the integer, so that -0 stays a negative zero.
            _cells.emplace_back(minus ? -number : number);
            return true;
        }
        // The shape is checked by hand, since from_chars alone would also accept "1." without
        // digits behind the point.
        if (take('.') && !skipDigits()) return fail("a number without digits behind its point");
        if (take('e') || take('E')) {
            if (!take('+')) take('-');
            if (!skipDigits()) return fail("a number without digits in its exponent");
        }
        double number = 0;
        // Reads again from the sign onwards, now that the end is known. A number such as 1e400 is
        // out of range and refused, not turned into infinity.
        if (std::from_chars(start, _at, number).ec != std::errc()) return fail("a number is too large or too small");
        _cells.emplace_back(number);
        return true;
    }

    bool skipDigits() {
        const char* start = _at;
        while (isDigit(*_at)) ++_at;
        return _at > start;
    }

    bool text() {
        const char* start = ++_at;
        skipPlain();
        if (*_at != '"') return unevenText(start);
        // The view ends before the closing quote, and `_at` steps over it.
        _cells.emplace_back(std::string_view(start, _at++));
        return true;
    }

    /// To the next quote, backslash, control character or byte that is not ASCII; eight bytes at a time.
    void skipPlain() {
        constexpr uint64_t kOnes = 0x0101010101010101, kHighs = kOnes * 0x80;
        while (true) {
            uint64_t bytes;
            std::memcpy(&bytes, _at, sizeof bytes);
            const uint64_t quote = bytes ^ (kOnes * '"'), backslash = bytes ^ (kOnes * '\\');
            // A byte's high bit is set if it is a quote, a backslash, below 0x20 or not ASCII. A
            // borrow can mark a wrong byte only above a true hit, so the lowest mark is right. The
            // zeros behind the text count as below 0x20 and stop the loop.
            const uint64_t found = ((quote - kOnes) | (backslash - kOnes) | (bytes - kOnes * 0x20) | bytes) & kHighs;
            if (found) {
                // On a little-endian machine the lowest byte is the first in the text: a quote at
                // index 3 sets bit 31, and 31 / 8 = 3.
                _at += std::countr_zero(found) / 8;
                return;
            }
            _at += 8;
        }
    }

    /// A text with escapes or other letters than ASCII.
    bool unevenText(const char* start) {
        // `start` marks the first byte not yet copied into `_text`. Letters that are not ASCII
        // only lengthen that run; an escape flushes it, adds its meaning and starts a new run
        // behind itself.
        _text.clear();
        while (*_at != '"') {
            if (*_at & 0x80) {
                size_t at = static_cast<size_t>(_at - _copy.get());
                if (!skipCharacter({_copy.get(), _end}, at)) return fail("broken UTF-8");
                _at = _copy.get() + at;
            } else if (*_at == '\\') {
                _text.append(start, _at);
                if (!escape()) return false;
                start = _at;
            } else {
                return fail("a control character in a text");
            }
            skipPlain();
        }
        const std::string_view rest(start, _at++);
        // Still empty means that no escape came, so the run is the whole text and needs no detour
        // through `_text`.
        if (_text.empty())
            _cells.emplace_back(rest);
        else
            _cells.emplace_back(_text.append(rest));
        return true;
    }

    bool escape() {
        ++_at;
        if (take('u')) return unicodeEscape();
        const size_t which = kEscapes.find(*_at);
        if (which == std::string_view::npos) return fail("an unknown escape in a text");
        ++_at;
        _text += kMeant[which];
        return true;
    }

    bool unicodeEscape() {
        uint32_t character = 0, low = 0;
        if (!hex(character)) return false;
        if (character >= 0xD800 && character < 0xE000) {
            if (character >= 0xDC00 || !take('\\') || !take('u')) return fail("half a surrogate pair");
            if (!hex(low)) return false;
            if (low < 0xDC00 || low >= 0xE000) return fail("half a surrogate pair");
            // For D83D and DE00 this is 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
            character = 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00);
        }
        utf8::append(_text, character);
        return true;
    }

    bool hex(uint32_t& code) {
        // from_chars stops at the first character that is no hex digit, so only four good ones
        // bring its end to `_at` + 4.
        if (std::from_chars(_at, _at + 4, code, 16).ptr != _at + 4) return fail("\\u without four digits");
        _at += 4;
        return true;
    }

    bool list(int depth) {
        // The outermost list or map has depth 1, so 512 levels pass and the next is refused before
        // the recursion can exhaust the stack.
        if (depth > kDeepest) return fail("nested too deep");
        ++_at;
        const size_t first = _cells.size();
        skipSpace();
        if (!take(']')) {
            do {
                // A comma must be followed by a value, so "[1,]" fails here at the bracket.
                if (!value(depth)) return false;
                skipSpace();
            } while (take(','));
            if (!take(']')) return fail("expected , or ]");
        }
        return gather(Value::Type::List, first);
    }

    bool map(int depth) {
        if (depth > kDeepest) return fail("nested too deep");
        ++_at;
        const size_t first = _cells.size();
        skipSpace();
        if (!take('}')) {
            do {
                skipSpace();
                if (*_at != '"') return fail("expected a key in quotes");
                // Keys are pushed like any other text, so the cells of a map alternate between key
                // and value.
                if (!text()) return false;
                skipSpace();
                if (!take(':')) return fail("expected :");
                if (!value(depth)) return false;
                skipSpace();
            } while (take(','));
            if (!take('}')) return fail("expected , or }");
        }
        return gather(Value::Type::Map, first);
    }

    bool gather(Value::Type type, size_t first) {
        // In [1,[2,3]] the cells are 1, 2, 3 when the inner list closes. With `first` at 1, the
        // last two become one cell, and the outer list then gathers two. The new value must be
        // made before its cells are cut off.
        Value made = Value::gather(type, _cells.data() + first, _cells.size() - first);
        _cells.resize(first);
        _cells.push_back(std::move(made));
        return true;
    }

    // The order of these three matters: the constructor sets `_at` from `_copy` and `_end` from
    // `_at`.
    std::unique_ptr<char[]> _copy;
    const char* _at;
    const char* _end;
    const char* _fault = "";
    std::vector<Value> _cells;  // what the lists and maps that are still open hold so far
    std::string _text;          // the text being read, when it has escapes
};

namespace json {

Value parse(std::string_view text, std::string* error) {
    JsonReader reader(text);
    Value whole;
    if (reader.read(whole)) return whole;
    // `error` may be null. It is left as it was when the text is sound, so judge by it only if it
    // was empty before.
    if (error) *error = reader.error();
    return {};
}

namespace {

void writeText(std::string& out, std::string_view text) {
    out += '"';
    size_t written = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const bool sound = skipCharacter(text, at);
        const char c = text[start];
        // Characters that may stand as they are only lengthen the run since `written`. The high
        // bit is tested first because such a char can be negative and would fail the comparison
        // with 0x20.
        if (sound && (c & 0x80 || (c >= 0x20 && c != '"' && c != '\\'))) continue;
        out += text.substr(written, start - written);
        written = at;
        if (!sound)
            out += "\xEF\xBF\xBD";  // whatever it was, what we write stays readable
        else if (const size_t which = kMeant.find(c); which != std::string_view::npos)
            (out += '\\') += kEscapes[which];
        else
            out += fmt::format("\\u{:04x}", c);
    }
    (out += text.substr(written)) += '"';
}

void writeValue(std::string& out, const Value& value, int indent, int depth) {
    const auto newLine = [&](int level) {
        if (indent > 0) out.append(1, '\n').append(static_cast<size_t>(indent * level), ' ');
    };
    // Depth starts at 0 here, so this cuts in at the 513th level, the first the reader would
    // refuse, and writes null in its place.
    const bool isTooDeep = depth >= kDeepest && (value.isList() || value.isMap());
    bool first = true;
    const auto next = [&] {
        if (!std::exchange(first, false)) out += ',';
        newLine(depth + 1);
    };
    switch (isTooDeep ? Value::Type::None : value.type()) {
        case Value::Type::None:
            out += "null";
            break;
        case Value::Type::Bool:
            out += value ? "true" : "false";
            break;
        case Value::Type::Number:
            // JSON has no sign for infinity or NaN.
            out += std::isfinite(value.asNumber()) ? value.asText() : "null";
            break;
        case Value::Type::Text:
            writeText(out, value.text());
            break;
        case Value::Type::List:
            out += '[';
            for (const Value& item : value.items()) {
                next();
                writeValue(out, item, indent, depth + 1);
            }
            // An empty list stays "[]" on one line; otherwise the bracket returns to the indent of
            // the line that opened it.
            if (!first) newLine(depth);
            out += ']';
            break;
        case Value::Type::Map:
            out += '{';
            for (const auto& [key, field] : value.fields()) {
                next();
                writeText(out, key);
                out += indent > 0 ? ": " : ":";
                writeValue(out, field, indent, depth + 1);
            }
            if (!first) newLine(depth);
            out += '}';
            break;
    }
}

}

std::string write(const Value& value, int indent) {
    std::string out;
    writeValue(out, value, indent, 0);
    return out;
}

}

}
