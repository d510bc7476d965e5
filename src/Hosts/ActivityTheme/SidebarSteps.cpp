/*
 * Journey steps that drive the sidebar from text and check where its parts stand. A step gets its
 * words, whose own arguments start at index 2, and returns an empty string on success or a message
 * saying what went wrong. Some steps put sample content into the sidebar, others read back
 * positions. Two depend on order: the bubble step has to run before the entry it belongs to is
 * added, and the uninstall step shows its effect from the next start on.
 */
#include "src/Hosts/ActivityTheme/SidebarSteps.h"

#include "engine/storage/Files.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Common/Config.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/Strips/ActivityTheme_C_Move_Node.h"
#include "src/Journey/FeatureSteps.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <limits>

namespace ravo {

namespace {

std::string addEntryStep(const StepWords& words) {
    if (words.size() != 5) return "sidebar add ID PICTURE {\"count\", \"seconds\", \"popup\"}";
    const Value options = json::parse(words[4]);
    // The server clock counts milliseconds, so the end is kept as an absolute time in seconds. At
    // 1,000,000 ms with "seconds" 90 the end is 1090; half a minute later `timeLeft` gives 60.
    const double end = getServerTime() / 1000 + options["seconds"].asNumber();
    PlainIconSettings settings{.id = words[2],
                               .picture = words[3],
                               .count = [options] { return options["count"].asInt(); },
                               .timeLeft = [end] { return end - getServerTime() / 1000; }};
    // The key is read out now and kept in the lambda. Without "popup", `onTap` stays unset.
    if (options.has("popup")) settings.onTap = [key = options["popup"].asText()] { popups().popupDialogDirectly(key); };
    const bool taken = sidebar().addToBList(words[2], std::make_unique<PlainSidebarIcon>(std::move(settings))).alive();
    return taken ? "" : "the sidebar did not take it";
}

std::string expectOrderStep(const StepWords& words) {
    // Names are given from top to bottom. The largest float lets the first one pass; after that
    // each must stand strictly lower, so heights 300, 200, 200 fail at the third name.
    float above = std::numeric_limits<float>::max();
    for (size_t index = 2; index < words.size(); ++index) {
        const Node* entry = sidebar().getThemeBNodeByName(words[index]);
        if (!entry) return words[index] + " is not listed";
        if (entry->worldPoint().y >= above) return words[index] + " stands too high";
        above = entry->worldPoint().y;
    }
    return {};
}

std::string expectSideStep(const StepWords& words) {
    if (words.size() != 3) return "sidebar side left|right";
    const auto ball = sidebar().getBIconPos();
    if (!ball) return "there is no ball";
    // The footer's world x is the dividing line; a ball exactly on it counts as right.
    const std::string side = ball->x < sidebar().footer()->worldPoint().x ? "left" : "right";
    return side == words[2] ? "" : "it stands at the " + side;
}

std::string noticeStep(const StepWords& words) {
    if (words.size() != 4) return "sidebar notice FROM JSON";
    sidebar().pushThemeATipData({.from = words[2], .show = json::parse(words[3])});
    return {};
}

/// From the next start on, the install lacks the sidebar's package.
std::string uninstallStep(const StepWords&) {
    constexpr const char* kList = "config/res_version.json";
    Files& files = app().files();
    const std::string build = std::to_string(Config::getInstance().versionCode());
    // A list that cannot be read counts as an empty map.
    const Value installed = json::parse(files.read(kList).value_or("{}"));
    Value kept = Value::list();
    for (const Value& row : installed[build].items())
        if (row["download_key"].text() != "activity_theme") kept.push(row);
    const std::string path = newFileBelow(files.searchPaths().front(), kList);
    // The written map has one key, the current build, with its remaining rows; rows of other
    // builds are not carried over.
    return files.write(path, json::write(Value::map({{build, kept}}))) ? "" : "cannot write " + path;
}

// ---- What no feature of this game adds ----

Own<Node> samplePanel(Rect box, std::string_view picture) {
    Own<Node> panel = Node::create();
    panel->addChild(drawNodeRoundRect(box, 2, 20, {255, 210, 90, 255}, {60, 20, 110, 255}));
    addPlainPicture(*libUI::createNode(*panel, {box.center()}), picture, 100);
    return panel;
}

std::string itemStep(const StepWords&) {
    constexpr std::string_view kId = "mansion_quest";
    const NodeHandle item =
        sidebar().addToBItem(kId, samplePanel(*getBItemRect(kId), "key"), sidebar().getFooterConfig().themeMansion);
    if (!item) return "the sidebar did not take it";
    item->setName("item");
    // The sidebar switches to the item only after it has taken it, so a refusal leaves the shown
    // type as it was.
    sidebar().changeBShowType(BShowType::item, kId);
    return {};
}

std::string topBarStep(const StepWords&) {
    if (!sidebar().header()) return "there is no slot";
    // The bar fills its list and opens in show(), so that call has to follow once it hangs in the
    // header.
    sidebar().header()->addChild(std::make_unique<ActivityTheme_C_Move_Node>(sidebar().getFooterPortrait()))->show();
    return {};
}

/// The bubble of the entry "rub_the_new_lamp", when that is added next. It pops when the list opens.
std::string listBubbleStep(const StepWords&) {
    struct Bubble : ActivityThemeBaseListTip {
        Bubble(std::string_view id, std::string_view tag)
            : ActivityThemeBaseListTip(id, tag, "sample/ui/sample_sidebar_tip") {
            needShow = true;
        }
    };
    // This registers a factory, not a bubble: a new one is made whenever the factory is called.
    ActivityThemeConfig::getInstance().addTipClass(
        "RubTheLampThemeIconTip",
        [](std::string_view id, std::string_view tag) { return std::make_unique<Bubble>(id, tag); });
    return {};
}

std::string rankingStep(const StepWords&) {
    struct Ranking : ShortGameThemeNode {
        void show(bool /*sidebarIsHidden*/) override {
            // In landscape, ActivityTheme_C_Side_Node answers this event by moving its icons 40 to
            // the left.
            EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::WT_SIDE_SHOW);
        }
        void hide() override {}
    };
    // These three answers carry ActivityTheme_WT_Side_Node::displayShortGameThemeNode() through
    // its checks: it may show, needs no download and gets a node.
    struct ShortGame : WTShortGameController {
        bool canShowInTheme() const override { return true; }
        bool hasDownloaded() const override { return true; }
        Own<ShortGameThemeNode> createThemeNode(bool /*isPortrait*/) override {
            auto ranking = std::make_unique<Ranking>();
            ranking->addChild(samplePanel({-110, -100, 110, 200}, "trophy"));
            return ranking;
        }
    };
    // The replacement comes before the event, because the listener asks the controller for its
    // node while handling the event.
    app().replace<ShortGame>();
    EventCenter::getInstance().pushEvent(EVENTNAMES::WT_SHORT_GAME::GAME_ACTIVATE);
    return {};
}

}

void addSidebarSteps() {
    // The registered name makes up the first two words, which is why the steps read their
    // arguments from index 2.
    addJourneyStep("sidebar add", addEntryStep);
    addJourneyStep("sidebar order", expectOrderStep);
    addJourneyStep("sidebar side", expectSideStep);
    addJourneyStep("sidebar notice", noticeStep);
    addJourneyStep("sidebar uninstall", uninstallStep);
    addJourneyStep("sidebar item", itemStep);
    addJourneyStep("sidebar bar", topBarStep);
    addJourneyStep("sidebar bubble", listBubbleStep);
    addJourneyStep("sidebar ranking", rankingStep);
}

}
