#include "engine/base/Value.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <vector>

namespace ravo {

namespace {

constexpr int kDeepest = 512;

void appendUtf8(std::string& out, uint32_t code) {
    if (code < 0x80) {
        out += static_cast<char>(code);
    } else if (code < 0x800) {
        out += static_cast<char>(0xC0 | code >> 6);
        out += static_cast<char>(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        out += static_cast<char>(0xE0 | code >> 12);
        out += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        out += static_cast<char>(0x80 | (code & 0x3F));
    } else {
        out += static_cast<char>(0xF0 | code >> 18);
        out += static_cast<char>(0x80 | (code >> 12 & 0x3F));
        out += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        out += static_cast<char>(0x80 | (code & 0x3F));
    }
}

/// The length of the UTF-8 character that starts here; 0 when it is broken, overlong, a surrogate or out of range.
size_t characterLength(const char* at, const char* end) {
    const auto byte = [&](int i) { return static_cast<unsigned char>(at[i]); };
    const auto tail = [&](int i) { return at + i < end && (byte(i) & 0xC0) == 0x80; };
    const unsigned char first = byte(0);
    if (first < 0x80) return 1;
    if (first < 0xC2) return 0;
    if (first < 0xE0) return tail(1) ? 2 : 0;
    if (first < 0xF0) {
        if (!tail(1) || !tail(2)) return 0;
        if ((first == 0xE0 && byte(1) < 0xA0) || (first == 0xED && byte(1) >= 0xA0)) return 0;
        return 3;
    }
    if (first > 0xF4 || !tail(1) || !tail(2) || !tail(3)) return 0;
    if ((first == 0xF0 && byte(1) < 0x90) || (first == 0xF4 && byte(1) >= 0x90)) return 0;
    return 4;
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }

}

class JsonReader {
public:
    explicit JsonReader(std::string_view text) : _begin(text.data()), _at(_begin), _end(_begin + text.size()) {}

    bool read(Value& whole) {
        if (_end - _at >= 3 && std::memcmp(_at, "\xEF\xBB\xBF", 3) == 0) _at += 3;
        if (!value(whole, 0)) return false;
        skipSpace();
        return _at == _end || fail("something behind the end");
    }

    std::string error() const {
        size_t line = 1;
        const char* start = _begin;
        for (const char* c = _begin; c < _at; ++c)
            if (*c == '\n') ++line, start = c + 1;
        return "line " + std::to_string(line) + ", byte " + std::to_string(_at - start + 1) + ": " + _fault;
    }

private:
    bool fail(const char* fault) { _fault = fault; return false; }
    void skipSpace() { while (_at < _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at; }
    bool take(char c) { return _at < _end && *_at == c ? ++_at, true : false; }

    bool value(Value& out, int depth) {
        skipSpace();
        if (_at == _end) return fail("it ends too early");
        switch (*_at) {
        case '{': return map(out, depth + 1);
        case '[': return list(out, depth + 1);
        case '"': return text(out);
        case 't': return word("true", Value(true), out);
        case 'f': return word("false", Value(false), out);
        case 'n': return word("null", Value(), out);
        default: return number(out);
        }
    }

    bool word(std::string_view name, Value meaning, Value& out) {
        if (!std::string_view(_at, static_cast<size_t>(_end - _at)).starts_with(name)) return fail("no JSON value");
        _at += name.size();
        out = std::move(meaning);
        return true;
    }

    bool number(Value& out) {
        const char* start = _at;
        const char* c = _at;
        if (c < _end && *c == '-') ++c;
        if (c == _end || !isDigit(*c)) return fail("no JSON value");
        const char* digits = c;
        uint64_t whole = 0;
        while (c < _end && isDigit(*c)) whole = whole * 10 + static_cast<uint64_t>(*c++ - '0');
        if (*digits == '0' && c - digits > 1) return fail("a number starts with 0");
        const bool fraction = c < _end && (*c == '.' || *c == 'e' || *c == 'E');
        if (!fraction && c - digits <= 18) {
            _at = c;
            const double number = static_cast<double>(whole);
            out = Value(*start == '-' ? -number : number);
            return true;
        }
        if (c < _end && *c == '.') {
            if (++c == _end || !isDigit(*c)) return fail("a number without digits behind its point");
            while (c < _end && isDigit(*c)) ++c;
        }
        if (c < _end && (*c == 'e' || *c == 'E')) {
            if (++c < _end && (*c == '+' || *c == '-')) ++c;
            if (c == _end || !isDigit(*c)) return fail("a number without digits in its exponent");
            while (c < _end && isDigit(*c)) ++c;
        }
        double number = 0;
        if (std::from_chars(start, c, number).ec == std::errc::result_out_of_range) {
            // Too small is nothing; too large is a fault.
            number = std::strtod(std::string(start, c).c_str(), nullptr);
            if (!std::isfinite(number)) return fail("a number is too large");
        }
        _at = c;
        out = Value(number);
        return true;
    }

    bool text(Value& out) {
        const char* start = ++_at;
        bool plain = true;
        while (true) {
            if (_at == _end) return fail("a text does not end");
            const unsigned char c = static_cast<unsigned char>(*_at);
            if (c == '"') break;
            if (c < 0x20) return fail("a control character in a text");
            if (c == '\\') {
                if (plain) _text.assign(start, _at);
                plain = false;
                if (!escape()) return false;
                continue;
            }
            const size_t length = characterLength(_at, _end);
            if (!length) return fail("broken UTF-8");
            if (!plain) _text.append(_at, length);
            _at += length;
        }
        out = plain ? Value(std::string_view(start, static_cast<size_t>(_at - start))) : Value(_text);
        ++_at;
        return true;
    }

    bool escape() {
        if (++_at == _end) return fail("a text does not end");
        switch (*_at++) {
        case '"': _text += '"'; return true;
        case '\\': _text += '\\'; return true;
        case '/': _text += '/'; return true;
        case 'b': _text += '\b'; return true;
        case 'f': _text += '\f'; return true;
        case 'n': _text += '\n'; return true;
        case 'r': _text += '\r'; return true;
        case 't': _text += '\t'; return true;
        case 'u': break;
        default: return fail("an unknown escape in a text");
        }
        uint32_t code = 0, low = 0;
        if (!hex(code)) return false;
        if (code >= 0xDC00 && code < 0xE000) return fail("half a surrogate pair");
        if (code >= 0xD800 && code < 0xDC00) {
            if (!take('\\') || !take('u')) return fail("half a surrogate pair");
            if (!hex(low)) return false;
            if (low < 0xDC00 || low >= 0xE000) return fail("half a surrogate pair");
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        }
        appendUtf8(_text, code);
        return true;
    }

    bool hex(uint32_t& code) {
        if (_end - _at < 4) return fail("a text does not end");
        const auto [end, fault] = std::from_chars(_at, _at + 4, code, 16);
        if (fault != std::errc() || end != _at + 4) return fail("\\u without four digits");
        _at += 4;
        return true;
    }

    bool list(Value& out, int depth) {
        if (depth > kDeepest) return fail("nested too deep");
        ++_at;
        const size_t first = _cells.size();
        skipSpace();
        if (!take(']')) {
            do {
                Value item;
                if (!value(item, depth)) return false;
                _cells.push_back(std::move(item));
                skipSpace();
            } while (take(','));
            if (!take(']')) return fail("expected , or ]");
        }
        return gather(Value::Type::List, first, out);
    }

    bool map(Value& out, int depth) {
        if (depth > kDeepest) return fail("nested too deep");
        ++_at;
        const size_t first = _cells.size();
        skipSpace();
        if (!take('}')) {
            do {
                Value key, field;
                skipSpace();
                if (_at == _end || *_at != '"') return fail("expected a key in quotes");
                if (!text(key)) return false;
                skipSpace();
                if (!take(':')) return fail("expected :");
                if (!value(field, depth)) return false;
                _cells.push_back(std::move(key));
                _cells.push_back(std::move(field));
                skipSpace();
            } while (take(','));
            if (!take('}')) return fail("expected , or }");
        }
        return gather(Value::Type::Map, first, out);
    }

    bool gather(Value::Type type, size_t first, Value& out) {
        out = Value::gather(type, _cells.data() + first, _cells.size() - first);
        _cells.resize(first);
        return true;
    }

    const char* _begin;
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
    if (error) *error = reader.error();
    return {};
}

namespace {

void writeText(std::string& out, std::string_view text) {
    out += '"';
    const char* end = text.data() + text.size();
    for (const char* c = text.data(); c < end;) {
        const size_t length = characterLength(c, end);
        if (!length) {
            out += "\xEF\xBF\xBD";  // whatever it was, what we write stays readable
            ++c;
            continue;
        }
        switch (*c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
            if (static_cast<unsigned char>(*c) < 0x20) {
                constexpr char kHex[] = "0123456789abcdef";
                out += "\\u00";
                out += kHex[*c >> 4];
                out += kHex[*c & 15];
            } else {
                out.append(c, length);
            }
        }
        c += length;
    }
    out += '"';
}

void writeValue(std::string& out, const Value& value, int indent, int depth) {
    const auto newLine = [&](int level) {
        if (indent > 0) out.append(1, '\n').append(static_cast<size_t>(indent * level), ' ');
    };
    bool first = true;
    const auto next = [&] {
        if (!std::exchange(first, false)) out += ',';
        newLine(depth + 1);
    };
    switch (value.type()) {
    case Value::Type::None: out += "null"; break;
    case Value::Type::Bool: out += value ? "true" : "false"; break;
    case Value::Type::Number: out += std::isfinite(value.asNumber()) ? value.asText() : "null"; break;
    case Value::Type::Text: writeText(out, value.text()); break;
    case Value::Type::List:
        out += '[';
        for (const Value& item : value.items()) {
            next();
            writeValue(out, item, indent, depth + 1);
        }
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
