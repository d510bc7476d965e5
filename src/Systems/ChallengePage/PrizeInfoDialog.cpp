/*
 * Lists the prizes of a challenge game in a popup, one row for each round, level or dash prize.
 * The rows are worked out once in the constructor from the hub's total prize, the game's tag and
 * the reward type. loadControls then builds a table whose cells each hold a row node, which is
 * filled again whenever the table asks for an index. A small table of looks gives each game its
 * list size, place, spacer and art folder.
 */
#include "src/Systems/ChallengePage/PrizeInfoDialog.h"

#include "engine/scene/Lists.h"
#include "engine/storage/Files.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

// The nominal height serves to place a row in its cell and to decide on dragging; the real cell
// height comes from the game's look.
constexpr float kPrizeListWidth = 780, kNominalRowHeight = 100;

/// What differs between the games.
struct PrizeListLook {
    std::string_view tag, folder;
    // y is the list's lower edge, measured from view_node; the shade below the list is placed by
    // it too.
    float height = 500, y = -274;
    float spacer = 0, rowHeight = 100;
};
// Values left out take the defaults, so journey has a height of 500, y of -274, no spacer and rows
// of 100.
constexpr PrizeListLook kPrizeListLooks[] = {
    {"archer_hero", "archer_choose_res"},
    {"bingo", "bingo_choose_res", 520, -260, 15, 110},
    {"blast", "blast_choose_res", 480, -271},
    {"journey", "cj_choose_res"},
    {"cooking_zorlex", "cooking_choose_res", 498, -259, 30},
    {"game_of_fortune", "gof_choose_res", 450, -225},
    {"rocket", "rocket_choose_res", 470, -282},
    {"mow", "mow_choose_res"},
    {"tower", "cashtower_choose_res"},
};

// An unknown tag gets the default sizes and an empty folder.
PrizeListLook prizeListLook(std::string_view tag) {
    const PrizeListLook* look = std::ranges::find(kPrizeListLooks, tag, &PrizeListLook::tag);
    return look == std::end(kPrizeListLooks) ? PrizeListLook{} : *look;
}

}

// ---- A row ----

ActivityB_Reward_Item_Node::ActivityB_Reward_Item_Node(std::string b_tag) : _tag(std::move(b_tag)) {
    CreatorUITools::getInstance().createUi("b_system_common/ui/reward_item", *this);
    updateRes();
}

/// A game may bring a level badge of its own.
void ActivityB_Reward_Item_Node::updateRes() const {
    const std::string folder = "b_choose/" + std::string(prizeListLook(_tag).folder);
    // The sheet has to be loaded before the badge is looked up among the frames. Without a badge
    // of its own the game keeps the one in the layout.
    if (const std::string sheet = folder + "/pack/pack.plist"; app().files().exists(sheet))
        app().frames().loadSheet(sheet);
    const std::string badge = folder + "/textures/level_sp.png";
    if (!app().frames().find(badge)) return;
    updateSpriteWithFile(item<Sprite>("level_sp"), "#" + badge);
    if (_tag == ACTIVITY_B::BLAST) nodeAt(*this, "level_sp.level_lbl").setPosition({104.5f, 12.4f});
}

// Row nodes are filled more than once, so every part is switched on or off each time and nothing
// stays from the row shown before.
void ActivityB_Reward_Item_Node::updateNode(const ChallengePrizeRow& row) {
    using Kind = ChallengePrizeRow::Kind;
    const BActivityCtl* game = challengeHub().getBCtl();
    const bool isEnglish = LanguageController::getInstance().getLanguageKey() == LANGUAGE::ENGLISH;
    // The round comes from the running game, not from the row, and is 1 when there is no game. A
    // round of zero or less leaves the label's text as it was.
    if (const int round = game ? game->getCurrentRound() : 1; round > 0)
        nodeAt<Label>(*this, "round_lbl").setText(isEnglish ? roundOrdinal(round) : std::to_string(round));
    nodeAt(*this, "round_lbl").setVisible(row.kind == Kind::Round);
    nodeAt(*this, "round_word").setVisible(row.kind == Kind::Round);
    nodeAt(*this, "level_sp").setVisible(row.kind == Kind::Level);
    nodeAt<Label>(*this, "level_sp.level_lbl").setText(std::to_string(row.number));
    nodeAt(*this, "dash_lbl").setVisible(row.kind == Kind::Dash);
    showOnlyNumber(nodeAt(*this, "dash_lbl"), row.number);
    nodeAt(*this, "line").setVisible(row.hasLine);
    drawPrize(row.prize);
}

/// The coins and the other items stand side by side in the row's middle; the coins shrink to fit.
void ActivityB_Reward_Item_Node::drawPrize(const Value& prize) const {
    constexpr float kCoinScale = 0.65f, kItemScale = 0.5f;
    // Mow and game of fortune have 552.5 to fill, the others 680.
    const float room = _tag == ACTIVITY_B::MOW || _tag == ACTIVITY_B::GOF ? 850 * kCoinScale : 680;
    Node& items = nodeAt(*this, "nd_prize.other_node");
    items.setScale(kItemScale);
    const float itemsWidth = updateCommonReward(&items, prize) * kItemScale;

    Label& coins = nodeAt<Label>(*this, "nd_prize.label_coins");
    coins.setVisible(prize.has("coins"));
    coins.setText(FONTS::format(amount(prize["coins"]), true) + " + ");
    // The coins get what the items leave: with items 400 wide at half scale, 480 of 680 remain.
    // The " + " is part of the label, so it is measured with the number.
    const float coinScale = shrinkLabel(&coins, room - itemsWidth, kCoinScale);
    const float coinsWidth = coins.visible() ? coins.size().width * coinScale : 0;
    // Both widths are already scaled. Coins of 300 and items of 200 start at -250, which puts the
    // coins' centre at -100 and the items' left edge at 50. Hidden coins count as zero, so the
    // items are centred alone.
    const float left = -(coinsWidth + itemsWidth) / 2;
    coins.setPosition({left + coinsWidth / 2, coins.position().y});
    items.setPosition({left + coinsWidth, items.position().y});
}

// ---- The popup ----

ActivityB_System_Prize_Info_Pop::ActivityB_System_Prize_Info_Pop(const Value& data)
    : ZonePopup("b_system_common/ui/b_system_info", {}),
      _tag(data["b_tag"].asText()),
      _type(data["reward_type"].asText()),
      _rows(challengePrizeRows(challengeHub().getTotalPrize(), _tag, _type)) {}

void ActivityB_System_Prize_Info_Pop::loadControls() {
    configViewNode();
    // Of the titles, the one named like the reward type stays visible; a type that matches none
    // hides them all.
    for (const auto& title : at("root.type_node").children()) title->setVisible(title->name() == _type);
}

/// Cell 0 is a spacer.
void ActivityB_System_Prize_Info_Pop::configViewNode() {
    const PrizeListLook look = prizeListLook(_tag);
    const int rows = static_cast<int>(_rows.size());
    TableView::Source source{
        .count = [rows] { return rows + 1; },
        .cellSize =
            [look](int index) {
                // The spacer makes the table one cell longer than the rows, so cell 1 shows
                // _rows[0].
                return Size{kPrizeListWidth, index == 0 ? look.spacer : look.rowHeight};
            },
        .newCell =
            [this] {
                auto cell = Node::create();
                cell->addChild(std::make_unique<ActivityB_Reward_Item_Node>(_tag))
                    ->setPosition({kPrizeListWidth / 2, kNominalRowHeight / 2 - 10});
                return cell;
            },
        .fill =
            [this](Node& cell, int index) {
                // The cast relies on newCell, which puts the row node in as the cell's first
                // child.
                auto& row = static_cast<ActivityB_Reward_Item_Node&>(*cell.children().front());
                // The spacer's cell has a row node as well, which must stay hidden; there is no
                // entry for it in _rows.
                row.setVisible(index > 0);
                if (index > 0) row.updateNode(_rows[index - 1]);
            },
    };
    const Size size{kPrizeListWidth, look.height};
    auto* list =
        at("root.view_node").addChild(std::make_unique<TableView>(size, Direction::Vertical, std::move(source)));
    list->setAnchor({});
    list->setPosition({-kPrizeListWidth / 2, look.y});
    // The spacer counts as a full row here. At a height of 500, four rows make exactly 500 and
    // stay still, while five make 600 and can be dragged.
    list->setDragEnabled((rows + 1) * kNominalRowHeight > look.height);

    Node& shade = at("root.down_bg");
    // The shade moves with the list's lower edge, which differs from game to game.
    shade.setPosition({shade.position().x, at("root.view_node").position().y + look.y});
    addListSlider(at("root.slider"), *list, look.height - 60);
    at("root.slider").setVisible(rows > 4);
}

}
