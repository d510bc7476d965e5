#pragma once
// One line a fact. spdlog stays behind Log.cpp.

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo::log {

enum class Level { Debug, Info, Warning, Error, Off };

void setLevel(Level level);
void write(Level level, std::string_view line);  ///< any thread

template <class... Args> void debug(fmt::format_string<Args...> f, Args&&... args) { write(Level::Debug, fmt::format(f, std::forward<Args>(args)...)); }
template <class... Args> void info(fmt::format_string<Args...> f, Args&&... args) { write(Level::Info, fmt::format(f, std::forward<Args>(args)...)); }
template <class... Args> void warning(fmt::format_string<Args...> f, Args&&... args) { write(Level::Warning, fmt::format(f, std::forward<Args>(args)...)); }
template <class... Args> void error(fmt::format_string<Args...> f, Args&&... args) { write(Level::Error, fmt::format(f, std::forward<Args>(args)...)); }

/// Keeps the lines written while it lives, for tests: `Capture lines; ...; EXPECT_TRUE(lines.has("no such font"));`
class Capture {
public:
    Capture();
    ~Capture();
    Capture(const Capture&) = delete;
    std::vector<std::string> lines(Level atLeast = Level::Warning) const;
    bool has(std::string_view part, Level atLeast = Level::Warning) const;

private:
    struct Line { Level level; std::string text; };
    std::vector<Line> _lines;
    Capture* _outer;
    friend void write(Level, std::string_view);
};

}
