/*
 * Builds the plain notice from a layout and queues the notices of activities. Both constructors
 * end in the one that takes settings, which fills in the picture, the texts and the button.
 * pushActivityNotice() builds no node itself: it queues a record with a factory, which prefers the
 * activity's own view and falls back to the plain notice.
 */
#include "src/Hosts/ActivityTheme/ThemeATip.h"

#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/ThemeNoticeQueue.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

ThemeATip::ThemeATip(PlainNoticeSettings settings) {
    setName("theme_a_tip");
    Node* layout = libUI::createCreatorNode(*this, "theme_a_tip/ui/theme_a_tip");
    // Without its layout the notice stays an empty node, as the items looked up below belong to
    // that layout.
    if (!layout) return;
    layout->setNoStep(true);
    addPlainPicture(nodeAt(*this, "root.picture"), settings.picture, 100);
    ctorUIComponent<LanguageLabel>(item("root.title")).setStringConfig(std::move(settings.title));
    ctorUIComponent<LanguageLabel>(item("root.text")).setStringConfig(std::move(settings.text));
    auto& button = nodeAt<Button>(*this, "root.btn");
    // This must precede setOnTap(), which moves the callback out and would leave nothing to test.
    button.setVisible(static_cast<bool>(settings.onTap));
    button.setOnTap([this, onTap = std::move(settings.onTap)] {
        removeFromParent();
        onTap();
    });
}

ThemeATip::ThemeATip(const Value& show)
    : ThemeATip(PlainNoticeSettings{.picture = show["picture"].asText("gift"),
                                    .title = {.string_base = show["title"].asText()},
                                    .text = {.string_base = show["text"].asText()}}) {}

void pushActivityNotice(std::string_view activity_name, const Value& data) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(activity_name);
    // An unknown activity queues nothing.
    if (!entry) return;
    // The factory keeps only the pointer, so the entry must outlive the waiting record. In the
    // plain notice the title comes from the entry, not from the record's `show`.
    const auto make = [entry](const Value& show) -> Own<Node> {
        if (Own<Node> own = activityViews::createActivityView(entry->name, "ActivityThemeTip", show)) return own;
        return std::make_unique<ThemeATip>(PlainNoticeSettings{.picture = show["picture"].asText("gift"),
                                                               .title = {.string_base = entry->title()},
                                                               .text = {show["text"].asText()}});
    };
    sidebar().pushThemeATipData({.from = entry->name, .show = data, .cls = make});
}

}
