/*
 * Builds one layout in an app of its own, runs it for the given seconds and, if asked, saves a
 * picture. The view is turned before its size is read, since both the choice of layout and the
 * scale depend on how it is held.
 */
#include "src/UI/ShowLayout.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

namespace {

// The table is looked up by the layout's name without "_v", so both orientations share it. The
// language is set first, as the update reads from it.
void speak(Node& built, const ShowOptions& options) {
    auto& languages = LanguageController::getInstance();
    languages.setLanguageKey(options.language);
    languages.updateLanguageByLayout(built, options.layout);
}

}

bool showLayout(const ShowOptions& options) {
    AppOptions appOptions = options.app;
    appOptions.manualClock = true;
    App app(appOptions);
    app.view().setPortrait(options.portrait);
    if (!options.language.empty() && std::ranges::find(LANGUAGE::ALL, options.language) == std::end(LANGUAGE::ALL))
        return log::error("unknown language {}", options.language), false;
    // "badge/ui/badge_tab" becomes "badge/ui/badge_tab_v" only if such a layout exists; otherwise
    // the landscape one is shown in the upright window.
    const bool upright = options.portrait && hasPortraitLayout(options.layout);
    auto built = CreatorUITools::getInstance().createUi(options.layout + (upright ? "_v" : ""));
    if (!built) return false;
    if (!options.language.empty()) speak(*built, options);

    // As a dialog: in the middle, shrunk where the window is smaller than what the layout was drawn for.
    const Size window = app.view().size(), design = options.portrait ? Size{720, 1280} : Size{1280, 720};
    built->setPosition(window.center());
    built->setScale(scaleToFit(design, window));
    auto scene = std::make_unique<Scene>("show");
    scene->addChild(std::make_unique<ColorLayer>(Color{72, 84, 110, 255}, window));  // shows light and dark edges alike
    scene->addChild(std::move(built));
    app.runScene(std::move(scene));
    app.play(options.seconds);
    if (options.screenshot.empty()) return true;
    app.drawNextFrame();
    // Zero seconds, so the picture shows the moment that play() ended on.
    app.frame(0);
    return app.renderer().screenshot(options.screenshot);
}

}
