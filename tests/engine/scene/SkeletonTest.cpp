/*
 * Plays small skeletons in an App that doesn't draw and checks where slots and attached nodes
 * stand after given times. The fixture parses JSON constants into shared data through read, puts a
 * Skeleton on the app's overlay and hands back a Handle. Tests of motion start an animation with
 * play and let time pass with app.play, so times add up within one test. The later tests give
 * altered texts to read, or files to Skeleton::create, and expect a null result with a reason.
 */
#include "engine/scene/Skeleton.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/SkeletonData.h"
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace ravo {
namespace {

struct Page : Texture {
    Page() { width = height = 64; }
};

constexpr auto atlas = R"({"red": [0, 0, 20, 20], "blue": [20, 0, 20, 20]})";
// At rest the right end of "front" lies at (30, 20): 10 from the image's middle, doubled by the
// arm's scale to 20, then moved by the arm's (0, 20) and the root's (10, 0). Keys start with their
// time, so "swing" lasts 2 seconds by its last key, while "rise" states 3 although its last key is
// at 2.
constexpr auto arm = R"({
  "bones": [{"name": "root", "at": [10, 0]}, {"name": "arm", "parent": "root", "at": [0, 20], "scale": [2, 1]}],
  "slots": [{"name": "back", "bone": "root", "image": "red"}, {"name": "front", "bone": "arm", "image": "blue"}],
  "animations": {
    "swing": {"bones": {"root": {"rotate": [[0, 0], [1, 90, "step"], [2, 180]]}}},
    "rise": {"duration": 3, "bones": {"arm": {"move": [[0, 0, 20, [0.5, 0, 0.5, 1]], [2, 0, 120]]}}}
  }
})";

std::shared_ptr<const SkeletonData> read(std::string_view skeleton, std::string_view images, std::string& fault) {
    return SkeletonData::read(json::parse(skeleton), json::parse(images), std::make_shared<Page>(), fault);
}

struct SkeletonTest : testing::Test {
    App app{{.draws = false}};
    Handle<Skeleton> add(std::string_view text = arm) {
        std::string fault;
        auto data = read(text, atlas, fault);
        EXPECT_EQ(fault, "");
        return app.overlay().addChild(std::make_unique<Skeleton>(std::move(data)));
    }
    /// Where the slot's image has its right end's middle.
    static Vec2 tip(const Skeleton& skeleton) {
        const Vec2 at = skeleton.slotTransform("front").apply({10, 0});
        return {std::round(at.x), std::round(at.y)};
    }
};

TEST_F(SkeletonTest, BonesCarryTheirChildren) {
    const auto skeleton = add();
    EXPECT_EQ(tip(*skeleton), Vec2(30, 20));
    EXPECT_TRUE(skeleton->play("swing"));
    // The offset (20, 20) from the root, turned clockwise by 45 degrees, becomes (28.28, 0); with
    // the root's 10 that rounds to (38, 0).
    app.play(0.5);
    EXPECT_EQ(tip(*skeleton), Vec2(38, 0)) << "half way to a quarter turn, clockwise";
    // The time is now 1.7; without the step the angle would be 153 degrees instead of 90.
    app.play(1.2);
    EXPECT_EQ(tip(*skeleton), Vec2(30, -20)) << "a step holds until the next key";
    app.play(0.5);
    EXPECT_EQ(tip(*skeleton), Vec2(-10, -20));

    EXPECT_FALSE(skeleton->play("sleep"));
    EXPECT_EQ(tip(*skeleton), Vec2(-10, -20));
    // "rise" has keys for the arm only, so the root keeps the half turn that "swing" left until
    // the setup pose is restored.
    skeleton->play("rise");
    EXPECT_EQ(tip(*skeleton), Vec2(-10, -20)) << "what it has no keys for stays";
    skeleton->setToSetupPose();
    EXPECT_EQ(tip(*skeleton), Vec2(30, 20));
    skeleton->play("rise");
    // A straight line from 20 to 120 would be at 45 here, so a result below 40 shows the curve at
    // work. At half time the symmetric curve meets the line again, at 70.
    app.play(0.5);
    EXPECT_GT(tip(*skeleton).y, 20);
    EXPECT_LT(tip(*skeleton).y, 40) << "the curve starts slowly";
    app.play(0.5);
    EXPECT_EQ(tip(*skeleton).y, 70);
}

TEST_F(SkeletonTest, TellsTheEndOfEveryPass) {
    const auto skeleton = add();
    std::string ends;
    skeleton->setOnComplete([&ends](const std::string& name) { ends += name + ' '; });
    skeleton->play("swing", true);
    // Two passes of 2 seconds fit in 4.1. Time scale 0 then adds nothing, and 0.5 seconds at scale
    // 4 add 2 more, which passes the third end at 6.
    app.play(4.1);
    EXPECT_EQ(ends, "swing swing ");
    skeleton->setTimeScale(0);
    app.play(5);
    skeleton->setTimeScale(4);
    app.play(0.5);
    EXPECT_EQ(ends, "swing swing swing ");
    skeleton->setTimeScale(1);
    skeleton->play("rise");
    EXPECT_EQ(skeleton->duration("rise"), 3);
    app.play(10);
    EXPECT_EQ(ends, "swing swing swing rise ");
    skeleton->play("rise");
    skeleton->pause();
    app.play(10);
    EXPECT_EQ(ends, "swing swing swing rise ");
}

TEST_F(SkeletonTest, ItsEndMayChangeOrRemoveIt) {
    const auto skeleton = add();
    int ends = 0;
    skeleton->setOnComplete([&, skeleton](const std::string& name) {
        ++ends;
        if (name == "swing") {
            skeleton->play("rise", true);
            return;
        }
        // The captured handle is used once more after this line, so a running callback has to stay
        // alive while it is replaced.
        skeleton->setOnComplete({});
        skeleton->removeFromParent();
    });
    skeleton->play("swing", true);
    app.play(2.1);
    EXPECT_EQ(skeleton->animation(), "rise");
    // Three passes of "rise" would fit in here; only the first is reported, since the callback
    // then takes itself and the skeleton away.
    app.play(9);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(skeleton.alive());
}

TEST_F(SkeletonTest, NodesFollowTheirSlot) {
    const auto skeleton = add();
    EXPECT_EQ(skeleton->slotNode("hat"), nullptr);
    EXPECT_FALSE(skeleton->addToSlot("hat", Node::create()));
    Own<Node> made = Node::create();
    const NodeHandle hat = made.get();
    EXPECT_TRUE(skeleton->addToSlot("front", std::move(made), {10, 0}));
    skeleton->play("swing");
    // The stops at 0.6, 1.2, 1.8 and 2.4 seconds cover the even turn, the held step twice and the
    // time after the end.
    for (int i = 0; i < 4; ++i) {
        app.play(0.6);
        const Vec2 at = hat->worldPoint(), expected = skeleton->slotTransform("front").apply({10, 0});
        EXPECT_NEAR(at.x, expected.x, 0.01);
        EXPECT_NEAR(at.y, expected.y, 0.01);
    }
}

TEST_F(SkeletonTest, RefusesWhatWouldHurt) {
    // Each case swaps the first place where "from" stands in arm for "to", and the fault has to
    // contain "says".
    const struct {
        const char *what, *from, *to, *says;
    } cases[] = {
        {"its own parent", R"("name": "root",)", R"("name": "root", "parent": "root",)", "stands before"},
        {"parents in a ring", R"("name": "root",)", R"("name": "root", "parent": "arm",)", "stands before"},
        {"two of one name", R"("name": "arm",)", R"("name": "root",)", "two bones"},
        {"no such bone", R"("bone": "arm")", R"("bone": "leg")", "\"leg\" is not a bone"},
        {"no such image", R"("image": "blue")", R"("image": "green")", "\"green\" is not an image"},
        {"a track of no bone", R"({"arm": {)", R"({"leg": {)", "\"leg\" is not a bone"},
        {"a time before the start", R"([[0, 0], [1, 90)", R"([[-1, 0], [1, 90)", "order of time"},
        {"times that run back", R"([1, 90, "step"])", R"([3, 90, "step"])", "order of time"},
        {"too large for a float", R"("at": [10, 0])", R"("at": [1e300, 0])", "number"},
        {"a text for a number", R"("at": [10, 0])", R"("at": ["x", 0])", "number"},
        {"a key without a value", R"([2, 180])", R"([2])", "lacks a number"},
        {"a curve that runs back", R"([0.5, 0, 0.5, 1])", R"([1.5, 0, 0.5, 1])", "curve"},
        {"a track without keys", R"([[0, 0], [1, 90, "step"], [2, 180]])", "[]", "without keys"},
        {"a duration below none", R"("duration": 3)", R"("duration": -3)", "duration"},
        {"no bones at all", R"("bones": [)", R"("bones": 7, "x": [)", "bone"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        std::string text = arm, fault;
        ASSERT_NE(text.find(c.from), text.npos);
        text.replace(text.find(c.from), std::string_view(c.from).size(), c.to);
        // The altered text must still be JSON, so that the refusal comes from SkeletonData and not
        // from the parser.
        ASSERT_FALSE(json::parse(text).isNone()) << "the test's own text";
        EXPECT_EQ(read(text, atlas, fault), nullptr);
        EXPECT_NE(fault.find(c.says), fault.npos) << fault;
    }
    std::string fault;
    // The blue image would reach from 60 to 80 on a page 64 wide.
    EXPECT_EQ(read(arm, R"({"red": [0, 0, 20, 20], "blue": [60, 0, 20, 20]})", fault), nullptr);
    EXPECT_NE(fault.find("outside"), fault.npos) << fault;
}

TEST_F(SkeletonTest, MissingAndBrokenFilesGiveNone) {
    const std::string folder = app.files().writablePath();
    app.files().addSearchPath(folder);
    app.files().write(folder + "half.json", R"({"bones": [)");
    app.files().write(folder + "half.atlas", "{}");
    app.files().write(folder + "bare.json", arm);
    app.files().write(folder + "bare.atlas", atlas);
    // The first name has no files, the second a skeleton cut off in the middle, and the third two
    // sound texts but no page image beside them.
    for (const char* name : {"nowhere/spine", "half", "bare"}) {
        log::Capture lines;
        EXPECT_EQ(Skeleton::create(name), nullptr);
        EXPECT_EQ(lines.lines().size(), 1u);
        EXPECT_TRUE(lines.has(name));
    }
}

// Every skeleton that the packages bring can be played, in a loop that closes.
TEST_F(SkeletonTest, TheGamesOwnAreSound) {
    int found = 0;
    for (const std::string& root : app.files().searchPaths()) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
            if (entry.path().extension() != ".atlas") continue;
            ++found;
            const std::string path = entry.path().lexically_relative(root).replace_extension();
            SCOPED_TRACE(path);
            EXPECT_NE(Skeleton::create(path), nullptr);
        }
    }
    // Without a lower bound, search paths that hold no atlas would pass with nothing checked.
    EXPECT_GE(found, 4);
}

}
}
