/*
 * Runs the start of the game as a chain: loadEntranceCode hands the list of steps to StartSteps,
 * which reports back with the name of a failed step or an empty one. A failure ends in stop, which
 * leaves a message on the overlay; success goes on to enterGame, which stores launch data,
 * connects and puts off the music. Progress is kept in the shared state() and reported through
 * launchStep, so the order of these calls is also the order in which the launch appears in the
 * reports.
 */
#include "src/Entrance/Entrance.h"

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Music.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Entrance/ServerChoice.h"
#include "src/Include/VersionConfig.h"
#include "src/Network/Socket.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

constexpr double kSlowFrame = 0.033;
// Total memory divided by kMemoryUnit is compared with the other two, both bounds excluded.
// 2,100,000,000 bytes give 2000, which lies between 100 and 3072, so such a device takes part in
// the draw.
constexpr double kMemoryUnit = 1'050'000, kLeastMemory = 100, kLowMemory = 3072;

void stamp(const char* step) { state().RECORD_TIME[step] = app().clock().now(); }

}

void launchStep(std::string_view step, Value fields) {
    set_loginDebugInfo(step);
    fields.set("current", step).set("is_launch", 1);
    // Needs stepLaunchTime, which is set before the start begins.
    if (state().stepLaunchTime) fields.set("need_launch_time", 1);
    send_codeInfo(Splunk_Type::ACTION, std::move(fields));
}

int Entrance::requireTestGroup() {
    if (!isAndroid()) return 0;
    Settings& settings = app().settings();
    // -1 stands for not drawn yet. A stored 0 counts as drawn, so a device outside the bounds is
    // not measured again.
    if (const int64_t drawn = settings.integer("require_test_group_type", -1); drawn >= 0)
        return static_cast<int>(drawn);
    const double memory = static_cast<double>(app().device().totalMemory()) / kMemoryUnit;
    int group = 0;
    // A number above 5 gives group 1, one up to 5 gives group 2.
    if (memory > kLeastMemory && memory < kLowMemory) group = app().random().whole(1, 10) > 5 ? 1 : 2;
    settings.setInteger("require_test_group_type", group);
    return group;
}

void Entrance::loadEntranceCode(std::span<const StartStep> steps) {
    state().appStartProgress = AppStartProgress::Launch_End;
    stamp("require_start");
    const int group = requireTestGroup();
    launchStep("require_start", Value::map({{"info", std::to_string(group)}}));
    // Mac and iOS take the steps at once. Elsewhere group 1 gets the slow-frame limit, while
    // groups 0 and 2 get 0.
    const StartSteps::Pace pace{.atOnce = isMac() || isIOS(), .slowFrame = group == 1 ? kSlowFrame : 0};
    auto loaded = [this](const std::string& failed) { failed.empty() ? enterGame() : stop(failed); };
    _steps = std::make_unique<StartSteps>(steps, pace, StartSteps::Done(this, std::move(loaded), "start"));
}

/// The player sees why nothing moves, and the log which step it was.
void Entrance::stop(const std::string& step) {
    log::error("the start ends at {}: the game can't do without it", step);
    Node& overlay = app().overlay();
    Label* text = overlay.addChild(libUI::createFontTTF("fonts/text.ttf", 30));
    text->setAlign(Align::Center);
    text->setText("The game could not start.\nPlease close it and open it again.");
    text->setPosition(overlay.size().center());
}

void Entrance::enterGame() {
    launchStep("require_finish", Value::map({{"info", std::to_string(requireTestGroup())}}));
    stamp("require_end");
    state().appStartProgress = AppStartProgress::Reuire_End;
    _entered = true;
    changeAnimationInterval(1.0 / 60);

    Settings& settings = app().settings();
    settings.setInteger("script_code_version", CODE_VERSION);
    // SessionId stands in when no launch time is set. The result is stored only if it is above
    // zero, so a missing time does not overwrite the last one.
    const double launched = state().gameLaunchTime ? state().gameLaunchTime : Value(state().SessionId).asNumber();
    if (launched > 0) settings.setText("last_launch_time", Value(launched).asText());

    connect();
    loginHook().checkLoginOrderAfterRequire();
    app().scheduler().once(this, 0.1, loadAllMusic);
    state().appStartProgress = AppStartProgress::Connect_Socket;
}

void Entrance::connect() {
    const ServerAddress server = chooseServer();
    potp().setServer(server.host, server.port);
    // There may be no scene or no LoginView in it; the hook is then given a null pointer.
    loginHook().setLoadingUI(scene() ? scene()->layer().childByName("LoginView") : nullptr);

    Value fields = Value::map({{"info", loginHook().inLoadingViewTestGroup() ? "1" : "0"}});
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    if (const std::string action = lobby.getSavedEnterThemeAction(); !action.empty()) {
        // Cleared as soon as it is read, so a saved action is reported with one connection and not
        // with the next launch too.
        lobby.clearEnterThemeAction();
        fields.set("key", action);
    }
    launchStep("connect_socket", std::move(fields));
    potp().connect();
}

}
