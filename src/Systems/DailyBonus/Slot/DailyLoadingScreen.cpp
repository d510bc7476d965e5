#include "src/Systems/DailyBonus/Slot/DailyLoadingScreen.h"

#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"
#include "src/Systems/DailyBonus/Slot/DailySlotRules.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/libUI.h"

namespace ravo {

void DailyLoadingScreen::startRamp(std::string_view barImage) {
    constexpr float kBlink = 0.33f;
    _bar = at("root").addChild(libUI::createProgressBar(barImage), 100);
    _bar->setPosition({0, -271.5f});
    _bar->setPercentage(3);
    _shown = 5;
    update();
    run(action::forever(action::sequence(action::wait(kTick), action::call([this] { tick(); }))));
    run(action::forever(action::sequence(action::call([this] { blinkDots(); }), action::wait(kBlink))));
}

void DailyLoadingScreen::setDownloadProgress(int percent) {
    if (percent != _downloadPercent) _waited = 0;
    _downloadPercent = percent;
}

void DailyLoadingScreen::tick() {
    constexpr double kLongestWait = 45;
    if (_isFinished) return;
    _waited += kTick;
    if (_waited > kLongestWait) return giveUp();
    if (_shown < kFull) _shown += dailySlotRules::loadingStep(_shown, hasDownloadedGame(), _downloadPercent);
    update();
}

void DailyLoadingScreen::blinkDots() {
    constexpr int kDots = 3;
    for (int dot = 1; dot <= kDots; ++dot) at("root.img_pot" + std::to_string(dot)).setVisible(dot <= _dots);
    _dots = (_dots + 1) % (kDots + 1);
}

void DailyLoadingScreen::giveUp() {
    if (std::exchange(_isFinished, true)) return;
    AudioControl::getInstance().volumeGroupAudio(1);
    turnBack();
    hide();
    CommonPopController::getInstance().showNote({"DAILY_SLOT.not_loaded"});
}

}
