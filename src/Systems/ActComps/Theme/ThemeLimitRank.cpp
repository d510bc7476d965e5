/*
 * Keeps the ranking record current and moves the player's entry up the board between server
 * replies. Each update passes through `setThemeLimitRankData`, which merges it, may ask for a
 * fresh board, then lets `placeOnBoard` sort the player in and announces a changed position.
 * Replies to the requests return through the same merge. A finished ranking is held apart in
 * `rank_42014_disconnection` until the reply to its prize request clears it.
 */
#include "src/Systems/ActComps/Theme/ThemeLimitRank.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr double kLowestRankedScore = 500;
constexpr size_t kFullBoard = 100;
constexpr int64_t kRankInfoInterval = 120;
constexpr int kGiftFlag = 2;  // its place in an entry of `prize_list_info`

int64_t deviceSeconds() { return static_cast<int64_t>(app().clock().now()); }

// A gift once marked collected is not reopened by an update that still says 0: stored flags 1, 0
// and incoming 0, 0 become 1, 0. Gifts are matched by position, and this must run before the merge
// overwrites the stored flags.
void keepCollectedGifts(const Value& stored, Value& incoming) {
    for (size_t i = 0; i < incoming["prize_list_info"].size(); ++i)
        if (stored["prize_list_info"][i][kGiftFlag] == 1 && incoming["prize_list_info"][i][kGiftFlag] == 0)
            incoming.edit("prize_list_info").edit(static_cast<int64_t>(i)).set(kGiftFlag, 1);
}

void showRankPrize(const Value& reply) {
    if (reply.has("prize_result")) collectCommonReward(reply["prize_result"], {.update_chips = true});
}

}

void ThemeLimitRank::setThemeLimitRankData(const Value& data, std::string_view from) {
    Value incoming = data["theme_rank_challenge"];
    if (!incoming) return;
    keepCollectedGifts(theme_rank_challenge, incoming);
    const double before_score = theme_rank_challenge["current_day_info"]["score"].asNumber();
    // An update without a score takes the old one, so it counts neither as a rise nor as a new
    // day.
    const double now_score = incoming["current_day_info"]["score"].asNumber(before_score);
    // The index is read before the merge, after it and after the placing. Moving either read past
    // the next step would hide a change.
    const int64_t earlierIndex = focusIndex();
    mergeBlock(incoming, theme_rank_challenge);
    const int64_t serverIndex = focusIndex();

    if (now_score > before_score && now_score >= kLowestRankedScore) sendGetThemeLimitRankInfo();
    if (now_score > before_score && from == FROM::COLLECT_COINS)
        activities::pushEvent(EVENTNAMES::THEME_LIMIT_RANK::GET_SCORE);

    if (now_score >= kLowestRankedScore) {
        if (!theme_rank_challenge.has("about_ranking")) return;
        if (!placeOnBoard(theme_rank_challenge.edit("about_ranking"), now_score)) return;
        // Compares with both earlier readings. From 40, a server index of 40 placed at 37 is news,
        // and so is a server index of 37 that the placing leaves at 37.
        if (focusIndex() != serverIndex || focusIndex() != earlierIndex)
            activities::pushEvent(EVENTNAMES::THEME_LIMIT_RANK::RANK_UPDATE);
    } else if (before_score > now_score) {  // a new day
        // Reached when the score falls below 500, as from 800 to 0. The board is emptied after the
        // merge, so one that came with this update goes too.
        theme_rank_challenge.set("about_ranking", Value::map());
        activities::pushEvent(EVENTNAMES::THEME_LIMIT_RANK::RANK_UPDATE);
    }
}

void ThemeLimitRank::afterLoginSchedule() const {
    if (theme_rank_challenge["current_day_info"]["score"].asNumber() >= kLowestRankedScore) sendGetThemeLimitRankInfo();
}

// Sorts a copy of the board and writes it back at the end. On false the list is unchanged, but
// `focus` already holds the new score.
bool ThemeLimitRank::placeOnBoard(Value& about_ranking, double score) {
    const auto entries = about_ranking["leader_board"].items();
    std::vector<Value> board(entries.begin(), entries.end());
    Value own = about_ranking["focus"]["info"];
    if (!own) own = Value::map({{"placing", kFullBoard}});
    own.set("score", score).set("is_myself", true);
    const int64_t index = about_ranking["focus"]["index"].asInt(-1);
    about_ranking.edit("focus").set("info", own).set("index", index);

    // A known index is updated in place, which avoids a second entry for the player. Otherwise he
    // is appended while there is room, or takes the last place of a full board if its score is not
    // above his: 700 replaces 700 but not 701.
    if (index >= 0 && index < std::ssize(board)) {
        board[index].set("score", score).set("is_myself", true);
    } else if (board.size() < kFullBoard) {
        board.push_back(own);
    } else if (board.back()["score"].asNumber() <= score) {
        board.back() = own;
    } else {
        return false;
    }

    const auto scoreOf = [](const Value& entry) { return entry["score"].asNumber(); };
    // Stable, so equal scores keep their order and a newly appended player stands behind those he
    // ties with.
    std::ranges::stable_sort(board, std::greater(), scoreOf);
    Value sorted = Value::list();
    size_t placing = 0;
    for (size_t i = 0; i < board.size(); ++i) {
        // Equal scores share the position of the first of them, counted from 0: 900, 700, 700, 500
        // get 0, 1, 1, 3. The player's `index` is his row, so in the third row he has index 2 and
        // placing 1.
        if (scoreOf(board[i]) < scoreOf(board[placing])) placing = i;
        sorted.push(board[i].set("placing", placing));
        if (board[i].has("is_myself")) about_ranking.edit("focus").set("info", board[i]).set("index", i);
    }
    about_ranking.set("leader_board", std::move(sorted));
    return true;
}

void ThemeLimitRank::setThemeLimitRankDisconnection(const Value& data, std::string_view from) {
    if (!keepBlock(data["rank_42014_disconnection"], rank_42014_disconnection)) return;
    if (from == FROM::LOGIN) downloads().forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, "theme_limit_rank"});
    // At login, or before the user is ready, the result waits for the lobby entry. Later it opens
    // at the front of the queue, and `_resultOffered` keeps repeated updates from opening it again
    // until the popup's callback clears the flag.
    if (from == FROM::LOGIN || !User::getInstance().getIsReady())
        activities::addEnterHandleData("theme_limit_rank", rank_42014_disconnection);
    else if (!std::exchange(_resultOffered, true))
        activities::openPopup(
            "theme_limit_rank_collect_popup", false, Value::map(),
            [] { activity<ActivityComponent_Theme>().ranking()._resultOffered = false; }, activities::Queue::Front);
}

bool ThemeLimitRank::canSendThemeLimitRank() const {
    return activities::canPlay("theme_limit_rank") &&
           (!get_theme_limit_rank_info_tm || deviceSeconds() - *get_theme_limit_rank_info_tm > kRankInfoInterval);
}

void ThemeLimitRank::sendGetThemeLimitRankInfo() const {
    if (canSendThemeLimitRank()) activities::send("get_theme_limit_rank_info");
}

void ThemeLimitRank::sendThemeLimitRankGift(int index) const {
    activities::send("collect_theme_limit_rank_gift", Value::map({{"index", index}}));
}

void ThemeLimitRank::sendThemeLimitRankGiftAll() const { activities::send("collect_theme_limit_rank_gift_all"); }

void ThemeLimitRank::sendThemeLimitRankPrize() const {
    activities::send("collect_theme_limit_ranking_prize",
                     Value::map({{"rank_tag", rank_42014_disconnection["rank_tag"]}}));
}

void ThemeLimitRank::onCollectGetThemeLimitRankInfo(const Value& data) {
    // Set before the merge, so that a risen score in this very reply does not ask for the board
    // again at once.
    get_theme_limit_rank_info_tm = deviceSeconds();
    setThemeLimitRankData(data, "get_theme_limit_rank_info");
}

void ThemeLimitRank::onCollectThemeLimitRankGift(const Value& data) {
    setThemeLimitRankData(data, "collect_theme_limit_rank_gift");
    showRankPrize(data);
}

void ThemeLimitRank::onCollectThemeLimitRankPrize(const Value& data) {
    // Cleared even when the reply has no prize. The request reads `rank_tag` from this record, so
    // it has to be sent before.
    rank_42014_disconnection = {};
    showRankPrize(data);
}

}
