#pragma once
// What flies, glides and shakes: coins from a button into the header, prizes into their places. Answers are seconds
// until the last one has landed; all of it hangs on node actions and goes with its parent.
//
//   const float seconds = flyCoinsOnButton(root()->item("btn_collect"), coins);

#include "engine/base/Once.h"
#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

// --- From a button into the header, and into the player's balance. The parent left out: the scene.
float flyCoinsOnButton(const Node* btn_collect, double coins, bool add_coin = true, Node* fly_parent = nullptr,
                       Vec2 chipsNodeOffsetPos = {});
float flyChipsOnButton(const Node* btn_collect, double chips, bool add_chip = false, Node* fly_parent = nullptr,
                       Vec2 chipsNodeOffsetPos = {});

// --- Geometry
float getAngle(Vec2 p1, Vec2 p2);  ///< of the line through both, between -pi/2 and pi/2
inline float getDistance(Vec2 p1, Vec2 p2) { return (p2 - p1).length(); }
bool checkDistance(Vec2 p, const std::vector<Vec2>& points, float threshold);  ///< none is closer than that
inline Vec2 getMidPoint(Vec2 p1, Vec2 p2, float percent = 0.5f) { return p1 * (1 - percent) + p2 * percent; }

struct FlightCurve {
    Vec2 control1, control2, end;
};
/// The path of everything that flies, in one of two shapes (0, 1): straight when it is short, else an arc that turns
/// and grows with the flight.
FlightCurve getBezierControlPoints(Vec2 from, Vec2 to, int shape);

namespace ANIMATE {

/// Images 1 to 24, the number in place of "%d": frames of a sheet, or files without one.
struct FrameSet {
    std::string pattern = "commonEffect/textures/new_coins/%d.png";
    std::string sheet = "commonEffect/textures/new_coins";
};
inline FrameSet coinFrames() { return {}; }
inline FrameSet chipFrames() { return {"commonEffect/textures/new_chips/%d.png", "commonEffect/textures/new_chips"}; }

struct Many {
    NodeHandle target;  ///< gives a start as each one lands
    std::string textureName = "coin.png";
    float scale = 1;
    std::optional<float> interval;         ///< about so long after each other; left out: it follows from the duration
    std::function<Action()> customAction;  ///< what each does before it lands; left out: it swells
};
float bezier(Node& parent, Vec2 from, Vec2 to, int count, float duration, const Many& options = {});

struct NewCoins {
    NodeHandle target;
    FrameSet frames;
    float scale = 1;
    std::optional<float> interval;
    std::function<Action()> customAction;
    std::function<void(Node& coin, int number)> addTextureSpine;  ///< dresses each one up; counted from 1
    std::optional<FlightCurve> bezier_config;                     ///< the same path for all
    bool staticInterval = false;                                  ///< one as long after the other
};
/// Spinning ones that leave in a burst and shrink on their way.
float bezierForNewCoins(Node& parent, Vec2 from, Vec2 to, int count, float duration, const NewCoins& options = {});

void bezier_back(Node& parent, Vec2 from, Vec2 to, int count, float duration);

struct Flight {
    float duration = 1;
    float beginInterval = 0;
    Once<> callFunc;                   ///< when it has landed; the node stays there
    std::optional<Action> showAction;  ///< left out: it shows
};
float bezierAction(Node* node, Vec2 from, Vec2 to, Flight options = {});
float moveAction(Node* node, Vec2 from, Vec2 to, Flight options = {});  ///< straight

}

// --- Paths, for a caller's own actions
struct Glide {
    float percent1 = 0.2f, percent2 = 0.8f;  ///< of the first stretch: where it is fully there, where it may turn
    float easeRate1 = 0, easeRate2 = 0;      ///< of the first and last move; 0: even
};
/// Fades in, travels through the points at an even speed, fades out, waits: one sequence. Adds two points to the list.
std::vector<Action> getMoveActions(std::vector<Vec2>& points, float interval, float duration,
                                   const Glide& options = {});
Action getBezierAction(Vec2 startPos, Vec2 endPos, float duration, float degree = 3, bool toTheRight = false);
/// Control points as parts of the way: along it, and to its left.
struct Bend {
    float p1_a = 0.3f, p2_a = 0.7f, p1_l = -0.4f, p2_l = -0.2f;
};
Action getBezierAction_n(Vec2 startPos, Vec2 endPos, float duration, const Bend& bend = {});
/// A number that drops in even steps: the sum of the change after each. Empty when it is too small a change, or a rise.
std::vector<double> getSubSteps(double changeValue, int changeCount = 9);

// --- Effects
/// A picture, of which a turning bar shows a part.
void patrolCircle(Node& parent, float duration, float length, std::string_view picName);

struct ShakeScene {
    float value = 14;        ///< how far
    float interval = 0.08f;  ///< how long one way takes
    Node* layer = nullptr;   ///< left out: the scene's main layer
};
void shakeScene(std::optional<float> duration = {},
                const ShakeScene& options = {});  ///< without a duration: until it is stopped
void stopShakeScene(Node* layer = nullptr);

}
