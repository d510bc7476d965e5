/*
 * Fills the popups for a season's result, end and prize, which share the same delay. The result is
 * closed with a button, while the prize leads on: collect opens the choice of prizes for last
 * season's place and hands it the callback.
 */
#include "src/Systems/ChallengeZone/SeasonPopups.h"

#include "src/Common/Fonts.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

constexpr ZonePopup::Manner kSeasonManner{.delay = 0.5};

ActivityB_Zone_Season_Result_Pop::ActivityB_Zone_Season_Result_Pop(const Value& data)
    : ZonePopup("b_zone/ui/season_result", kSeasonManner), _result(data) {}

void ActivityB_Zone_Season_Result_Pop::loadControls() {
    // `up` counts by being there; without it the popup tells of a demotion.
    at("root.up_node").setVisible(_result.has("up"));
    at("root.down_node").setVisible(!_result.has("up"));
    showOnlyNumber(at("root.icon_list"), smallNumber(_result["rank_level"]));
    for (const char* button : {"root.up_node.btn_ok", "root.down_node.btn_ok"}) onTap(button, [this] { hide(); });
}

ActivityB_Zone_End_Pop::ActivityB_Zone_End_Pop() : ZonePopup("b_zone/ui/season_end", kSeasonManner) {}

ActivityB_Zone_Prize_Pop::ActivityB_Zone_Prize_Pop(const Value& lastRanking)
    : ZonePopup("b_zone/ui/season_prize", kSeasonManner), _lastRanking(lastRanking) {}

void ActivityB_Zone_Prize_Pop::loadControls() {
    at<Label>("root.prize_node.lbl_coins").setText(FONTS::format(amount(_lastRanking["coins"]), true));
    onTap("root.collect_btn", [this] { collect(); });
}

void ActivityB_Zone_Prize_Pop::show(double delay) {
    ZonePopup::show(delay);
    libUI::popupSuccessively(
        {&at("root.sp_title"), &at("root.prize_node"), &at("root.sp_tap"), &at("root.collect_btn")},
        static_cast<float>(delay) + 0.2f);
}

void ActivityB_Zone_Prize_Pop::collect() {
    // A second tap while the popup hides would open the choice twice.
    if (isHiding()) return;
    // `place` counts from 0 and `rank_value` from 1, so a stored 4 is passed on as 5.
    const Value choice = Value::map({{"final", true},
                                     {"ranking_level", _lastRanking["ranking_level"]},
                                     {"rank_value", smallNumber(_lastRanking["place"]) + 1}});
    // The callback is taken over before hide(), so that it waits for the choice and does not go
    // off with this popup.
    popups().popupDialogDirectly("b_pick_prize", choice, takeCallback());
    hide();
}

}
