/*
 * Fills the VIP screens from VipDetailControl: points and benefits, a new tier, and the two
 * notices of the year. The details screen has two views in one layout, of which one is visible at
 * a time. Its benefits are a table whose rows come from _benefits and whose columns come from
 * _levels; turning a page changes the columns, and an event about the yearly record may change the
 * rows. Both paths end in listBenefits(), which reloads the table.
 */
#include "src/Hosts/Vip/VipDialogs.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/Pager.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kBenefitRowHeight = 78;
// The layouts have this many heads and values; a page with fewer levels hides the rest.
constexpr int kBenefitColumns = 7;
constexpr float kLevelUpSeconds = 6;

VipDetailControl& vip() { return VipDetailControl::getInstance(); }

/// The pieces of a description as one text. Chinese and Japanese have no blanks between words.
LanguageText joinedPieces(std::string_view key) {
    LanguageController& languages = LanguageController::getInstance();
    // Blanks are set for German and for a key without a translation; in the other cases the pieces
    // are joined as they are.
    const bool hasBlanks = !languages.hasTranslation(key) || languages.getLanguageKey() == LANGUAGE::GERMAN;
    std::string text;
    for (int piece = 1; piece <= 3; ++piece) {
        if (piece > 1 && hasBlanks) text += " ";
        text += LanguageText{std::string(key), {piece}}.text();
    }
    // The pieces are translated already, so the result goes in as plain text and not as a key.
    return {.string_base = text};
}

/// The name of the player's tier, in his language.
std::string largeTitle() { return LanguageController::getInstance().getLanguageImage(vip().getVipLargeTitle()); }

}

// ---- Points ----

void VipDetailDialog::loadControls() {
    // Lets the controller find this screen when the way back from the benefits is tapped.
    vip().pointsDialog = this;
    fillPoints();
    fillTiers();
    // Makes the table, so it has to run before the event below is registered, whose handler
    // reloads it.
    buildBenefits();
    onTap("root.points.btn_benefits", [this] { showBenefits(); });
    onTap("root.benefits.btn_back", [] { vip().benefitsBackCallback(); });
    // The button breathes until the benefits have been opened once; showBenefits() stores that.
    if (vip().getUserStatus()) libUI::runBreathAction(&at("root.points.btn_benefits"));
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::VIP_RESET::REFRESH_DATA, [this] { listBenefits(); }, this);
    showContent();
}

// From the benefits the key leads back to the points, and only from there out of the screen.
void VipDetailDialog::onBackKey() { at("root.benefits").visible() ? showContent() : hide(); }

void VipDetailDialog::showContent() {
    at("root.points").setVisible(true);
    at("root.benefits").setVisible(false);
}

void VipDetailDialog::fillPoints() {
    const int level = vip().getLevel();
    const double points = vip().getCurVipLevelAndPoints().second;
    // The goal is the next tier's threshold. In the top tier there is no next one, and the lookup
    // gives the top tier's own.
    const double target = vip().getTargetPointsByLevel(level + 1);
    for (const std::string view : {"root.points", "root.benefits"}) {
        at<Sprite>(view + ".emblem").setImage(vip().getVipLargeHead());
        at<Sprite>(view + ".tier").setImage(largeTitle());
    }
    at("root.points.boosted").setVisible(ActivityCenterControl::getInstance().canShowPart("vip", "boosted"));
    addActivityMark(&at("root.points.boost_time"),
                    {.place = "vip", .parts = {"lefttime"}, .says = ActivityMark::Says::Time});
    setText("root.points.desc", joinedPieces("VIP.vip_level_desc"));
    // 300 of 1200 points are 25 percent. The lower limit of 1 keeps a threshold of 0 from becoming
    // a divisor.
    at<ProgressBar>("root.points.progress.bar").setPercentage(static_cast<float>(points / std::max(1.0, target) * 100));
    at<Label>("root.points.progress.label").setText(COIN_PARSER(points) + " / " + COIN_PARSER(target));
    // The second value is a language key and is translated, the first is a finished number. Points
    // beyond the threshold show as 0 missing, not as a negative number.
    if (const VipTier* next = vipTier(level + 1))
        setText("root.points.next",
                {.string_key = "TIER_SCREEN.points_to_next",
                 .string_value = {COIN_PARSER(std::max(0.0, target - points)), next->nameKey},
                 .string_value_language = {false, true}},
                560);
    else
        setText("root.points.next", {"TIER_SCREEN.top_tier"}, 560);
}

void VipDetailDialog::fillTiers() {
    for (int level = 1; level <= kMaxVipLevel; ++level) {
        const Node& cell = at("root.points.tiers.tier" + std::to_string(level));
        nodeAt<Sprite>(cell, "emblem").setImage(vip().getVipLogo(level));
        nodeAt<Sprite>(cell, "name").setImage(vip().getVipNameImg(level));
        nodeAt<Label>(cell, "needed").setText(COIN_PARSER(vip().getTargetPointsByLevel(level)));
        // Marks the real tier, while the emblem above follows the boost.
        nodeAt(cell, "mine").setVisible(level == vip().getLevel());
    }
}

// ---- Benefits ----

void VipDetailDialog::buildBenefits() {
    Node& holder = at("root.benefits.list");
    const Size cell{holder.size().width, kBenefitRowHeight};
    // Makes an empty row only; fillRow() gives it its content when the table needs it for an
    // index.
    const auto newCell = [this, cell] {
        auto made = Node::create();
        const char* layout = isPortrait ? "vipcard/ui/benefit_row_v" : "vipcard/ui/benefit_row";
        if (Node* row = libUI::createCreatorNode(*made, layout, 0, cell.center())) row->setNoStep(true);
        return made;
    };
    // The source asks _benefits anew, so after a change of that list the table must be reloaded
    // before an index is used again.
    const TableView::Source source{
        .count = [this] { return static_cast<int>(_benefits.size()); },
        .cellSize = [cell](int) { return cell; },
        .newCell = newCell,
        .fill = [this](Node& row, int index) { fillRow(row, *_benefits[static_cast<size_t>(index)]); }};
    // Comes before the pager, because showPage() ends in a reload of this table.
    _table = holder.addChild(std::make_unique<TableView>(holder.size(), Direction::Vertical, source));
    // The pager counts from 0 and the pages of levels from 1, hence the - 1 on the way in and the
    // + 1 on the way out.
    Pager::attach(at("root.benefits"), {.count = isPortrait ? 1 : 2,
                                        .first = (isPortrait ? vip().getInitialPage_v() : vip().getInitialPage()) - 1,
                                        .previous = &at("root.benefits.btn_left"),
                                        .next = &at("root.benefits.btn_right"),
                                        .show = [this](int page) { showPage(page + 1); }});
}

void VipDetailDialog::showBenefits() {
    vip().setUserStatus();
    at("root.points").setVisible(false);
    at("root.benefits").setVisible(true);
}

void VipDetailDialog::listBenefits() {
    _benefits.clear();
    for (const VipBenefit& benefit : vip().getVipRewardsData())
        if (!benefit.show_func || benefit.show_func()) _benefits.push_back(&benefit);
    _table->reloadData();
}

void VipDetailDialog::showPage(int page) {
    _levels = isPortrait ? vip().getVipPageSet_v(page) : vip().getVipPageSet(page);
    // A boosted top tier is level 8 but has no column of its own, so it is marked in that of 7.
    const int mine = std::min(vip().getStatusBoostLevel(), kMaxVipLevel);
    for (size_t column = 0; column < kBenefitColumns; ++column) {
        Node& head = at("root.benefits.head" + std::to_string(column + 1));
        // Upright a page has seven levels; otherwise it has five, and heads 6 and 7 disappear.
        head.setVisible(column < _levels.size());
        if (!head.visible()) continue;
        nodeAt<Sprite>(head, "emblem").setImage(vip().getVipSmallHeadByLevel(_levels[column]));
        nodeAt(head, "mine").setVisible(_levels[column] == mine);
    }
    // The rows must be filled again, since their values belong to the columns just changed.
    listBenefits();
}

void VipDetailDialog::fillRow(Node& row, const VipBenefit& benefit) {
    ctorUIComponent<LanguageLabel>(&nodeAt(row, "name")).setStringConfig({std::string(benefit.name)});
    // The button keeps a reference to the benefit itself, not to its place in the list, which a
    // reload may change.
    addTouchEvent(&nodeAt(row, "btn_info"), [this, &benefit] { explain(benefit); });
    const int boosted = vip().getStatusBoostLevel(), mine = std::min(boosted, kMaxVipLevel);
    for (size_t column = 0; column < kBenefitColumns; ++column) {
        Label& label = nodeAt<Label>(row, "value" + std::to_string(column + 1));
        label.setVisible(column < _levels.size());
        if (!label.visible()) continue;
        const int level = _levels[column];
        // A boosted top tier has more than its column says.
        const size_t reward = static_cast<size_t>(level == mine ? boosted : level) - 1;
        // With level 8 the column of 7 reads entry 7 in place of 6. A row that has only seven
        // entries falls back to its last one. The row must not be empty.
        label.setText(benefit.rewards[std::min(reward, benefit.rewards.size() - 1)]);
        label.setColor(level == mine ? Color{255, 222, 80} : Color{255, 255, 255});
    }
}

void VipDetailDialog::explain(const VipBenefit& benefit) {
    setText("root.benefits.note", joinedPieces(benefit.description));
}

// ---- A new tier ----

void VipLevelUpDialog::loadControls() {
    at<Sprite>("root.emblem").setImage(vip().getVipLargeHead());
    at<Sprite>("root.tier").setImage(largeTitle());
    onTap("root.btn_ok", [this] { hide(); });
    playMusic("level_up");
    // Closes by itself after six seconds, so that whatever waits for the end of the popup goes on
    // without a tap.
    run(action::sequence(action::wait(kLevelUpSeconds), action::call([this] { hide(); })));
}

// ---- The year ----

VipYearDialog::VipYearDialog(LanguageText title, LanguageText text, std::string figure)
    : CreatorNode("vipcard/ui/vip_year"),
      _title(std::move(title)),
      _text(std::move(text)),
      _figure(std::move(figure)) {}

void VipYearDialog::loadControls() {
    setText("root.title.label", _title);
    setText("root.desc", _text);
    at<Sprite>("root.emblem").setImage(vip().getVipLargeHead());
    at<Label>("root.figure").setText(_figure);
    // Goes through onClose() and not straight to hide(), since the server has to hear that the
    // notice was seen.
    onTap("root.btn_ok", [this] { onClose(); });
}

void VipYearDialog::onClose() {
    // Clears the yearly record too, so the details screen lists its benefits anew if it is open
    // below.
    vip().sendPopupSign();
    hide();
}

}
