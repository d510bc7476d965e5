// Scores become sounds that the engine plays.

#include "engine/audio/Audio.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <sstream>
#include <vector>

namespace ravo {

// Runs the soundmaker tool on a score and reads back either its complaint or the samples it wrote.
// All files lie in the fixture's folder and are replaced by the next call of make.
struct SoundmakerTest : testing::Test {
    /// What the tool had to say; empty when it made the sound.
    std::string make(const std::string& score) const {
        // The temporary stream closes here, so the score is complete on disk before the tool
        // starts.
        std::ofstream(folder / "score") << score;
        const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "soundmaker";
        const std::string command =
            tool.string() + ' ' + (folder / "score") + ' ' + (folder / "sound.wav") + " 2>" + (folder / "said");
        return std::system(command.c_str()) == 0 ? "" : read("said");
    }
    std::string read(const std::string& name) const {
        std::stringstream bytes;
        bytes << std::ifstream(folder / name, std::ios::binary).rdbuf();
        return std::move(bytes).str();
    }
    /// Left and right in turn.
    std::vector<int16_t> samples() const {
        // The first 44 bytes are the WAV header; what follows is copied as 16-bit samples in the
        // byte order of the machine.
        const std::string bytes = read("sound.wav").substr(44);
        std::vector<int16_t> result(bytes.size() / 2);
        std::memcpy(result.data(), bytes.data(), result.size() * 2);
        return result;
    }
    TempFolder folder;
};

TEST_F(SoundmakerTest, ASoundDiesAwayAndALoopClosesWithoutAClick) {
    ASSERT_EQ(make("level 0.5\nbell: a4/8\n"), "");
    const auto bell = samples();
    const auto loudest = std::ranges::max(bell, {}, [](int sample) { return std::abs(sample); });
    // Level 0.5 means half of full scale: 0.5 * 32768 = 16384, give or take rounding.
    EXPECT_NEAR(std::abs(loudest), 16384, 2);
    EXPECT_LT(std::abs(bell.back()), 5);
    Audio audio(false);
    EXPECT_TRUE(audio.playMusic(folder / "sound.wav", true));

    ASSERT_EQ(make("tempo 120\nloop\nkeys: a3/4 e4 a4 e4\n"), "");
    const auto loop = samples();
    // Four quarter notes at 120 beats a minute last 4 * 0.5 = 2 s, times two channels, times
    // 44100. The length given to the first note holds for the others. A tail after the last note
    // would make the file longer.
    ASSERT_EQ(loop.size(), 2 * 2 * 44100u);
    int step = 0;
    // Neighbours in one channel are two entries apart. The largest step inside the loop is the
    // measure for the seam, where the last left sample meets the first: a greater jump there would
    // be heard as a click.
    for (size_t i = 2; i < loop.size(); ++i) step = std::max(step, std::abs(loop[i] - loop[i - 2]));
    EXPECT_LE(std::abs(loop.front() - loop[loop.size() - 2]), step);
    EXPECT_NE(loop.front(), 0);  // the last note still rings
}

TEST_F(SoundmakerTest, AFaultNamesItsLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"bell: c4\nbel: c4\n", "line 2: \"bel\" is neither"}, {"bell: h4\n", "line 1: \"h4\" is no pitch"},
        {"bell: c4/x\n", "line 1: \"x\" is no number"},        {" c4\n", "line 1: notes without a voice"},
        {"bell volume: c4\n", "line 1: \"\" is no number"},    {"# nothing\n", "no note"}};
    // A score that the tool accepts gives empty text, in which no fault is found, so the check
    // fails then too.
    for (const auto& [score, fault] : cases) EXPECT_NE(make(score).find(fault), std::string::npos) << make(score);
}

}
