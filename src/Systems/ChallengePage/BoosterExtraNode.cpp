/*
 * Fills one of three looks of a booster's extras from the store's record. The constructor loads
 * the layout, copies the numbered entries into _entries, picks the group for the screen's
 * orientation and hands it, or one of its children, to the configuring method for the record's
 * type. Those methods pair entries with slots by position and rely on _entries and _isPortrait
 * being set beforehand. Some positions are moved relative to the layout, so filling the same node
 * twice would move its slots twice.
 */
#include "src/Systems/ChallengePage/BoosterExtraNode.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/Fonts.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/GoodsIcon.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kBoosterExtraLayout = "b_system_common/ui/common_booster_extra_node";
constexpr int kCompletedDreamStage = 10;
// One height for each row, the first row first; the length also caps how many entries configByd
// draws.
constexpr float kDreamRowY[] = {110, -35, -170};  // in landscape

void shiftNode(Node& node, Vec2 by) { node.setPosition(node.position() + by); }
void putNodeAtY(Node& node, float y) { node.setPosition({node.position().x, y}); }

/// Slots change their drawing order while they are filled, and with it their place among the children.
std::vector<Node*> slotsOfGroup(const Node& group, size_t most) {
    std::vector<Node*> slots;
    for (const auto& slot : group.children())
        if (slots.size() < most) slots.push_back(slot.get());
    return slots;
}

}

CommonBoosterExtraNode::CommonBoosterExtraNode() : _isPortrait(ScreenControl::getInstance().isPortrait) {
    setName("booster_extra");
    if (!CreatorUITools::getInstance().createUi(kBoosterExtraLayout, *this)) return;
    LanguageController::getInstance().updateLanguageByLayout(*this, kBoosterExtraLayout);
    const Value& record = StoreControl::getInstance().getCommonBoosterExtraData();
    if (!record) return;
    // Keys count up from "1" and the first gap ends the list: with "1", "2" and "4" present, only
    // two entries are read.
    for (int number = 1; record.has(std::to_string(number)); ++number)
        _entries.push_back(record[std::to_string(number)]);

    setScale(0.85f);
    nodeAt(*this, "node_h").setPosition({15, 0});
    nodeAt(*this, _isPortrait ? "node_h" : "node_v").setVisible(false);
    const Node& group = nodeAt(*this, _isPortrait ? "node_v" : "node_h");
    nodeAt(group, "lbl_one").setVisible(false);
    const std::string type = record["type"].asText();
    // At most one of the three stays visible; an unknown type hides them all.
    for (const std::string kind : {"stamp", "atw", "byd"}) nodeAt(group, kind + "_node").setVisible(kind == type);
    if (type == "stamp") configStamp(nodeAt(group, "stamp_node"));
    if (type == "atw") configAtw(nodeAt(group, "atw_node"));
    // The dream gets the whole group, as its two labels lie beside byd_node and not within it.
    if (type == "byd") configByd(group);
}

void CommonBoosterExtraNode::configStamp(const Node& group) const {
    AmazingStampController& album = AmazingStampController::getInstance();
    const Value look =
        Value::map({{"new", true}, {"count", false}, {"zorlex", false}, {"all", true}, {"ignore_count", true}});
    // An album that cannot be played asks for no slots, so nothing is drawn.
    const std::vector<Node*> slots = slotsOfGroup(group, album.canPlay() ? _entries.size() : 0);
    for (size_t index = 0; index < slots.size(); ++index) {
        const Value& entry = _entries[index];
        Own<Node> stamp =
            album.getBaseStampNode(smallNumber(entry[0], 1), smallNumber(entry[1]), smallNumber(entry[2]), look);
        if (!stamp) continue;
        stamp->setScale(_isPortrait ? 1.1f : 1.4f);
        slots[index]->addChild(std::move(stamp));
        // Landscape only: the first slot moves by 25 in y, the second and third by 10, and later
        // ones stay.
        if (!_isPortrait && index < 3) shiftNode(*slots[index], {0, index == 0 ? 25.f : 10.f});
    }
}

void CommonBoosterExtraNode::configAtw(const Node& group) const {
    const std::vector<Node*> slots = slotsOfGroup(group, _entries.size());
    for (size_t index = 0; index < slots.size(); ++index) {
        const Value& entry = _entries[index];
        Own<Node> icon = getAtwSingleShopItem({.goods = {smallNumber(entry[0]), smallNumber(entry[1])},
                                               .point = smallNumber(entry[2]),
                                               .is_vertical = _isPortrait,
                                               .data = Value::map({{"isCActivity", true}})});
        if (!icon) continue;
        Node& slot = *slots[index];
        slot.addChild(std::move(icon));
        // Earlier slots get the higher order: slot 0 gets 5, slot 4 gets 1.
        slot.setZOrder(5 - static_cast<int>(index));
        // With six or more entries the slots keep the layout's place and size; up to five are
        // shifted, and in portrait also enlarged.
        if (_entries.size() > 5) continue;
        shiftNode(slot, _isPortrait ? Vec2{0, 30} : Vec2{-50, 0});
        if (_isPortrait) slot.setScale(slot.scale() * 1.2f);
    }
}

void CommonBoosterExtraNode::configByd(const Node& group) const {
    BuildYourDreamController& dream = BuildYourDreamController::getInstance();
    // Only the first entry decides: stage 10 there switches the whole panel to the finished look,
    // and an empty list counts as unfinished.
    const bool allCollected = !_entries.empty() && _entries.front()[0] == kCompletedDreamStage;
    nodeAt(group, "lbl_one").setVisible(allCollected);
    nodeAt(group, "lbl_normal").setVisible(!allCollected);
    nodeAt(group, allCollected ? "byd_node.normal_node" : "byd_node.special_node").setVisible(false);
    const Node& look = nodeAt(group, allCollected ? "byd_node.special_node" : "byd_node.normal_node");

    // Three rows are the limit, so a fourth entry is passed over. Index 0 fills item_1 and plus_1.
    for (size_t index = 0; index < std::min(_entries.size(), std::size(kDreamRowY)); ++index) {
        const std::string number = std::to_string(index + 1);
        Own<Node> progress =
            allCollected ? dream.getGuruBydProgressNode() : dream.getBydProgressNode(smallNumber(_entries[index][0]));
        if (Node* slot = look.item("item_" + number); slot && progress)
            placeBydItem(*slot, std::move(progress), index, allCollected);
        if (auto* label = look.item<Label>("plus_" + number)) {
            label->setText("+ " + FONTS::format(amount(_entries[index][1]), true) + " POINTS");
            placeBydPoints(*label, index, allCollected);
        }
    }
}

void CommonBoosterExtraNode::placeBydItem(Node& slot, Own<Node> progress, size_t index, bool allCollected) const {
    slot.addChild(std::move(progress));
    // Portrait keeps the layout's position and only scales; landscape sets the height as well.
    if (_isPortrait) return slot.setScale(allCollected ? 0.1f : 0.24f);
    slot.setScale(0.25f);
    putNodeAtY(slot, allCollected ? -25 : kDreamRowY[index]);
}

void CommonBoosterExtraNode::placeBydPoints(Node& label, size_t index, bool allCollected) const {
    // Here the label moves relative to its place in the layout; otherwise it takes the row's
    // absolute height, the same as its item.
    if (allCollected || _isPortrait)
        shiftNode(label, {0, allCollected ? 10.f : 20.f});
    else
        putNodeAtY(label, kDreamRowY[index]);
    // Fitted last, as configByd has set the text by then and the width depends on it.
    adjustLabelByWidth(&label, _isPortrait ? 150.f : 180.f, 1, 1);
}

}
