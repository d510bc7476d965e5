#pragma once
// How actions run. The steps of one action lie flat in a vector, each group in front of what it holds: a frame runs
// through neighbouring memory and allocates nothing.

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "engine/scene/Turns.h"

#include <variant>

namespace ravo {

// clang-format off
// What a step does with the covered fraction of its time. `from` is where the node stood at its beginning.
struct MoveTo { Vec2 to, from; };
struct MoveBy { Vec2 by, from, last; };
struct BezierTo { Vec2 control1, control2, to, from; };
struct BezierBy { Vec2 control1, control2, by, from, last; };
struct JumpTo { Vec2 to, from; float height, jumps; };
struct ScaleTo { Vec2 to, from; };
struct ScaleBy { Vec2 by, from; };
struct RotateTo { float to, from; };
struct RotateBy { float by, from; };
struct FadeTo { float to, from; };
struct TintTo { Color to, from; };
struct Tween { std::function<void(Node&, float)> step; };

// What a step does without.
struct Wait {};
struct Call { std::shared_ptr<Function<void()>> call; };
struct Leave {};  // removes the node, and the action runs on

// Groups.
struct Sequence { uint32_t next = 1; };  // the running step, counted from the group
struct Spawn {};
struct Repeat { int count, done = 0; bool underway = false; };  // a count of 0 is for ever
// clang-format on

struct Step {
    std::variant<MoveTo, MoveBy, BezierTo, BezierBy, JumpTo, ScaleTo, ScaleBy, RotateTo, RotateBy, FadeTo, TintTo,
                 Tween, Wait, Call, Leave, Sequence, Spawn, Repeat>
        what;
    float duration = 0;
    uint32_t size = 1;  // with the steps inside
    double passed = 0;
    Easing easing{};  // no curve: linear
    bool begun = false, done = false;
};

/// One action on its node.
class Script {
public:
    explicit Script(std::vector<Step> steps) : _steps(std::move(steps)) { reach(0); }
    bool run(double seconds);  ///< true when it has come to its end
    /// No step runs any more, except behind one that removed the node.
    void stop() { _stopped = !_leaving; }
    bool stopped() const { return _stopped; }

    Node* node = nullptr;
    int tag = 0;
    Seat seat;

private:
    friend class Action;
    static constexpr double kRunning = -1;
    double advance(size_t at, double seconds);  // what the step leaves over, or kRunning
    double sequence(size_t at, Sequence& group, double seconds);
    double spawn(size_t at, double seconds);
    double repeat(size_t at, Repeat& group, double seconds);
    bool reach(size_t at);
    bool held() const;
    void rewind(size_t at);
    std::vector<Step> _steps;
    Step* _alone = nullptr;  // the only step that runs, if it takes time
    bool _stopped = false, _leaving = false;
};

/// The actions of one node.
struct ActionList {
    std::vector<std::unique_ptr<Script>> all;
    void drop(const std::function<bool(const Script&)>& which);
};

}
