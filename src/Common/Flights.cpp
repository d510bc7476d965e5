/*
 * Moves coins, chips and other nodes along curves and lines, and shakes the scene. The flights
 * queue their actions on nodes and return at once, many of them with the seconds until the last
 * landing, so that callers can time what follows. Curves come from getBezierControlPoints() as
 * absolute points, while getBezierAction() and getBezierAction_n() give offsets from where the
 * node stands. Flights of many coins add up their launch delays first and time the swelling and
 * the target's pulse back from each landing. Shaking keeps its state in a component on the shaken
 * layer.
 */
#include "src/Common/Flights.h"

#include "engine/App.h"
#include "engine/scene/Sprite.h"
#include "src/Common/GameScene.h"
#include "src/Common/Nodes.h"
#include "src/Common/PlayerHook.h"

#include <numbers>

namespace ravo {

// ---- Into the header ----

float flyCoinsOnButton(const Node* btn_collect, double coins, bool add_coin, Node* fly_parent,
                       Vec2 chipsNodeOffsetPos) {
    // The header gets the balance from before the win, so addCoins() has to come after the flight
    // is started. Without a header the coins are still added and the answer is 0.
    PlayerHook& player = playerHook();
    float seconds = 0;
    if (HeaderWidget* header = player.header.get())
        seconds = header->flyCoins(getWorldPos(btn_collect), player.getCoins(), coins,
                                   fly_parent ? fly_parent : scene(), chipsNodeOffsetPos);
    if (add_coin) player.addCoins(coins, 1);
    return seconds;
}

float flyChipsOnButton(const Node* btn_collect, double chips, bool add_chip, Node* fly_parent,
                       Vec2 chipsNodeOffsetPos) {
    PlayerHook& player = playerHook();
    float seconds = 0;
    if (HeaderWidget* header = player.header.get())
        seconds = header->flyChips(getWorldPos(btn_collect), player.getChips(), chips,
                                   fly_parent ? fly_parent : scene(), chipsNodeOffsetPos);
    if (add_chip) player.addChips(chips);
    return seconds;
}

// ---- Geometry ----

float getAngle(Vec2 p1, Vec2 p2) {
    const Vec2 way = p2 - p1;
    // The slope's angle, from -pi/2 to pi/2: a way and its reverse give the same one, and
    // getBezierControlPoints() makes up for that with a sign. An upright way would divide by zero
    // and is answered apart.
    return way.x == 0 ? std::copysign(std::numbers::pi_v<float> / 2, way.y) : std::atan(way.y / way.x);
}

bool checkDistance(Vec2 p, const std::vector<Vec2>& points, float threshold) {
    // A point exactly at the threshold is far enough, and an empty list passes.
    return std::ranges::none_of(points, [&](Vec2 each) { return getDistance(p, each) < threshold; });
}

FlightCurve getBezierControlPoints(Vec2 from, Vec2 to, int shape) {
    constexpr float kStraight = 120, kDrawn = 302.01490029467f;  // the shapes were drawn on a flight of that length
    struct Polar {
        float angle, distance;
    };
    // By shape (0 or 1), then by control point: the angle is relative to the straight way, the
    // distance belongs to a flight of kDrawn.
    constexpr Polar kShapes[2][2] = {{{-0.32984566595158f, 228.03727765433f}, {0.23561414529594f, 201.09947787103f}},
                                     {{-0.3369014494818f, 176.51062290978f}, {0.3064792571689f, 225.85836269662f}}};
    const float distance = getDistance(from, to);
    // Also catches from == to, which has no direction.
    if (distance < kStraight) return {getMidPoint(from, to, 0.3f), getMidPoint(from, to, 0.7f), to};
    const auto control = [&](Polar drawn) {
        // Leftward flights need the sign to turn the control points towards the target. From (400,
        // 0) to (0, 0), shape 0 has angle -0.33 and distance 228 * 400 / 302 = 302, which puts the
        // first control point at about (114, 98).
        const float angle = getAngle(from, to) + drawn.angle, sign = from.x > to.x ? -1.0f : 1.0f;
        return from + Vec2{std::cos(angle), std::sin(angle)} * (sign * drawn.distance * distance / kDrawn);
    };
    return {control(kShapes[shape][0]), control(kShapes[shape][1]), to};
}

// ---- Many at once ----

namespace ANIMATE {

namespace {

// A float, so that callers dividing by 10 keep the tenths.
float chance(int from, int to) { return static_cast<float>(app().random().whole(from, to)); }
FlightCurve anyCurve(Vec2 from, Vec2 to) {
    return getBezierControlPoints(from, to, static_cast<int>(app().random().whole(0, 1)));
}
Action fly(float seconds, const FlightCurve& path) {
    return action::bezierTo(seconds, path.control1, path.control2, path.end);
}

/// Hidden until its first action; a missing picture flies unseen, so that the times hold.
Own<Sprite> coin(std::string_view image, float scale, Vec2 at) {
    auto made = Sprite::create(image);
    if (!made) made = std::make_unique<Sprite>(nullptr);
    made->setOpacity(0);
    made->setScale(scale);
    made->setPosition(at);
    return made;
}

Action beforeLanding(float landing, const std::function<Action()>& customAction) {
    // Starts 0.4 seconds before landing, so a custom action has that long until the coin is
    // removed. The function is called anew for each coin, as an action belongs to one node.
    return action::sequence(action::wait(landing - 0.4f),
                            customAction ? customAction() : action::scaleBy(0.2f, {1.2f, 1.2f}));
}

/// As if the target were hit.
void pulse(const NodeHandle& target, float landing) {
    // Up and down again in the last 0.1 seconds before landing. It ends at scale 1, whatever scale
    // the target had before.
    if (target)
        target->run(
            action::sequence(action::wait(landing - 0.1f), action::scaleTo(0.05f, 1.2f), action::scaleTo(0.05f, 1)));
}

/// A full turn a second, each coin from another frame on.
Action spin(const FrameSet& set) {
    constexpr int kFrames = 24;
    const std::string pattern = (set.sheet.empty() ? "" : "#") + set.pattern;
    const size_t number = pattern.find("%d");
    std::vector<std::string> frames(kFrames, pattern);
    auto frame = app().random().whole(0, kFrames - 2);
    // Numbers run from 1 to 24 and wrap: a start at 22 gives 23, 24, 1, 2 and so on. A pattern
    // without "%d" repeats one picture.
    for (std::string& name : frames)
        if (number != std::string::npos) name.replace(number, 2, std::to_string(frame++ % kFrames + 1));
    return action::frames(std::move(frames), 1.0f / kFrames, true);
}

}

void bezier_back(Node& parent, Vec2 from, Vec2 to, int count, float duration) {
    const float x = std::abs(to.x - from.x), y = std::abs(to.y - from.y);
    for (int i = 1; i <= count; ++i) {
        Node* flying = parent.addChild(coin("coin.png", chance(5, 6) / 10, from + Vec2{0, 20}));
        const Vec2 high{0.5f * x, (y + 80) * chance(7, 11) / 10}, low{1.2f * x, -80};
        // Coin i starts after i tenths of a second and is gone 0.2 + duration later: the fifth,
        // with a duration of 1, after 1.7 seconds.
        flying->run(action::sequence(action::wait(0.1f * static_cast<float>(i)), action::fadeIn(0.2f),
                                     fly(duration, {high, low, to}), action::removeSelf()));
    }
}

float bezier(Node& parent, Vec2 from, Vec2 to, int count, float duration, const Many& options) {
    // The default spreads the launches over at most about one duration; max() keeps a count of 0
    // from dividing by zero.
    const float interval = options.interval.value_or(duration / static_cast<float>(std::max(count, 1)));
    float delay = 0;
    for (int i = 0; i < count; ++i) {
        Node* flying = parent.addChild(coin(options.textureName, chance(4, 7) / 10 * options.scale, from));
        // Adds up, so the coins start in order and the last delay gives the time to return. With
        // no coins that is just the duration.
        delay += interval * chance(3, 10) / 10;
        flying->run(action::sequence(action::wait(delay), action::fadeIn(0), fly(duration, anyCurve(from, to)),
                                     action::removeSelf()));
        // Runs beside the flight on the same node: one changes the scale, the other the place.
        flying->run(beforeLanding(delay + duration, options.customAction));
        pulse(options.target, delay + duration);
    }
    return delay + duration;
}

/// Between 0.7 and 1.3 intervals apart, and together just as long as the intervals.
static std::vector<float> launches(int count, float interval, bool isStatic) {
    std::vector<float> times;
    float left = interval * static_cast<float>(count), now = 0;
    for (int after = count - 1; after >= 0; --after) {
        const float least = 0.7f * interval, most = 1.3f * interval, others = static_cast<float>(after);
        // Bounds the step so that the coins still to come can fill the rest with steps of 0.7 to
        // 1.3. With 3 coins and interval 1, a first step of 1.3 leaves 1.7, so the second may take
        // 0.7 to 1.0, and the last takes exactly what is left.
        const float low = std::max(least, left - others * most), high = std::min(most, left - others * least);
        // Static launches are half an interval apart, so together they take half the time: 0.5, 1
        // and 1.5 for three coins at interval 1.
        const float step = isStatic ? 0.5f * interval : low + static_cast<float>(app().random().real()) * (high - low);
        left -= step;
        times.push_back(now += step);
    }
    return times;
}

/// The coin turns and swells on a carrier that flies and shrinks.
static void launch(Node& parent, Vec2 from, Vec2 to, float delay, float duration, int number, const NewCoins& options) {
    constexpr float kEndScale = 0.32f;
    // Two nodes, because both the shrinking and the swelling set a scale; on one node they would
    // overwrite each other. Removing the carrier takes the coin with it.
    Node* carrier = parent.addChild(Node::create());
    carrier->setPosition(from);
    carrier->setScale(options.scale);
    carrier->setOpacity(0);
    Node* flying = carrier->addChild(std::make_unique<Sprite>(nullptr));
    flying->setRotation(chance(0, 360));
    if (options.addTextureSpine) options.addTextureSpine(*flying, number);
    flying->run(spin(options.frames));
    // The swelling is over when it lands.
    const auto swell = [] { return action::sequence(action::scaleTo(0.2f, 1.2f), action::scaleTo(0.2f, 1.0f)); };
    flying->run(beforeLanding(delay + duration, options.customAction ? options.customAction : swell));
    // Without a given path all coins take shape 0, unlike bezier(), which draws a shape for each.
    const FlightCurve path = options.bezier_config.value_or(getBezierControlPoints(from, to, 0));
    // scaleTo() is absolute: the carrier ends at kEndScale whatever options.scale was, which sets
    // only the size at the start.
    carrier->run(action::sequence(action::wait(delay), action::fadeIn(0),
                                  action::spawn(fly(duration, path), action::scaleTo(duration, kEndScale)),
                                  action::removeSelf()));
    pulse(options.target, delay + duration);
}

float bezierForNewCoins(Node& parent, Vec2 from, Vec2 to, int count, float duration, const NewCoins& options) {
    // Before any launch, since spin() names frames of this sheet.
    if (!options.frames.sheet.empty()) app().frames().loadSheet(options.frames.sheet + ".plist");
    // By default the launches spread over 2.7 durations: 10 coins with a duration of 1 are 0.27
    // apart on average, the last starts at 2.7 and the answer is 3.7.
    const float interval = options.interval.value_or(2.7f * duration / static_cast<float>(std::max(count, 1)));
    const std::vector<float> times = launches(count, interval, options.staticInterval);
    for (int i = 0; i < count; ++i) launch(parent, from, to, times[i], duration, i + 1, options);
    return (times.empty() ? 0 : times.back()) + duration;
}

// ---- One alone ----

static float flyAlone(Node* node, Vec2 from, Flight& options, Action way) {
    const float seconds = options.beginInterval + options.duration;
    // Without a node the callback runs at once, but the answer is still the full time.
    if (!node) {
        options.callFunc();
        return seconds;
    }
    // The node waits unseen at the start. A showAction stands in for show(), so it has to make the
    // node visible itself, and the time it takes is not in the answer. The node is not removed
    // after landing.
    node->setPosition(from);
    node->setVisible(false);
    node->run(action::sequence(action::wait(options.beginInterval),
                               options.showAction ? std::move(*options.showAction) : action::show(), std::move(way),
                               action::call(std::move(options.callFunc))));
    return seconds;
}

float bezierAction(Node* node, Vec2 from, Vec2 to, Flight options) {
    return flyAlone(node, from, options, fly(options.duration, anyCurve(from, to)));
}

float moveAction(Node* node, Vec2 from, Vec2 to, Flight options) {
    return flyAlone(node, from, options, action::moveTo(options.duration, to));
}

}

// ---- Paths ----

std::vector<Action> getMoveActions(std::vector<Vec2>& points, float interval, float duration, const Glide& options) {
    std::vector<Action> steps;
    if (points.size() < 2) return steps;
    // Copies, because the insertion below can move the vector's contents.
    const Vec2 start = points[0], first = points[1];
    // Changes the caller's vector: the first stretch is split in three. There are now at least
    // four points, so the first and last moves below are different ones.
    points.insert(points.begin() + 1,
                  {getMidPoint(start, first, options.percent1), getMidPoint(start, first, options.percent2)});
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += getDistance(points[i - 1], points[i]);

    steps.push_back(action::place(start));
    steps.push_back(action::show());
    for (size_t i = 1; i < points.size(); ++i) {
        // Time by share of the length keeps the average speed equal on all stretches: 75 of 300 in
        // 2 seconds takes 0.5. If all points coincide, each move takes no time.
        const float seconds = length > 0 ? duration * getDistance(points[i - 1], points[i]) / length : 0;
        Action move = action::moveTo(seconds, points[i]);
        if (i == 1) {
            // Eased before the spawn, so the fade beside it stays even. A rate of 0 or less leaves
            // the move even too.
            if (options.easeRate1 > 0) move = std::move(move).eased(ease::in(options.easeRate1));
            move = action::spawn(std::move(move), action::fadeIn(seconds));
        } else if (i + 1 == points.size()) {
            if (options.easeRate2 > 0) move = std::move(move).eased(ease::out(options.easeRate2));
            move = action::spawn(std::move(move), action::fadeOut(seconds));
        }
        steps.push_back(std::move(move));
    }
    steps.push_back(action::hide());
    if (interval > 0) steps.push_back(action::wait(interval));
    return steps;
}

Action getBezierAction(Vec2 startPos, Vec2 endPos, float duration, float degree, bool toTheRight) {
    // The way turned a quarter to the left and divided by degree, which must not be 0; a larger
    // degree bends less. For a way of (100, 0) and degree 2 the control points are (0, 50) and
    // (100, 50), or (0, -50) and (100, -50) to the right.
    const Vec2 way = endPos - startPos, left = Vec2{-way.y, way.x} * ((toTheRight ? -1 : 1) / degree);
    return action::bezierBy(duration, left, way + left, way);
}

Action getBezierAction_n(Vec2 startPos, Vec2 endPos, float duration, const Bend& bend) {
    const Vec2 way = endPos - startPos, left{-way.y, way.x};
    // The `_a` parts go along the way and the `_l` parts across it, as shares of its length: (100,
    // 0) with 0.25 and 0.5 gives (25, 50). A negative `_l` bends to the right.
    return action::bezierBy(duration, way * bend.p1_a + left * bend.p1_l, way * bend.p2_a + left * bend.p2_l, way);
}

std::vector<double> getSubSteps(double changeValue, int changeCount) {
    // Steps are made only for a decrease of at least 10 for each change and 10 more: with 4
    // changes, from -50 on.
    if (changeValue >= 0 || -changeValue < (changeCount + 1) * 10) return {};
    const double each = std::floor(changeValue / changeCount);
    std::vector<double> steps;
    // Running totals, not single amounts. -101 in 4 gives -26, -52, -78 and then -101 itself,
    // which takes up the rounding.
    for (int i = 1; i < changeCount; ++i) steps.push_back(each * i);
    steps.push_back(changeValue);
    return steps;
}

// ---- Effects ----

void patrolCircle(Node& parent, float duration, float length, std::string_view picName) {
    const Vec2 middle = parent.size().center();
    auto bar = std::make_unique<DrawNode>();
    // Reaches from the turning point to one side only, so a single beam sweeps round. As the
    // stencil it decides which part of the picture shows.
    bar->polygon({{0, length}, {middle.x, length}, {middle.x, -length}, {0, -length}}, Color{});
    bar->setPosition(middle);
    bar->run(action::forever(action::rotateBy(duration, 360)));
    auto* window = parent.addChild(std::make_unique<ClipNode>());
    window->setStencil(std::move(bar));
    // If the picture is missing, the empty window stays in the parent.
    if (auto picture = Sprite::create(picName)) window->addChild(std::move(picture))->setPosition(middle);
}

namespace {

// Shakes one layer by a chain of jumps, each starting the next while `_on` holds. Stopping only
// clears the flag, so the jump under way can bring the layer back to `_rest`.
class Shaking : public Component {
public:
    // One component for each layer, so that a later shake finds the resting place and the jump of
    // an earlier one.
    static Shaking& of(Node& layer) {
        auto* found = layer.component<Shaking>();
        return found ? *found : layer.addComponent<Shaking>();
    }
    void start(std::optional<float> duration, const ShakeScene& how) {
        // A start during a shake is ignored, with its duration and options.
        if (_on) return;
        _on = true;
        _how = how;
        // The timer of a shake that was stopped early may still be waiting and would end this one
        // too soon.
        node().stopAction(kEnd);
        if (duration) node().run(action::sequence(action::wait(*duration), action::call([this] { stop(); })), kEnd);
        if (node().hasAction(kJump)) return;  // the last jump of an earlier shake: it goes on from there
        // Taken only when no jump is running; in mid-jump the position is off, and the layer would
        // drift with every new shake.
        _rest = node().position();
        jump();
    }
    void stop() { _on = false; }  ///< the jump under way ends at the place of rest

private:
    // Separate tags, so that stopping the timer leaves the jump alone.
    static constexpr int kJump = 0x5AC0, kEnd = 0x5AC1;
    void jump() {
        const int most = static_cast<int>(_how.value);
        const float x = static_cast<float>(app().random().whole(-most, most));
        // Puts the jump on a circle of radius value, on the upper half: value 5 and x 3 give y 4.
        const float y = std::sqrt(std::max(0.0f, _how.value * _how.value - x * x));
        // Out in one interval and back in half of one; the flag is looked at only once the layer
        // is at rest again.
        node().run(action::sequence(action::moveTo(_how.interval, _rest + Vec2{x, y}),
                                    action::moveTo(_how.interval / 2, _rest), action::call([this] {
                                        if (_on) jump();
                                    })),
                   kJump);
    }
    bool _on = false;
    Vec2 _rest;
    ShakeScene _how;
};

}

void shakeScene(std::optional<float> duration, const ShakeScene& options) {
    // Does nothing without a scene, even when a layer is given. Without a duration it shakes until
    // stopShakeScene().
    if (scene()) Shaking::of(options.layer ? *options.layer : scene()->layer()).start(duration, options);
}

void stopShakeScene(Node* layer) {
    if (!layer && scene()) layer = &scene()->layer();
    // Only looks for the component, so stopping a layer that never shook adds nothing to it.
    if (auto* shaking = layer ? layer->component<Shaking>() : nullptr) shaking->stop();
}

}
