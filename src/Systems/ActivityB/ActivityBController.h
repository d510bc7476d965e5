#pragma once
// The hub of the seasonal challenge. Each season the player plays one game, chosen in the zone. The hub knows which one
// is open and what the lobby shows of it. The game's controller and the hub's services are classes of their own:
//
//   if (challengeHub().canPlay(ACTIVITY_B::BINGO)) challengeHub().showActivityDialog(ACTIVITY_B::BINGO);
//   if (BActivityCtl* game = challengeHub().game(ACTIVITY_B::BLAST)) game->showBlastTips(true);
//   challengeHub().league().showBRankDialog();
//
// An operation that names a tag acts only when that game is the open one. Otherwise its callback is never called.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Common/ChallengeTags.h"
#include "src/Controllers/SystemController.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class BActivityCtl;
class ChallengeAds;
class ChallengeDash;
class ChallengeDownloads;
class ChallengeGames;
class ChallengeLeague;
class ChallengeMiniGame;
class ChallengePopups;
class ChallengeZoneState;
class CookingRebates;
class LuckyLootStore;
class PowerBarState;
struct BTagConfig;

enum class B_CHOOSE_STATUS { UNKNOWN = 0, DONE = 1, NOT_DONE = 2, BANNED = 3 };

class ActivityBController : public Single<ActivityBController>, public SlotHooks, public Tracked {
public:
    ActivityBController();
    ~ActivityBController() override;
    void reset();

    // --- Services
    ChallengeDownloads& packages() const { return *_packages; }
    ChallengeGames& games() const { return *_games; }
    ChallengeZoneState& zone() const { return *_zone; }
    ChallengePopups& popupProcess() const { return *_popupProcess; }
    ChallengeDash& dash() const { return *_dash; }
    LuckyLootStore& store() const { return *_store; }
    ChallengeLeague& league() const { return *_league; }
    PowerBarState& powerBar() const { return *_powerBar; }
    CookingRebates& rebates() const { return *_rebates; }
    ChallengeAds& ads() const { return *_ads; }
    ChallengeMiniGame& miniGame() const { return *_miniGame; }

    // --- The open game
    const std::string& getOpenBTag() const { return _open.tag; }  ///< empty: none. It stays when its time is over
    bool isOpen(std::string_view bTag) const { return !bTag.empty() && bTag == _open.tag; }
    double getOpenBEndTime() const { return _open.endTime.value_or(-1); }
    double getOpenBLeftTime() const;  ///< seconds; -1 when no end is known
    double getBCommonTs() const;      ///< when the zone ends: with its open game, before his first choice the season's
    bool isAvailable(std::string_view bTag) const;
    virtual bool canPlay(std::string_view bTag) const;  ///< and its packages are present
    bool hasDownloaded(std::string_view bTag) const;
    bool canPlayBZone() const;
    bool canShowSpecialC(std::string_view bTag) const { return isOpen(bTag); }

    // --- What the lobby shows of it. The game's controller keeps it current.
    std::optional<int> getToken(std::string_view bTag) const;
    void setToken(std::string_view bTag, int count);
    int getTokenStock() const { return _open.token; }  ///< all games share it; he may have some before his first choice
    void setTokenStock(int count) { _open.token = count; }
    int getRound() const { return _open.round; }  ///< from 1
    void updateRound(std::string_view bTag, int round);
    void setRank(std::string_view bTag, int rank);
    std::optional<int> getSelfRankValue(std::string_view bTag) const;
    std::optional<int> getSelfRankValueAuto() const { return getSelfRankValue(_open.tag); }
    std::optional<int> getSelfRankLevel() const;
    void setBooster(std::string_view bTag, const Value& list);
    void setBoosterDataByTag(std::string_view bTag, std::string_view dataTag, double value);
    /// A count, or the seconds left. -1 for a game that is not open, and for a timed booster that it never had.
    std::optional<double> getBoosterDataByTag(std::string_view bTag, std::string_view dataTag) const;
    void refreshDashData(std::string_view bTag, const Value& record);
    const Value& getTotalPrizeByTag(std::string_view bTag) const;
    const Value& getTotalPrize() const { return getTotalPrizeByTag(_open.tag); }
    static constexpr std::string_view getBPrizeType() { return "stamp"; }

    // --- The choice
    B_CHOOSE_STATUS getBStatus() const { return _choice.status; }
    const std::string& getBType() const { return _choice.type; }                     ///< the server's key
    const std::vector<std::string>& getBChooseList() const { return _choice.list; }  ///< the server's keys
    std::vector<std::string> getBAvailableList() const;                              ///< the same as tags
    const std::string& getNewBTag() const { return _newTag; }                        ///< new this season
    void sendSelectBActivity(std::string_view bTag);
    void chooseFromBZone(std::string_view lastTag = {});  ///< without a tag: back into the open game
    void showCurrentActivityDialog();
    /// The game's page when it is open and present, else the zone; then the callback is dropped.
    void enterWithCheck(std::string_view bTag, Once<> callback = {});

    // --- Seasons, and the package keys that carry them: "bingo_s270"
    int getCurrentSeason() const { return _season.value_or(0); }
    bool setCurrentSeason(int season);  ///< true when it has changed
    bool isSeasonChangedOnline() const { return _changedOnline; }
    int getBSeasonByBTag(std::string_view bTag) const;  ///< whose packages the tag uses; 0: none
    /// "_s270", or empty. Without a tag: of the open game, else of the game that owns the key.
    std::string getSeasonSuffixByBTag(std::string_view bTag, std::string_view resource_key = {}) const;
    virtual std::string ConvertKeyWithBSeason(std::string_view key) const;
    bool isBConnectKey(std::string_view key) const;
    bool isBConnectKeyByTag(std::string_view bTag, std::string_view key) const;
    const BTagConfig* getBTagConfig(std::string_view bTag) const;  ///< null when unknown
    std::string getBZoneStdKey(std::string_view bTag) const;       ///< the server's key

    // --- The open game's controller
    BActivityCtl* getBCtl() const;                    ///< null until it is loaded
    BActivityCtl* game(std::string_view bTag) const;  ///< the same, null also when another game is open
    virtual void showActivityDialog(std::string_view bTag, const Value& data = {}, Once<> callback = {});
    void showBoosterDialog(std::string_view bTag, const Value& data = {}, Once<> callback = {});
    bool isInBActivity() const;  ///< the page of the tower, mow or journey game is open
    void adjustScreen(int themeId) override;
    void actionOnEnterTheme(int themeId) override;
    void updateBet(double bet, double baseBet) override;

    // --- Test groups
    virtual bool isBoosterABTestUser() const { return isOpen(ACTIVITY_B::ROCKET); }
    bool getBoosterABTest() const;
    int getPackABTest() const;

    // --- Replies
    void setPreData(const Value& data, std::string_view cmd);  ///< of a login or keep-alive, before any system hears it
    virtual void addCheckRankPrizeData(const Value& lastRanking);
    void onLogin(const Value& message);
    void onKeepAlive(const Value& message);
    void onCollectStore(const Value& message);
    void onBatchSpin(const Value& message) { takeGameReply("batch_spin", message); }
    void onCollectGiftCoin(const Value& message) { takeGameReply("collect_gift_coin", message); }
    void onSelectBActivity(const Value& message);

private:
    struct OpenGame {
        std::string tag;
        std::optional<double> endTime;
        int token = 0, rank = 0, round = 1;
        std::map<std::string, double, std::less<>> boosters;  // by data tag
    };
    struct Choice {
        B_CHOOSE_STATUS status = B_CHOOSE_STATUS::UNKNOWN;
        std::string type;
        std::vector<std::string> list;
    };
    void traversingBtag(std::string_view cmd, const Value& message);
    void switchOpenGame(const std::string& bTag);
    void takeGameRecord(const Value& message);
    void takeGameReply(std::string_view cmd, const Value& message);
    void updateBTypeChoose(const Value& record);
    void followSeasonChange();

    OpenGame _open;
    Choice _choice;
    Value _totalPrizes;  // by the server's key
    std::optional<int> _season;

    // These outlive a reset.
    std::string _newTag;
    double _seasonEnd = 0, _lastBet = 0;
    bool _seasonJustChanged = false, _changedOnline = false;

    std::unique_ptr<ChallengeDownloads> _packages;
    std::unique_ptr<ChallengeGames> _games;
    std::unique_ptr<ChallengeZoneState> _zone;
    std::unique_ptr<ChallengePopups> _popupProcess;
    std::unique_ptr<ChallengeDash> _dash;
    std::unique_ptr<LuckyLootStore> _store;
    std::unique_ptr<ChallengeLeague> _league;
    std::unique_ptr<PowerBarState> _powerBar;
    std::unique_ptr<CookingRebates> _rebates;
    std::unique_ptr<ChallengeAds> _ads;
    std::unique_ptr<ChallengeMiniGame> _miniGame;
};

inline ActivityBController& challengeHub() { return ActivityBController::getInstance(); }

}
