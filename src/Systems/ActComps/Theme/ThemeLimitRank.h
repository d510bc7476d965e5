#pragma once
// The day's ranking in one slot. Between the server's updates the client moves the player up the board by itself.

#include "engine/base/Value.h"

#include <optional>
#include <string_view>

namespace ravo {

class ThemeLimitRank {
public:
    const Value& getThemeLimitRankData() const { return theme_rank_challenge; }
    const Value& getThemeLimitRankDisconnection() const { return rank_42014_disconnection; }  ///< a finished ranking
    void setThemeLimitRankData(const Value& data, std::string_view from);
    void setThemeLimitRankDisconnection(const Value& data, std::string_view from);
    /// Asks for his place: the login brings his score before the schedule, without which nothing is asked.
    void afterLoginSchedule() const;

    bool canSendThemeLimitRank() const;
    void sendGetThemeLimitRankInfo() const;
    void sendThemeLimitRankGift(int index) const;  ///< from 0
    void sendThemeLimitRankGiftAll() const;
    void sendThemeLimitRankPrize() const;

    void onCollectGetThemeLimitRankInfo(const Value& data);
    void onCollectThemeLimitRankGift(const Value& data);  ///< of one gift, or of all
    void onCollectThemeLimitRankPrize(const Value& data);

    /// Puts the player's score on the board in `about_ranking`. Returns false when a full board has no room for it.
    static bool placeOnBoard(Value& about_ranking, double score);

private:
    int64_t focusIndex() const { return theme_rank_challenge["about_ranking"]["focus"]["index"].asInt(-1); }

    Value theme_rank_challenge, rank_42014_disconnection;
    bool _resultOffered = false;                          // its popup waits or is open
    std::optional<int64_t> get_theme_limit_rank_info_tm;  // of the last reply, on the device's clock
};

}
