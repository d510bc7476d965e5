/*
 * Turns visible nodes of the game into a set of text lines, and compares two such sets.
 * recordScreens() chooses between lobby and slot, then opens the store; ScreenWriter walks each
 * tree of nodes and leaves out what changes by itself. compareWithLogin() records, logs in again,
 * returns to the slot if there was one, records once more and gives back the differences. Popups
 * are closed before each recording, because the recording opens and hides dialogs of its own.
 */
#include "rig/ScreenRecord.h"

#include "engine/App.h"
#include "engine/render/Texture.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "rig/Journey.h"
#include "src/Common/GameScene.h"
#include "src/Common/HeaderWidget.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/EventAndOffer/EventHall.h"
#include "src/UI/PopupController.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

namespace ravo {

namespace {

constexpr double kOpeningSeconds = 0.6;

/// Pages of the hall that differ by themselves.
constexpr std::string_view kNotCompared[] = {
    "lup_speed_race",      // its rivals run on
    "endless_sales",       // a hint stays until it was closed once
    "christmas_mission",   // it recalls the last one of this visit
    "repeat_win",          // what was won shows once a slot was entered
    "collect_user_email",  // it tells what was wrong with the last address
};

/// Clocks run on between two looks.
std::string plainText(std::string text) {
    // "Ends in 2:05:09" and "Ends in 2 days 5 hours" both become "Ends in #", so the same label
    // reads alike at both moments.
    static const std::regex clock(R"(\d+:\d\d(:\d\d)?|\d+ ?(D(AYS?)?|T|日|天) \d+ ?(H(OURS?)?|時間|小時)|)"
                                  R"(Minutes left: \d+|\d+ minutes? left|noch \d+ Minuten?|残り\d+分|剩餘\d+分鐘|)"
                                  R"(for \d+ minutes?|\d+ Minuten? lang|\d+分間|\d+分鐘內|)"
                                  R"(within \d+ h|höchstens \d+ Std\.|\d+時間以内|\d+小時內)",
                                  std::regex::icase);
    // Keeps a record entry on one line, and lets a clock that is broken over two lines match the
    // blanks in the pattern.
    std::ranges::replace(text, '\n', ' ');
    return std::regex_replace(text, clock, "#");
}

/// Its place in its sheet tells one picture from another.
std::string pictureText(const Sprite& sprite) {
    // A sprite may have no frame; that is written down too, so a picture that goes missing shows
    // as a difference.
    const SpriteFramePtr& frame = sprite.frame();
    if (!frame) return "no picture";
    const char* look = sprite.effect() == Effect::Gray ? ", grey" : "";
    return fmt::format("picture {}x{} at {},{}{}", frame->size.width, frame->size.height, frame->pixels.x,
                       frame->pixels.y, look);
}

// Walks down a tree of nodes and adds a line for each label, button, bar or sprite that counts.
// The record is only referred to, so it must outlive the writer.
class ScreenWriter {
public:
    explicit ScreenWriter(ScreenRecord& record) : _record(record) {}

    void write(const Node& node, const std::string& above) {
        // Leaving here drops all the children too, so nothing below a hidden node is recorded.
        if (!node.visible() || node.opacity() == 0 || node.name() == "footer_bubble") return;
        // Nodes without a name, and those that are no step, add nothing to the path: a "label"
        // inside an unnamed node of "lobby" is still "lobby.label".
        const std::string path = node.name().empty() || node.isNoStep() ? above : above + "." + node.name();
        if (path.ends_with("activity_b.root.face.footer_zone.unlock_node.red_node")) return;  // this visit's downloads
        // The first type that fits decides, so a node gives at most one line of its own.
        if (const auto* label = dynamic_cast<const Label*>(&node)) {
            const bool isBalance = path.ends_with(".coins.label") || path.ends_with(".chips.label");
            // Balances, jackpots and empty labels end the walk here, together with anything below
            // them.
            if (isBalance || node.component<JackpotMeter>() || label->text().empty()) return;
            add(path, plainText(label->text()));
        } else if (const auto* button = dynamic_cast<const Button*>(&node)) {
            add(path, button->enabled() ? "button" : "button, off");
        } else if (const auto* bar = dynamic_cast<const ProgressBar*>(&node)) {
            // Rounded to whole percents, so 33.2 and 33.4 read the same.
            add(path, fmt::format("bar at {:.0f}%", bar->percentage()));
        } else if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) {
            add(path, pictureText(*sprite));
        }
        // Goes on below buttons, bars and sprites as well, so the text on a button gets its own
        // line.
        for (const auto& child : node.children()) write(*child, path);
    }

private:
    // The record is a set: two nodes with the same path and the same content leave a single line.
    void add(const std::string& path, const std::string& what) { _record.insert(path + ": " + what); }
    ScreenRecord& _record;
};

void recordCards(ScreenRecord& record) {
    auto* cards = dynamic_cast<TableView*>(findShown("lobby.cards"));
    if (!cards) return;
    // A column of width 0 marks the end. Each one is scrolled to before its cell is asked for, and
    // one that still has no cell is skipped.
    for (int column = 0; cards->cellBox(column).width > 0; ++column) {
        cards->scrollToIndex(column);
        if (const Node* cell = cards->cellAtIndex(column)) ScreenWriter(record).write(*cell, "lobby");
    }
    cards->scrollToIndex(0);
}

/// Some of its cards and icons take turns.
void recordLobby(ScreenRecord& record) {
    constexpr int kTurns = 6;
    // The lines of all turns add up in one record, so it does not matter which card was showing
    // first. After each look the advertisement is pushed on until its count of turns changes.
    for (int turn = 0; turn < kTurns; ++turn) {
        recordCards(record);
        if (const Node* footer = findShown("lobby.footer")) ScreenWriter(record).write(*footer, "lobby");
        // The cards also turn by themselves: one that turned twice between two looks would be missed.
        for (const auto last = activityLobby().adTurns(); activityLobby().adTurns() == last; app().play(0.5))
            activityLobby().slideAdvertise();
    }
}

/// Not the reels; and only what stays: bubbles, and the list that opens for them, come and go by themselves.
void recordSlot(ScreenRecord& record) {
    constexpr int kLooks = 2;
    constexpr double kBubbleSeconds = 9;
    // The first look fills the record, and the second strikes out what it does not find again. A
    // bubble that is gone nine seconds later therefore leaves no line.
    for (int look = 0; look < kLooks; ++look) {
        app().play(kBubbleSeconds);
        ScreenRecord now;
        if (const Node* sidebar = findShown("sidebar")) ScreenWriter(now).write(*sidebar, "slot");
        if (const HeaderWidget* header = getHeader()) ScreenWriter(now).write(*header, "slot");
        if (look == 0) record = now;
        std::erase_if(record, [&](const std::string& line) { return !now.contains(line); });
    }
}

void recordPopup(ScreenRecord& record, const std::string& key, const Value& data = {}) {
    popups().popupDialogDirectly(key, data);
    app().play(kOpeningSeconds);
    const Handle<Dialog> dialog(popups().getDialog(key));
    // The failure gets a line of its own, so a popup that opens at only one of the two moments
    // shows up in the comparison.
    if (!dialog) return void(record.insert(key + ": none"));
    ScreenWriter(record).write(*dialog, key);
    dialog->hide();
    // Lets it close before the next popup is opened.
    app().play(kOpeningSeconds);
}

/// Tabs lose their red dots by being looked at, so only the pages count.
void recordHall(ScreenRecord& record) {
    popups().popupDialogDirectly("event_and_offer");
    app().play(kOpeningSeconds);
    // Held by a handle because time is played below, and the hall may be gone afterwards.
    const Handle<EventHall> hall(dynamic_cast<EventHall*>(popups().getDialog("event_and_offer")));
    if (!hall) return void(record.insert("hall: none"));
    for (const ActivityCenterOrder& each : activityCenter().getActivityCenterOrderData()) {
        if (std::ranges::count(kNotCompared, each.activity_name) > 0) continue;
        const int id = activityCenter().getActivityID(each.activity_name);
        if (!hall) return;
        hall->select(id);
        // A page that the hall did not turn to is skipped; otherwise the page before would be
        // recorded under this name.
        if (hall->selected() != id) continue;
        app().play(kOpeningSeconds);
        const Node* page = hall ? hall->item("root.activity_node.plContent") : nullptr;
        if (page) ScreenWriter(record).write(*page, "hall." + each.activity_name);
    }
    if (hall) hall->hide();
    app().play(kOpeningSeconds);
}

}

ScreenRecord recordScreens() {
    ScreenRecord record;
    if (isInLobby()) {
        recordLobby(record);
        if (const HeaderWidget* header = getHeader()) ScreenWriter(record).write(*header, "lobby");
        recordPopup(record, "inbox");
        recordHall(record);
    } else if (scene()) {
        // Has to come before the store, because its first look replaces the whole record.
        recordSlot(record);
    }
    recordPopup(record, "store");
    // Both forms of the store are written under "store", so lines that they share appear once.
    recordPopup(record, "store", Value::map({{"is_chips", true}}));
    return record;
}

namespace {

/// Bubbles and notices of a slot come and go by themselves.
std::string comeToRest(Journey& journey) {
    constexpr double kLongestBubbles = 60;
    const std::string fault = journey.step("close popups");
    // In the lobby it is enough that the popups are closed; the tips and notices of the sidebar
    // are waited for only in a slot.
    if (!fault.empty() || !inTheme()) return fault;
    return journey.waitFor(kLongestBubbles, "the end of bubbles and notices",
                           [] { return sidebar().tips().isIdle() && !sidebar().notices().isThemeATipPop(); });
}

}

std::string compareScreens(const ScreenRecord& before, const ScreenRecord& after) {
    // set_difference needs sorted input, which a std::set gives. A text that changed from 1 to 2
    // appears twice: its old line with "-" and its new line with "+".
    std::vector<std::string> gone, come;
    std::ranges::set_difference(before, after, std::back_inserter(gone));
    std::ranges::set_difference(after, before, std::back_inserter(come));
    std::string text;
    for (const std::string& line : gone) text += "\n- " + line;
    for (const std::string& line : come) text += "\n+ " + line;
    return text;
}

std::string compareWithLogin(Journey& journey) {
    std::string fault = comeToRest(journey);
    // Noted before the restart, which leaves the slot. 0 stands for the lobby, and then nothing is
    // entered again.
    const int slot = inTheme() ? LobbyThemeControl::getInstance().currentThemeId : 0;
    const ScreenRecord before = recordScreens();
    if (fault.empty()) fault = journey.step("relogin");
    if (fault.empty()) fault = comeToRest(journey);
    if (fault.empty() && slot) {
        LobbyThemeControl::getInstance().enterTheme(slot, "lobby");
        fault = journey.steps({"wait node btn_spin", "wait 4"});
        if (fault.empty()) fault = comeToRest(journey);
    }
    return fault.empty() ? compareScreens(before, recordScreens()) : fault;
}

}
