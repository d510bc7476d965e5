/*
 * Makes a sidebar entry whose picture, count, time and tap come from a settings value; the
 * callbacks in it are optional, so each is tested before its call, and a missing count or time
 * reads as 0.
 */
#include "src/Systems/ActivityTheme/PlainSidebarIcon.h"

#include "engine/App.h"
#include "src/UI/libUI.h"

namespace ravo {

void addPlainPicture(Node& parent, std::string_view picture, float size) {
    std::string image(picture);
    // A name without a slash is a frame of the icon sheet, which is loaded first: "gift" becomes
    // "#kit/textures/icons/gift.png". A name with a slash is used unchanged as the image.
    if (picture.find('/') == std::string_view::npos) {
        app().frames().loadSheet("kit/textures/icons.plist");
        image = "#kit/textures/icons/" + image + ".png";
    }
    libUI::shrinkImage(libUI::createSprite(parent, image), {size, size});
}

PlainSidebarIcon::PlainSidebarIcon(PlainIconSettings settings)
    : ActivityThemeEntryNode(settings.id), _settings(std::move(settings)) {
    addPlainPicture(*this, _settings.picture, 86);
    _time = &addTimeNode();
    _count = &addCountNode();
    addTouch();
    for (const std::string_view event : _settings.events) updateOn(event);
    PlainSidebarIcon::updateNode();
}

void PlainSidebarIcon::onTouchIcon() {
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
