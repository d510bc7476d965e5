/*
 * Builds a folding menu from a list of entries. Each entry becomes a button node that takes its
 * label and icon from its type when the entry gives none; buildColumn stacks these nodes and sizes
 * the background to them. The menu button toggles a ScaleBubble, whose change callback keeps the
 * open and close sprites in step with the panel. Taps are reported before the entry's own function
 * runs. Both constructors stop after a report when their layout cannot be built.
 */
#include "src/Systems/ChallengePage/ChallengeMenu.h"

#include "engine/App.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr float kMenuWidth = 228, MENU_BG_TOP_BADDING = 96, MENU_BG_BOTTOM_BADDING = 20, MENU_BOX_BUTTON_SPACE = 7;
constexpr Size kMenuButtonSize{190.28f, 60.3f};

struct MenuButtonType {
    std::string_view name, label, bid;
};
// Indexed by ChallengeMenuEntry::Type, so the rows must keep the order of the enum. The custom row
// has no label or bid: its text must come from the entry, and its taps are not reported.
constexpr MenuButtonType buttonTypeConfig[] = {
    {"rules", "ACTIVITY_B.rules", BID::play1},
    {"level_menu", "ACTIVITY_B.level_menu", BID::play2},
    {"challenge_zone", "ACTIVITY_B.challenge_zone", BID::play3},
    {"custom"},
};

struct MenuButtonColor {
    std::string_view name;
    Color outline;
};
constexpr MenuButtonColor kMenuButtonColors[] = {
    {"green", {7, 65, 6, 255}},   {"blue", {0, 35, 74, 255}}, {"pink", {67, 1, 68, 255}},
    {"yellow", {65, 40, 0, 255}}, {"red", {56, 8, 13, 255}},  {"purple", {51, 26, 103, 255}},
};
// Counted from 1 like btn_color, so it picks the second row of the table.
constexpr int kMenuBlue = 2;

void reportMenuTap(std::string_view bid) {
    if (bid.empty()) return;
    libDebug::reportClientAction(REPORT_CLIENT_ACTION::NORMAL_ACTION,
                                 Value::map({{"pid", PID::b_system_menu}, {"bid", bid}}));
}

bool buildMenuLayout(Node& node, std::string_view name) {
    if (CreatorUITools::getInstance().createUi("b_system_common/ui/" + std::string(name), node)) return true;
    libDebug::reportClientError(REPORT_CLIENT_ERROR::INVALID_NODE,
                                Value::map({{"msg", "ActivityB_" + std::string(name)}}));
    return false;
}

}

// ---- A button ----

BSystemCommon_MenuButtonNode::BSystemCommon_MenuButtonNode(const ChallengeMenuEntry& entry) {
    if (!buildMenuLayout(*this, "Common_Menu_Button_Node")) return;
    const MenuButtonType& type = buttonTypeConfig[static_cast<int>(entry.button_type)];
    setName(type.name);
    setSize(kMenuButtonSize);
    setAnchor({0, 0.5f});

    // btn_color 6 picks index 5, purple. With 0 or 7 the layout's own image and font stay, and
    // blue serves only for the label's outline.
    const bool hasColor = entry.btn_color >= 1 && entry.btn_color <= std::ssize(kMenuButtonColors);
    const MenuButtonColor& color = kMenuButtonColors[(hasColor ? entry.btn_color : kMenuBlue) - 1];
    if (hasColor) setBtnColor(color.name);

    const std::string typeIcon = fmt::format("b_system_common/textures/common_menu/icon_{}.png", type.name);
    const std::string& icon = entry.icon_path.empty() ? typeIcon : entry.icon_path;
    // A frame that is not loaded leaves the layout's icon in place.
    if (app().frames().find(icon)) updateSpriteWithFile(&nodeAt<Sprite>(*this, "button.icon"), "#" + icon);
    setBtnLabel(entry.btn_label.empty() ? std::string(type.label) : entry.btn_label, color.outline);

    ctorUIComponent<CommonButton>(&button());
    // Both are captured by value, since the entry may be gone by the time of a tap.
    addTouchEvent(&button(), [bid = type.bid, call = entry.touch_func] {
        reportMenuTap(bid);
        if (call) call();
    });
}

Button& BSystemCommon_MenuButtonNode::button() const { return nodeAt<Button>(*this, "button"); }

void BSystemCommon_MenuButtonNode::setBtnColor(std::string_view color) const {
    // Without the image the layout's one stays, but the font is changed all the same.
    const auto image = app().frames().image(fmt::format("commonButtons/btn_images_v2/common_btn_{}.png", color));
    if (image) button().setImages(image, nullptr, nullptr);
    nodeAt<Label>(*this, "button.btn_label")
        .setFont(fmt::format("commonButtons/btn_fonts_v2/common_btn_{}_fnt.fnt", color));
}

void BSystemCommon_MenuButtonNode::setBtnLabel(std::string key, Color outline) const {
    // An empty key keeps the layout's text, as for a custom entry without a label.
    if (key.empty()) return;
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    const bool isGerman = language == LANGUAGE::GERMAN;
    const float offset = isGerman ? 2.f : language == LANGUAGE::JAPANESE ? -4.f : -2.f;
    ctorUIComponent<LanguageLabel>(&nodeAt<Label>(*this, "button.btn_label"))
        .setOriginMaxScale(0.8f)
        .setOriginMaxWidth(180)
        .setOriginLineHeight(isGerman ? 43.f : 36.f)
        .setTTFStroke(outline, 4)
        .setOriginOffset({0, offset})
        .setStringConfig({std::move(key)});
}

// ---- The menu ----

BSystemCommon_MenuNode::BSystemCommon_MenuNode(const ChallengeMenuConfig& config) {
    if (!buildMenuLayout(*this, "Common_Menu_Node")) return;
    ctorUIComponent<CommonButton>(&getBtnNode());
    addTouchEvent(&getBtnNode(), [this] {
        reportMenuTap(BID::play);
        updateMenuDisplayState(true);
    });
    const auto showState = [this](bool shown) {
        nodeAt(getBtnNode(), "sp_open").setVisible(shown);
        nodeAt(getBtnNode(), "sp_close").setVisible(!shown);
    };
    // Set before updateMenuBoxNode, which ends by folding the panel, so that this first folding
    // already runs under these options.
    panel().setOptions({.showTime = 0.1f, .hideTime = 0.1f, .autoDelay = 3, .onChange = showState});
    updateMenuBoxNode(config);
}

Button& BSystemCommon_MenuNode::getBtnNode() const { return nodeAt<Button>(*this, "root.menu_btn"); }

ScaleBubble& BSystemCommon_MenuNode::panel() const {
    return ctorUIComponent<ScaleBubble>(&nodeAt(*this, "root.menu_box"));
}

void BSystemCommon_MenuNode::updateMenuBoxNode(const std::optional<ChallengeMenuConfig>& config, bool retainMenu) {
    // An empty list and no list differ: the first clears the column, the second leaves it as it
    // is.
    if (config) buildColumn(*config);
    if (!retainMenu) updateMenuDisplayState(false, false, true);
}

void BSystemCommon_MenuNode::buildColumn(const ChallengeMenuConfig& config) {
    Node& column = nodeAt(*this, "root.menu_box.button_list");
    column.removeAllChildren();
    float height = 0;
    for (const ChallengeMenuEntry& entry : config) {
        // The gap goes only between buttons: height is still 0 at the first.
        if (height > 0) height += MENU_BOX_BUTTON_SPACE;
        Node* button = column.addChild(std::make_unique<BSystemCommon_MenuButtonNode>(entry));
        // The anchor is at half height, so y is the button's middle. Two entries lie at -30.15 and
        // -97.45; height then ends at 127.6 and the background is 243.6 tall.
        button->setPosition({0, -height - kMenuButtonSize.height / 2});
        height += kMenuButtonSize.height;
    }
    nodeAt(*this, "root.menu_box.bg").setSize({kMenuWidth, height + MENU_BG_TOP_BADDING + MENU_BG_BOTTOM_BADDING});
}

void BSystemCommon_MenuNode::updateMenuDisplayState(bool opposite, bool show, bool quiet) {
    panel().updateShow({.opposite = opposite, .show = show, .quiet = quiet});
}

// Gathered anew at each call, because buildColumn replaces the column's nodes and pointers kept
// from before would dangle.
std::vector<Button*> BSystemCommon_MenuNode::allButtons() const {
    std::vector<Button*> buttons{&getBtnNode()};
    for (const auto& each : nodeAt(*this, "root.menu_box.button_list").children())
        buttons.push_back(&nodeAt<Button>(*each, "button"));
    return buttons;
}

void BSystemCommon_MenuNode::setTouchEnabled(bool enabled) {
    for (Button* button : allButtons()) button->setEnabled(enabled);
    // Puts the last chosen brightness back after the switch, so that a darkened menu stays dark
    // when touches return.
    setBright(_bright);
}

void BSystemCommon_MenuNode::setBright(bool bright) {
    _bright = bright;
    for (Button* button : allButtons()) button->setBright(bright);
}

void BSystemCommon_MenuNode::updateBtnSprite(std::string_view frame) {
    if (const auto image = app().frames().find(frame)) getBtnNode().setImages(image, image, image);
}

void BSystemCommon_MenuNode::updateBtnBgSprite(std::string_view frame) {
    if (!app().frames().find(frame)) return;
    updateSpriteWithFile(&nodeAt<Sprite>(*this, "root.menu_box.bg"), "#" + std::string(frame));
}

BSystemCommon_MenuNode& addCommonMenuButton(Node& parent, const ChallengeMenuConfig& config) {
    // The parent owns the menu; the reference holds only as long as that node lives.
    return *parent.addChild(std::make_unique<BSystemCommon_MenuNode>(config));
}

}
