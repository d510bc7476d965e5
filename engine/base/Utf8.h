#pragma once
// Characters of a UTF-8 text, one after the other.

#include <cstddef>
#include <string>
#include <string_view>

namespace ravo::utf8 {

inline constexpr char32_t kBad = 0xFFFD;  ///< stands for each byte that belongs to no character

/// The character at `at`, which moves behind it. Never reads past the end; `at` must be inside the text.
char32_t next(std::string_view text, size_t& at);
void append(std::string& text, char32_t character);

}
