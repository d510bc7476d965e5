// A player of the whole game, with every feature on: soak_game DAYS. He taps at random on whatever takes touches, while
// the line breaks, replies come late, twice or as nonsense, the game is restarted and the account changes. Several
// times a day he lets it come to rest. Then nothing may be held, coins and chips are those of the ledger, and the lobby
// can be reached. Any error line is a fault, and so is memory that grows over a long run.
//
// The same seed plays the same game: RAVO_SEED=7 soak_game 30. RAVO_VERBOSE=1 logs each step, RAVO_PICTURE=FILE saves
// the screen at a fault.

#include "engine/audio/Audio.h"
#include "engine/platform/Device.h"
#include "engine/render/Renderer.h"
#include "rig/Balances.h"
#include "rig/ScreenRecord.h"
#include "src/Common/LoginHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Ads/PracticeAds.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/ScreenControl.h"
#include "tests/soak/SlotPlayer.h"
#include "tests/soak/game/Diary.h"
#include "tests/soak/game/Scenarios.h"
#include "tests/soak/game/Screen.h"

#include <map>
#include <set>

using namespace ravo;

namespace {

constexpr int kRoundsADay = 10, kMovesARound = 40;
constexpr int kFirstLevels[] = {1, 12, 40, 120};
constexpr int64_t kDay = 86400;
constexpr int kLongRun = 20;  // days from which memory is compared

/// Each strikes the next request but a heartbeat, whichever it is.
constexpr const char* kReplyFaults[] = {"cut before", "cut after", "repeat", "late 2", "late 20", "nonsense"};

class GamePlayer : SlotPlayer {
public:
    GamePlayer(server::GameServer& server, uint64_t seed) : SlotPlayer(server, server, seed), _seed(seed) {
        _frameLength = 0.1;
        server.observe([this](const server::Request& request) { onRequest(request); });
    }

    void play(int days) {
        order(fmt::format("level {}", kFirstLevels[pick(std::size(kFirstLevels))]));
        std::vector<size_t> memories;
        for (int day = 1; day <= days; ++day) {
            // A restart frees everything: the second half of a long run is one run of the game.
            _mayRestart = days < kLongRun || day <= days / 2;
            try {
                playDay(day);
            } catch (const Fault& fault) {
                throw Fault(describe(fault, day, days));
            }
            // The sounds that were heard fill a cache of their own, which has its limit.
            memories.push_back(memory() - app().audio().decodedBytes());
        }
        std::printf("%d days, %d taps on %zu things, %zu commands, %d faults of the line, %d restarts; memory %zu KB\n",
                    days, _taps, _tapped.size(), _commands.size(), _faults, _restarts, memories.back() / 1024);
        if (days >= kLongRun) expectLevel(memories);
    }

private:
    // ---- A day ----

    void playDay(int day) {
        _diary.note(fmt::format("day {}", day));
        if (day > 1) sleep();
        scheduleActivities();
        if (day == 1) comeToRest();
        for (int round = 0; round < kRoundsADay; ++round) {
            if (round % 5 == 1) beginScenario();
            const bool isLineBad = chance(0.5);
            const bool isSpinning = chance(0.3);  // most features advance by spins
            if (isInLobby() && (isSpinning || chance(0.2))) enterSlot();
            for (int move = 0; move < kMovesARound; ++move) {
                if (isLineBad && chance(0.15)) disturb();
                isSpinning&& inTheme() && chance(0.85) ? spinOn() : makeMove();
            }
            comeToRest();
            if (round == kRoundsADay - 1 || chance(0.4)) goToLobby();
            if (isInLobby() && chance(0.15)) compareWithLogin();
        }
    }

    /// Until some time of the next day, or until just before it begins.
    void sleep() {
        const double untilMidnight = static_cast<double>(_server.today() + kDay) - _server.now();
        const double seconds = chance(0.2) ? untilMidnight - 60 : untilMidnight + static_cast<double>(pick(kDay / 2));
        away(std::max(seconds, 1.0));
        if (_mayRestart && chance(0.5)) restart();
    }

    /// Beside the calendar's, some that have their turn on other days or never. Some end while he plays.
    void scheduleActivities() {
        const auto duration = [this] { return chance(0.3) ? 60 + static_cast<int64_t>(pick(400)) : kDay; };
        for (const auto& [name, row] : _server.tables().calendar().fields())
            if (chance(0.06))
                order(fmt::format("activity on {} for {} tid={}", name, duration(), row["tid"].asInt(102)));
        for (const auto& activity : _server.tables().activities())
            if (chance(0.005) && canBeOpened(activity.name))
                order(fmt::format("activity on {} for {} tid=102", activity.name, duration()));
    }

    /// This game lacks the popups of some old ones, which no calendar names.
    static bool canBeOpened(const std::string& activity) {
        const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(activity);
        return entry && (entry->leadsTo != LeadsTo::Nowhere || !entry->popupDialog().empty() ||
                         PlainRows::getInstance().find(activity + "_popup"));
    }

    /// The server changes his records behind his back, so he logs in again.
    void beginScenario() {
        const Scenario& scenario = _scenarios[pick(_scenarios.size())];
        _diary.note("as in the journey " + scenario.journey);
        for (const std::string& text : scenario.orders) order(text);
        loginHook().reLogin();
        pass(3);
        if (isLoginScene()) comeToRest();
    }

    // ---- What he does ----

    void makeMove() {
        if (chance(topDialog() ? 0.12 : 0.03))
            pressBack();
        else if (isInLobby() && !topDialog() && chance(0.4))
            tapCard();
        else if (chance(0.05))
            swipe();
        else if (chance(0.03))
            meddle();
        else if (inTheme() && !topDialog() && chance(0.4))
            spin();
        else
            tapSomething();
        pass(chance(0.3) ? 0.1 : chance(0.8) ? 0.8 : 3);  // also faster than a screen expects him
    }

    /// What he has seldom tapped draws him most.
    void tapSomething() {
        const std::vector<TouchTarget> targets = touchTargets();
        const TouchTarget* chosen = nullptr;
        double total = 0;
        for (const TouchTarget& target : targets) {
            const auto known = _tapped.find(target.name);
            double weight = 1.0 / (1 + (known == _tapped.end() ? 0 : known->second));
            if (target.name.ends_with("btn_close")) weight /= 3;
            if (target.name.ends_with(':')) weight /= 5;  // a dialog's background
            total += weight;
            if (chance(weight / total)) chosen = &target;
        }
        if (!chosen) return tapAnywhere();
        ++_tapped[chosen->name];
        tapOn(*chosen);
    }

    void tapOn(const TouchTarget& target) {
        ++_taps;
        _diary.note("tap " + target.name);
        touch(target.at, chance(0.03) ? 1.2 : 0.1);
    }

    bool tapIfShown(const std::string& path) {
        const Node* node = findShown(path);
        if (node) tapOn({path, node->worldPoint(node->size().center())});
        return node;
    }

    /// Of an activity that runs, by preference of the last that were ordered. Most lie far down the row.
    void tapCard() {
        const std::vector<server::ActivityRun> runs = _server.calendar().running();
        if (runs.empty()) return;
        const size_t fromEnd = pick(chance(0.5) ? runs.size() : std::min<size_t>(runs.size(), 6));
        const server::Tables::Activity* activity = _server.tables().findActivity(runs.rbegin()[fromEnd].id);
        if (!activity) return;
        const std::string& name = activity->name;
        if (findJourneyStep("card")({"card", name}).empty()) tapIfShown("card_" + name + ".btn");
    }

    void swipe() {
        const std::vector<TouchTarget> targets = touchTargets();
        if (targets.empty()) return;
        const TouchTarget& target = targets[pick(targets.size())];
        const float length = chance(0.6) ? -150 : 150;
        const Vec2 step = chance(0.6) ? Vec2{length, 0} : Vec2{0, -length / 2};
        _diary.note("swipe " + target.name);
        app().input().touchBegan(target.at);
        for (const float steps : {1.f, 2.f, 3.f}) {
            app().input().touchMoved(target.at + step * steps);
            frames(0.1);
        }
        app().input().touchEnded(target.at + step * 3);
    }

    void pressBack() {
        _diary.note("back");
        app().input().keyReleased(Key::Back);
    }

    void enterSlot() {
        LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
        const int themeId = 101 + static_cast<int>(pick(3));
        _diary.note(fmt::format("to slot {}", themeId));
        lobby.clickLobbyTheme(lobby.canPlayByID(themeId) ? themeId : 101);
        pass(3);
    }

    void spin() {
        const auto& [theme, words] = kWishes[pick(std::size(kWishes))];
        if (rests() && theme == themeCtl()->getThemeId() && chance(0.4)) order(fmt::format("slot {}", words));
        tapIfShown("btn_spin");
        pass(2);
    }

    void spinOn() {
        if (topDialog()) {
            chance(0.5) ? pressBack() : tapSomething();
            return pass(0.8);
        }
        if (chance(0.05)) tapIfShown("btn_max");
        if (!rests()) press();
        spin();
    }

    void meddle() {
        if (chance(0.3)) return away(static_cast<double>(pick(600)));
        const bool isUpright = app().view().portrait();
        if (chance(0.3) && !isUpright) {  // only a window that lies can be resized
            _diary.note("another window size");
            return app().view().setPixels(900 + 10 * pick(80), 600 + 10 * pick(30));
        }
        if (chance(0.3) && !(isUpright && topDialog())) {  // some dialogs hold it upright
            _diary.note("turn the device");
            return ScreenControl::getInstance().setScreenOrientation(!ScreenControl::getInstance().isPortrait);
        }
        if (chance(0.3)) {
            const std::string language(LANGUAGE::ALL[pick(std::size(LANGUAGE::ALL))]);
            _diary.note("language " + language);
            return LanguageController::getInstance().setLanguageKey(language);
        }
        _diary.note("tap anywhere");
        tapAnywhere();
    }

    void away(double seconds) {
        _diary.note(fmt::format("away for {:.0f} s", seconds));
        app().setBackground(true);
        frames(0.1);
        app().frame(seconds);
        app().setBackground(false);
    }

    // ---- What happens to him ----

    void disturb() {
        ++_faults;
        _hasLostReplies = true;
        if (_mayRestart && chance(0.03)) return restart();
        if (chance(0.03)) return changeAccount();
        if (chance(0.1)) return order(chance(0.5) ? "delay 1.5" : "delay 0");
        if (chance(0.1)) {
            _isOnline = !_isOnline;
            _diary.note(_isOnline ? "online" : "offline");
            return _game.setOnline(_isOnline);
        }
        _plannedFault = kReplyFaults[pick(std::size(kReplyFaults))];
    }

    void onRequest(const server::Request& request) {
        if (request.command == "keepalive" || request.command == "tick") return;
        if (request.command == "login") _awaitsLobbyEntry = false;  // which empties that queue
        if (request.command == "login") _loginDay = _server.today(), _hasLostReplies = false;
        if (request.command.find("collect") != std::string::npos) _hasChanged = true;
        _commands.insert(request.command);
        if (request.command != "jackpot_data")
            _diary.note(fmt::format("  sends {} {:.100}", request.command, json::write(request.data)));
        if (const char* fault = std::exchange(_plannedFault, nullptr))
            order(fmt::format("{} {}", fault, request.command));
    }

    void restart() {
        ++_restarts;
        _diary.note("restart");
        _game.restart();
    }

    /// While the game runs, as after a sign-in: to a new account, or back to the one before.
    void changeAccount() {
        if (!isInLobby() && !inTheme()) return;
        _diary.note("another account");
        const std::string left = loadCredentialFromCache();
        if (_otherCredential.empty()) {
            state().UUID += "-2";  // or the server gives him the device's last account
            libMM::setStringForKey("device_id", state().UUID);
        }
        saveCredentialToCache(std::exchange(_otherCredential, left));
        loginHook().reLogin();
    }

    void order(const std::string& text) {
        _diary.note("server " + text);
        if (!_server.command(text)) throw Fault("the server does not know the order " + text);
    }

    /// Lets time pass, and looks at the log.
    void pass(double seconds) {
        if (app().quitting() && _mayRestart) restart();
        if (auto* ads = dynamic_cast<PracticeAds*>(app().device().services().ads.get())) ads->setStocked(true);
        frames(seconds);
        const std::vector<std::string> errors = _log->lines(log::Level::Error);
        _log.emplace();
        if (!errors.empty()) throw Fault(errors.front());
        if (std::string difference = balanceDifference(_server); difference != _lastDifference) {
            _diary.note("  " + (difference.empty() ? "balances agree" : difference));
            _lastDifference = std::move(difference);
        }
    }

    /// He has to see the same after another login. Not when that is the day's first, which brings something new, or
    /// when a reply was lost, of which he learns with the login. Nor when meanwhile an activity ends or comes to its
    /// last minute, in which it sells no booster, a timed bonus comes due, Razodod's season or his time as Game Master
    /// ends, he gets to know the novice fund, or he changes something.
    void compareWithLogin() {
        if (!_mayRestart || _hasLostReplies || _loginDay != _server.today()) return;
        if (ScreenControl::getInstance().isPortrait) return;              // the game starts sideways
        if (CouponController::getInstance().getActiveCouponId()) return;  // he chose it for this visit
        const auto running = [this] {
            std::set<std::tuple<int, int64_t, bool>> runs{{0, _server.today(), false}};
            for (const server::ActivityRun& run : _server.calendar().running())
                runs.emplace(run.id, run.start, static_cast<double>(run.end) - _server.now() <= 60);
            return runs;
        };
        const auto activities = running();
        // The fund's page tells its rules until its popup, which a login may bring, was closed once.
        const auto knowsFund = [] { return libMM::getIntegerForKey("novice_fund_entered") != 0; };
        const bool knewFund = knowsFund();
        const double begun = getServerTime();
        std::vector<double> times = dailyBonus().getDailyBonusCollectTime();
        times.push_back(begun + 1000 * razodod().getSeasonLeftTime());
        for (const int slot : {101, 102, 103})
            times.push_back(begun + 1000.0 * activity<ActivityComponent_GameMaster>().getGameMasterTime(slot));
        look();  // some things show when the store has been opened once
        const ScreenRecord before = look();
        restart();
        _hasChanged = false;
        for (double quiet = 0, waited = 0; quiet < 3; quiet += 0.5, waited += 0.5) {
            if (waited > kPatience) return comeToRest();  // a prize wants to be collected: that changes what shows
            if (!unrest().empty()) quiet = 0;
            if (isLoginScene()) tapIfShown("btn_guest");
            if (topDialog()) pressBack();
            if (_hasChanged) return comeToRest();
            pass(0.5);
        }
        const ScreenRecord after = look();
        const auto hasComeDue = [begun](double time) { return begun < time && time <= getServerTime(); };
        if (_hasChanged || activities != running() || knewFund != knowsFund() || std::ranges::any_of(times, hasComeDue))
            return;
        if (const std::string difference = compareScreens(before, after); !difference.empty())
            throw Fault("a login changes what shows:" + difference);
    }

    /// Without the page that two blasts share. The calendar never has both at once, as he may.
    static ScreenRecord look() {
        ScreenRecord record = recordScreens();
        std::erase_if(record, [](const auto& line) { return line.starts_with("hall.purchase_blast_deluxe"); });
        return record;
    }

    // ---- At rest ----

    /// On a sound line he closes what is open and plays to the end what has begun.
    void comeToRest() {
        constexpr double kQuietSeconds = 3, kStep = 0.5;
        constexpr double kLedgerPatience = 45;  // for a late reply, and the keep-alive after it
        _diary.note("comes to rest");
        _plannedFault = nullptr;
        _server.command("delay 0");
        _game.setOnline(_isOnline = true);
        double quiet = 0, busy = 0;
        while (quiet < kQuietSeconds || !balanceDifference(_server).empty()) {
            std::string reason = unrest();
            if (reason.empty() && isInLobby() && _awaitsLobbyEntry) reason = "a lobby entry holds the turn";
            quiet = reason.empty() ? quiet + kStep : 0;
            if (quiet > kLedgerPatience) throw Fault("at rest, " + balanceDifference(_server));
            if (!reason.empty()) {
                busy += kStep;
                // With random taps it takes long to choose the prizes of a ranking, and then to collect them all.
                if (busy > 5 * kPatience) throw Fault("the game does not come to rest: " + reason);
                if (chance(0.5)) windDown(reason);
            }
            pass(kStep);
        }
    }

    void windDown(const std::string& reason) {
        if (topDialog()) return chance(0.6) ? pressBack() : tapSomething();
        if (isLoginScene()) {
            tapIfShown("btn_guest");
        } else if (reason == "auto spin") {
            tapIfShown("btn_spin");
        } else if (reason == "the slot plays") {
            // The slot's own buttons first: others of the same name only open popups, over and over.
            if (tapIfShown("slot_dialog.root.btn") || tapIfShown(fmt::format("drum{}", 1 + pick(10)))) return;
            if (!tapIfShown("big_win_offer.root.btn_close") && chance(0.2)) tapSomething();
        } else if (reason.ends_with("covered") && chance(0.3)) {  // by a menu or a guide
            chance(0.5) ? pressBack() : tapSomething();
        }
    }

    void goToLobby() {
        constexpr int kMostTries = 5;  // an offer may stand in the way
        if (!isInLobby()) queueLobbyEntry();
        for (int tries = 0; !isInLobby(); ++tries) {
            if (tries == kMostTries) throw Fault("the lobby can't be reached");
            tapIfShown("btn_lobby");
            pass(2);
            comeToRest();
        }
    }

    /// It has its turn only when all before it have handed on.
    void queueLobbyEntry() {
        LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
        lobby.addEnterHandler("soak", [this](const Value&, Once<> next) {
            _awaitsLobbyEntry = false;
            next();
        });
        lobby.addEnterHandleData("soak");
        _awaitsLobbyEntry = true;
    }

    /// What is in use goes up and down with what was last shown, so low points are compared: of the last days, and of
    /// as many some time after the last restart, which had emptied what is read once and kept.
    static void expectLevel(const std::vector<size_t>& memories) {
        const auto part = static_cast<ptrdiff_t>(memories.size() / 8);
        const size_t before = *std::min_element(memories.end() - 3 * part, memories.end() - 2 * part);
        const size_t after = *std::min_element(memories.end() - part, memories.end());
        std::printf("memory %zu -> %zu KB\n", before / 1024, after / 1024);
        if (after > before + before / 5) throw Fault("memory grows");
    }

    std::string describe(const Fault& fault, int day, int days) {
        std::string texts;
        for (const std::string& text : shownTexts()) texts += " | " + text;
        if (const server::Account* player = _server.accounts().find(User::getInstance().user_id)) {
            const Value& ledger = player->ledger();
            for (size_t i = ledger.size() - std::min<size_t>(ledger.size(), 4); i < ledger.size(); ++i)
                _diary.note("the ledger ends with " + json::write(ledger[i]));
        }
        if (const char* file = std::getenv("RAVO_PICTURE")) {
            app().drawNextFrame();
            app().frame();
            app().renderer().screenshot(file);
        }
        return fmt::format(
            "the last steps:{}\non the screen:{:.600}\nday {}: {}\nto play it again: RAVO_SEED={} soak_game {}",
            _diary.text(), texts, day, fault.what(), _seed, days);
    }

    const uint64_t _seed;
    const std::vector<Scenario> _scenarios = readScenarios();
    Diary _diary;
    std::optional<log::Capture> _log{std::in_place};
    std::map<std::string, int> _tapped;
    std::set<std::string> _commands;
    std::string _otherCredential, _lastDifference;
    const char* _plannedFault = nullptr;
    int64_t _loginDay = 0;
    bool _hasChanged = false, _hasLostReplies = false;  // since the login
    bool _mayRestart = true, _isOnline = true, _awaitsLobbyEntry = false;
    int _taps = 0, _faults = 0, _restarts = 0;
};

}

int main(int argc, char** argv) {
    const int days = argc > 1 ? std::max(1, std::atoi(argv[1])) : 1;
    return report("soak_game", [&](uint64_t seed) {
        server::GameServer server({.seed = seed, .featuresOn = true, .unknownIsFault = true});
        GamePlayer(server, seed).play(days);
    });
}
