/*
 * Filters log lines by a global level, prints them to stderr through one spdlog logger, and hands
 * them to the Capture objects that are alive. The Captures form a linked list from the innermost
 * outwards, guarded by captureMutex; write() walks it and appends to each. The level and the head
 * of the list are atomics, so wants() can be asked without the lock.
 */
#include "engine/base/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <atomic>
#include <mutex>

namespace ravo::log {

namespace {

std::atomic<Level> level = Level::Info;
std::mutex captureMutex;
std::atomic<Capture*> innermost = nullptr;

spdlog::logger& logger() {
    static spdlog::logger& made = []() -> spdlog::logger& {
        auto* made = new spdlog::logger(
            "ravo", std::make_shared<spdlog::sinks::stderr_color_sink_mt>());  // outlives every static
        made->set_pattern("%H:%M:%S.%e %^%L%$ %v");
        made->set_level(spdlog::level::trace);
        return *made;
    }();
    return made;
}

spdlog::level::level_enum theirs(Level level) {
    switch (level) {
        case Level::Debug:
            return spdlog::level::debug;
        case Level::Info:
            return spdlog::level::info;
        case Level::Warning:
            return spdlog::level::warn;
        case Level::Error:
            return spdlog::level::err;
        case Level::Off:
            break;
    }
    return spdlog::level::off;
}

}

void setLevel(Level next) { level = next; }

// A living Capture wants lines below the level too, so the templates in the header must format
// them.
bool wants(Level at) { return at >= level.load() || innermost.load(); }

void write(Level at, std::string_view line) {
    std::string clean;
    for (const char c : line) {
        // "a\nb" comes out as "a | b". The cast keeps UTF-8 bytes above 0x7F, which as a signed
        // char would be negative and pass for control characters.
        if (c == '\n')
            clean += " | ";
        else
            clean += static_cast<unsigned char>(c) < 0x20 || c == 0x7F ? ' ' : c;
    }
    if (at >= level.load()) logger().log(theirs(at), spdlog::string_view_t(clean.data(), clean.size()));
    std::lock_guard lock(captureMutex);
    for (Capture* capture = innermost; capture; capture = capture->_outer) capture->_lines.push_back({at, clean});
}

Capture::Capture() {
    std::lock_guard lock(captureMutex);
    _outer = innermost.exchange(this);
}

Capture::~Capture() {
    std::lock_guard lock(captureMutex);
    // Puts back what the constructor replaced, so Captures must end in the reverse order of their
    // making.
    innermost = _outer;
}

std::vector<std::string> Capture::lines(Level atLeast) const {
    std::lock_guard lock(captureMutex);
    std::vector<std::string> found;
    for (const Line& line : _lines)
        if (line.level >= atLeast) found.push_back(line.text);
    return found;
}

bool Capture::has(std::string_view part, Level atLeast) const {
    for (const std::string& line : lines(atLeast))
        if (line.find(part) != std::string::npos) return true;
    return false;
}

}
