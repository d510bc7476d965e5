#pragma once
#include "engine/App.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace ravo {

/// An app without pictures, and a running scene to put nodes on.
class SceneFixture : public testing::Test {
protected:
    SceneFixture() {
        app.runScene(std::make_unique<Scene>("stage"));
        app.frame(0);
    }
    /// The nodes go before what a test's own members are to them.
    void TearDown() override {
        app.runScene(nullptr);
        app.frame(0);
    }
    Node& layer() { return app.scene()->layer(); }
    Node* add(Node& parent, std::string_view name = {}, int zOrder = 0) {
        Node* node = parent.addChild(Node::create(), zOrder);
        node->setName(name);
        return node;
    }

    App app{{.draws = false}};
};

}
