#pragma once
// A slot that runs in a scene, and says what it hears of its pause.

#include "engine/scene/Node.h"
#include "src/Common/ThemePause.h"

#include <string>

namespace ravo {

struct TestSlot : PausableTheme {
    explicit TestSlot(Node& scene) : scene(&scene) {
        PausableGames::getInstance().curTheme = [this] { return this; };
    }
    Node* curScene() override { return scene.get(); }
    int getThemeId() const override { return 512; }
    void resumeSocialFromPause() override { said += " social"; }
    void delayJudgePlaySocial() override { said += " judge"; }
    NodeHandle scene;
    std::string said;
};

}
