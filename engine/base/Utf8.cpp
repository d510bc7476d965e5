/*
 * Decodes and encodes UTF-8 one character at a time. next() moves past a whole character only once
 * its bytes are checked; on a fault it has moved by one byte, so the following call tries again
 * right behind it.
 */
#include "engine/base/Utf8.h"

namespace ravo::utf8 {

char32_t next(std::string_view text, size_t& at) {
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(at++);
    if (first < 0x80) return first;

    const size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // C0 and C1 could only begin overlong forms, and bytes above F4 would lead beyond 0x10FFFF.
    if (first < 0xC2 || first > 0xF4 || text.size() - at < more) return kBad;
    // The mask keeps the first byte's share of the character. For E2 82 AC, more is 2 and the
    // value grows from 2 to 0x82 to 0x20AC.
    char32_t character = first & (0x3F >> more);
    for (size_t i = 0; i < more; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return kBad;
        character = character << 6 | (byte(at + i) & 0x3F);
    }
    const bool tooLong = character < (more == 3 ? 0x10000u : more == 2 ? 0x800u : 0x80u);
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    if (tooLong || surrogate || character > 0x10FFFF) return kBad;
    at += more;
    return character;
}

void append(std::string& text, char32_t c) {
    const auto add = [&](char32_t bits) { text += static_cast<char>(bits); };
    if (c < 0x80) return add(c);
    if (c < 0x800) {
        add(0xC0 | c >> 6);
    } else if (c < 0x10000) {
        add(0xE0 | c >> 12);
        add(0x80 | (c >> 6 & 0x3F));
    } else {
        add(0xF0 | (c >> 18 & 7));
        add(0x80 | (c >> 12 & 0x3F));
        add(0x80 | (c >> 6 & 0x3F));
    }
    add(0x80 | (c & 0x3F));
}

}
