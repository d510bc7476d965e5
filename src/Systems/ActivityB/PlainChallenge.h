#pragma once
// The one game behind every challenge tag. Paid spins earn tokens, and a token buys a step; three steps end a level,
// three levels a round. Its page and its sidebar icon redraw on ACTIVITY_B::UPDATE_GAME.

#include "engine/base/Handle.h"
#include "src/Systems/ActivityB/BActivityCtl.h"

#include <string>

namespace ravo {

/// Registers a PlainChallenge for each game, their replies and the sidebar's icon.
void loadPlainChallenges();

struct ChallengeProgress {
    int token = 0;
    int step = 0, level = 0, round = 0;  ///< those that are done: each from 0
    int stepsPerLevel = 1, levelsPerRound = 1;
};

struct PlayOutcome {
    bool played = false;       ///< false: refused, or no reply
    double storePoints = 0;    ///< of the level that the step has ended
    bool wonPowerBar = false;  ///< the hub holds its status: open the tapping game
};

class PlainChallenge : public BActivityCtl, public Tracked {
public:
    static constexpr std::string_view kPage = "plain_challenge";  ///< the popup; its data has `bTag`
    static PlainChallenge* running();                             ///< the open game's; null until it has started

    explicit PlainChallenge(std::string tag) : _tag(std::move(tag)) {}
    ~PlainChallenge() override { _afterPlay.drop(); }
    const std::string& tag() const { return _tag; }
    const ChallengeProgress& progress() const { return _progress; }

    /// Spends a token. The outcome comes once, when a level's prize has been shown.
    void play(Once<const PlayOutcome&> done = {});
    void onPlay(const Value& reply);
    void onDashCollect(const Value& reply);

    void reset() override;
    void recvMessage(std::string_view cmd, const Value& message) override;
    void onActivityStart() override;
    void onActivityEnd() override;
    void showActivityDialog(const Value& data, SharedCallback callback) override;
    void hideActivityDialog(const Value& data, SharedCallback callback) override;
    void updateToken(const Value& token, SharedCallback callback) override;
    void adjustScreen(int /*themeId*/) override {}  // the sidebar places its icon
    void actionOnEnterTheme(int /*themeId*/) override {}
    int getCurrentRound() const override { return _progress.round + 1; }
    Node* getUI() const override;
    void backUpCallBack(SharedCallback closed) override { _whenClosed = std::move(closed); }
    void onCollectStore(const Value& message) override { recvMessage("collect_store", message); }
    void showRankDialog(const Value& data, SharedCallback callback) override;  ///< the league ranks all its players
    void showBlastPickDialog(bool overlap, const Value& data, SharedCallback callback) override;
    void showBlastInfoDialog(SharedCallback callback) override;
    void setTreasureData(const Value& info, bool fromPowerBar) override;
    void updateCookingRebates(const Value& message) override { recvMessage("collect_cooking_rebates", message); }

private:
    void report();

    std::string _tag;
    ChallengeProgress _progress;
    int _reportedToken = 0;  // the hub reads a reply's tokens before this game does
    Once<const PlayOutcome&> _afterPlay;
    SharedCallback _whenClosed;
};

}
