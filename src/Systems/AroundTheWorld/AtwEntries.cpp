/*
 * Puts the feature into the lobby footer and the slot's sidebar, and starts its download ahead of
 * time. Both entries open the same dialog and take their number from getLobbyCount(). In red-dot
 * mode the footer shows a dot in place of the number; it depends on counts stored per season and
 * on a flag that remembers whether the player saw the feature locked. A tap on the footer entry
 * clears both.
 */
#include "src/Systems/AroundTheWorld/AtwEntries.h"

#include "engine/scene/Sprite.h"
#include "src/Common/GameScene.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/View/ASetFooterNode.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kAtwFooterId = 20;
constexpr const char* kAtwEntryPicture = "around_the_world/nopack/entry.png";

// Kept per user, so that one player's unlock doesn't show a dot to another on the same device.
std::string sawLockKey() { return "atw_saw_lock_" + std::to_string(User::getInstance().getUserId()); }

/// The counts that the player saw last, and whether they have grown since his last tap.
struct RedDotTable {
    bool isNew = false;
    int64_t bags = 0, wildBags = 0;

    // The season is part of the key, so a new season starts from zero counts and its first bags
    // count as new.
    static std::string key() { return "atw_new_red_table_" + std::to_string(atwModel().getCurrentSeason()); }
    static RedDotTable read() {
        const Value stored = json::parse(libMM::getStringForKey(key(), "[]"));
        return {stored[0] == 1, stored[1].asInt(), stored[2].asInt()};
    }
    void write() const { libMM::setStringForKey(key(), json::write(Value::list({isNew ? 1 : 0, bags, wildBags}))); }
};

}

void AtwEntries::load() {
    for (const std::string_view event :
         {EVENTNAMES::ATW::UPDATE_RED, EVENTNAMES::ATW::UPDATE_TIMER, EVENTNAMES::ATW::UPDATE_LOCK})
        EventCenter::getInstance().registerEvent(event, "ATW_Lobby_Footer_Node", [] { atw().refreshLobbyEntry(); });
    const auto noteLock = [](const Value&) {
        // Remembers that the player met the feature while it was locked. Once it is available,
        // isRedFirstUnlock() turns this into a dot, which stays until the first tap.
        if (atw().isEnabled() && !atw().isAvailable()) libMM::setIntegerForKey(sawLockKey(), 1);
    };
    systems().addRoutes({{"keepalive", [this](const Value&) { downloadAhead(); }}, {"enter_lobby", noteLock}});
    sidebar().addProvider([this] { addNodeToThemeFooterList(); });
}

void AtwEntries::addNodeToThemeFooterList() {
    // Runs again whenever the sidebar asks its providers, so it also takes the icon away when the
    // feature is no longer open.
    if (!atw().isEnabled() || !atw().isAvailable()) return sidebar().removeFromBList(getActivityBTag());
    if (sidebar().getThemeBNodeByName(getActivityBTag())) return;
    // No icon yet, since its picture is in the season's outer package; a later run adds it.
    if (!atw().hasDownloaded()) return downloadAhead();
    const auto open = [] {
        const HeaderWidget* header = getHeader();
        // Asked again at the tap, because the season may have changed since the icon was made, or
        // the player may be on the way back to the lobby.
        if (atw().hasDownloaded() && !(header && header->isBackingToLobby())) atwOpeners().showAtwDialog();
    };
    sidebar().addToBList(getActivityBTag(), std::make_unique<PlainSidebarIcon>(PlainIconSettings{
                                                .id = std::string(getActivityBTag()),
                                                .picture = atwRes().folder() + "_outer/nopack/theme_icon.png",
                                                .count = [this] { return getLobbyCount(); },
                                                .timeLeft = [] { return atwModel().getComingTime(); },
                                                .onTap = open,
                                                .events = {EVENTNAMES::ATW::UPDATE_RED}}));
}

void AtwEntries::downloadAhead() {
    if (!atw().isDownloadResLevelAvailable() || atw().hasDownloaded()) return;
    atw().downloadAhead([] {
        EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::DOWNLOAD_FINISH);
        screenRefresh().markAll();  // other activities need it too
    });
}

FooterEntry AtwEntries::lobbyEntry() {
    return {.id = kAtwFooterId,
            .key = "atw",
            .open = [this] { onTouchEnter(); },
            .count = [this] { return _redDotMode ? 0 : getLobbyCount(); },
            .timeLeft = [] { return atwModel().getComingTime(); },
            .face = [this] { return makeLobbyFace(); },
            .shows = [] { return atw().isEnabled(); },
            .redDot = [this] { return showsRedDot(); },
            .inASet = true};
}

Own<Node> AtwEntries::makeLobbyFace() {
    Own<Node> face = Node::create();
    libUI::createSprite(*face, kAtwEntryPicture, {.scale = 0.6f});
    return face;
}

bool AtwEntries::isRedFirstUnlock() const {
    return atw().isAvailable() && libMM::getIntegerForKey(sawLockKey(), 0) == 1;
}

bool AtwEntries::showsRedDot() { return isRedFirstUnlock() || (_redDotMode && getLobbyCount(true) > 0); }

void AtwEntries::onTouchEnter() {
    LoginControl::getInstance().bans().checkIsRestrictUser();
    libMM::setIntegerForKey("UserGuide_Atw_lobby", 1);
    // The flags are cleared before refreshLobbyEntry(), so that the entry is redrawn without its
    // dot.
    if (isRedFirstUnlock()) libMM::setIntegerForKey(sawLockKey(), 0);
    if (_redDotMode) setClickedNewRed();
    atw().refreshLobbyEntry();
    const LobbyFooterControl& footer = LobbyFooterControl::getInstance();
    if (ASetFooterNode* aSet = footer.getASetNode()) aSet->showSetBubble(false);
    atwOpeners().showAtwDialog(Value::map({{"from", "ATW_Lobby_Footer_Node"}, {"fromLobby", true}}));
    const int place = footer.getLobbyIndex(kAtwFooterId);
    // Without a place in the footer there is no button id to report.
    if (place == -1) return;
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::lobby_main}, {"bid", BID::lobby_F(place)}, {"nid", PID::atw}}));
}

// From season 8 on this counts bags and wild bags, in season 7 the goods that are due, and before
// that 0. With `calculate_red` in red-dot mode it returns just 1 or 0, and it may write the stored
// table on the way.
int AtwEntries::getLobbyCount(bool calculate_red) {
    if (!atw().isAvailable()) return 0;
    const SeasonModel& model = atwModel();
    const bool countsBags = model.getCurrentSeason() >= 8;
    const int bags = countsBags ? model.getBagTotal() : 0;
    const int wildBags = countsBags ? model.getWildBagCount() : 0;
    const int count = model.getCurrentSeason() == 7 ? model.getDueCommodityCount() : bags + wildBags;
    if (!calculate_red || !_redDotMode) return count;

    const RedDotTable seen = RedDotTable::read();
    // If 3 bags were seen and there are 5 now, isNew is set and [1, 5, 0] is written. The next
    // call finds equal counts, but isNew comes back from the table, so the dot stays until
    // setClickedNewRed().
    const RedDotTable now{seen.isNew || bags > seen.bags || wildBags > seen.wildBags, bags, wildBags};
    // Falling counts are written too, so growth is measured from the lowest point: after 5, 2 and
    // then 3 bags, the third one is new again.
    if (bags != seen.bags || wildBags != seen.wildBags) now.write();
    return now.isNew && count > 0 ? 1 : 0;
}

void AtwEntries::setClickedNewRed() {
    RedDotTable seen = RedDotTable::read();
    // Only the flag is cleared and the counts stay, so the same bags don't bring the dot back.
    if (std::exchange(seen.isNew, false)) seen.write();
}

}
