/*
 * Shows a won prize, and reminds of an open stamp when the lobby is entered. The prize popup
 * builds one item for each reward and lets the booked prize fly from them at the tap. The reminder
 * holds a map of its own and passes the player on to the bonus dialog, along with the callback it
 * was opened with.
 */
#include "src/Systems/DailyBonus/Prize/DailyPrizeDialogs.h"

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/DailyBonus/BonusDialog.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeMap.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Gives the reward view a map with one field only, so each item shows a single kind. A kind
// without a field of its own is looked up by its name. The width returned becomes the node's size,
// which the list's layout can use.
Own<Node> makePrizePopItem(const RewardKind& kind, const Value& prize) {
    constexpr float kScale = 1.7f;
    const std::string& field = kind.field.empty() ? kind.name : kind.field;
    auto item = Node::create();
    const float width = updateCommonReward(item.get(), Value::map().set(field, prize[field]), {.order = {kind.name}});
    item->setSize({width, 0});
    item->setScale(kScale);
    return item;
}

}

// The last digit picks the ending unless the tens digit is 1. So 22 gives "22ND" and 101 gives
// "101ST", but 12 and 111 give "12TH" and "111TH". Negative numbers fall back to "TH", which also
// keeps the index inside the array.
std::string ordinalText(int64_t number) {
    constexpr const char* kEndings[] = {"TH", "ST", "ND", "RD"};
    const int64_t last = number % 10;
    const bool isTeen = number / 10 % 10 == 1;
    return std::to_string(number) + kEndings[isTeen || last < 0 || last > 3 ? 0 : last];
}

DailyPrizePop::DailyPrizePop(const PopupData& data)
    : CreatorNode(data.has("day") ? "daily_prize/ui/daily_prize_pop" : "daily_prize/ui/daily_prize_pop_daily"),
      _data(data),
      _won(data.take<BookedPrize>()) {}

void DailyPrizePop::loadControls() {
    constexpr float kLineWidth = 504, kButtonWidth = 240;
    // The presence of `day` decides, not its value, just as in the constructor's choice of layout;
    // the line with the day is filled only then.
    if (const int64_t day = _data["day"].asInt(); _data.has("day")) {
        const bool isEnglish = LanguageController::getInstance().getLanguageKey() == LANGUAGE::ENGLISH;
        const std::string number = isEnglish ? ordinalText(day) : std::to_string(day);
        setText("root.desc.desc_label", {"DAILY_PRIZE.day_rewards", {number}}, kLineWidth);
    }

    Node& list = at("root.collect_list");
    for (const RewardItem& each : rewardItems(_data["prize"], {"coin"}))
        list.addChild(makePrizePopItem(*each.kind, _data["prize"]));
    // Runs after the loop, so that the layout arranges the complete set of items.
    getController<CreatorLayout>(&list)->updateLayout();

    playMusic("pop", kDailyPrizeSounds);
    setText("root.btn_collect.btn_green", {"COMMON_BUTTON.collect"}, kButtonWidth);
    onTap("root.btn_collect", [this] {
        playMusic("collectprize", kDailyPrizeSounds);
        // The flight starts at the list, so it is launched before the dialog hides.
        _won.flyFrom(&at("root.collect_list"));
        hide();
    });
}

void DailyPrizeForceDialog::loadControls() {
    Node& map = *at("root.daily_prize_main").addChild(std::make_unique<DailyPrizeMap>(isPortrait));
    nodeAt(map, "root.chest_tips").setVisible(false);

    // Dimmed below the tip, then as bright as what can be collected.
    constexpr float kTipGoes = 1.75f, kLightsUp = 0.25f;
    getController<Animation>(&at("root.chest_tips"))->play();
    // The wait and the fade add up to 2 seconds, after which the map is at full opacity.
    at("root.daily_prize_main").run(action::sequence(action::wait(kTipGoes), action::fadeTo(kLightsUp, 255)));

    // Without this the mask would lie over the button and take its taps.
    at("root.btn_close").setZOrder(1);  // above the mask
    onTap("root.btn_mask", [this] {
        popups().popupDialogDirectly("bonus", Value::map({{"tab", BonusDialog::kPrizeTab}, {"stamp", true}}),
                                     takeCallback());
        hide();
    });
}

}
