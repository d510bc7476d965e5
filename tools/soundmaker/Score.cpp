/*
 * Turns the text of a score into parts with timed notes, one line at a time. A line that begins
 * with a word changes a setting or opens a part, and an indented one adds notes to the part opened
 * last. The time, the note length and the shower carry over from line to line, so the order of
 * lines matters: a tempo has to stand before the notes it is meant for. Errors from the helpers
 * below gain their line number on the way out.
 */
#include "tools/soundmaker/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <random>
#include <sstream>
#include <stdexcept>

namespace {

// The whole text has to be used up, so "12x" fails, and so does an empty text.
template <class T>
T number(std::string_view text) {
    T value{};
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (fault != std::errc() || end != text.data() + text.size())
        throw std::runtime_error(fmt::format("\"{}\" is no number", text));
    return value;
}

/// "c4" is the middle one, "f#5" a half tone above f, "bb3" one below b.
float frequency(std::string_view pitch) {
    // The place of a letter is its distance from c in half tones; the blanks stand for the black
    // keys, which is why a blank is refused as a name. For "a4" the sum is 0 + 9 + 0 - 9 = 0,
    // which gives 440 Hz; for "bb3" it is -12 + 11 - 1 - 9 = -11, about 233 Hz.
    constexpr std::string_view names = "c d ef g a b";
    const size_t name = pitch.empty() ? names.npos : names.find(pitch[0]);
    if (name == names.npos || pitch[0] == ' ') throw std::runtime_error(fmt::format("\"{}\" is no pitch", pitch));
    const int sign = pitch.size() < 3 ? 0 : pitch[1] == '#' ? 1 : pitch[1] == 'b' ? -1 : 0;
    const int octave = number<int>(pitch.substr(sign ? 2 : 1));
    return 440 * std::exp2(static_cast<float>((octave - 4) * 12 + static_cast<int>(name) + sign - 9) / 12);
}

class Reader {
public:
    Score read(const std::string& text) {
        std::istringstream lines(text);
        int count = 0;
        for (std::string line; std::getline(lines, line);) try {
                ++count;
                // A remark needs the blank behind its "#", otherwise "f#5" would be cut in two.
                readLine(line.substr(0, line.find("# ")));
            } catch (const std::runtime_error& fault) {
                throw std::runtime_error(fmt::format("line {}: {}", count, fault.what()));
            }
        // Silence counts towards the length as well, so a score of rests alone passes.
        if (_score.seconds <= 0) throw std::runtime_error("no note in it");
        return std::move(_score);
    }

private:
    void readLine(const std::string& line) {
        if (line.empty() || line[0] == '#') return;
        if (line[0] == ' ') return readNotes(line);
        const size_t colon = std::min(line.find(':'), line.size());
        std::istringstream words(line.substr(0, colon));
        std::string word;
        words >> word;
        // Seconds for a quarter note: a tempo of 120 gives 0.5.
        if (word == "tempo") return void(_beat = 60 / next(words));
        if (word == "level") return void(_score.level = next(words));
        if (word == "room") return void(_score.room = next(words));
        if (word == "loop") return void(_score.loops = true);
        const Voice* voice = findVoice(word);
        if (!voice) throw std::runtime_error(fmt::format("\"{}\" is neither a setting nor a voice", word));
        _score.parts.push_back({voice});
        // Nothing of the part before may leak into this one: it starts at 0 with quarter notes and
        // no shower, unless the words behind the voice say otherwise.
        _begin = 0, _length = _beat, _shower = 0;
        while (words >> word) {
            if (word == "volume")
                _score.parts.back().volume = next(words);
            else if (word == "pan")
                _score.parts.back().pan = next(words);
            else if (word == "at")
                _begin = next(words);
            else if (word == "shower")
                _shower = static_cast<int>(next(words)), _showerSeconds = next(words);
            else
                throw std::runtime_error(fmt::format("what is \"{}\"?", word));
        }
        _now = _begin;
        // Without a colon this is the empty end of the line, and the notes come from the indented
        // lines below.
        readNotes(line.substr(std::min(colon + 1, line.size())));
    }

    // When the line has run out, the word stays empty and number throws.
    static float next(std::istringstream& words) {
        std::string word;
        words >> word;
        return number<float>(word);
    }

    void readNotes(const std::string& line) {
        if (_score.parts.empty()) throw std::runtime_error("notes without a voice");
        std::vector<Note>& notes = _score.parts.back().notes;
        const size_t before = notes.size();
        std::istringstream words(line);
        for (std::string word; words >> word;)
            if (word != "|") readNote(word, notes);
        // Only the notes of this line are scattered; those in front of `before` stay where they
        // are.
        if (_shower) scatter(notes, before);
        for (const Note& note : notes) _score.seconds = std::max(_score.seconds, note.start + note.seconds);
        // Rests at the end make the sound longer too, which sets the point where a loop closes.
        _score.seconds = std::max(_score.seconds, _now);
    }

    /// "c4+e4+g4/8" is a chord, "c4>c6/2" glides, "-/4" is silence. "/8" is an eighth, "/8." half as long again; it
    /// holds for the notes behind it.
    void readNote(std::string_view word, std::vector<Note>& notes) {
        const size_t slash = std::min(word.find('/'), word.size());
        if (slash < word.size()) {
            std::string_view length = word.substr(slash + 1);
            const bool isDotted = length.ends_with('.');
            if (isDotted) length.remove_suffix(1);
            // At 120 beats a minute "/8." gives 4 * 0.5 / 8 * 1.5 = 0.375 seconds. The lower bound
            // of 0.1 keeps a zero or negative length from getting through.
            _length = 4 * _beat / std::max(number<float>(length), 0.1f) * (isDotted ? 1.5 : 1);
        }
        std::string_view pitches = word.substr(0, slash);
        // The time moves on only after this loop, so the notes of a chord start together. A word
        // with nothing in front of its slash passes as a rest.
        while (pitches != "-" && !pitches.empty()) {
            const std::string_view pitch = pitches.substr(0, pitches.find('+'));
            pitches.remove_prefix(std::min(pitch.size() + 1, pitches.size()));
            const size_t way = pitch.find('>');
            const float from = frequency(pitch.substr(0, way));
            const float to = way == pitch.npos ? from : frequency(pitch.substr(way + 1));
            notes.push_back({_now, _length, from, to, 0.9f + 0.1f * chance()});
        }
        _now += _length;
    }

    /// The notes fall at any moment, ever more sparsely.
    void scatter(std::vector<Note>& notes, size_t before) {
        // A copy, because the notes it is drawn from are removed next.
        const std::vector<Note> choice(notes.begin() + static_cast<ptrdiff_t>(before), notes.end());
        notes.resize(before);
        if (choice.empty()) return;
        for (int i = 0; i < _shower; ++i) {
            Note note = choice[static_cast<size_t>(chance() * choice.size())];
            // The power pulls the moments towards the beginning: 0.5 becomes about 0.33, so half
            // of the notes are expected in the first third of the shower.
            note.start = _begin + _showerSeconds * std::pow(chance(), 1.6f);
            note.strength = 0.3f + 0.7f * chance();
            notes.push_back(note);
        }
        // The next indented line showers over the same stretch instead of following this one.
        _now = _begin;
    }

    float chance() { return static_cast<float>(_random() - _random.min()) / (_random.max() - _random.min() + 1.f); }

    Score _score;
    double _beat = 0.5, _begin = 0, _now = 0, _length = 0.5;
    int _shower = 0;
    float _showerSeconds = 0;
    // The fixed seed makes a score sound the same each time. Every draw moves the sequence on, so
    // an added note changes the strengths of those behind it.
    std::minstd_rand _random{7};
};

}

Score readScore(const std::string& text) { return Reader().read(text); }
