/*
 * Presents a game before it is chosen and covers the screen while the choice is under way. The
 * confirm popup fills picture, story and tokens, then keeps its play button in step with the
 * game's download through events filtered by `_tag`. A tap on it either starts a download or sends
 * the choice. The loading popup holds nothing but a spinner and leaves on LOADING_CLOSE.
 */
#include "src/Systems/ChallengeZone/ZoneConfirm.h"

#include "engine/scene/Lists.h"
#include "engine/storage/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/UI/RichTextLanguage.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityB_Zone_Confirm_Pop::ActivityB_Zone_Confirm_Pop(const Value& data)
    : ZonePopup("b_zone/ui/challenge_confirm", {.delay = libUI::popup_delay_other}),
      _tag(data["name"].asText()),
      _serverKey(challengeHub().getBZoneStdKey(_tag)) {
    // Without `percent` the button starts out ready, even if the game is not downloaded; onPlay
    // copes with that.
    if (data.has("percent")) _firstPercent = static_cast<int>(data["percent"].asInt());
}

void ActivityB_Zone_Confirm_Pop::loadControls() {
    setZoneArt(at<Sprite>("root.story_bg"), _tag, "story_bg");
    setZoneArt(at<Sprite>("root.confirm_sp"), _tag, "confirm_sp");
    configStory();
    configTokens();
    onTap("root.btn_play", [this] { onPlay(); });
    showPercent(_firstPercent);
    listen();
}

/// The text starts below the picture, and is drawn up over it.
void ActivityB_Zone_Confirm_Pop::configStory() {
    constexpr Size kView{420, 525};
    constexpr float kBlank = 400, kMargin = 20;
    setText("root.story.lbl_desc", {"ACTIVITY_B.desc_" + _serverKey});
    Node& text = at("root.story.lbl_desc");
    Node& mask = at("root.story.mask");
    // The height can only be read after setText has filled the label.
    const Size panel{kView.width, text.size().height + 2 * kMargin};
    mask.setSize(panel);
    mask.setPosition(panel.center());
    text.setPosition(panel.center());

    auto* view = at("root.scroll_view").addChild(std::make_unique<ScrollView>(kView, Direction::Vertical));
    view->setBounces(false);
    view->setInertia(false);
    view->setScrollBar(false);
    // 400 of the 525 in view are left blank, so 125 of the panel show at first. A text 600 high
    // gives a panel of 640 and an inner height of 1040.
    view->setInnerSize({kView.width, kBlank + panel.height});
    at("root.story").changeParent(view->inner());
    addListSlider(at("root.slider"), *view, kView.height - 60);
}

void ActivityB_Zone_Confirm_Pop::configTokens() {
    std::string image = "base_rank/textures/common_reward/b_token_" + _serverKey + ".png";
    // Without the file the path is emptied, which hides the icon and hands the rich text below no
    // image.
    if (!app().files().exists(image)) image.clear();
    Sprite& icon = at<Sprite>("root.token_node.token_sp");
    icon.setVisible(!image.empty() && icon.setImage(image));
    icon.setScale(0.4f);
    Label& count = at<Label>("root.token_node.lbl_token");
    count.setText("X" + std::to_string(challengeHub().getTokenStock()));
    // Laid out last, as the width depends on the text and the scale.
    libUI::adaptForTwoElement(&icon, &count, {.gap = 6, .ownScales = true});

    const RichTextLanguage::Style style{.color = {0x47, 0x00, 0xA1, 255}, .maxWidth = 400, .image = image};
    at("root.tips")
        .addChild(std::make_unique<RichTextLanguage>(style), 1)
        ->setStringConfig({"CHALLENGE_ZONE_RICH.challenge_desc", {"ACTIVITY_B." + _serverKey}, {true}});
}

void ActivityB_Zone_Confirm_Pop::listen() {
    const auto onProgress = [this](const Value& data) {
        if (data["name"].text() == _tag) showPercent(static_cast<int>(data["percent"].asNumber()));
    };
    const auto onFinish = [this](const Value& data) {
        if (data["name"].text() == _tag && data.has("is_finish")) showPercent({});
    };
    // A failure makes the button ready again; the next tap finds the game missing and starts the
    // download once more.
    const auto onFailure = [this](const Value& data) {
        if (data["name"].text() == _tag) showPercent({});
    };
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS, onProgress, this);
    events.registerObjectEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, onFinish, this);
    events.registerObjectEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, onFailure, this);
}

void ActivityB_Zone_Confirm_Pop::showPercent(std::optional<int> percent) {
    // 100 enables the button without waiting for the finish event.
    const bool ready = !percent || *percent == 100;
    at<Button>("root.btn_play").setEnabled(ready);
    setText("root.btn_play.lbl_play",
            ready ? LanguageText{"COMMON_BUTTON.play"} : LanguageText{.string_base = std::to_string(*percent) + "%"});
}

void ActivityB_Zone_Confirm_Pop::onPlay() {
    if (isHiding()) return;
    // The popup stays open while the download runs, and the progress events take over the button.
    if (!challengeHub().hasDownloaded(_tag)) return startZoneDownload(_tag);
    // The cards light up the chosen game and the dialog shows its spinner; without `hide` it stays
    // open.
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::CHOOSE_B, Value::map({{"choose", _tag}}));
    challengeHub().packages().setDownloadingFlag(_tag, false);  // it may have been fetched while he was reading
    challengeHub().sendSelectBActivity(_tag);
    dropCallback();  // the cards stay untouchable until the reply closes the zone
    hide();
}

void ActivityB_Choose_Loading_Pop::loadControls() {
    zorderCount = 102;
    Node* holder = node().addChild(Node::create());
    holder->setName("root");
    addZoneSpinner(*holder);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::LOADING_CLOSE, [this] { hide(); }, this);
}

// Leaves the delay aside, so that the screen is covered at once.
void ActivityB_Choose_Loading_Pop::show(double /*delay*/) {
    showActions();
    setVisible(true);
    showMask(isPortrait, 0.01);
}

}
