/*
 * Runs one action over its flat vector of steps, a frame at a time. run() gives the frame's
 * seconds to the outermost step at index 0; advance() acts by the kind of step, and the groups
 * call it again for what they hold. What a step does not use of the seconds comes back and goes to
 * the step behind it, or kRunning comes back while it needs more frames. A motion reads its start
 * from the node in begin() and places the node in apply().
 */
#include "engine/scene/Script.h"

#include "engine/base/Guard.h"

namespace ravo {

namespace {

constexpr double kRounding = 1e-6;      // sixty frames of 1/60 s are one second
constexpr double kShortestPass = 1e-4;  // of a repetition; a shorter one runs once a frame

float mix(float from, float to, float p) { return p == 1 ? to : from + (to - from) * p; }
Vec2 mix(Vec2 from, Vec2 to, float p) { return {mix(from.x, to.x, p), mix(from.y, to.y, p)}; }

Vec2 bezier(Vec2 from, Vec2 control1, Vec2 control2, Vec2 to, float p) {
    const float q = 1 - p;
    return from * (q * q * q) + control1 * (3 * q * q * p) + control2 * (3 * q * p * p) + to * (p * p * p);
}

// A node that others have moved since goes on from there.
template <class T>
void follow(T& move, Node& node, Vec2 way) {
    // With from at 0, last at 10 and the node found at 15, from becomes 5, and a way of 20 leads
    // to 25.
    move.from = move.from + (node.position() - move.last);
    move.last = move.from + way;
    node.setPosition(move.last);
}

void begin(MoveTo& s, Node& n) { s.from = n.position(); }
void begin(MoveBy& s, Node& n) { s.from = s.last = n.position(); }
void begin(BezierTo& s, Node& n) { s.from = n.position(); }
void begin(BezierBy& s, Node& n) { s.from = s.last = n.position(); }
void begin(JumpTo& s, Node& n) { s.from = n.position(); }
void begin(ScaleTo& s, Node& n) { s.from = n.scale(); }
void begin(ScaleBy& s, Node& n) { s.from = n.scale(); }
// Starts within half a turn of the target, so that the node takes the shorter way: from 350 to 10
// the remainder of -340 is 20, and the step runs from -10 to 10.
void begin(RotateTo& s, Node& n) { s.from = s.to - std::remainder(s.to - n.rotation(), 360.0f); }
void begin(RotateBy& s, Node& n) { s.from = n.rotation(); }
void begin(FadeTo& s, Node& n) { s.from = n.opacity(); }
void begin(TintTo& s, Node& n) { s.from = n.color(); }
void begin(Tween&, Node&) {}

void apply(MoveTo& s, Node& n, float p) { n.setPosition(mix(s.from, s.to, p)); }
void apply(MoveBy& s, Node& n, float p) { follow(s, n, s.by * p); }
void apply(BezierTo& s, Node& n, float p) { n.setPosition(bezier(s.from, s.control1, s.control2, s.to, p)); }
void apply(BezierBy& s, Node& n, float p) { follow(s, n, bezier({}, s.control1, s.control2, s.by, p)); }
void apply(JumpTo& s, Node& n, float p) {
    // The share of the current jump; 4 * hop * (1 - hop) is 1 at its middle. With 2 jumps and p at
    // 0.25 hop is 0.5, and the node is at its full height.
    const float hop = p * s.jumps - std::floor(p * s.jumps);
    n.setPosition(mix(s.from, s.to, p) + Vec2{0, s.height * 4 * hop * (1 - hop)});
}
void apply(ScaleTo& s, Node& n, float p) { n.setScale(mix(s.from, s.to, p)); }
void apply(ScaleBy& s, Node& n, float p) { n.setScale(mix(s.from, {s.from.x * s.by.x, s.from.y * s.by.y}, p)); }
void apply(RotateTo& s, Node& n, float p) { n.setRotation(mix(s.from, s.to, p)); }
void apply(RotateBy& s, Node& n, float p) { n.setRotation(s.from + s.by * p); }
void apply(FadeTo& s, Node& n, float p) { n.setOpacity(mix(s.from, s.to, p)); }
void apply(TintTo& s, Node& n, float p) {
    const auto part = [p](uint8_t from, uint8_t to) {
        return static_cast<uint8_t>(std::clamp(mix(from, to, p), 0.0f, 255.0f) + 0.5f);
    };
    n.setColor({part(s.from.r, s.to.r), part(s.from.g, s.to.g), part(s.from.b, s.to.b)});
}
void apply(Tween& s, Node& n, float p) {
    if (s.step && !guard("action", [&] { s.step(n, p); })) s.step = nullptr;
}

template <class T>
concept Motion = requires(T& step, Node& node) { begin(step, node); };

float covered(const Step& step) {
    const float part = static_cast<float>(step.passed) / step.duration;
    return step.easing.curve ? step.easing.curve(part, step.easing.rate) : part;
}

}

/// A wait of 0 that an action begins with counts from its start, not from its first frame. True when there is one.
bool Script::reach(size_t at) {
    Step& step = _steps[at];
    // Marked as begun, this wait lets its seconds through in advance(); a wait of 0 met later
    // holds the action until the next frame.
    if (std::holds_alternative<Wait>(step.what)) return step.begun = step.duration == 0;
    if (auto* group = std::get_if<Repeat>(&step.what)) return group->underway = reach(at + 1);
    if (std::holds_alternative<Sequence>(step.what)) return step.size > 1 && reach(at + 1);
    bool reached = false;
    if (std::holds_alternative<Spawn>(step.what))
        for (size_t i = 1; i < step.size; i += _steps[at + i].size) reached |= reach(at + i);
    return reached;
}

bool Script::run(double seconds) {
    // Most frames pass in the middle of one step: no need to go through the groups around it.
    if (_alone && _alone->passed + seconds < _alone->duration - kRounding) {
        _alone->passed += seconds;
        std::visit(
            [&]<class T>(T& what) {
                if constexpr (Motion<T>) apply(what, *node, covered(*_alone));
            },
            _alone->what);
        return false;
    }
    _alone = nullptr;
    return advance(0, seconds) != kRunning;
}

double Script::advance(size_t at, double seconds) {
    Step& step = _steps[at];
    const bool first = !std::exchange(step.begun, true);
    // The time left over once the step's own has passed.
    const auto pass = [&] {
        // Replaced on the first visit, not added to, so rewind() can leave the old value standing.
        step.passed = first ? seconds : step.passed + seconds;
        const double over = step.passed - step.duration;
        // With a duration of 1 and 1.25 passed, 0.25 goes on to the next step; a step short by
        // less than kRounding counts as finished.
        if (over > -kRounding) return std::max(0.0, over);
        _alone = &step;
        return kRunning;
    };
    return std::visit(
        [&]<class T>(T& what) {
            if constexpr (Motion<T>) {
                if (first) begin(what, *node);
                const double left = pass();
                // A finished motion gets 1 itself and not the curve's value there, so that it ends
                // on its target.
                apply(what, *node, left == kRunning ? covered(step) : 1);
                return left;
            } else if constexpr (std::is_same_v<T, Wait>) {
                if (step.duration == 0) return first ? kRunning : seconds;
                return step.duration > 0 ? pass() : seconds;
            } else if constexpr (std::is_same_v<T, Call>) {
                if (what.call && !guard("action", *what.call)) what.call = nullptr;
                return seconds;
            } else if constexpr (std::is_same_v<T, Leave>) {
                // Set before the removal, because stop() leaves the action running once this is
                // true.
                _leaving = node->parent();
                node->removeFromParent();
                return seconds;
            } else if constexpr (std::is_same_v<T, Sequence>) {
                return sequence(at, what, seconds);
            } else if constexpr (std::is_same_v<T, Spawn>) {
                return spawn(at, seconds);
            } else {
                return repeat(at, what, seconds);
            }
        },
        step.what);
}

double Script::sequence(size_t at, Sequence& group, double seconds) {
    while (group.next < _steps[at].size) {
        const size_t step = at + group.next;
        seconds = advance(step, seconds);
        if (seconds == kRunning) return kRunning;
        // Counted on before held() is asked, so that a paused action goes on behind the finished
        // step. Steps of sizes 1, 3 and 1 are found at next 1, 2 and 5.
        group.next += _steps[step].size;
        if (held()) return kRunning;
    }
    return seconds;
}

// Gives each unfinished step the same seconds. When the last ones end, the smallest rest is
// returned, that of the step that took longest: rests of 0.3 and 0.1 give 0.1.
double Script::spawn(size_t at, double seconds) {
    double left = seconds;
    bool running = false;
    for (size_t i = 1; i < _steps[at].size; i += _steps[at + i].size) {
        Step& step = _steps[at + i];
        if (step.done) continue;
        const double over = advance(at + i, seconds);
        if (_stopped) return kRunning;
        step.done = over != kRunning;
        if (step.done)
            left = std::min(left, over);
        else
            running = true;
    }
    // A step inside may have set itself as the only one; the others would miss their frames if
    // run() went straight to it.
    _alone = nullptr;
    return running ? kRunning : left;
}

double Script::repeat(size_t at, Repeat& group, double seconds) {
    for (;;) {
        const bool whole = !group.underway;
        const double left = advance(at + 1, seconds);
        group.underway = left == kRunning;
        if (group.underway) return kRunning;
        if (group.count && ++group.done == group.count) return left;
        rewind(at + 1);
        // An endless repetition whose whole pass took next to no time waits for the next frame, or
        // this loop would not end. A pass begun in an earlier frame is exempt, since only its last
        // part is measured here.
        if (held() || (!group.count && whole && seconds - left < kShortestPass)) return kRunning;
        seconds = left;
    }
}

/// A step may have stopped the action or paused the node.
bool Script::held() const { return _stopped || node->isPaused(); }

void Script::rewind(size_t at) {
    for (size_t i = at, end = at + _steps[at].size; i < end; ++i) {
        Step& step = _steps[i];
        step.begun = step.done = false;
        if (auto* group = std::get_if<Sequence>(&step.what)) group->next = 1;
        if (auto* group = std::get_if<Repeat>(&step.what)) group->done = 0, group->underway = false;
    }
}

}
