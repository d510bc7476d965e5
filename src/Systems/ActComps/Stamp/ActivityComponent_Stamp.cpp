/*
 * Stores the blocks of a reply that concern stamp activities and answers eligibility questions
 * about them. setData() files the blocks under their fields in one state, and the daily schedule
 * supplies the feature games separately. The test methods keep nothing: they combine whether an
 * activity can be played with a draw on the user's id or with the user's level.
 */
#include "src/Systems/ActComps/Stamp/ActivityComponent_Stamp.h"

#include "src/Common/tool.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr int kZorlexMissionId = 20402;
constexpr int kSpinUpStampLevel = 5;

bool isInFirstGroup(int test) { return tool::getUIDAbTest(User::getInstance().user_id, 2, test) == 0; }

}

ActivityComponent& components::Stamp() { return activity<ActivityComponent_Stamp>(); }

void ActivityComponent_Stamp::setData(const Value& data, std::string_view) {
    keepBlocks(data, {{"activity30010_status", _state.activity30010},
                      {"activity30012_status", _state.activity30012},
                      {"stamp_upgrade", _state.betterStamps},
                      {"activity20201_stamp_list", _state.carnival},
                      {"stamp_carnival_moneybank", _state.carnivalII},
                      {"activity20421_stamp_list", _state.spinupStamps},
                      {"activity20409_ratio", _state.finalSetRatio},
                      {"album_final_spinup", _state.finalSpinup},
                      {"album_final_moneybank", _state.finalMoneyBank}});
    // This block is not kept here but handed to the activity center under the mission's id.
    activityCenter().setActivityDataById(kZorlexMissionId, "mission_unlock_new_theme",
                                         data["mission_unlock_new_theme"]);
}

void ActivityComponent_Stamp::setActivityDataStamp(const Value& daily_config) {
    keepBlock(daily_config["stamp"]["zorlex"], _state.featureGames);
}

// Turns the stored ratio into a percentage, so 0.25 gives 25. Without a ratio the result is empty,
// not 0.
std::optional<double> ActivityComponent_Stamp::getActivityAlbumFinalSetPercent() const {
    if (!_state.finalSetRatio) return {};
    return _state.finalSetRatio.asNumber() * 100;
}

bool ActivityComponent_Stamp::isZorlexFeatureGame(int themeid) const {
    for (const Value& game : _state.featureGames.items())
        if (game == themeid) return true;
    return false;
}

// An activity that can't be played gives true, so the draw decides only while it is playable.
bool ActivityComponent_Stamp::getStampLevelRushABTest() const {
    return !activities::canPlay("stamp_level_rush") || isInFirstGroup(177);
}

// Here an activity that can't be played gives false, the reverse of the other test methods.
bool ActivityComponent_Stamp::shouldLuckyCharmDisplayMulti() const {
    return activities::canPlay("luckycharm_display") && isInFirstGroup(293);
}

bool ActivityComponent_Stamp::getSpinUpHalloweenABTest() const {
    return !activities::canPlay("spin_up_halloween") || isInFirstGroup(277);
}

// No draw takes place: while the activity is playable, level 4 gives false and level 5 gives true.
bool ActivityComponent_Stamp::getSpinUpStampChallengeABTest() const {
    return !activities::canPlay("spinup_stamp_challenge") || User::getInstance().getLevel() >= kSpinUpStampLevel;
}

}
