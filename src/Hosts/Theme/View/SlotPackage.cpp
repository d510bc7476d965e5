/*
 * Gets a slot's package onto the device, loads its images and sprite sheets, and expresses both
 * stages as one progress number. downloadThemeRes moves _fetched; preLoadResAsync then reads the
 * machine data and counts decoded images in _read against _toRead. The machine data names the
 * additional sheets, so sheets() yields just its two fixed entries until that data is loaded.
 */
#include "src/Hosts/Theme/View/SlotPackage.h"

#include "engine/App.h"
#include "engine/render/Texture.h"
#include "src/Controllers/Download/DownloadController.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr double kFetching = 0.7;  // its part of the progress

Package package(int resourceId) { return {DOWNLOAD_TYPE::THEMELOADING, resourceId}; }

}

std::string SlotPackage::getPic(std::string_view path) const {
    return getDownloadPath(package(_resourceId)).append(path);
}

void SlotPackage::downloadThemeRes(Once<Resources> done) {
    // The check may end after this object is gone; the handle is then empty and done is dropped
    // instead of being run.
    downloads().whenChecked(package(_resourceId), [self = Handle(this), done = std::move(done)]() mutable {
        self ? self->fetchMissingRes(std::move(done)) : done.drop();
    });
}

void SlotPackage::fetchMissingRes(Once<Resources> done) {
    if (!downloads().needDownload(package(_resourceId))) {
        _fetched = 1;
        return done(Resources::Present);
    }
    // Success and failure are separate closures that need the same answer, so both hold a shared
    // form of done.
    const auto tell = done.share();
    downloads().downloadRes({
        .package = package(_resourceId),
        .onSuccess =
            [self = Handle(this), tell] {
                if (self) self->_fetched = 1;
                tell(Resources::Fetched);
            },
        .onProgress =
            [self = Handle(this)](int percent, int64_t, int64_t) {
                if (self) self->_fetched = percent / 100.0;
            },
        .onError = [tell] { tell(Resources::Failed); },
        .cbKey = fmt::format("slot {}", fmt::ptr(this)),  // a visit that was left meanwhile keeps its own
    });
}

/// Images are decoded on a worker; the sheets that they belong to are read when all are there.
void SlotPackage::preLoadResAsync(Once<bool> done) {
    _machine = MachineData::load(getPic(""));
    std::vector<std::string> images{getPic("nopack/bg.png")};
    for (const std::string& sheet : sheets()) images.push_back(sheet + ".png");
    // Both counts are set before the first request, so even an early callback compares with the
    // final total.
    _read = 0;
    _toRead = static_cast<int>(images.size());
    const auto all = std::make_shared<Once<>>(this, [this, done = std::move(done)]() mutable {
        const auto loads = [](const std::string& sheet) { return app().frames().loadSheet(sheet + ".plist"); };
        // Unread machine data ends the test before a sheet is loaded, and the first sheet that
        // fails ends the loop.
        const bool isIntact = _machine.isRead && std::ranges::all_of(sheets(), loads);
        if (!isIntact) downloads().clearMD5(package(_resourceId));  // the next try fetches it again
        done(isIntact);
    });
    for (const std::string& image : images)
        app().textures().fileAsync(image, [self = Handle(this), all](const TexturePtr&) {
            // The texture is not looked at here, just counted: with one extra sheet there are four
            // images, and the fourth callback runs all.
            if (self && ++self->_read == self->_toRead) (*all)();
        });
}

std::vector<std::string> SlotPackage::sheets() const {
    std::vector<std::string> all{getPic("textures/symbols"), getPic("textures/board")};
    for (const std::string& sheet : _machine.sheets) all.push_back(getPic("textures/" + sheet));
    return all;
}

void SlotPackage::tryLoadPlistImages() {
    for (const std::string& sheet : sheets()) app().frames().loadSheet(sheet + ".plist");
}

double SlotPackage::getDownloadResourcesRatio() const {
    // With everything fetched and 2 of 4 images read this gives 0.7 + 0.3 * 2 / 4 = 0.85. _toRead
    // starts at 1, so the division also holds before preloading.
    return _fetched * kFetching + (1 - kFetching) * _read / _toRead;
}

void SlotPackage::close() {
    // The names come from _machine, so it must still be the data with which the sheets were
    // loaded.
    for (const std::string& sheet : sheets()) app().frames().unloadSheet(sheet + ".plist");
}

}
