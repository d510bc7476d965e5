/*
 * Checks how nodes live, move and draw while callbacks change the tree around them. Probes write
 * into one list of lines: a bare name when drawn, + on entering, - on leaving and ~ when the
 * memory goes. `taken()` empties that list, while `drawn()` clears it first and then draws the
 * scene by hand, so a test sees the lines of one step alone. Most tests change the tree, let
 * frames pass and compare the lines or the handles.
 */
#include "engine/scene/Node.h"

#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/scene/SceneLoop.h"
#include "tests/engine/scene/SceneFixture.h"

namespace ravo {
namespace {

/// Tells when its memory goes, and how it was drawn.
class Probe : public Node {
public:
    Probe(std::string name, std::vector<std::string>& log) : _log(log) { setName(name); }
    // The base part of the node still stands while this body runs, so its name can be read.
    ~Probe() override { _log.push_back("~" + name()); }
    Color tint;

protected:
    void draw(Renderer&, const Affine&, Color given) override {
        tint = given;
        _log.push_back(name());
    }
    void entered() override { _log.push_back("+" + name()); }
    void exited() override { _log.push_back("-" + name()); }

private:
    std::vector<std::string>& _log;
};

class NodeTest : public SceneFixture {
protected:
    using Lines = std::vector<std::string>;
    Handle<Probe> probe(Node& parent, std::string name, int zOrder = 0) {
        return parent.addChild(std::make_unique<Probe>(name, log), zOrder);
    }
    Lines taken() { return std::exchange(log, {}); }
    Lines drawn() {
        log.clear();
        SceneLoop::current()->draw(app.renderer());
        return taken();
    }
    // Probes hold a reference to this list and write to it from their destructors. It goes before
    // the app of the base class does, so the nodes have to be gone by the end of `TearDown`.
    Lines log;
};

TEST_F(NodeTest, ARemovedNodeIsGoneAtOnceAndItsMemoryAtTheEndOfTheFrame) {
    struct {
        const char* where;
        std::function<void(Node&, std::function<void()>)> arm;
    } callbacks[] = {
        {"action", [](Node& node, auto call) { node.run(action::call(std::move(call))); }},
        {"tween", [](Node& node, auto call) { node.run(action::tween(1, [call](Node&, float) { call(); })); }},
        {"update", [](Node& node, auto call) { node.setUpdate([call](double) { call(); }); }},
        {"touch",
         [&](Node& node, auto call) {
             addTouchListener(node, {.began = [call](const Touch&) { return call(), true; }});
             // Posted rather than sent at once, so that the touch arrives within the frame below,
             // and the removal and the release of memory fall into that same frame.
             app.post([&] { app.input().touchBegan({}); });
         }},
        {"key",
         [&](Node& node, auto call) {
             addKeyListener(node, [call](Key) { return call(), true; });
             app.post([&] { app.input().keyReleased(Key::Back); });
         }},
    };
    for (const auto& [where, arm] : callbacks) {
        const auto parent = probe(layer(), "parent");
        const auto child = probe(*parent, "child");
        int calls = 0;
        // The callback removes the node that is calling it. Its own copy of the text is read after
        // that, which holds just as long as the function object outlives the removal.
        arm(*child, [&, parent, child, text = std::string("still here after the removal")] {
            ++calls;
            parent->removeFromParent();
            EXPECT_FALSE(parent || child) << where;
            EXPECT_EQ(text, "still here after the removal") << where;
            // The lines of entering are still in the list, as nothing has taken them before.
            // Leaving goes from the child up to the parent, whereas the memory goes parent first.
            EXPECT_EQ(taken(), (Lines{"+parent", "+child", "-child", "-parent"})) << where;
        });
        app.frame();
        EXPECT_EQ(calls, 1) << where;
        EXPECT_EQ(taken(), (Lines{"~parent", "~child"})) << where;
        app.frame();
        EXPECT_EQ(calls, 1) << where;
        // The touch case leaves a finger down, which would be in the way of later touches.
        app.input().touchCancelled();
    }
}

TEST_F(NodeTest, CallbacksMayReplaceThemselves) {
    int updates = 0;
    Node* node = add(layer());
    node->setUpdate([&, node, text = std::string("a text too long to stand in the function itself")](double) {
        // This replaces the function that is running, yet the next line still reads its `text`.
        // The new one waits for the second frame, which makes 1 + 10 = 11.
        node->setUpdate([&](double) { updates += 10; });
        updates += text.empty() ? 100 : 1;
    });
    app.frame();
    app.frame();
    EXPECT_EQ(updates, 11);
}

// Each node of a crowd adds, moves and removes others in whatever callback it is in.
TEST_F(NodeTest, TheTreeMayChangeInAnyCallback) {
    std::vector<NodeHandle> crowd;
    std::function<void()> stir;
    const auto join = [&](Node& parent) {
        NodeHandle node = add(parent);
        crowd.push_back(node);
        node->setOnEnter([&] { stir(); });
        node->setOnExit([&] { stir(); });
        node->setUpdate([&](double) { stir(); });
        node->run(action::forever(action::sequence(action::wait(0.02f), action::call([&] { stir(); }))));
        addTouchListener(*node, {.began = [&](const Touch&) { return stir(), true; }, .swallow = false});
    };
    int depth = 0;
    stir = [&] {
        // Entering and leaving call `stir` again from inside `stir`, so the nesting is cut off
        // after four levels.
        if (depth > 3) return;
        ++depth;
        const auto any = [&] { return crowd[app.random().whole(0, crowd.size() - 1)]; };
        // These are copies, not references: `join` may grow the crowd and move its storage, and a
        // removal empties the handles, which is why they are checked before use.
        const NodeHandle one = any(), other = any();
        switch (app.random().whole(0, 5)) {
            case 0:
                if (one) one->removeFromParent();
                break;
            case 1:
                if (one) one->removeAllChildren();
                break;
            case 2:
                if (one) one->setZOrder(app.random().whole(-3, 3));
                break;
            case 3:
                if (one && other) one->changeParent(*other);
                break;
            default:
                if (crowd.size() < 3000) join(one ? *one : layer());
        }
        --depth;
    };
    log::Capture quiet;  // "a node can't stand below itself"
    for (int i = 0; i < 20; ++i) join(layer());
    for (int i = 0; i < 100; ++i) {
        app.frame();
        app.input().touchBegan({});
        app.input().touchEnded({});
    }
    size_t alive = 0;
    // Whatever the random changes did, a living node must hang in the scene, exactly once among
    // its siblings, and those must be sorted by their order.
    for (const auto& each : crowd) {
        if (!each) continue;
        ++alive;
        ASSERT_TRUE(each->inScene());
        const auto& siblings = each->parent()->children();
        ASSERT_TRUE(std::ranges::is_sorted(siblings, {}, [](const auto& node) { return node->zOrder(); }));
        ASSERT_EQ(std::ranges::count(siblings, each.get(), &Own<Node>::get), 1);
    }
    EXPECT_GT(alive, 10);
    EXPECT_GT(crowd.size(), 500);

    // The nodes call `stir` on leaving, and `stir` and `crowd` are locals, so the scene has to go
    // here and not later in `TearDown`.
    app.runScene(nullptr);
    app.frame();
    EXPECT_TRUE(std::ranges::none_of(crowd, isValidNode));
}

TEST_F(NodeTest, ADeadNodeTakesNoMoreChildren) {
    const auto node = probe(layer(), "node");
    NodeHandle late;
    // A raw pointer, since the handle is empty after the removal. The memory lasts to the end of
    // the frame, so the node can still be asked, but it must refuse both the child and the action.
    node->run(action::call([&, raw = node.get()] {
        raw->removeFromParent();
        late = add(*raw);
        EXPECT_FALSE(late);
        raw->run(action::call([] { FAIL(); }));
    }));
    app.frame();
    app.frame();
}

TEST_F(NodeTest, MovingToAnotherParentKeepsActionsAndListeners) {
    const auto node = probe(layer(), "node");
    Node* const hall = add(layer());
    int touches = 0;
    node->run(action::moveTo(0.1f, {50, 0}));
    addTouchListener(*node, {.began = [](const Touch&) { return true; }, .ended = [&](const Touch&) { ++touches; }});
    app.input().touchBegan({});
    app.play(0.05);
    log.clear();
    // Half of the action is done and the finger is down. Both go on under the new parent, because
    // this is neither a leaving nor an entering.
    node->changeParent(*hall);
    EXPECT_EQ(taken(), Lines{});  // it never left
    app.play(0.05);
    app.input().touchEnded({});
    EXPECT_EQ(node->position(), Vec2(50, 0));
    EXPECT_EQ(touches, 1);

    node->run(action::moveTo(0.1f, {0, 0}));
    // Unlike `changeParent`, this takes the node out of the scene. The owner keeps it alive, so
    // its handle stays valid, and its action waits until the node is back.
    Own<Node> out = node->detach();
    EXPECT_TRUE(node);
    app.play(0.1);
    EXPECT_EQ(node->position(), Vec2(50, 0));  // no time passes out there
    layer().addChild(std::move(out));
    app.play(0.1);
    EXPECT_EQ(node->position(), Vec2(0, 0));
    EXPECT_EQ(taken(), (Lines{"-node", "+node"}));

    log::Capture quiet;
    hall->changeParent(*add(*hall));
    EXPECT_EQ(hall->parent(), &layer());
}

TEST_F(NodeTest, StandsInDrawingOrder) {
    const auto parent = probe(layer(), "parent");
    const auto top = probe(*parent, "top", 2);
    probe(*parent, "a");
    const auto b = probe(*parent, "b");
    probe(*parent, "behind", -1);
    probe(layer(), "last");
    // Children below zero come before their parent and the others after it, by order and then by
    // age.
    EXPECT_EQ(drawn(), (Lines{"behind", "parent", "a", "b", "top", "last"}));

    // `top` was added before `a`, but coming down from 2 it now lines up after it. The global
    // order lifts b out of its place together with what hangs below it.
    top->setZOrder(0);
    b->setGlobalZOrder(33);
    probe(*b, "below b");
    EXPECT_EQ(drawn(), (Lines{"behind", "parent", "a", "top", "last", "b", "below b"}));
    b->setGlobalZOrder(-1);
    parent->setOpacity(51);
    EXPECT_EQ(drawn(), (Lines{"b", "below b", "behind", "parent", "a", "top", "last"}));
    // Drawn elsewhere, b still takes its opacity from its parent, and it vanishes with it below.
    EXPECT_EQ(b->tint.a, 51);
    parent->setVisible(false);
    EXPECT_EQ(drawn(), (Lines{"last"}));
}

TEST_F(NodeTest, HandsColourAndOpacityDown) {
    const auto parent = probe(layer(), "parent");
    const auto child = probe(*parent, "child");
    parent->setColor({255, 123, 0});
    parent->setOpacity(127.6f);
    child->setColor({100, 100, 100});
    drawn();
    // Channels multiply: 100 * 123 / 255 is 48.2 and becomes 48, while the opacity of 127.6 is
    // rounded to 128.
    EXPECT_EQ(child->tint, Color(100, 48, 0, 128));
    parent->setCascades(false, true);
    drawn();
    EXPECT_EQ(child->tint, Color(100, 48, 0, 255));
    EXPECT_EQ(parent->tint, Color(255, 123, 0, 128));
    parent->setOpacity(NAN);
    EXPECT_EQ(parent->opacity(), 0);
}

TEST_F(NodeTest, ConvertsBetweenSpaces) {
    Node* const parent = add(layer());
    parent->setPosition({100, 50});
    parent->setScale({2, 1});
    parent->setRotation(90);  // clockwise: right becomes down
    Node* const child = add(*parent);
    child->setSize({10, 20});
    child->setAnchor({0.5f, 1});
    child->setPosition({10, 0});
    const auto near = [](Vec2 a, Vec2 b) { return (a - b).length() < 1e-3f; };
    EXPECT_TRUE(near(child->worldPoint({5, 20}), {100, 30}));  // its anchor
    // From the anchor this corner is (-5, -20), which is (5, -20) in the parent. The scale makes
    // it (10, -20), the turn (-20, -10), and the parent's position (80, 40).
    EXPECT_TRUE(near(child->worldPoint({0, 0}), {80, 40}));
    EXPECT_TRUE(near(child->localPoint({80, 40}), {0, 0}));
    EXPECT_EQ(child->boundingBox(), Rect(5, -20, 10, 20));
    child->setSize({20, 20});
    EXPECT_EQ(child->boundingBox(), Rect(0, -20, 20, 20));
}

TEST_F(NodeTest, FindsNodesByPath) {
    Node* const root = add(layer(), "root");
    Node* const des = add(*root, "des");
    Node* const one = add(*des, "1");
    // A second "1" below a node without a name: the empty step in "root..1" must not find it.
    add(*add(*root), "1");
    EXPECT_EQ(layer().item("root.des.1"), one);
    EXPECT_EQ(layer().find("root/des/1"), one);
    EXPECT_EQ(layer().find(""), &layer());
    for (const char* path : {"des", "root.des.2", "root..1", "root.des.1.x", ".", ""})
        EXPECT_EQ(layer().item(path), nullptr) << path;
}

}
}
