// A slot's package: fetched when the player first comes in, read before he sees the board.

#include "engine/render/Texture.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/LoadingView.h"
#include "src/Hosts/Theme/View/SlotMachine.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr double kFetching = 0.7;  // its part of the progress
constexpr SlotMachine::SpinTimes kTimes{.base = 0.8, .spinMinCD = 0.2};

Package package(int resourceId) { return {DOWNLOAD_TYPE::THEMELOADING, resourceId}; }

}

void SlotMachine::onInitConfig() {
    // FirstFreeGameDelay and the sounds' folder are set here too, the folder from themeResourceId
    // by way of getPic().
    spinTimeConfig = kTimes;
    FirstFreeGameDelay = 0.8;
    _sounds.setFolder(getPic("sounds/"));
}

std::string SlotMachine::getPic(std::string_view path) const {
    return getDownloadPath(package(themeResourceId)).append(path);
}

void SlotMachine::downloadThemeRes(Once<Resources> done) {
    // The check may end after the slot is gone. The handle tells, and `done` is then dropped
    // instead of run.
    downloads().whenChecked(package(themeResourceId), [self = Handle(this), done = std::move(done)]() mutable {
        self ? self->fetchMissingRes(std::move(done)) : done.drop();
    });
}

void SlotMachine::fetchMissingRes(Once<Resources> done) {
    if (!downloads().needDownload(package(themeResourceId))) {
        // Nothing to fetch, so the first part of the progress counts as full.
        _fetched = 1;
        return done(Resources::Present);
    }
    // Success and failure both need the one callback, so it is shared between them.
    const auto tell = done.share();
    downloads().downloadRes({
        .package = package(themeResourceId),
        .onSuccess =
            [self = Handle(this), tell] {
                // Only the progress needs the slot; the answer is given even without it.
                if (self) self->_fetched = 1;
                tell(Resources::Fetched);
            },
        .onProgress =
            [self = Handle(this)](int percent, int64_t, int64_t) {
                // From percent to a share of 1: 45 becomes 0.45.
                if (self) self->_fetched = percent / 100.0;
            },
        .onError = [tell] { tell(Resources::Failed); },
        .cbKey = "slot",
    });
}

/// Images are decoded on a worker; the sheets that they belong to are read when all are there.
void SlotMachine::preLoadResAsync(Once<> done) {
    // Read before sheets() is asked, since the machine data names further sheets.
    _machine = MachineData::load(getPic(""));
    std::vector<std::string> images{getPic("nopack/bg.png")};
    for (const std::string& sheet : sheets()) images.push_back(sheet + ".png");
    _read = 0;
    // Both counters stand before the first image is asked for, because each callback compares
    // them.
    _toRead = static_cast<int>(images.size());
    // Shared by all image callbacks; the one that completes the count runs it.
    const auto all = std::make_shared<Once<>>(this, [this, done = std::move(done)]() mutable {
        const auto loads = [](const std::string& sheet) { return app().frames().loadSheet(sheet + ".plist"); };
        if (_machine.isRead && std::ranges::all_of(sheets(), loads)) return done();
        // The package is spoilt: the next try fetches it again.
        done.drop();
        downloads().clearMD5(package(themeResourceId));
        if (ctl) ctl->entry().giveUpLoading("SLOT.load_failed");
    });
    for (const std::string& image : images)
        app().textures().fileAsync(image, [self = Handle(this), all](const TexturePtr&) {
            // The texture is not looked at: each callback counts, whatever it brings. The sheets
            // are tested afterwards by loadSheet().
            if (self && ++self->_read == self->_toRead) (*all)();
        });
}

// Paths come without an ending: callers add .png for the image or .plist for the sheet. Loading
// and unloading both go by this list, so the machine's sheets must stay the same in between.
std::vector<std::string> SlotMachine::sheets() const {
    std::vector<std::string> all{getPic("textures/symbols"), getPic("textures/board")};
    for (const std::string& sheet : _machine.sheets) all.push_back(getPic("textures/" + sheet));
    return all;
}

void SlotMachine::tryLoadPlistImages() {
    for (const std::string& sheet : sheets()) app().frames().loadSheet(sheet + ".plist");
}

Own<ThemeLoadingView> SlotMachine::getThemeLoaddinView() { return std::make_unique<LoadingView>(*this); }

double SlotMachine::getDownloadResourcesRatio() const {
    // With the package fetched and 4 of 10 images read this gives 0.7 + 0.3 * 4 / 10 = 0.82. The
    // product is a double before it is divided, so the counters lose no fraction.
    return _fetched * kFetching + (1 - kFetching) * _read / _toRead;
}

void SlotMachine::onExit() {
    for (const std::string& sheet : sheets()) app().frames().unloadSheet(sheet + ".plist");
    startCalculateRequestTime(false);
    stopActions();
}

}
