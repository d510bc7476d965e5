#pragma once
// Touch, keys and the mouse. Listeners belong to a node and go with it. They are asked top-most first, in the reverse
// of the drawing order; hidden nodes are not asked. Positions are in world space.

#include "engine/base/Clock.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>

namespace ravo {

struct Touch {
    Vec2 at, start, previous;
    double seconds = 0;  ///< since it began
};

struct TouchListener {
    std::function<bool(const Touch&)> began;  ///< true claims the touch; only then do the others hear of it
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;
    bool swallow = true;  ///< a claimed touch goes to nobody behind
};

enum class Key { Back, Enter, Space, Left, Right, Up, Down, Other };

struct MouseListener {
    std::function<void(Vec2 at)> moved;
    std::function<bool(Vec2 at, Vec2 wheel)> scrolled;  ///< true when it took the turn of the wheel
};

struct Listener;
using ListenerId = uint32_t;
ListenerId addTouchListener(Node& node, TouchListener listener);
/// `released` answers whether it took the key; the nodes behind are asked only when it did not.
ListenerId addKeyListener(Node& node, std::function<bool(Key)> released);
ListenerId addMouseListener(Node& node, MouseListener listener);
void setSwallow(Node& node, ListenerId touchListener, bool swallow);
void removeListener(Node& node, ListenerId id);
void removeAllListeners(Node& node);
/// True when `world` lies in the node's box and inside every clip above it.
bool hits(const Node& node, Vec2 world);

class Input {
public:
    explicit Input(const Clock& clock) : _clock(clock) {}

    // From the window, a test or a journey; world space. One touch at a time: a second finger is not heard.
    void touchBegan(Vec2 at);
    void touchMoved(Vec2 at);
    void touchEnded(Vec2 at);
    void touchCancelled();
    void keyReleased(Key key);
    void mouseMoved(Vec2 at);
    void mouseScrolled(Vec2 at, Vec2 wheel);
    Vec2 mouse() const { return _mouse; }
    bool touching() const { return _touching; }
    bool isTelling() const { return _telling > 0; }  ///< a listener hears of a touch or key, and may not be done yet
    double lastUsed() const { return _lastUsed; }    ///< when finger, key or wheel last moved; monotonic

    // While the scene changes, a finger meets neither: what it would touch is gone before it shows anything.
    void sceneEnds();
    void sceneBegins() { _betweenScenes = false; }

private:
    struct Heard {
        NodeHandle node;
        std::shared_ptr<Listener> listener;
    };
    std::vector<Heard> fromTop() const;
    void tell(std::string_view what, const std::function<void()>& call);
    void moveTouch(Vec2 at);
    void tellClaimed(std::function<void(const Touch&)> TouchListener::*what);
    void endTouch(std::function<void(const Touch&)> TouchListener::*how);

    const Clock& _clock;
    Vec2 _mouse;
    std::vector<Heard> _claimed;
    Touch _touch;
    double _began = 0, _lastUsed = -1e9;
    int _telling = 0;
    bool _touching = false;
    bool _betweenScenes = false;
};

}
