/*
 * Builds a sidebar entry wholly from a settings struct: picture, time and count nodes, tap handler
 * and refresh events are set up in the constructor. The optional callbacks are checked before use,
 * so a setting that is left out falls back to zero or to doing nothing. The greeting is handed to
 * the sidebar's tip list and runs later, when it finds the icon again by id.
 */
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"

#include "engine/App.h"
#include "src/Common/Music.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/UI/libUI.h"

namespace ravo {

void addPlainPicture(Node& parent, std::string_view picture, float size) {
    std::string image(picture);
    // A name without a slash is a kit icon: "gift" becomes "#kit/textures/icons/gift.png", and its
    // sheet is loaded first so that the frame exists. With a slash the text is used as it stands.
    if (picture.find('/') == std::string_view::npos) {
        app().frames().loadSheet("kit/textures/icons.plist");
        image = "#kit/textures/icons/" + image + ".png";
    }
    libUI::shrinkImage(libUI::createSprite(parent, image), {size, size});
}

// The base class is initialised before the members, so settings.id is read before the settings are
// moved from.
PlainSidebarIcon::PlainSidebarIcon(PlainIconSettings settings)
    : ActivityThemeEntryNode(settings.id), _settings(std::move(settings)) {
    addPlainPicture(*this, _settings.picture, 86);
    _time = &addTimeNode();
    _count = &addCountNode();
    sidebar().addCommmonSidebarIconTouch(*this, *this, id(), [this] { onTouchIcon(); });
    for (const std::string_view event : _settings.events) updateOn(event);
    PlainSidebarIcon::updateNode();
    offerGreeting();
}

/// Ids with a rank take turns to greet the player. One with a bubble at the portrait sidebar's ball greets there.
void PlainSidebarIcon::offerGreeting() {
    if (!hasFirstTipRank(id())) return;
    if (sidebar().getFooterPortrait() && ActivityThemeConfig::getInstance().getBIconTipClass(id())) return;
    // The sidebar may be built anew before the player has entered.
    const auto greetAtEntry = [id = id()](Once<> done) {
        auto* icon = dynamic_cast<PlainSidebarIcon*>(sidebar().getThemeBNodeByName(id));
        icon ? icon->greet(std::move(done)) : done();
    };
    sidebar().tips().showThemeFirstTipList({.key = id(), .pop_func = greetAtEntry});
}

// Each way out must lead to done: at once after a custom greeting or when there is no bubble,
// otherwise at the end of the bubble's actions.
void PlainSidebarIcon::greet(Once<> done) {
    if (_settings.greet) {
        _settings.greet();
        return done();
    }
    const ActivityConfigEntry* activity = ActivityRegistry::getInstance().find(id());
    const std::string title = _settings.title.empty() && activity ? activity->title() : _settings.title;
    Node* tip = title.empty() ? nullptr : libUI::createCreatorNode(*this, sidebar().getCsbPath("entry_tip"));
    if (!tip) return done();
    tip->setName("greeting");
    setEntryTipText(*tip, {"SIDE_ICON.x_is_on", {title}});
    followSidebarSide(*tip, [tip](bool isLeft) {
        nodeAt(*tip, "right_tip").setVisible(isLeft);
        nodeAt(*tip, "left_tip").setVisible(!isLeft);
    });
    tip->setScale(0);
    // From scale 0 the bubble pops for 0.53 s, holds for 6 s and folds for 0.41 s, so done comes
    // about 6.94 s after the start.
    tip->run(action::sequence(bubblePop(), action::wait(kBubbleHold), bubbleFold(), action::removeSelf(),
                              action::call(std::move(done))));
}

void PlainSidebarIcon::onTouchIcon() {
    playMusic("game2");
    if (_settings.onTap) _settings.onTap();
}

void PlainSidebarIcon::updateNode() {
    _count->updateCount(_settings.count ? _settings.count() : 0);
    _time->updateTime([this] { return _settings.timeLeft ? _settings.timeLeft() : 0; },
                      [this] {
                          if (_settings.onTimeUp) _settings.onTimeUp();
                      });
}

}
