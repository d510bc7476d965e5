/*
 * Builds the lobby card rule for the club challenge. Membership decides both of its parts: members
 * see animation1 and a progress bar, others see animation2 and no bar. The bar comes from the
 * shared builder, fed with the club controller's challenge record.
 */
#include "src/Absent/CashClubController.h"
#include "src/Common/ChallengeTags.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

bool isClubMember() { return CashClubController::getInstance().isSelfInClub(); }

std::optional<LobbyCardProgress> clubChallengeBar() {
    if (!isClubMember()) return {};
    const std::string art = "activities/cash_club_challenge_common/no_pack/lobby/common_club_lobby_";
    // The prize picture's file name is a key converted for the season, so each token needs a
    // texture of that name.
    const std::string token = challengeHub().ConvertKeyWithBSeason(ACTIVITY_B_SYS::STORE);
    const LobbyCardSprite prize{"base_rank/textures/common_reward/" + token + ".png", Vec2{-97, -137}, 0.5f};
    const cards::BarLook look{.bar = {.pos = Vec2{2.5f, -154.5f},
                                      .diff = {2.5f, 17},
                                      .progress_bg = art + "bar01.png",
                                      .progress_front = art + "bar02.png",
                                      .progress_add_img = {prize}},
                              .font = {art + "fnt.fnt", Vec2{28, -137}},
                              .doneImage = {art + "lbl03.png", Vec2{23, -137}}};
    const ClubChallenge challenge = CashClubController::getInstance().someParamForAd();
    LobbyCardProgress bar = cards::progressBar(challenge.progress, challenge.target, challenge.finalCollected, look);
    // The filling follows the record's own fraction, with 0.25 becoming 25. This must come after
    // progressBar, which returns a complete bar and would otherwise replace the value.
    bar.percent = challenge.fraction * 100;
    return bar;
}

}

ActivityRuleTable rulesOfCommonB() {
    using namespace cards;
    return {
        {"cash_club_challenge_common",
         {.spineConfigFunc = skeleton("activities/cash_club_challenge_common/spines_l/bg/spine",
                                      choose(isClubMember, "animation1", "animation2")),
          .showProgress = clubChallengeBar}},
    };
}

}
