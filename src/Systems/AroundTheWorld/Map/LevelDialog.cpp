/*
 * Runs the map screen: it builds the bag field, the shop row, the buttons and, while the tutorial
 * is unfinished, the tutorial as components, and redraws them as events arrive. The opening ends
 * in afterShow(), 0.4 seconds after onShown(), which reports the scene as covered, starts the plus
 * turn or the offer of prizes, and sets _showEnd; until then onClose() does nothing. Closing takes
 * back the stored key and the cover, in onClosing() or, for a dialog that goes without hiding, in
 * cleanedUp().
 */
#include "src/Systems/AroundTheWorld/Map/LevelDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/SettingControl.h"
#include "src/Common/libMM.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Include/Screen.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Map/BagField.h"
#include "src/Systems/AroundTheWorld/Map/MapButtons.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/Map/MapTutorial.h"
#include "src/Systems/AroundTheWorld/Map/ShopRow.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/Adapt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr const char* kLevelDialogName = "ATW_Level_Dialog";

// Stopping the actions comes first: a bubble that is still growing, or waiting out its 3 seconds,
// has a shrink queued that would otherwise run into the new one. A visible bubble shrinks away; a
// hidden one grows from 0 past its size to 1.2, settles through 0.95 at 1, stays 3 seconds and
// then shrinks by itself.
void toggleTipBubble(Node& bubble) {
    const auto shrink = [] { return action::sequence(action::scaleTo(15 / 60.f, 0), action::hide()); };
    bubble.stopActions();
    if (bubble.visible()) return bubble.run(shrink());
    bubble.setVisible(true);
    bubble.setScale(0);
    bubble.run(action::sequence(action::scaleTo(15 / 60.f, 1.2f), action::scaleTo(10 / 60.f, 0.95f),
                                action::scaleTo(10 / 60.f, 1), action::wait(3), shrink()));
}

// Shared by the bag icon and the plus opening, so that both agree on when there is a bag to open.
bool hasUsableWildBag(const SeasonModel& model) {
    return model.isGuideEnd() && model.getWildBagLeftTime() > 0 && !model.isSeasonCollected();
}

}

// Both flags are settled here for the dialog's whole life. The plus turn needs the caller's wish,
// a plus season and a finished tutorial together, so a wish alone changes nothing.
ATW_Level_Dialog::ATW_Level_Dialog(const Value& data)
    : AtwDialog("level_dialog", {.counted = true, .playsMusic = true, .sound = ""}),
      _fromLobby(data["fromLobby"] && !isPortrait),
      _playPlusAction(data["play_plus_action"] && atwModel().isAtwPlus() && atwModel().isGuideEnd()) {
    zorderCount = 0;
    showDelay = 0.5;
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::atw}, {"from", data.has("from") ? data["from"] : Value("not")}}));
}

// ---- Building ----

void ATW_Level_Dialog::loadControls() {
    // Comes before the check of isGuideEnd() below: a player who is past the first shop has his
    // tutorial ended here, and no tutorial component is built for him.
    atwMap::finishGuideBeyondFirstShop();
    listenEvents();
    _bg = &at("root.bg_node");
    atwView::showBackdrop(item("root.bg_sp"));
    _bagField = &at("root.open_bag_field")
                     .addComponent<AtwBagField>(
                         AtwBagField::Host{.isOpen = [this] { return _showEnd; },
                                           .explainWild = [this] { toggleTipBubble(at("root.wild_bag_pop_bubble")); }});
    _row = &at("root.level_node").addComponent<AtwShopRow>([this](int level) { onTouchItem(level); }, _playPlusAction);
    _row->centre(atwModel().getCurrentLevel());
    _buttons = &at("root.btn_node").addComponent<AtwMapButtons>(at<Button>("root.btn_close"), [this](bool forVideo) {
        upBagFieldNodePos(forVideo);
    });
    configTouches();
    configCountDowns();
    configGuideForFullNode();
    at("root.plus_mask").setVisible(atwModel().isAtwPlus());
    updateBgNode();
    updateBagIcon();
    updateSeasonPrizeNode();
    updateLevelNode();
    if (atwModel().isGuideEnd()) return;
    // Built last, since it takes the head, the row and the bag field as they stand. Without it
    // _tutorial stays null, and onGuideIndex() has nothing to do.
    _tutorial = &root()->addComponent<AtwMapTutorial>(AtwMapTutorial::Map{_bg, *_row, *_bagField, _fromLobby});
}

void ATW_Level_Dialog::listenEvents() {
    for (const char* event : {"commodity_data", "on_hide_bag_prize_pop", "after_ad"})
        listenEvent(event, [this] { updateLevelNode(); });
    listenEvent("on_hide_shop_prize_pop", [this] {
        updateLevelNode();
        updateBgNode();
    });
    listenEvent("guide_index", [this] { onGuideIndex(); });
    // onClose() ends by sending this event rather than hiding the dialog itself, so every sender
    // of it gets the same exit and sound.
    listenEvent("hide_level_dialog", [this] {
        hide();
        atwRes().playMusic("click");
    });
    listenEvent("after_collect_atw_all_shop", [this] {
        updateSeasonPrizeNode();
        updateBgNode();
        updateLevelNode();
        _row->centre(atwModel().getCurrentLevel());
        hide();
    });
    listenEvent("hide_wild_bag_dialog_instant", [this] {
        atw().resetWildBagInfo();
        // Up to season 7 the map closes along with this event; from season 8 on it stays open and
        // only the wild bag's data is reset.
        if (atwModel().getCurrentSeason() <= 7) hide();
    });
    listenEvent("atw_bag_num", [this] {
        _bagField->updateBagFiledNode();
        _buttons->updateEntrance();  // a purchase may have brought the last bag that it offers
    });

    EventCenter& events = EventCenter::getInstance();
    const auto updateWildBag = [this] {
        _bagField->updateWildBagNode();
        updateBagIcon();
    };
    events.registerObjectEvent(EVENTNAMES::ATW::UPDATE_RED, updateWildBag, this);
    events.registerObjectEvent(
        EVENTNAMES::ATW::OPEN_ALL_PURCHASE_BTN, [this] { _buttons->updatePoints(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::ATW::HIDE_LEVEL_DIALOG, [this] { hide(); }, this);
}

void ATW_Level_Dialog::configTouches() {
    onTap("root.btn_node.btn_progress_pop", [this] { toggleTipBubble(at("root.progress_pop")); });
    onTap("root.open_bag_field.btn_node.btn_shop",
          [this] { atwMap::openStore(at<Button>("root.open_bag_field.btn_node.btn_shop"), "is_hotdeals"); });
    addTouchEventZoom(_bg->item("bag_icon.btn_bag"), [this] { _bagField->openWildBag(); }, 1.1f,
                      {_bg->item("bag_icon.node_bag")});
}

void ATW_Level_Dialog::configCountDowns() {
    at("root.time_node").setVisible(atwModel().getComingTime() > 0);
    libUI::configCountDownLabelInTime(item("root.time_node.label_time"), [] { return atwModel().getComingTime(); });
}

// Decided once, while the dialog is built: from season 8 on, and only if the season's prize can be
// collected at that moment. The tip's button hides it again.
void ATW_Level_Dialog::configGuideForFullNode() {
    Node& reminder = at("root.guide_for_full");
    reminder.setVisible(atwModel().getCurrentSeason() >= 8 && atwModel().SeasonPrizeCollectable());
    if (reminder.visible()) libUI::nodePopupAction(reminder.item("tip"));
    onTap("root.guide_for_full.tip.btn_guide", [&reminder] { reminder.setVisible(false); });
}

// ---- Opening and closing ----

void ATW_Level_Dialog::show(double delay) {
    // The stored key is 1 while the map is up. onClosing() sets it back to 0, and cleanedUp() does
    // so for a map that never began to hide.
    libMM::setIntegerForKey(kLevelDialogName, 1);
    AtwDialog::show(delay);
    if (isPortrait) setVisible(true);  // it hides the slot, which lies on its side by now
}

void ATW_Level_Dialog::place() {
    AtwDialog::place();
    node().setScale(SHRINKSCALE_H());  // always in landscape, however the device was held
    adaptBackground(item("root.bg_sp"));
}

void ATW_Level_Dialog::playOpening() {
    if (isPortrait)
        showMask2(false, 0.2);
    else
        AtwDialog::playOpening();
}

void ATW_Level_Dialog::onShown() {
    at("spine_mask").setVisible(_playPlusAction);
    run(action::sequence(action::wait(0.4f), action::call([this] { afterShow(); })));
}

void ATW_Level_Dialog::afterShow() {
    // The dialog may have begun to close during the 0.4 seconds. Going on would report the scene
    // as covered again after onClosing() had released it.
    if (isHiding()) return;
    setCoversScene(true);
    if (_playPlusAction)
        playPlusAction();
    else if (atwModel().isGuideEnd())
        offerPrizes();
    // Set while the plus turn may still be running, so the player can close the map before it
    // ends. That is why the later steps ask isHiding() again.
    _showEnd = true;
    SettingControl::getInstance().checkShowRateUsDialog();
}

// The row turns after 10/30 of a second and the rest follows 15/30 later, when the mask goes:
// 25/30 of a second in all. Prizes that wait come before the wild bag, and without a usable bag
// the prizes are offered straight away.
void ATW_Level_Dialog::playPlusAction() {
    const auto turn = [this] {
        atwRes().playMusic("plus_goods");
        _row->turnToPlus();
    };
    const auto goOn = [this] {
        at("spine_mask").setVisible(false);
        const SeasonModel& model = atwModel();
        // In season 7 it is the complete season that goes first; in the others the prize chain is
        // asked.
        const bool prizesFirst =
            model.getCurrentSeason() == 7 ? model.isSeasonComplete() : atwPrizes().checkPrizeCollectable(true);
        if (isHiding() || prizesFirst || !hasUsableWildBag(model)) return offerPrizes();
        // The wild bag dialog may outlive this one, so its callback holds a handle and not a bare
        // pointer. The prizes are offered once that dialog has closed.
        const SharedCallback closed([self = Handle<ATW_Level_Dialog>(this)] {
            if (self) self->offerPrizes();
        });
        atwOpeners().showWildBagDialog({}, closed, true);
    };
    run(action::sequence(action::wait(10 / 30.f), action::call(turn), action::wait(15 / 30.f), action::call(goOn)));
}

void ATW_Level_Dialog::offerPrizes() {
    if (!isHiding()) atwPrizes().offerOnMap();
}

// A disabled close button counts as no tap, which covers a video on its way and a season popup
// that is already up. While the season's prize waits, the popup opens in place of closing, and the
// button stays locked until the popup calls back; the map itself stays. Otherwise an interstitial
// is requested and the closing event is sent.
void ATW_Level_Dialog::onClose() {
    Button& close = at<Button>("root.btn_close");
    if (!_showEnd || !close.enabled()) return;
    if (atwModel().SeasonPrizeCollectable()) {
        popups().popupDialogDirectly(ATW_POPUP::FULL_SEASON, {}, atwMap::lockUntilCalled(close));
        libDebug::reportClientError(REPORT_CLIENT_ERROR::ATW_ERROR, Value::map({{"msg", ATW_POPUP::FULL_SEASON}}));
        return;
    }
    interstitials().showInternalInLobby("AROUNDTHEWORLD", "Internal_AROUNDTHEWORLD");
    atw().updateEvent("hide_level_dialog");
}

void ATW_Level_Dialog::onClosing() {
    libMM::setIntegerForKey(kLevelDialogName, 0);
    setCoversScene(false);
    AudioControl::getInstance().stopAllEffects();
    if (isPortrait) root()->setVisible(false);  // the screen turns back at once
    AtwDialog::onClosing();
}

void ATW_Level_Dialog::cleanedUp() {
    // A dialog that is hiding has already written its 0 in onClosing(). Writing it again this late
    // could wipe the 1 of a map opened since.
    if (!isHiding()) libMM::setIntegerForKey(kLevelDialogName, 0);
    setCoversScene(false);
    AtwDialog::cleanedUp();
}

// Sends the event only when the state changes. onClosing() and cleanedUp() can therefore both call
// it with false and one event goes out, and a map closed before afterShow() sends none. Note that
// is_show speaks of the background, so it is the opposite of covers.
void ATW_Level_Dialog::setCoversScene(bool covers) {
    if (std::exchange(_coversScene, covers) == covers) return;
    EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::UPDATE_BACKGROUND_SHOW,
                                         Value::map({{"is_show", !covers}, {"from_tag", kLevelDialogName}}));
}

// ---- Drawing ----

void ATW_Level_Dialog::updateBgNode() {
    atwView::showProgress(_bg->item("progress_node.track.bar"), _bg->item("progress_node.progress_label"),
                          {atwModel().getCurrentLevelProgress(), atwModel().getLevelCount()});
}

void ATW_Level_Dialog::updateBagIcon() {
    Node& icon = nodeAt<Node>(*_bg, "bag_icon");
    // The countdown is set up only for a visible icon, and hides it when the time runs out. A
    // later bag brings it back through UPDATE_RED.
    icon.setVisible(hasUsableWildBag(atwModel()));
    if (!icon.visible()) return;
    libUI::configCountDownLabelInTime(
        icon.item("left_time"), [] { return atwModel().getWildBagLeftTime(); }, [&icon] { icon.setVisible(false); });
}

void ATW_Level_Dialog::updateSeasonPrizeNode() {
    atwMap::showPrizeBlock(nodeAt<Node>(*_bg, "season_prize_node"), atwModel().getSeasonRewardData(),
                           atwModel().isSeasonCollected());
}

void ATW_Level_Dialog::updateLevelNode() {
    if (atwModel().isGuideEnd()) _row->reload();  // the tutorial may hold a shop
    _buttons->updatePoints();
    _buttons->updateVideo();
    _buttons->updateEntrance();
}

// The places are fixed and not read from the nodes, so repeated calls don't add up. With the
// video's button each part stands 60 further left, 65 becoming 5 and -487 becoming -547; without
// it they return. The height is kept as it is.
void ATW_Level_Dialog::upBagFieldNodePos(bool forVideo) {
    constexpr std::pair<const char*, float> kPlaces[] = {{"root.open_bag_field", 65},
                                                         {"root.btn_node.btn_progress_pop", -487},
                                                         {"root.progress_pop", -487},
                                                         {"root.wild_bag_pop_bubble", 221}};
    const float room = forVideo ? 60 : 0;
    for (const auto& [path, x] : kPlaces) at(path).setPosition({x - room, at(path).position().y});
}

void ATW_Level_Dialog::onGuideIndex() {
    // While steps remain the tutorial has handled the event. Once it is over, the bag icon is
    // drawn anew, as it stays hidden until the tutorial's end, and the prizes held back so far are
    // checked.
    if (!_tutorial || _tutorial->showStep()) return;
    updateBagIcon();
    atwPrizes().checkPrizeCollectable();
}

// ---- Touches ----

void ATW_Level_Dialog::onTouchItem(int level) {
    if (isHiding() || popups().getDialog(ATW_POPUP::SHOP)) return;
    // At step 2 this tap is what the tutorial waits for. The step moves on before the shop opens,
    // because the shop dialog shows tips for steps 3 to 6 only and would start without one at step
    // 2.
    if (atwModel().getGuideIndex() == 2) atw().nextGuide();
    atwOpeners().showShopDialog(Value::map({{"level", level}}), {}, true);
}

}
