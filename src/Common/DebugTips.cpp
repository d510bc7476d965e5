/*
 * Error texts go to the log as warnings, and while the log level is DEBUG and a scene exists they
 * also rise over that scene as a green line that removes itself.
 */
#include "src/Common/DebugTips.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Scene.h"
#include "src/Common/Config.h"

namespace ravo {

void addTips(std::string_view text) {
    if (Config::getInstance().logLevel() != LOGLEVEL::DEBUG || !app().scene()) return;
    const Size window = app().view().size();
    Node* tip = app().scene()->addChild(Label::system(text));
    tip->setScale(2);
    tip->setColor({0, 255, 0, 255});
    // Starts at a third of the height and climbs another third: 240 to 480 in a window 720 high,
    // gone after 3.5 seconds.
    tip->setPosition({window.width / 2, window.height / 3});
    tip->run(action::sequence(action::moveBy(0.5f, {0, window.height / 3}), action::wait(3), action::removeSelf()));
}

void libDebug::showErrorTip(std::string_view text) {
    log::warning("{}", text);
    addTips(text);
}

void libDebug::showDifferTip(std::string_view both, std::string_view difference) {
    showErrorTip(fmt::format("{}\n{}", both, difference));
}

}
