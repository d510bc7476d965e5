#pragma once
// The slots that the lobby shows, the way into one, and what comes up when the player enters the lobby.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Controllers/Lobby/EnterHandlers.h"

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// What the server may say of a slot, in the `features` of its row.
namespace FEATURE_CLASS {
inline constexpr std::string_view AD_SEND = "ad_send";  ///< a video wins its free games
inline constexpr std::string_view GAME_MASTER = "game_master";
inline constexpr std::string_view LUCKY_PUZZLE = "lucky_puzzle";
}

/// One card of the lobby, as the server lists it.
struct LobbyTheme {
    int theme_id = 0;
    int level = 1;      ///< from which it can be played
    int attribute = 0;  ///< 0: nothing special
    Value features;     ///< a list of FEATURE_CLASS
};

/// The activities' places in the row, and a node that sees to it that the row is built anew when they change.
struct LobbyRow {
    static constexpr Size kCardSize{234, 467};
    struct Place {
        int id = 0;                       ///< of the activity that shows there, or first
        std::function<Own<Node>()> make;  ///< drawn around its origin, as large as that
    };
    std::vector<Place> places;
    Own<Node> watch;
};

class LobbyThemeControl : public Single<LobbyThemeControl>, public Tracked {
public:
    LobbyThemeControl();
    ~LobbyThemeControl() override;

    int currentThemeId = -1;  ///< the slot that is played; -1 outside

    // --- On entering the lobby. A feature offers its handler when it loads, and queues it when there is something to
    // show. What waits runs in order, each when the popups before it are done.
    void addEnterHandler(std::string_view key, EnterHandlers::Handler handler, EnterOrder order = EnterOrder::Gifts) {
        _entry.offer(key, std::move(handler), order);
    }
    void addEnterHandleData(std::string_view key, Value data = {}) { _entry.add(key, std::move(data)); }
    void removeEnterHandleData(std::string_view key) { _entry.remove(key); }
    void setHandleBDialog() { addEnterHandleData("b_dialog"); }  ///< the seasonal challenge's popups
    void handleEnterLobby();
    bool isFinishHandleProcess() const { return _entry.finished(); }

    // --- The list
    void setThemeInfo(const Value& theme_info);
    bool hasLobbyThemeData() const { return !_themes.empty(); }
    const std::vector<LobbyTheme>& getThemeInfo() const { return _themes; }  ///< in the order of the cards
    std::vector<int> getThemeIds() const;
    int getThemeId(size_t position) const;  ///< from 1; 0 when there is none
    void updateThemeData();                 ///< the player's level may have changed
    void updateThemeUnlockData(const Value& unlock);
    void checkDownNextThemeResByLevel(const Value& levels);  ///< he has reached them: fetches the slot that opens next
    void downloadFirstPageThemeIconRes();

    // --- One slot. Every room of a game answers as its normal room.
    int getNeedLevel(int themeId) const;
    bool isThemeOpen(int themeId) const;  ///< the player's level suffices
    bool canPlayByID(int themeId) const;  ///< it is on the list, and open
    bool isHighLimitTheme(int themeId) const;
    bool isNeedAppUpdate(int themeId) const;        ///< this install does not know the slot, or is too old for it
    bool getFirstEnterThemeTag(int themeId) const;  ///< he has been there before, on this device
    void setFirstEnterThemeTag(int themeId);
    bool checkHasFeatureThemeID(std::string_view featureClass, int themeId) const;
    bool getIsGameMasterThemeId(int themeId) const;
    bool isADSendFeatureTheme(int themeId) const;

    // --- Into a slot
    void showUpdateForSlot(int themeId) const;                      ///< the player is led to the newest app
    void clickLobbyTheme(int themeId, std::string_view from = {});  ///< as a tap on its card: locked ones say so
    void enterTheme(int themeId, std::string_view source = {});
    /// An activity may keep an open slot closed. It tells the player why, and answers true.
    using Gate = std::function<bool(int themeId)>;
    void addGate(Gate isClosed) { _gates.push_back(std::move(isClosed)); }
    /// Answers false for a slot that this build does not have: the player is told that it opens soon.
    using ThemeDoor = std::function<bool(int themeId, std::string_view source)>;
    void setThemeDoor(ThemeDoor open) { _door = std::move(open); }

    // How far the way into a slot got, kept over a crash: the next start reports it.
    void recordEnterThemeAction(std::string_view action);
    std::string getCurrentEnterThemeAction() const;
    std::string getSavedEnterThemeAction() const { return getCurrentEnterThemeAction(); }
    void clearEnterThemeAction() { recordEnterThemeAction({}); }

    // --- What features put into the lobby's row of cards
    /// Called for each slot's card that is drawn, from "lobby/ui/theme_card".
    using CardPart = std::function<void(Node& card, int themeId, bool isOpen)>;
    void addCardPart(CardPart draw) { _cardParts.push_back(std::move(draw)); }
    void drawCardParts(Node& card, int themeId, bool isOpen) const;
    void refreshCardParts() const;
    void setActivityRow(std::function<LobbyRow()> row) { _activityRow = std::move(row); }
    LobbyRow activityRow() const { return _activityRow ? _activityRow() : LobbyRow(); }

    // --- The lobby's view. Nothing happens while the player is elsewhere.
    void setLobbyViewRefreshTag(std::string_view tag) { _refresh.emplace(tag); }  ///< a card's name, or a feature's
    void refreshLobbyThemeView();                                                 ///< builds anew what was marked
    void refreshActivityView();
    void setHotTodayData(const Value& record);  ///< {is_login}: today's activities have changed
    bool isLobbyMoved() const;                  ///< the row of cards moves
    void jumpToTargetTheme(int themeId);

    void reset();  ///< another login

private:
    const LobbyTheme* find(int themeId) const;
    EnterHandlers _entry;
    std::vector<LobbyTheme> _themes;
    std::set<std::string, std::less<>> _refresh;
    ThemeDoor _door;
    std::vector<Gate> _gates;
    std::vector<CardPart> _cardParts;
    std::function<LobbyRow()> _activityRow;
};

}
