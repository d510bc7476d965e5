#include "src/Hosts/ActivityTheme/SidebarHost.h"

#include "engine/render/View.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/SidebarGeometry.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"

namespace ravo {

SidebarHost::SidebarHost() {
    setName("sidebar");
    setMark("isForbidPause", true);
    _header = addChild(Node::create());
    _footer = addChild(std::make_unique<SidebarFooter>());
    _footer->setNoStep(true);
    place();
    onWindowChanged(*this, [this] { windowChanged(); });
    // The reply that opens the slot may bring entries.
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::INIT_THEME_OVER, [] { sidebar().updateActivityB(); }, this);
}

void SidebarHost::open(SidebarSlot& ctl) {
    _open = true;
    sidebar().setThemeId(ctl.getThemeId());
    sidebar().setThemeController(&ctl);
    buildSidebar();
}

void SidebarHost::close() {
    if (!std::exchange(_open, false)) return;
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::EXIT_THEME);
    sidebar().onHide();
}

void SidebarHost::buildSidebar() {
    sidebar().configFooterNode(*_footer);
    sidebar().onShow(*_header, *_footer);
}

void SidebarHost::place() {
    const Size window = app().view().size();
    const bool upright = app().view().portrait();
    const float scale = upright ? 1 : HEADER_FOOTER_SCALE_H();
    // The upright footer is taller than the band that the sidebar keeps clear of.
    const float lift = upright ? HeaderFooterControl::getThemeFooterVHeight() - kSidebarFooterBand : 0;
    _header->setScale(scale);
    _header->setPosition({window.width / 2, window.height});
    _footer->setScale(scale);
    _footer->setPosition({window.width / 2, lift});
    _footer->isPortrait = upright;
    _footer->adaptActivityPos = Vec2{0, upright ? kSidebarFooterBand : 100};
}

void SidebarHost::windowChanged() {
    const bool wasUpright = _footer->isPortrait;
    place();
    if (!_open) return;
    // The slot finds its place in the same frame, and the ball's place is the slot's to say.
    if (wasUpright != _footer->isPortrait)
        return void(app().scheduler().once(this, 0, [this] {
            if (_open) buildSidebar();
        }));
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::UPDATE_MOVE_BORDER);
}

float widthBetweenSidebars() {
    constexpr float kStripMiddle = 560, kStripWidth = 160;  // the strip reaches further in than the list
    return (kStripMiddle * (HEADER_FOOTER_RATE_H() + 1) - kStripWidth) * HEADER_FOOTER_SCALE_H();
}

}
