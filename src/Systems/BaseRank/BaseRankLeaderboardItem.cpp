/*
 * Draws one row of a league's board from a layout whose named parts are optional, so differing
 * layouts can share the code. Construction applies the styles that do not change, and each update
 * then sets the arrows, rank, player, gift and the look for the player's own or another row. A row
 * can be updated again with other data, so children added by one update are removed or reused by
 * the next. The league's controller supplies the bands and coins for the gift.
 */
#include "src/Systems/BaseRank/BaseRankLeaderboardItem.h"

#include "engine/App.h"
#include "engine/scene/Label.h"
#include "engine/storage/Files.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Common/Fonts.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/BaseRank/BaseRankController.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kLastRankWithGift = 50;
constexpr const char* kSeason12Font = "build_your_dream12/fonts_new/byd_rank_fnt01_export.fnt";

// No running season counts as 0, which meets neither of the season tests below.
int citySeason() { return BuildYourDreamController::getInstance().getBydCurrentSeason().value_or(0); }

}

BaseRankLeaderboardItem::BaseRankLeaderboardItem(LeaderboardItemConfig config) : _config(std::move(config)) {
    if (Node* layout = libUI::createCsbNode(*this, _config.csb)) layout->setNoStep(true);
    _root = item("root");
    // Without a root the row stays blank, and updateNode returns early for the same reason.
    if (!_root) return;
    restyleNodes(*_root, _config.nodes);
    // The parts count from 1 and the images from 0, so the first image goes to rank_sp_1.
    for (size_t i = 0; i < _config.rank_sp_img.size(); ++i)
        applyStyle(part("rank_sp_" + std::to_string(i + 1)), {.sprite = _config.rank_sp_img[i]});
    applyStyle(part("exp_sp"), {.posX = _config.exp_sp_pos_x});
    applyStyle(part("exp_label"), {.posX = _config.exp_label_pos_x, .posY = _config.exp_label_pos_y});
    if (_config.hide_split) libUI::setNodeVisible(part("split_sp"), false);
}

void BaseRankLeaderboardItem::updateNode(const Value& data, const Standing& standing, const RankRowPlace& place) {
    if (!_root || !data || !place.ctl) return;
    // Placings count from 0 and ranks from 1, so placing 0 is shown as rank 1.
    const int rank = smallNumber(data["placing"], 0) + 1;
    libUI::setNodeVisible(part("up_sp"), standing.up && place.ctl->isHighestRewardLevel());
    libUI::setNodeVisible(part("down_sp"), standing.down);
    showRankNumber(rank);
    showPlayer(data);
    showGift(rank, standing, place);
    applyLook(standing.is_self);
}

void BaseRankLeaderboardItem::updateSelfPosTop(bool is_up) {
    if (_gift) _gift->updateSelfPos(is_up);
}

void BaseRankLeaderboardItem::showRankNumber(int rank) {
    const bool hasSeasonFont = citySeason() == 12 && app().files().exists(kSeason12Font);
    // With the season's font the usual label gets an empty text, so that the number is not drawn
    // twice.
    showRank(*_root, rank, hasSeasonFont ? "" : std::to_string(rank));
    Node* label = part("rank_label");
    if (!label || !hasSeasonFont) return;
    // Clears the number of the previous update, which would otherwise stay beneath the new one.
    label->removeAllChildren();
    label->addChild(Label::bitmap(kSeason12Font, std::to_string(rank)))->setPosition({0, 26});
}

void BaseRankLeaderboardItem::showPlayer(const Value& data) {
    if (Node* head = part("head_node"))
        ctorUIComponent<CommonHead>(head).updateHead(
            {.user_icon_id = data["user_icon_id"].asInt(data["head_id"].asInt()),
             .head_size = static_cast<float>(amount(data["head_size"], 78))});
    if (auto* name = _root->item<Label>("name_label")) {
        const std::string nick = data["nick_name"].asText();
        name->setText(nick.empty() ? data["facebook_name"].asText() : nick);
        // Fitted after the text is set, as the width depends on it.
        libUI::adjustLabelByWidth(name, _config.fnt_max_width);
    }
    if (auto* score = _root->item<Label>("exp_label"); score && data.has("score"))
        score->setText(int2String(data["score"]));
}

// A standing without both indexes leaves the gift as it was.
void BaseRankLeaderboardItem::showGift(int rank, const Standing& standing, const RankRowPlace& place) {
    Node* holder = part("gift_node");
    if (!holder || !standing.index || !standing.upIndex) return;
    const BaseRankController& league = *place.ctl;
    const int level = league.getSelfRankLevel().value_or(0);
    // A missing reward level becomes 0, for which there is no band. A visible holder therefore
    // means that a reward level exists, and the lines below rely on that.
    const RewardBand* band = league.getRankRewardData(level, standing.rewardLevel.value_or(0));
    holder->setVisible(band && rank <= kLastRankWithGift);
    if (!holder->visible()) return;

    // Earlier rows get the higher order: index 1 gives 99 and index 3 gives 97.
    holder->setZOrder(100 - *standing.index);
    // Created at the first update that shows a gift and kept from then on, so its class,
    // configuration and place are those of that first time.
    if (!_gift) {
        const RewardItemConfig& config = league.getRankRewardItemConfig();
        if (_config.is_b_rank)
            _gift = holder->addChild(std::make_unique<BSystemRankRewardItem>(config, place, standing.is_self));
        else
            _gift = holder->addChild(std::make_unique<BaseRankRewardItem>(config, place, standing.is_self));
        _gift->setName("gift_item");
    }
    const double coins = league.getRankRewardPrize(level, *standing.rewardLevel).value_or(0);
    if (standing.isServerReward)
        _gift->updateCommonTip(coins, *band, standing.rewardLevel);
    else
        _gift->updateNode(coins, *band, standing.rewardLevel, standing.is_self);
}

void BaseRankLeaderboardItem::applyLook(bool is_self) {
    const LeaderboardItemConfig::Look& look = is_self ? _config.self : _config.other;
    if (Node* name = part("name_label"); name && look.fnt_color) name->setColor(*look.fnt_color);
    applyStyle(part("gift_node"), {.posX = _config.gift_self_pos_x, .posY = look.gift_pos_y});
    if (Node* ground = part("bg_node")) {
        // The ground is rebuilt on every update, since the row may have changed between the
        // player's and another's look.
        ground->removeAllChildren();
        if (!look.bg_node.empty() && look.pos) libUI::createSprite(*ground, look.bg_node, {*look.pos});
    }

    // The player's own frame is laid down first as the default. A look that names no frame keeps
    // it, along with its visibility.
    styleScoreGround(_config.self.exp_bg_sp, _config.self.exp_bg_sp_invisible);
    if (look.exp_bg_sp.empty()) return;
    // The seasonal frame is for the other players' rows only, from season 10 on.
    const bool isSeasonal = !is_self && !_config.exp_bg_sp_byd.empty() && citySeason() >= 10;
    styleScoreGround(isSeasonal ? _config.exp_bg_sp_byd : look.exp_bg_sp, look.exp_bg_sp_invisible);
    applyStyle(part("exp_bg_sp"), {.posX = look.exp_bg_sp_posx});
}

void BaseRankLeaderboardItem::styleScoreGround(const std::string& frame, bool invisible) {
    // An empty frame changes nothing, not even whether the part is visible.
    if (frame.empty()) return;
    applyStyle(part("exp_bg_sp"), {.sprite = frame});
    libUI::setNodeVisible(part("exp_bg_sp"), !invisible);
}

}
