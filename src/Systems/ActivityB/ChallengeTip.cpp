/*
 * Shows a bubble for a challenge game's entry, with the number of tokens that are ready, or a hint
 * when there are none. The text is set on construction and again at each UPDATE_GAME; the
 * sidebar's records decide whether the tip has its turn and count its showings. One class serves
 * four registered names, as the id alone tells the games apart.
 */
#include "src/Systems/ActivityB/ChallengeTip.h"

#include "engine/scene/Action.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"

namespace ravo {

namespace {

class ChallengeTip : public ActivityThemeBaseListTip {
public:
    ChallengeTip(std::string_view id, std::string_view tag)
        : ActivityThemeBaseListTip(id, tag, sidebar().getCsbPath("entry_tip")) {
        needShow = true;
        // The handler doesn't look at the event's tag: an update of another game merely counts
        // this game's tokens again.
        EventCenter::getInstance().registerObjectEvent(
            EVENTNAMES::ACTIVITY_B::UPDATE_GAME, [this] { countTokens(); }, this);
        countTokens();
    }

    void onEnterTheme() override {
        showInTurn([this] {
            const ThemeTipRecords::TipShow turn = sidebar().tipRecords().getTipShow(id());
            if (!turn.show || sidebar().getBShowType() != BShowType::icon) return false;  // the list has its own bubble
            run(action::sequence(action::wait(0.1f), action::call([this, turn] {
                                     // The turn's order is refreshed only if the bubble is on show
                                     // a tenth of a second later.
                                     if (isShowing()) sidebar().tipRecords().refreshKey(turn.order);
                                 })));
            return true;
        });
    }

protected:
    void onTipShowed(std::string_view shownId) override {
        ActivityThemeBaseListTip::onTipShowed(shownId);
        if (shownId == id()) sidebar().tipRecords().updateThemeTipCount(shownId);
    }

private:
    void countTokens() {
        // A game without a token value counts as 0 and gets the hint.
        const int tokens = challengeHub().getToken(id()).value_or(0);
        setEntryTipText(*this, tokens > 0 ? LanguageText{"CHALLENGE_PAGE.tokens_ready", {tokens}}
                                          : LanguageText{"CHALLENGE_PAGE.hint"});
    }
};

}

void addChallengeTips() {
    for (const char* name : {"ArcherHeroThemeIconTip", "BingoThemeIconTip", "MowThemeIconTip", "TowerThemeIconTip"})
        ActivityThemeConfig::getInstance().addTipClass(
            name, [](std::string_view id, std::string_view tag) { return std::make_unique<ChallengeTip>(id, tag); });
}

}
