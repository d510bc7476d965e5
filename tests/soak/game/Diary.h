#pragma once
// The last things that happened, for the report of a fault. With RAVO_VERBOSE all of them go to the log.

#include "engine/base/Log.h"

#include <deque>
#include <string>

namespace ravo {

class Diary {
public:
    void note(std::string line) {
        log::info("soak: {}", line);
        if (_lines.size() == kMostLines) _lines.pop_front();
        _lines.push_back(std::move(line));
    }
    std::string text() const {
        std::string text;
        for (const std::string& line : _lines) text += "\n  " + line;
        return text;
    }

private:
    static constexpr size_t kMostLines = 40;
    std::deque<std::string> _lines;
};

}
