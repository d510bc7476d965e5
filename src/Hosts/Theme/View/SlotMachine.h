#pragma once
// What all slots have in common: the way in and out, the board, the reels, how wins and free games look and sound. Its
// board, symbols and lines stand in machine.json of its package (docs/slots.md); a slot says only in what it differs:
//
//   class GoldenReels : public SlotMachine {};
//   Own<Theme> makeGoldenReels() { return std::make_unique<GoldenReels>(); }  // and its line in Slots.cpp

#include "src/Hosts/Theme/Theme.h"
#include "src/Hosts/Theme/View/SlotPackage.h"
#include "src/Hosts/Theme/View/SlotSounds.h"
#include "src/Hosts/Theme/View/WinShow.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

class SlotMachine : public Theme {
public:
    SlotPackage& package() override { return _package; }
    SlotSounds& sounds() override { return _sounds; }

    // --- SlotMachine.cpp: the way in, the board, the way out
    void onInitConfig() override;
    Own<ThemeLoadingView> getThemeLoaddinView() override;
    void onEnter() override;
    void adjustTheme(const Value& reply) override;
    void onEnterTheme(Once<> next) override;
    void playWelcomeAnim(Once<> next) override;
    void laterCallBack(double seconds, Once<> call) override;
    void lockLobbyBtn() override;
    void unlockLobbyBtn() override;
    void showActivitysNode() override;
    void hideActivitysNode() override;
    std::optional<Vec2> getActivesNodeBasePos() const override;
    void onExit() override;

    // A spin
    void spinBoard(bool respin) override;
    void startCalculateRequestTime(bool on) override;
    void stopControl(const Value& result, Once<> stop) override;
    void stopBoard(const Value& result, Once<> stopped, double secondsSinceRequest) override;
    void fastStopBoard() override;

    // Wins
    double drawWaysThemeAnimate(const Value& win_ways, const Value& result, const Value& specials) override;
    double drawLinesThemeAnimate(const std::vector<WinLine>& lines, const Value& result,
                                 const Value& specials) override;
    void stopDrawAnimate() override;
    void clearAnimate() override;

    // Symbols
    Symbols getFrames(int column) override;
    int getReelRandomIndex(int column, const Symbols& strip, bool singleReel) override;
    void updateCellSprite(ReelCell& cell, int symbol, int column, bool isGetResult, bool isReset) override;

    // --- SlotFeatures.cpp: free games, bonus games, jackpots
    double playFreeSpinItemAnimation(const Value& specials, bool more) override;
    void playStartFreeSpinDialog(FreeSpinDialog dialog) override;
    void playMoreFreeSpinDialog(FreeSpinDialog dialog) override;
    void playCollectFreeSpinDialog(CollectDialog dialog) override;
    void freeStartClicked(Once<> next, bool more) override;
    void enterFreeSpin(bool isResume) override;
    void showFreeSpinNode(int left, int total, bool noBoardSaved) override;
    void updatedFreeSpinCount(int left, int total) override;
    void hideFreeSpinNode() override;
    std::vector<Symbols> getItemListForFreeSpin() override;
    Value getFreeRetForFreeSpin() override;
    void enterThemeByBonus(Value& bonus_game, Once<> next) override;
    Value adjustEnterThemeRet(Value reply) override;
    void enterThemeByFirstFreeSpin(Value& result, const Value& first_free_game, Once<> next) override;
    double playBonusAnimate(const Value& bonus_game) override;
    void overBonusByEndGame(const Value& bonus_game) override;
    bool hasBetCompensateDialog() const override { return true; }
    void playBetCompensateDialog(Value& result, Once<> next) override;
    void saveBonusCheckData(const Value& bonus_game) override;
    void cleanBonusSaveData() override;
    void onJackpotWin(Value& result, Once<> next) override;
    std::optional<double> getRollUpBet(const Value& result) override;

    // --- For the games that are played in it
    std::string getPic(std::string_view path) const { return _package.getPic(path); }
    Rect room() const;  ///< between header and footer, in this node's space

protected:
    // --- For the slots
    virtual void decorate() {}  ///< the board stands: what else belongs on it
    /// Puts what stands around the frame into its place. `room` is for both, in the board's units; the answer is the
    /// height that it takes above the frame.
    virtual float surround(Size /*room*/) { return 0; }
    virtual float heightAboveLastReel() const { return 0; }  ///< on the frame, in the board's units
    virtual void showJackpot(std::string_view level, double coins, Once<> next);
    const MachineData& machine() const { return _package.machine(); }
    Node& cabinet() const { return *_cabinet; }  ///< its origin is the middle of the reels; scaled to fit
    SpinLayer& reels() const { return *_reels; }
    WinShow& wins() const { return *_wins; }
    Size frameSize() const { return _frame; }
    Own<Sprite> picture(std::string_view frame) const;  ///< of the slot's sheets: "board/frame"
    void setBackground(std::string_view image);         ///< "bg": nopack/bg.png, or bg_v.png upright where there is one
    std::vector<WinShow::Cell> cellsWith(std::string_view feature) const;
    double showFeature(std::string_view feature);  ///< its symbols call for attention; seconds
    void showSign(LanguageText text);              ///< in the logo's place, until hideSign
    void hideSign();
    Node* sign() const { return _sign.get(); }
    virtual void landed(int col);  ///< that reel touches its end

private:
    void buildReels();
    void place();
    void placeSign();
    void expecting(int col);
    bool mayComplete(const std::vector<Symbols>& board, int col) const;
    void awaitReply();
    void noReply();
    double showWins(std::vector<WinShow::Win> wins, const Value& result);

    SlotPackage _package;
    SymbolFacesPtr _faces;
    SlotSounds _sounds{*this};
    NodeHandle _background, _cabinet, _logo, _sign, _glow;
    Handle<SpinLayer> _reels;
    Handle<WinShow> _wins;
    Size _frame;
    std::string _backgroundImage;
    double _jackpot = 0;  // coins that have been shown, and are still to go to the meter
    enum class Awaits { Reply, Line, Login } _awaits = Awaits::Reply;
    int _secondsOfWait = 0;
    bool _upright = false;
};

}
