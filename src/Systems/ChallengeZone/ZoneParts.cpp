/*
 * Holds what the zone's screens share: a popup base with its own delay and upright scale, a slider
 * tied to a list, and helpers for time, downloads and pictures. The picture helpers leave a sprite
 * alone when no fitting file exists, so the layout's own art serves as the fallback.
 */
#include "src/Systems/ChallengeZone/ZoneParts.h"

#include "engine/scene/Lists.h"
#include "engine/scene/Slider.h"
#include "engine/storage/Files.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>

namespace ravo {

ZonePopup::ZonePopup(std::string_view layout, Manner manner)
    : CreatorNode(layout), _portraitScale(manner.portraitScale) {
    showDelay = manner.delay;
}

void ZonePopup::place() {
    CreatorNode::place();
    // A scale of 0 means that none was given, and what the base's place() did stands.
    if (isPortrait && _portraitScale > 0) node().setScale(_portraitScale);
}

void addListSlider(Node& holder, ScrollView& list, float length) {
    auto& frames = app().frames();
    Slider* slider = holder.addChild(std::make_unique<Slider>(frames.image("b_zone/nopack/slider_track.png"), nullptr,
                                                              frames.image("b_zone/nopack/slider_thumb.png")));
    slider->setSize({length, slider->size().height});
    slider->setRotation(90);
    // This callback and the list's one below hold the other node by Handle, so either may be
    // destroyed first.
    slider->setOnChange([list = Handle<ScrollView>(&list)](float percent) {
        if (list) list->setOffset({0, std::lerp(list->minOffset().y, list->maxOffset().y, percent / 100)});
    });
    list.setOnScroll([&list, slider = Handle<Slider>(slider)] {
        const float range = list.maxOffset().y - list.minOffset().y;
        // A list that fits its view has a range of 0, which must not be divided by. With offsets
        // from -400 to 0, an offset of -100 sets the slider to 75.
        if (slider && range > 0) slider->setValue((list.offset().y - list.minOffset().y) / range * 100);
    });
}

Node* addZoneSpinner(Node& parent) {
    Node* spinner = addAnimationSimple(&parent, "commonpics/spines/loading/spine", {.zOrder = 10, .isLoop = true});
    if (spinner) spinner->setName("loading_spine");
    return spinner;
}

void showZoneTimeLeft(Node& label, std::string dayKey, std::string daysKey) {
    // Server time comes in milliseconds, the end in seconds: an end of 65 at 5400 ms leaves 60.
    const auto left = [] { return challengeHub().getBCommonTs() - std::floor(getServerTime() / 1000); };
    libUI::configLanguageCountDownFormat(&label, left, {}, std::move(dayKey), std::move(daysKey));
}

void recordZoneAction(std::string_view msg) { send_codeInfo(Splunk_Type::ACTION, Value::map({{"msg", msg}})); }

void startZoneDownload(const std::string& bTag) {
    // Sent before the download is started, so the 0 goes out ahead of any real progress.
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS,
                                         Value::map({{"name", bTag}, {"percent", 0}}));
    challengeHub().packages().downloadResource(bTag);
}

void setZoneArt(Sprite& sprite, std::string_view bTag, std::string_view key) {
    const std::string path = challengeHub().zone().getBZoneConfigByKey(bTag, key);
    const size_t packageEnd = path.find('/');
    if (packageEnd == std::string::npos) return;
    std::string language = LanguageController::getInstance().getLanguageKey();
    std::ranges::transform(language, language.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // The language joins the package's name: "game/icon.png" with the key "FR" becomes
    // "game_fr/icon.png". The copy keeps path intact for the fallback.
    const std::string translated = std::string(path).insert(packageEnd, "_" + language);
    if (app().files().exists(translated))
        sprite.setImage(translated);
    else if (app().files().exists(path))
        sprite.setImage(path);
}

void setStoreTokenArt(Sprite& sprite, const std::string& path) {
    constexpr int kFirstSeasonWithArt = 205;
    if (challengeHub().getCurrentSeason() < kFirstSeasonWithArt || !app().files().exists(path)) return;
    // Read before the picture changes, so that a picture of another size can't alter the layout.
    const Size size = sprite.size();
    sprite.setImage(path);
    sprite.setSize(size);
}

void showOnlyNumber(const Node& parent, int number) {
    // Children with other names are hidden too, and a number without a child hides them all.
    for (const auto& child : parent.children()) child->setVisible(child->name() == std::to_string(number));
}

}
