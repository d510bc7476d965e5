#pragma once
// A running game without pictures, and a lobby to show things in.

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Input.h"
#include "src/Common/GameScene.h"
#include "tests/client/NoFaults.h"

#include <gtest/gtest.h>

namespace ravo {

class GameFixture : public testing::Test {
protected:
    GameFixture() {
        enterScene(std::make_unique<GameScene>("LobbyScene"));
        app.frame();
    }
    Node& stage() { return scene()->layer(); }
    /// A node with a size, in the middle of the window unless a place is given.
    Node* box(Size size, Vec2 at = {640, 360}) {
        Node* node = stage().addChild(Node::create());
        node->setSize(size);
        node->setPosition(at);
        return node;
    }
    void tap(Vec2 at) {
        app.input().touchBegan(at);
        app.input().touchEnded(at);
        app.frame();
    }

    App app{{.draws = false}};
    log::Capture log;
    NoFaults faults;
};

}
