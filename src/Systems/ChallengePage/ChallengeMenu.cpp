#include "src/Systems/ChallengePage/ChallengeMenu.h"

#include "engine/scene/Action.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"

namespace ravo {

namespace {

constexpr float kMenuWidth = 228, kMenuTop = 96, kMenuBottom = 20, kMenuButtonHeight = 60.3f, kMenuSpace = 7;
constexpr float kMenuMotion = 0.1f, kMenuStays = 3;
constexpr size_t kMostMenuButtons = 4;

struct MenuButtonType {
    std::string_view label, bid;
};
constexpr MenuButtonType kMenuButtonTypes[] = {
    {"ACTIVITY_B.rules", BID::play1},
    {"ACTIVITY_B.level_menu", BID::play2},
    {"ACTIVITY_B.challenge_zone", BID::play3},
    {},
};

void reportMenuTap(std::string_view bid) {
    if (bid.empty()) return;
    libDebug::reportClientAction(REPORT_CLIENT_ACTION::NORMAL_ACTION,
                                 Value::map({{"pid", PID::b_system_menu}, {"bid", bid}}));
}

}

BSystemCommon_MenuNode::BSystemCommon_MenuNode(std::vector<ChallengeMenuEntry> config)
    : CreatorNode("b_system_common/ui/Common_Menu_Node"), _config(std::move(config)) {
    if (_config.size() > kMostMenuButtons) _config.resize(kMostMenuButtons);
}

void BSystemCommon_MenuNode::loadControls() {
    setListenerSwallowTouchStatus(false);
    node().setScale(1);  // the page fits it into the window
    int rows = 0;
    for (const ChallengeMenuEntry& entry : _config) addButton(entry, rows++);
    const float height = kMenuTop + rows * (kMenuButtonHeight + kMenuSpace) - kMenuSpace + kMenuBottom;
    Node& background = at("root.menu_box.bg");
    background.setSize({kMenuWidth, height});
    background.setPosition({0, -height / 2});
    onTap("root.menu_btn", [this] {
        reportMenuTap(BID::play);
        updateMenuDisplayState(!_unfolded);
    });
    updateMenuDisplayState(false, true);
}

void BSystemCommon_MenuNode::addButton(const ChallengeMenuEntry& entry, int row) {
    const MenuButtonType& type = kMenuButtonTypes[static_cast<int>(entry.button_type)];
    const std::string path = "root.menu_box.button" + std::to_string(row + 1);
    at(path).setVisible(true);
    at(path).setPosition({0, -kMenuTop - kMenuButtonHeight / 2 - row * (kMenuButtonHeight + kMenuSpace)});
    setText(path + ".label", {entry.btn_label.empty() ? std::string(type.label) : entry.btn_label}, 170);
    onTap(path, [bid = type.bid, call = entry.touch_func] {
        reportMenuTap(bid);
        if (call) call();
    });
}

/// The key is meant for the page that holds the menu.
void BSystemCommon_MenuNode::onBackKey() {
    for (Node* above = parent(); above; above = above->parent())
        if (auto* page = dynamic_cast<Dialog*>(above)) return page->onBackKey();
}

void BSystemCommon_MenuNode::updateMenuDisplayState(bool show, bool quiet) {
    _unfolded = show;
    Node& box = at("root.menu_box");
    box.stopActions();
    box.setVisible(show || !quiet);
    if (quiet) box.setScale(show ? 1.f : 0.f);
    if (!show) {
        box.run(action::sequence(action::scaleTo(kMenuMotion, 0), action::hide()));
        return;
    }
    box.run(action::sequence(action::scaleTo(kMenuMotion, 1), action::wait(kMenuStays),
                             action::call([this] { updateMenuDisplayState(false); })));
}

}
