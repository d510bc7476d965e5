/*
 * Lets a panel drop in below the header, names the level reached and the coins for all levels
 * passed, and takes it away again after a few seconds. The scene owns the panel; the caller gets a
 * handle to it and hears of the end through onEnd, also when nothing could be shown.
 */
#include "src/Controllers/Lobby/View/LevelUp.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/UI/libUI.h"

namespace ravo {

NodeHandle showLevelUp(const Value& levels, Once<int> onEnd) {
    // The last entry is taken as the level reached, so the list has to ascend. The reward further
    // down is worked out from the whole list.
    const int level = static_cast<int>(table::last(levels)["level"].asInt());
    constexpr float kHang = 94, kStay = 2.6f, kStayWithOffer = 5, kMove = 0.4f, kTextWidth = 300;
    constexpr int kAboveDialogs = 4;
    Own<Node> made = libUI::createCreatorNode("lobby/ui/level_up");
    if (!made || !scene()) {
        // Whoever waits for the end must not be left waiting: onEnd runs before this returns, and
        // the handle is empty.
        onEnd(level);
        return NodeHandle();
    }

    Node* show = scene()->addChild(std::move(made), kAboveDialogs);
    const auto hook = HeaderFooterControl::getInstance().hook();
    show->setScale(hook.scale);
    // The hang shrinks with the header: at scale 0.5 the panel sits 47 below the hook. Both points
    // share their x, so it moves straight up and down.
    const Vec2 here = hook.at - Vec2{0, kHang * hook.scale}, away{here.x, app().view().size().height + kHang};
    show->setPosition(away);
    if (auto* number = show->item<Label>("root.star.label")) {
        number->setText(std::to_string(level));
        shrinkLabel(number, 94, 1);
    }
    ctorUIComponent<LanguageLabel>(show->item("root.label_title"))
        .setOriginMaxWidth(kTextWidth)
        .setStringConfig({"LOBBY.level_up"});
    Label* reward = show->item<Label>("root.reward.label");
    if (reward) reward->setText("+" + COIN_PARSER(User::getInstance().levelUpCoins(levels)));
    libUI::adaptForTwoElement(show->item("root.reward.icon"), reward, {.maxWidth = kTextWidth, .gap = 8});
    libUI::runBreathAction(show->item("root.star"), 0.08f);
    addActivityMark(show->item("root"), {.place = "levelup",
                                         .parts = {"double_blast", "vip"},
                                         .says = ActivityMark::Says::Title,
                                         .position = {76, -78}});

    // The answer decides two things: whether the button shows, and whether the panel stays 5
    // seconds or 2.6.
    const bool isOffered = HeaderFooterControl::getInstance().offerDoubling(*show, levels);
    libUI::setNodeVisible(show->item("root.btn_double"), isOffered);

    playMusic("level_up");
    show->run(action::sequence(
        action::moveTo(kMove, here).eased(ease::backOut()), action::wait(isOffered ? kStayWithOffer : kStay),
        action::moveTo(kMove, away).eased(ease::in(2)), action::removeSelf(),
        action::call([level, onEnd = std::move(onEnd)] {
            // The panel has been removed by now, so this step uses only what it captured. It comes
            // 0.4 + 2.6 + 0.4 = 3.4 seconds after the start, or 5.8 with an offer.
            EventCenter::getInstance().pushEvent(EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED);
            onEnd(level);
        })));
    return show;
}

}
