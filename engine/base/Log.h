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
bool wants(Level level);                         ///< whether anybody would see it
void write(Level level, std::string_view line);  ///< any thread; stays one line, whatever it quotes

template <class... Args>
void debug(fmt::format_string<Args...> f, Args&&... args) {
    if (wants(Level::Debug)) write(Level::Debug, fmt::format(f, std::forward<Args>(args)...));
}
template <class... Args>
void info(fmt::format_string<Args...> f, Args&&... args) {
    if (wants(Level::Info)) write(Level::Info, fmt::format(f, std::forward<Args>(args)...));
}
template <class... Args>
void warning(fmt::format_string<Args...> f, Args&&... args) {
    if (wants(Level::Warning)) write(Level::Warning, fmt::format(f, std::forward<Args>(args)...));
}
template <class... Args>
void error(fmt::format_string<Args...> f, Args&&... args) {
    if (wants(Level::Error)) write(Level::Error, fmt::format(f, std::forward<Args>(args)...));
}

/// Keeps the lines written while it lives, those below the level too. For tests:
///     const log::Capture log; ...; EXPECT_TRUE(log.has("no such font"));
class Capture {
public:
    Capture();
    ~Capture();
    Capture(const Capture&) = delete;
    std::vector<std::string> lines(Level atLeast = Level::Warning) const;
    bool has(std::string_view part, Level atLeast = Level::Warning) const;

private:
    struct Line {
        Level level;
        std::string text;
    };
    std::vector<Line> _lines;
    Capture* _outer;
    friend void write(Level, std::string_view);
};

}
