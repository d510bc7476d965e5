#pragma once
// The scene that the player is in, and what everybody asks about it.

#include "engine/scene/Scene.h"
#include "src/Common/HeaderWidget.h"

#include <string>

namespace ravo {

/// "LoginScene", "LobbyScene", "PlayScene" (a slot) or "RodoVevevScene". The lobby's node is named after its file, its
/// `sceneName` is what callers test.
class GameScene : public Scene {
public:
    explicit GameScene(std::string_view name) : Scene(name), sceneName(name) {}

    std::string sceneName;
    std::string from;  ///< the scene the player came from
};

/// The current scene, or nullptr. It is the current one from `enterScene` on, though it is drawn from the next frame.
GameScene* scene();
/// Makes it the current scene; the old one goes with its nodes and actions.
GameScene* enterScene(Own<GameScene> next);

bool inTheme();  ///< a slot runs
bool isThemeScene();
bool isLoginScene();
bool inRodoVevev();
bool isInLobby();
HeaderWidget* getHeader();  ///< of the running scene; only the lobby and slots have one
std::string getCurSceneName();

/// Places a dialog on the current scene, above everything but other dialogs; answers the scale it got.
float addDialog(Own<Node> dialog, bool isPortrait);

}
