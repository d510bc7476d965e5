#pragma once

#include <string>

namespace ravo {

/// As md5sum prints it: 32 hexadecimal digits. Empty when the file can't be read.
std::string md5OfFile(const std::string& path);
std::string md5Of(std::string_view bytes);

}
