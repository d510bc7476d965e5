/*
 * Plays small clips on nodes of a test scene and checks the values, events and log lines that come
 * of it. Each test writes its clip as a file in the package, builds a player that lists it and
 * moves time on frame by frame or in one longer run. Wrap mode 1 plays a clip once and 2 repeats
 * it. A clip's file is needed only when the clip is played, so a player may list names that are
 * written later or not at all.
 */
#include "src/UI/CreatorUI/Animation.h"

#include "src/UI/CreatorUI/Controllers.h"
#include "tests/client/UI/PackageFixture.h"

namespace ravo {
namespace {

class AnimationTest : public PackageFixture {
protected:
    /// Writes the clip "shop/clips/<name>" from its curveData.
    void clip(const std::string& name, double duration, int wrapMode, const std::string& curves,
              const std::string& events = "") {
        // Doubled braces in the format come out as single ones. The curves go between the braces
        // of curveData and the events between the brackets of their list, so callers pass the
        // members without the outer pair.
        write("shop/clips/" + name,
              fmt::format(R"({{"__type__": "Clip", "_name": "{}", "_duration": {}, "sample": 60, "speed": 1,
            "wrapMode": {}, "curveData": {{{}}}, "events": [{}], "_native": "", "_objFlags": 0}})",
                          name, duration, wrapMode, curves, events));
    }
    /// A node in the scene, with a child "zx", that may play these clips; the first one is the default.
    Animation& player(const std::vector<std::string>& clips, bool playOnLoad = false) {
        Value list = Value::list();
        for (const auto& clip : clips) list.push("shop/clips/" + clip);
        Node& node = *stage().addChild(Node::create());
        node.addChild(Node::create())->setName("zx");
        // Goes through the same registration by name as a real package, with the first clip as
        // default, so the list must not be empty. The cast relies on that name standing for
        // Animation.
        return static_cast<Animation&>(*addController(
            node,
            Value::map(
                {{"name", "UI/CreatorUI/Animation"},
                 {"config", Value::map({{"clipList", list}, {"defaultClip", list[0]}, {"playOnLoad", playOnLoad}})}})));
    }
    // A single frame of this length, so a test decides exactly where each step lands.
    void play(double seconds) { app.frame(seconds); }
};

TEST_F(AnimationTest, SetsEveryPropertyOnItsNode) {
    clip("all", 1, 1, R"(
        "props": {"opacity": [{"frame": 0, "value": 0}, {"frame": 1, "value": 200}],
                  "position": [{"frame": 0, "value": [0, 10, 0]}, {"frame": 1, "value": [100, 30, 0]}],
                  "angle": [{"frame": 0, "value": 0}, {"frame": 1, "value": -40}]},
        "paths": {"zx": {"props": {"scale": [{"frame": 0, "value": {"__type__": "Vec2", "x": 1, "y": 1}},
                                             {"frame": 1, "value": {"__type__": "Vec2", "x": 3, "y": 5}}],
                                   "active": [{"frame": 0, "value": false}, {"frame": 0.5, "value": true}]}, "comps": {}},
                  "no/such/node": {"props": {"scaleY": [{"frame": 0, "value": 0}]}}})");
    Animation& animation = player({"all"});
    const Node& node = animation.node();
    const Node& child = *node.childByName("zx");
    animation.play();
    EXPECT_EQ(node.opacity(), 0);
    EXPECT_FALSE(child.visible()) << "a clip's first values hold at once";
    // Half of the clip has passed, so each value is halfway: opacity 100 of 200, x 50 of 100, y 20
    // between 10 and 30, and the scale 2 by 3 between 1 by 1 and 3 by 5.
    for (int i = 0; i < 5; ++i) play(0.1);
    EXPECT_EQ(node.opacity(), 100);
    EXPECT_NEAR(node.position().x, 50, 0.01);
    EXPECT_NEAR(node.position().y, 20, 0.01);
    EXPECT_NEAR(node.rotation(), -20, 0.01);
    EXPECT_NEAR(child.scale().x, 2, 0.01);
    EXPECT_NEAR(child.scale().y, 3, 0.01);
    // Six more frames make 1.1 seconds, past the end of the clip: the last values stay and the
    // player stops.
    for (int i = 0; i < 6; ++i) play(0.1);
    EXPECT_TRUE(child.visible());
    EXPECT_EQ(child.scale(), (Vec2{3, 5}));
    EXPECT_FALSE(animation.playing());
    // The clip also names a node that does not exist; it is passed over without a word in the log.
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

TEST_F(AnimationTest, CurvesShapeTheWayBetweenKeyframes) {
    // The expected values follow from the curves over a way of 100: cubicIn at 0.5 gives 0.125, so
    // 12.5, and cubicInOut at 0.25 gives 4 * 0.25^3 = 0.0625, so 6.25.
    const struct {
        const char* curve;
        double at, value;
    } kCases[] = {
        {"", 0.25, 25},          {"quadIn", 0.5, 25},        {"cubicIn", 0.5, 12.5},
        {"cubicOut", 0.5, 87.5}, {"cubicInOut", 0.25, 6.25}, {"cubicInOut", 0.75, 93.75},
    };
    for (const auto& [curve, at, value] : kCases) {
        // The time is part of the name because cubicInOut comes twice and each case needs a file
        // of its own.
        const std::string name = fmt::format("{}{}", curve, at * 100);
        const std::string easing = *curve ? fmt::format(R"(, "curve": "{}")", curve) : "";
        // The curve starts after 0, and the last keyframe's easing has no effect.
        clip(name, 3, 1,
             fmt::format(R"("props": {{"angle": [{{"frame": 1, "value": 0{0}}}, {{"frame": 2, "value": 100{0}}}]}})",
                         easing));
        const auto loaded = Clip::load("shop/clips/" + name);
        const auto& keys = loaded->curves.at(0);
        // The keyframes stand at 1 and 2, so a case's time counts from 1. Before the first
        // keyframe its value holds, and after the last one the last value.
        EXPECT_NEAR(keys.at(1 + at)[0], value, 0.01) << curve;
        EXPECT_EQ(keys.at(0)[0], 0) << curve;
        EXPECT_EQ(keys.at(2.5)[0], 100) << curve;
    }
}

TEST_F(AnimationTest, EventsAtTheEndFireOnce) {
    // Seventh parts: no whole number of frames, and the event a hair behind the end.
    clip("once", 0.14285714285714285, 1, "", R"({"frame": 0.1428571428571429, "func": "onEnd", "params": [7]})");
    Animation& animation = player({"once"}, true);
    int ends = 0;
    bool playing = true;
    animation.onEvent("onEnd",
                      [&](const Value& params) { ends += params[0].asInt() == 7, playing = animation.playing(); });
    app.play(1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(playing) << "the clip has finished when its last event comes";
    animation.play();
    animation.stop();
    app.play(1);
    EXPECT_EQ(ends, 1) << "a stopped clip does not end";
}

TEST_F(AnimationTest, LoopsStartAgainWithTheirEvents) {
    clip("loop", 0.5, 2, R"("props": {"angle": [{"frame": 0, "value": 0}, {"frame": 0.5, "value": 50}]})",
         R"({"frame": 0, "func": "start", "params": []}, {"frame": 0.5, "func": "end", "params": []})");
    Animation& animation = player({"loop"});
    std::string calls;
    animation.onEvent("start", [&] { calls += 's'; });
    animation.onEvent("end", [&] { calls += 'e'; });
    animation.play();
    // Twelve frames make 1.2 seconds: two full rounds of 0.5 and 0.2 of a third. That gives start
    // and end twice and one more start, and an angle of 0.2 / 0.5 * 50 = 20.
    for (int i = 0; i < 12; ++i) play(0.1);
    EXPECT_EQ(calls, "seses");
    EXPECT_NEAR(animation.node().rotation(), 20, 0.01);
}

TEST_F(AnimationTest, HandlersMayStartAClipOrEndTheNode) {
    const std::string event = R"({"frame": 0.1, "func": "onEnd", "params": []})";
    // The clip has the same event twice at the same time, so the first call can change things
    // while the second is still due.
    clip("first", 0.1, 1, "", event + ", " + event);
    clip("second", 0.1, 1, R"("props": {"angle": [{"frame": 0.1, "value": 9}]})", event);
    Animation& chained = player({"first", "second"});
    int ends = 0;
    chained.onEvent("onEnd", [&] {
        // Only the first call starts the other clip; without the condition each end would start it
        // again. The second clip's own event then makes the count 2, where a leftover from the
        // first clip would make it 3.
        if (++ends == 1) chained.play("second");
    });
    chained.play("first");
    app.play(1);
    EXPECT_EQ(ends, 2) << "the second event of the first clip went with it";
    EXPECT_EQ(chained.node().rotation(), 9);

    Animation& removed = player({"first"});
    // The handle is taken before the node goes, as the reference to its player must not be used
    // afterwards. The handle turns empty once the node is gone.
    const NodeHandle node(&removed.node());
    // Removes the node from inside its own event, and the second event must not come any more: the
    // count rises from 2 to 3 and not to 4.
    removed.onEvent("onEnd", [&] { ++ends, node->removeFromParent(); });
    removed.play();
    app.play(1);
    EXPECT_EQ(ends, 3);
    EXPECT_FALSE(node);
}

TEST_F(AnimationTest, EmptyAndBrokenClipsChangeNothing) {
    write(
        "shop/clips/empty",
        R"({"__type__": "Clip", "_name": "", "_duration": 0, "_objFlags": 0, "curveData": {}, "events": [], "sample": 60})");
    // Three of the four files do not exist yet. The log stays empty after the first play, which
    // shows that a clip is read when it is played and not when it is listed.
    Animation& animation = player({"empty", "missing", "wrong", "flash"});
    EXPECT_TRUE(animation.play());
    EXPECT_FALSE(animation.playing()) << "an empty clip ends at once";
    EXPECT_EQ(log.lines(), std::vector<std::string>{});

    // A name outside the player's list is refused by the return value, while a listed one without
    // a file is reported in the log.
    EXPECT_FALSE(animation.play("unlisted"));
    animation.play("missing");
    EXPECT_TRUE(log.has("shop/clips/missing: no such file"));
    clip("wrong", 1, 1,
         R"("props": {"colour": [], "angle": [{"frame": 0, "value": "x"}, {"frame": 1, "value": 5, "curve": "wobble"},
                                     {"frame": 0.5, "value": 6}], "scale": [{"frame": 0, "value": [1, 1, 1]}]})");
    animation.play("wrong");
    EXPECT_TRUE(log.has("colour: no such property"));
    EXPECT_TRUE(log.has("angle: the value at 0 has not the form of angle"));
    EXPECT_TRUE(log.has("angle: unknown curve \"wobble\""));
    EXPECT_TRUE(log.has("angle: the keyframe at 0.5 comes after a later one"));
    EXPECT_TRUE(log.has("scale: the value at 0 has not the form of scale"));
    // The broken keyframe at 0 is left out, so the first one that remains has the value 5 at frame
    // 1. It holds from the start of the clip, so no frame has to pass before the check.
    EXPECT_EQ(animation.node().rotation(), 5) << "what is right still plays";

    clip("flash", 0, 2, "");
    animation.play("flash");
    app.frame();  // would never come back from a loop without length
    EXPECT_TRUE(log.has("too short to repeat"));
}

}
}
