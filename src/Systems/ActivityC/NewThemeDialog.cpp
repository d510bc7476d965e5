/*
 * Presents a slot with its picture, skeletons, play buttons and, outside the hall, a button for
 * its promo video. The constructor finds the slot's number, on which several exceptions in layout
 * and animation depend. loadControls builds the parts, and the video button then checks every
 * second until its video is there. One slot also runs a test of two animations, whose group is
 * worked out from the user id and reported when the popup shows.
 */
#include "src/Systems/ActivityC/NewThemeDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Common/tool.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/ActivityCenter/ActivityServices.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Video/ActivityComponent_Video.h"
#include "src/Systems/ActivityC/SlotPopupParts.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <charconv>

namespace ravo {

namespace {

// Slots whose art needs a hand.
constexpr int kSlotWithGroupTest = 398, kSlotWithSmallShine = 349, kSlotWithWideButton = 325, kSlotWithLowButton = 336;

}

// Slot 349 loads "new_theme/new_theme349/ui/new_theme". The base is built first, so its
// activityName can be used to find the slot.
NewThemeDialog::NewThemeDialog(const Value& data)
    : ActivityBaseDialog("new_theme/new_theme" + slotSuffix(data["activity_name"].text()) + "/ui/new_theme", data),
      dThemeID(activityCenter().getActivityThemeID(activityName).value_or(0)) {}

void NewThemeDialog::loadControls() {
    if (!root()) return;
    showSlotPicture(*this);
    for (const ADAnimSpineEntry& entry : popupSkeletons("new_theme_d", activityName)) addSkeleton(entry);
    addPlayButtons();
    if (!isInEAO()) configDialogVideoBtn();
    if (dThemeID == kSlotWithGroupTest) applyGroupTest();
}

// The caller's delay is ignored; the base always gets 0.5. Only the slot with the group test
// reports the player's group.
void NewThemeDialog::show(double) {
    if (dThemeID == kSlotWithGroupTest) addSplunkInfo();
    ActivityBaseDialog::show(0.5);
}

void NewThemeDialog::addSkeleton(const ADAnimSpineEntry& entry) {
    const Value& fields = entry.fields;
    // An entry without a tag falls back to the player's own bucket and so passes for everyone.
    // With a tag it passes only on a match: a player in bucket 1 skips an entry tagged 0.
    const int64_t bucket = tool::getUIDAbTest(User::getInstance().getUserId(), 2, 197);
    if (fields["abTestTag"].asInt(bucket) != bucket) return;

    std::string loop = fields["animName"].asText("animation");
    std::string intro = fields["animShow"].asText();
    if (isInEAO()) loop = fields["aniName_eao"].asText(loop);
    // The hall's own names replace the common ones where they exist. A hall intro counts only if
    // the entry has a common intro too; alone it is ignored.
    if (isInEAO() && !intro.empty()) intro = fields["animShow_eao"].asText(intro);

    Skeleton* skeleton = entry.play(*this, entry.newThemeAnchor(isInEAO()), loop);
    if (!skeleton) return;
    // entry.play has already started the loop. The intro takes its place, and the loop is queued
    // again to follow it. Only button skeletons without an intro are enlarged.
    if (!intro.empty()) {
        skeleton->play(intro);
        skeleton->queue(loop, true);
    } else if (entry.isOnButton() && dThemeID != kSlotWithSmallShine) {
        skeleton->setScale(1.2f);
    }
}

// ---- Play ----

void NewThemeDialog::addPlayButtons() {
    // A layout may draw its own button, offer a holder for the common one, or have both. Each one
    // found leads to play().
    Node* drawn = item("root.btn_play");
    addTouchEvent(drawn, [this] { play(); });
    if (drawn && isInEAO() && SHRINKSCALE_H() < 1 && dThemeID == kSlotWithWideButton)
        drawn->setPosition(drawn->position() + Vec2{-50, 0});

    Node* holder = item("root.node_btn");
    if (!holder) return;
    const bool isLow = isInEAO() || dThemeID == kSlotWithLowButton;
    Button* button =
        getActivityCommonButtonV2(*holder, {.pos_type = isLow ? 2 : 1,
                                            .btn_scale = isLow ? 1 : 0.8f,
                                            .languageConfig = LanguageText{"COMMON_BUTTON.theme_play_now"}});
    if (button) button->setName("btn_play");
    addTouchEvent(button, [this] { play(); });
}

void NewThemeDialog::play() {
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map(
            {{"pid", activityID}, {"bid", BID::play}, {"is_eao", isInEAO() ? 1 : 0}, {"eao_from", data["eao_from"]}}));
    enterTheme();
}

// ---- The test of two animations ----

int NewThemeDialog::getUserAbTestTag() {
    // The buckets count from 0 and the tags from 1, so bucket 4 gives tag 5, which is group B. In
    // debug mode a stored number replaces the bucket before the 1 is added: storing "4" also gives
    // group B.
    int bucket = static_cast<int>(tool::getUIDAbTest(User::getInstance().getUserId(), 5, 89));
    if (state().appDebugMode) {
        const std::string forced = libMM::getStringForKey("ravo_debug_abtest_tag");
        std::from_chars(forced.data(), forced.data() + forced.size(), bucket);  // leaves it when that is no number
    }
    return bucket + 1;
}

void NewThemeDialog::applyGroupTest() {
    const Node* holder = item("root.spines");
    if (!holder) return;
    // The pointers are gathered first, so the loop doesn't depend on the holder's order while z
    // orders change.
    std::vector<Node*> layers;
    for (const Own<Node>& child : holder->children()) layers.push_back(child.get());
    for (size_t i = 0; i < layers.size(); ++i) {
        if (auto* skeleton = layers[i]->item<Skeleton>("spine"))
            skeleton->play(isABTestB() ? "animation2" : "animation", true);
        // Group B turns round the stacking of the layers after the first. With four layers, layers
        // 1, 2 and 3 get z orders 4, 3 and 2, while layer 0 keeps its own.
        if (isABTestB() && i > 0) layers[i]->setZOrder(static_cast<int>(layers.size() - i + 1));
    }
}

void NewThemeDialog::addSplunkInfo() const {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::c_activity_new_theme_pop},
                                                   {"themeid", std::to_string(dThemeID)},
                                                   {"msg", isABTestB() ? "a_0__b_1" : "a_1__b_0"},
                                                   {"f", data["eao_from"]}}));
}

// ---- The promo video ----

void NewThemeDialog::configDialogVideoBtn() {
    // The video's address and end time belong to the record of a second popup, named after the
    // activity with "_popup". Without an address there is no button.
    const Value record = popups().getActivityData(activityName + "_popup");
    if (!isVideoAllowDownload() || !record.has("videoUrl")) return;
    _videoUrl = record["videoUrl"].asText();
    _videoEnd = record["end_time"].asInt();

    Node* holder = item("root.video_node");
    if (!holder) holder = libUI::createNode(*root(), {.position = {500, -230}});
    Node* view = libUI::createCsbNode(*holder, "event_and_offer/csbs/nd_video_default.csb", 0, {60, 55});
    if (!view) return;
    view->setName("btn_video");
    view->setCascades(true, false);
    _videoSpine = addSpineAnimation(view->item("nd_spine"), "event_and_offer/spines/btn_video/spine",
                                    {.animateName = "animation1", .isRetain = true});

    Button& button = nodeAt<Button>(*view, "btn");
    button.setHandler([this](Button::Event event, const Touch&) {
        // Moves are skipped so that a finger sliding on the button doesn't restart the animation.
        // A press plays one animation, and any other event the resting one.
        if (event == Button::Event::Moved) return;
        if (_videoSpine) _videoSpine->play(event == Button::Event::Began ? "animation2" : "animation4", true);
    });
    addTouchEvent(&button, [this] { openVideo(); });
    if (downloads().needDownloadVideo(_videoUrl) && _videoSpine) _videoSpine->play("animation3", true);
    waitForVideo(button);
}

// Keeps the button disabled and asks again after a second until the video no longer needs a
// download. The wait runs as an action on the very button that it captures.
void NewThemeDialog::waitForVideo(Button& button) {
    const bool isThere = !downloads().needDownloadVideo(_videoUrl);
    button.setEnabled(isThere);
    if (isThere) return beckonToVideo();
    button.run(action::sequence(action::wait(1), action::call([this, &button] { waitForVideo(button); })));
}

void NewThemeDialog::beckonToVideo() {
    if (!_videoSpine) return;
    _videoSpine->play("animation1");
    _videoSpine->queue("animation1");
}

// While the video still has to be downloaded, focus changes nothing, so the waiting animation goes
// on. Without a video button there is no skeleton and nothing to do.
void NewThemeDialog::onFocusOfEventAndOfer(bool is_get_focus) {
    if (!_videoSpine || downloads().needDownloadVideo(_videoUrl)) return;
    if (is_get_focus)
        beckonToVideo();
    else
        _videoSpine->play("animation4");
}

void NewThemeDialog::openVideo() {
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map(
            {{"pid", PID::theme_video}, {"tid", dThemeID}, {"from", "new_theme"}, {"code_type", "click_video_btn"}}));
    popups().popupDialogDirectly(activityName + "_popup");
    // The delete has to come before the set, since both go by the same activity name. Address and
    // end time are those that configDialogVideoBtn stored.
    auto& videos = activity<ActivityComponent_Video>();
    videos.deleteVideoShowByActivityName(activityName);
    videos.setActivityVideoShowTime(activityName, _videoEnd, _videoUrl);
    hide();
}

}
