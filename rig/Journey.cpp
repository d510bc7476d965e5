/*
 * Reads journey lines, splits them into words and carries them out on a running game. Files and
 * lists both end in step(), which runs one line and adds the errors logged without announcement.
 * run() prefers added steps and those of features to the built-in verbs. An empty text means
 * success throughout, and the first fault ends the play.
 */
#include "rig/Journey.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "engine/scene/Scene.h"
#include "src/Common/GameScene.h"
#include "src/Entrance/Game.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <utility>

namespace ravo {

namespace {

constexpr double kPatience = 60;  // seconds of game time that a wait lasts unless it says otherwise

/// Words are separated by blanks; "double quotes" hold one together; # begins a comment.
/// JSON that begins with { or [ is one word, up to the end of the line.
std::vector<std::string> split(const std::string& line) {
    std::vector<std::string> words;
    // `quoted` tells that blanks and # are plain characters, `open` that the last word can still
    // grow. A closing quote leaves the word open, so a"b c"d is the single word ab cd. An opening
    // quote starts a word at once, so "" gives an empty one.
    bool quoted = false, open = false;
    for (size_t i = 0; i < line.size(); ++i) {
        const char c = line[i];
        // Only at the start of a word does a bracket begin JSON. After a letter or an opening
        // quote it is an ordinary character.
        if (!open && (c == '{' || c == '[')) {
            words.push_back(line.substr(i));
            break;
        } else if (c == '"') {
            quoted = !quoted;
            if (quoted && !open) {
                words.emplace_back();
                open = true;
            }
        } else if (!quoted && c == '#' && !open) {
            break;
        } else if (!quoted && (c == ' ' || c == '\t' || c == '\r')) {
            open = false;
        } else {
            if (!open) {
                words.emplace_back();
                open = true;
            }
            words.back() += c;
        }
    }
    return words;
}

}

Journey::Journey(Game& game, FaultWatch& faults, std::string pictureFolder)
    : _game(game), _faults(faults), _folder(std::move(pictureFolder)) {}

std::string Journey::play(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) return file + ": no such file";
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // Split here only to recognise an include; step() splits the line again.
        const StepWords words = split(line);
        const bool includes = words.size() == 2 && words[0] == "include";
        // An included path is relative to the file that names it: "include b.txt" in
        // journeys/a.txt plays journeys/b.txt. A fault inside it gets a file and line number from
        // each level, the outermost first.
        const std::string fault = includes ? play(std::filesystem::path(file).replace_filename(words[1])) : step(line);
        if (!fault.empty()) return fmt::format("{}:{}: {}: {}", file, number, line, fault);
    }
    return {};
}

std::string Journey::steps(const std::vector<std::string>& lines) {
    for (const std::string& line : lines)
        if (const std::string fault = step(line); !fault.empty()) return line + ": " + fault;
    return {};
}

std::string Journey::step(const std::string& line) {
    const StepWords words = split(line);
    // A blank line or a comment does not look at the errors either; the next real step reports
    // them.
    if (words.empty()) return {};
    const std::string fault = run(words);
    // An unannounced error fails the step even if the step itself succeeded.
    return fault + _faults.unexpected();
}

void Journey::frames(int count) {
    for (int i = 0; i < count; ++i) _game.app().frame();
}

// The test comes before each frame, so a condition that already holds costs no time. Each frame
// counts as 1/60 s, so 10 seconds are about 600 frames. On failure the text names the scene and
// what it shows, to tell where the game got stuck.
std::string Journey::waitFor(double seconds, const std::string& what, const std::function<bool()>& test) {
    for (double waited = 0; waited < seconds; waited += 1.0 / 60) {
        if (test()) return {};
        frames(1);
    }
    std::string seen;
    for (const auto& text : shownTexts()) seen += " | " + text;
    return fmt::format("{} did not come within {} s; scene {}; texts{}", what, seconds,
                       scene() ? scene()->sceneName : "none", seen);
}

std::string Journey::tap(const std::string& path, int held) {
    Node* node = findShown(path);
    if (!node) return "no such node shows";
    // The point is taken before the press, and the node is not used afterwards, since the frames
    // in between may move or remove it.
    const Vec2 at = node->worldPoint(node->size().center());
    Input& input = _game.app().input();
    input.touchBegan(at);
    frames(held);
    input.touchEnded(at);
    frames(3);
    return {};
}

std::string Journey::swipe(const std::string& path, float x, float y) {
    Node* node = findShown(path);
    if (!node) return "no such node shows";
    const Vec2 from = node->worldPoint(node->size().center());
    Input& input = _game.app().input();
    input.touchBegan(from);
    // Ten equal moves with a frame after each let the game see a motion instead of a jump: x = 200
    // moves by 20 a frame. The release comes at the full distance.
    for (int i = 1; i <= 10; ++i) {
        input.touchMoved(from + Vec2{x, y} * (i / 10.0f));
        frames(1);
    }
    input.touchEnded(from + Vec2{x, y});
    frames(1);
    return {};
}

std::string Journey::run(const StepWords& words) {
    const std::string& verb = words[0];
    const auto word = [&](size_t i) { return i < words.size() ? words[i] : std::string(); };
    // A missing word or one that is no number gives 0. In "wait node btn_guest within 20" the last
    // word but one is "within", so the last becomes the patience.
    const auto number = [&](size_t i) { return std::atof(word(i).c_str()); };
    // "... within 20" at the end of a wait.
    const double patience =
        words.size() > 3 && words[words.size() - 2] == "within" ? number(words.size() - 1) : kPatience;

    // The longer name is tried first: "expect popup shop" looks for "expect popup", then for
    // "expect". Under each name the journey's own steps come before those of features, and both
    // before the verbs below, which they can therefore replace.
    for (const std::string& name : {verb + " " + word(1), verb}) {
        if (const auto own = _steps.find(name); own != _steps.end()) return own->second(words);
        if (const JourneyStep ofFeature = findJourneyStep(name)) return ofFeature(words);
    }
    if (verb == "wait") {
        const std::string what = word(1), name = word(2);
        if (what == "scene")
            return waitFor(patience, "scene " + name, [&] { return scene() && scene()->sceneName == name; });
        if (what == "node") return waitFor(patience, "node " + name, [&] { return findShown(name) != nullptr; });
        if (what == "gone") return waitFor(patience, "the end of " + name, [&] { return findShown(name) == nullptr; });
        if (what == "text") return waitFor(patience, "text " + name, [&] { return textShows(name); });
        // Only a positive number is a pause; "wait 0" falls through to the usage.
        if (words.size() == 2 && number(1) > 0) {
            _game.app().play(number(1));
            return std::string();
        }
        return "wait scene|node|gone|text NAME [within SECONDS], or wait SECONDS";
    }
    if (verb == "tap") return tap(word(1), 3);
    // 72 frames are 1.2 seconds at 60 frames a second, against the 3 frames of a tap.
    if (verb == "hold") return tap(word(1), 72);
    if (verb == "swipe") return swipe(word(1), static_cast<float>(number(2)), static_cast<float>(number(3)));
    if (verb == "back") {
        _game.app().input().keyReleased(Key::Back);
        frames(3);
        return std::string();
    }
    if (verb == "expect") {
        const std::string what = word(1), name = word(2);
        // Has to stand before the line that causes the error, because step() checks the log after
        // each line. A text with blanks needs quotes to count as one word.
        if (what == "fault" && words.size() == 3) {
            _faults.expect(name);
            return {};
        }
        // Unlike a wait, these look once, at what shows now.
        if (what == "text") return textShows(name) ? "" : "no such text shows";
        if (what == "no" && name == "text") return textShows(word(3)) ? "it shows" : "";
        if (what == "node") return findShown(name) ? "" : "no such node shows";
        if (what == "no" && name == "node") return findShown(word(3)) ? "it shows" : "";
        return "expect [no] text|node NAME";
    }
    if (verb == "picture") {
        // The first picture is drawn and saved in any case, and the exchange notes that. Later
        // ones are saved only with _drawsAll; otherwise a frame is visited without writing a file,
        // so the step still takes one frame.
        if (std::exchange(_hasDrawn, true) && !_drawsAll) {
            _game.app().visitNextFrame();
            frames(1);
            return {};
        }
        const std::string file = _folder + "/" + word(1) + ".png";
        // Drawing must be requested before the frame runs, and the screenshot read after it.
        _game.app().drawNextFrame();
        frames(1);
        if (!_game.app().renderer().screenshot(file)) return "could not save " + file;
        return {};
    }
    if (verb == "restart") {
        _game.restart();
        return std::string();
    }
    // The commas run in order: switch the connection, play three frames so the game can react,
    // then return the empty text.
    if (verb == "offline" || verb == "online") return _game.setOnline(verb == "online"), frames(3), std::string();
    if (verb == "background" || verb == "foreground") {
        _game.app().setBackground(verb == "background");
        frames(3);
        return std::string();
    }
    return "unknown step";
}

}
