#pragma once
// Which package a file belongs to, by its path: for reports of missing files, also of packages that are not offered.

#include "src/Common/DownloadTypes.h"

#include <string_view>

namespace ravo {

/// "theme_resource/theme311/board.png" -> {THEME, "311"}. Type 0 or an empty key: it can't be told.
Package getResTypeKey(std::string_view path);

}
