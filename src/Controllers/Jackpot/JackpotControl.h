#pragma once
// The progressive jackpots: their pools as the server reports them, the meters that show them, and the news of who won.
// The client's heartbeat is here too, since its reply brings that news.
//
//   JackpotControl::getInstance().configJackpotUI(102, "grand", {}, label);  // the label runs from now on

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "engine/base/Value.h"
#include "src/HControllers/JackpotUpdateClass.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class JackpotControl : public Single<JackpotControl>, public Tracked {
public:
    JackpotControl();      ///< the heartbeat begins
    void keepAliveFunc();  ///< a heartbeat now: something has ended, and its reply says what shows instead

    // --- The pools. A level ("grand") has a pool for each of the server's bet tiers.
    void updateJackpot();   ///< asks for them: for those of the slot that is open, or of the lobby
    void requestJackpot();  ///< asks every 30 s from now on, until `stopJackpotRequest`
    void stopJackpotRequest();
    void setJackpot(const Value& jp_data);  ///< a report; the next question follows in 30 s
    void onKeepAlive(const Value& reply);

    // --- Meters
    /// Makes a label a meter, or points it at another jackpot. `betMul`: the bet as a multiple of the slot's base bet;
    /// none: the highest tier. `allowK`: in thousands. False when there is no such pool: then nothing runs.
    /// What the running meter can do is in JackpotMeter.h.
    bool configJackpotUI(int themeId, std::string_view level, std::optional<double> betMul, Node* ui,
                         bool allowK = false, bool inTheme = false);
    bool configRazododUzederezuJackpotUI(int themeId, std::string_view level, std::optional<double> betMul, Node* ui,
                                         bool allowK = false) {
        return configJackpotUI(themeId, level, betMul, ui, allowK);
    }

    // --- Amounts. What a jackpot starts from again after a win is a multiple of the bet.
    double getJackpotMulti(int themeId, std::string_view level) const;    ///< 0: there is no such jackpot
    double getBaseResetValue(int themeId, std::string_view level) const;  ///< in coins, for the base bet
    double getResetValue(int themeId, std::string_view level, double betMul) const {
        return betMul * getBaseResetValue(themeId, level);
    }
    /// How much it grows in a meter's tick, as a part of the reset value.
    double getIncreaseRate(int themeId, std::string_view level, bool inTheme) const;
    /// The tier that a bet plays for.
    double getJackpotMultiplier(int themeId, std::string_view level, std::optional<double> betMul = {}) const;
    /// The record that all meters of a tier share, made ready for one; nullptr when there is none.
    std::shared_ptr<JackpotPoolRecord> getJackportData(int themeId, std::string_view level, double betMul,
                                                       double jpMul) const;

    // --- News
    /// The view that announces winners; none: nothing is announced.
    std::function<void(const Value& idx, const Value& winner)> receiveWinner;
    /// The player's own win is told 15 s after the big-win show that belongs to it.
    void showSelfJackpotNotification();
    bool isAfterBigWin() const { return _showedBigWin; }
    void setSelfJackpotNotificationStatus(bool status) { _showedBigWin = status; }

private:
    void setJackpotData(const Value& jp_data);
    void onWinnerInfo(const Value& info) const;
    void onJackpotWon(const Value& block);
    void tellWin(const Value& notice);

    struct Level {
        std::vector<double> tiers;  ///< as last reported, rising
        std::map<double, std::shared_ptr<JackpotPoolRecord>> records;
    };
    const Level* level(int themeId, std::string_view name) const;
    std::map<int, std::map<std::string, Level, std::less<>>> _jackpotsData;
    std::deque<Value> _selfNotificationQueue;
    bool _showedBigWin = false;
    int64_t _lastHeartbeat = 0;  // the stamp of the last that was answered
};

}
