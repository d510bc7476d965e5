#pragma once
// The player: who he is, what he owns, how far he has come. The server's replies fill it, everybody reads its fields.
// Balances also move ahead of the server, so that results show at once; the next reply with a balance sets it again.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/PlayerHook.h"
#include "src/Model/Account.h"
#include "src/Model/JsonStore.h"
#include "src/Model/WaitingPurchases.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace ravo {

class User;

/// In each step the model takes its own part of a reply, or another module is handed its part.
using ReplyStep = std::function<void(User&, const Value& reply)>;
struct ReplySteps {
    std::vector<ReplyStep> login, keepAlive, collectStore;
    ReplyStep showPurchase;                              ///< the result of a verified one
    std::function<void(std::string_view)> rebuildLobby;  ///< a purchase has changed that card
};

class User : public Single<User>, public Account, public PlayerHook {
public:
    User();
    ~User() override;

    // --- Of this run, whatever the account -------------------------------------------------------------------------
    JsonStore database{"slots.db"};
    Value setting;          ///< the settings screen's document; read it through getSetting
    double serverTime = 0;  ///< seconds, of the last login reply
    double lastDayTs = 0;   ///< where the server's day began, in seconds
    bool isReady = false;
    bool isRestrict = false;
    bool isPerformanceRecorded;

    // --- Replies ---------------------------------------------------------------------------------------------------
    /// The connection hands the replies of these to `oncmd`.
    static constexpr std::string_view potpCommands[] = {"collect_store", "keepalive"};
    ReplySteps replySteps;                         ///< set at the start: src/Entrance/PlayerReplies.cpp
    void oncmd(std::string_view cmd, Value data);  ///< "login", "keepalive", "collect_store", "iab_verify"
    void onIab_verify(Value data);                 ///< one verified purchase; waits on disk while no header shows
    void applyWaitingPurchases();                  ///< for the lobby or slot, once its header is bound
    void onFBEventLog(const Value& reply);         ///< the app events of the first days
    void reset();                                  ///< before the next login reply fills the model
    Owner account() const { return &*_account; }   ///< gone when another account has logged in

    // Parts of the login reply, in UserLogin.cpp.
    void takeAccount(const Value& reply);
    void takeVisit(const Value& reply);
    void takeVipAndTests(const Value& reply);
    void takeStore(const Value& reply);
    void takeClock(const Value& reply);
    void takeDeeplink(const Value& reply);
    void takePass(const Value& reply);
    // Parts of the keep-alive reply, in UserReplies.cpp.
    void takeHeartbeat(const Value& reply);
    void showConflict(const Value& reply);
    void takeDay(const Value& reply);
    void checkBalances(const Value& reply);
    void takeCollected(const Value& reply);  ///< of "collect_store"

    // --- Coins, chips ----------------------------------------------------------------------------------------------
    bool addCoins(double delta = 0, int ignoreHeader = 0) override;
    void setCoins(double total, int ignoreHeader = 0);
    /// Takes a balance of the server, which includes whatever is held: see HeldCoins.h.
    void takeCoins(double balance, int ignoreHeader = 0);
    Owner balance() const { return &*_balance; }  ///< gone as soon as another one is taken
    void checkCoins(double coins);                ///< raises the balance, never lowers it
    double getCoins() const override { return coins; }
    /// Takes the server's balance, if the record carries `chips`. One that was kept, or came late, may be older than
    /// the last: it changes nothing.
    void setChips(const Value& data, bool needUpdate = false);
    void addChips(double delta, bool needUpdate = false) override;
    double chipsWon(const Value& prize) const;  ///< the prize's balance tells it until it is taken
    double holdChips(const Value& prize);       ///< takes it too, but holds back what was won until payChips
    void payChips(double held, bool needUpdate = false);
    double getChips() const override { return chips; }
    void listenChipChange(std::string tag, std::function<void()> call, Owner owner = {});
    void setFreeWin(double) {}  ///< the free-spin win is in the balance already

    // --- Experience, level, VIP ------------------------------------------------------------------------------------
    /// The level reached, or 0. Without a header the experience grows and the level waits for the next gain with one.
    int addExp(double delta, bool animation = false, bool isPortrait = false, Vec2 startPosition = {},
               NodeHandle parent = {});
    double getExp() const { return exp; }
    void takeExp(const Value& reply);  ///< the server's total, if it carries `experience`
    void setLevel(int level);
    int getLevel() const override { return level; }
    double getDiamondLevel(int level) const;  ///< the total experience at which a level is reached
    double getDiamondLevel() const { return getDiamondLevel(level + 1); }
    double levelUpCoins(int level) const;
    double levelUpCoins(const Value& levels) const;  ///< of all in a spin's list, [{level, coins}]
    double levelUpCoins() const { return levelUpCoins(level + 1); }
    struct NextLevel {
        std::string missingExp;  ///< "1,234,567"
        double coins;
    };
    NextLevel getNextLevelInfo() const;
    /// One call for each tag. It falls silent with its owner; so do those of the chips.
    void listenLevelChange(std::string tag, std::function<void()> call, Owner owner = {});
    void cancelLevelChangeEvent() { _levelChange.clear(); }
    void refreshVip(const Value& data, bool isFromHeader = false);  ///< from the header: a list of rows
    void setRLevel(const Value& level);
    const Value& getRLevel() const { return rLevel; }
    int getRTag() const { return rTag; }

    // --- Header ----------------------------------------------------------------------------------------------------
    void setHeader(HeaderWidget* next);  ///< nullptr unbinds
    void refreshHeader();
    void refreshHeaderCoins();

    // --- Purchases -------------------------------------------------------------------------------------------------
    bool isFirstPurchase() const { return total_purchase <= 0; }
    int getFirstPurgeType() const;  ///< which first-purchase offer suits: 1 never bought, 2 long ago; 0 none
    bool isPurchaseTypeBooster(std::string_view type) const { return isPurchaseType("boosterType", type); }
    bool isPurchaseTypeMP(std::string_view type) const { return isPurchaseType("missionPassType", type); }
    bool isPurchaseTypeNormal(std::string_view type) const { return isPurchaseType("normalType", type); }
    void setDefautBet(double bet) { default_bet = bet; }

    // --- Days ------------------------------------------------------------------------------------------------------
    void setLastDayTs(double ts) { lastDayTs = ts; }
    double getLastDayTs() const { return lastDayTs; }
    double getNextDayTs() const { return lastDayTs + 86400; }
    double getRegisterTime() const override { return registerTime; }
    double getRegisterDays() const;  ///< with fractions; 365 while unknown
    bool isFirstLogin_Day() const { return firstLogin_day; }
    double getUserFrozenLeftTime() const;
    bool isUserFrozen() const { return getUserFrozenLeftTime() > 0; }
    bool isSpining() const;

    // --- A/B tests: those that follow from the user id; the others are in ABTests ------------------------------------
    bool isUserABTest() const { return user_id % 4 <= 1; }
    bool isUserABTestNew() const { return isUserABTest(); }
    bool isUserFbFriendTest() const { return user_id % 10 <= 2; }
    bool isZorlexFerrisABTest() const { return user_id % 251 % 2 == 0; }
    bool isStampsFooterIconABTest() const { return user_id % 359 % 2 == 0; }
    bool isDedaVeBetABTest() const { return user_id % 2 == 0; }
    void sendABTestV2Feedback(std::string_view name, int type = 1, const Value& params = {});  ///< 2 shown, 3 clicked

    // --- Settings and the launch log -------------------------------------------------------------------------------
    Value& getSetting();  ///< what was changed and not saved is gone with the next call
    void saveSetting();
    void sendSettingToServer() {}  ///< the settings stay on the device
    Value getDBWithKey(std::string_view key) const { return database.get(key); }
    void saveDBWithKey(std::string_view key, const Value& value) { database.set(key, value); }
    bool isLobbySplunkID() const { return true; }

    // --- One field each --------------------------------------------------------------------------------------------
    int64_t getUserId() const override { return user_id; }
    void setLoadingAniId(const Value& id) { loading_anime_id = id; }
    const Value& getLoadingAniId() const { return loading_anime_id; }
    void setPlayerReturnType(const Value& type) { player_return_type = type; }
    const Value& getPlayerReturnType() const { return player_return_type; }
    void setDailyLoginCount(const Value& count) { daily_login_count = count; }
    const Value& getDailyLoginCount() const { return daily_login_count; }
    void setLoginLoadType(const Value& type) { login_load_type = type; }
    const Value& getLoginLoadType() const { return login_load_type; }
    void setFrozenEndTs(const Value& ts) { frozen_end_ts = ts; }
    const Value& getFrozenEndTs() const { return frozen_end_ts; }
    void setWelcomeBackFlag(int flag) { welcome_back_4_20_flag = flag; }
    bool isWelcomeBackFlag() const { return welcome_back_4_20_flag == 1; }
    void setWelcomeBackFirstLogin(int flag) { welcome_back_first_login = flag; }
    bool isWelcomeBackFirstLogin() const { return welcome_back_first_login == 1; }
    void setIsReady(bool ready) { isReady = ready; }
    bool getIsReady() const { return isReady; }
    int getSpinCount() const { return spinCount; }
    void increaseSpinCount() { ++spinCount; }
    const std::string& getLobbyBg() const { return lobby_normal_bg; }
    const std::string& getLobbyLoungeBg() const { return lobby_lounge_bg; }
    const Value& getHelpShiftInfo() const { return helpshift_info; }
    bool getCrashTag() const { return crashTag; }

private:
    void tellLevel(int before);  ///< the listeners, when it changed
    bool bringsChips(const Value& data);
    void changeChips(double total, bool needUpdate);
    void tellChips(double before);
    void setHeaderPercent(HeaderWidget::Exp change = {});
    bool isPurchaseType(std::string_view list, std::string_view type) const;
    void addToPurchaseHistory(const Value& purchase);
    void run(std::span<const ReplyStep> steps, const Value& reply);

    struct Listener {
        std::function<void()> call;
        Owner owner;
    };
    using Listeners = std::map<std::string, Listener>;
    static void tell(Listeners listeners);  ///< a copy: one of them may add others
    Listeners _levelChange, _chipChange;
    std::optional<Tracked> _account{std::in_place}, _balance{std::in_place};
    WaitingPurchases _waitingPurchases;
    std::set<std::string> _paidReceipts;  ///< since the login: a new one means that the server counts again
    bool _conflictShown = false;
    int _logCoinCnt = 9;  ///< the first drift is reported, then each tenth
};

}
