#pragma once
// Hosts one bonus game of the slot that is played. The slot draws the game, a ThemeBonusGame, and lists it when it
// loads:
//
//   BonusDialogList::getInstance().add<LuckyDrumsPickBonus>(102, "LuckyDrumsPickBonus");

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <map>
#include <string>
#include <string_view>

namespace ravo {

class BonusNewControl;
class Theme;
class ThemeControl;

class ThemeBonusGame : public Node {
public:
    explicit ThemeBonusGame(BonusNewControl& host) : host(host) {}
    virtual void enterBonusGame(bool tryResume) = 0;
    virtual void resumeBonusGame() { enterBonusGame(true); }  ///< the player has chosen to go on with it

protected:
    void end();  ///< it is over, once: the host and this game go
    BonusNewControl& host;
};

/// The classes of bonus games: by name, and by the slot that plays one. Its high-limit room plays the same.
class BonusDialogList : public Single<BonusDialogList> {
public:
    template <class Game>
    void add(int themeId, std::string_view name) {
        const Make make = [](BonusNewControl& host) -> Own<ThemeBonusGame> { return std::make_unique<Game>(host); };
        _byName.emplace(name, make);
        _byTheme.emplace(themeId, make);
    }
    /// Without a name that of the slot; nullptr when there is none.
    Own<ThemeBonusGame> make(std::string_view name, BonusNewControl& host) const;

private:
    using Make = Own<ThemeBonusGame> (*)(BonusNewControl& host);
    std::map<std::string, Make, std::less<>> _byName;
    std::map<int, Make> _byTheme;
};

class BonusNewControl : public Node {
public:
    /// Lives on the slot until its game is over; then `callback` goes on.
    static BonusNewControl& create(ThemeControl& themeCtl, Once<> callback);
    BonusNewControl(ThemeControl& themeCtl, Once<> callback);
    ~BonusNewControl() override;

    void enterBonusGame(const Value& bonus_game, bool tryResume = false);
    void tryResumeBonusGame(const Value& bonus_game);  ///< left unfinished on the last visit

    // --- For the game
    ThemeControl& themeCtl() const { return *_themeCtl; }
    /// The server's record is in `core_data`. The rest is the game's own, as it stored it with SlotRecords::saveBonus.
    Value data;
    Value resumeBonusGameId;
    double resumeBonusGameCoins = 0;
    void directCollectResumeCoins();      ///< these coins, without playing
    void onResumeDialogClick(int index);  ///< 1 goes on with the game, 0 collects

private:
    friend class ThemeBonusGame;
    bool initCurBonusGame();
    void play(bool tryResume);
    void finish();
    bool isFollowed() const;

    Handle<ThemeControl> _themeCtl;
    Handle<Theme> _theme;
    Handle<ThemeBonusGame> _dialog;
    Once<> _callback, _end;
    bool _backToMusic = false;  ///< of the base game, when this one is over
};

}
