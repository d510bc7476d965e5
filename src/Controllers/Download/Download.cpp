/*
 * Puts adapters between the one DownloadController and the login, the popups and the language
 * events, so that they reach it by interface, hook or event. An adapter keeps no package state:
 * questions and requests go straight to downloads(), and each outcome comes back as a single true
 * or false. After the hooks are set, what came with the install is read and merged, the missing
 * packages are hidden, and the player's language comes last, on top of the English catalogue.
 */
#include "src/Controllers/Download/Download.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/Downloader.h"
#include "src/Event/EventCenter.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// As the login sees it.
struct LoginDownloads : Downloader, Single<LoginDownloads> {
    void initPackageVersions() override { downloads().initPackageVersions(); }
    void MergeResVersion() override { downloads().MergeResVersion(); }
    bool needDownload(const Package& package) const override { return downloads().needDownload(package); }
    void forceEntranceDownload(const Package& package) override { downloads().forceEntranceDownload(package); }
    std::vector<EntrancePackage> getEntranceDownloadList() const override {
        std::vector<EntrancePackage> list;
        for (const auto& [package, config] : downloads().getEntranceDownloadList()) {
            EntrancePackage& entry = list.emplace_back();
            entry.id = package;
            entry.zipBytes = downloads().getResZipSize(package);
            // Without a force_type the entry keeps its default, so the login can tell "no type"
            // from a type.
            if (!config->force_type.empty()) entry.forceType = config->force_type;
        }
        return list;
    }
    // Both callbacks own `done` together and only one of them is called. A package that is already
    // here is never answered, so needDownload has to be asked first.
    void download(const Package& package, Function<void(bool)> done, Progress progress, bool ahead) override {
        const auto end = std::make_shared<Function<void(bool)>>(std::move(done));
        // The key differs for preloading: one request is kept per package and cbKey, so a preload
        // and a later download of the same package both stay on the list and both are answered.
        DOWNLOAD_RES_PARAM request{.package = package,
                                   .onSuccess = [end] { (*end)(true); },
                                   .onProgress =
                                       [progress = std::move(progress)](int, int64_t received, int64_t total) {
                                           if (progress) progress(received, total);
                                       },
                                   .onError = [end] { (*end)(false); },
                                   .cbKey = ahead ? "LoginControl_Preload" : "LoginControl_Download"};
        ahead ? downloads().preloadRes(std::move(request)) : downloads().downloadRes(std::move(request));
    }
    // The language's packages are requested before the check starts. `true` leaves out the types
    // that are fetched only once the lobby is there.
    void startCheckNotifyEnterGameDownloadFinish() override {
        downloads().downloadAllLanguageRes(LanguageController::getInstance().getLanguageKey(), true);
        downloads().startCheckNotifyEnterGameDownloadFinish();
    }
    void cleanWaitingResAll() override { downloads().cleanWaitingResAll(); }
    void reset() override { downloads().reset(); }
};

// Answers at once when the package is here, because downloadRes would never call back for it.
void fetchForPopup(const PopupPackage& popup, Once<bool> done, int number) {
    const Package package(popup.download_type, popup.download_key);
    if (!downloads().needDownload(package)) return done(true);
    const auto end = done.share();
    // The number keeps the keys apart: "popup 1" and "popup 2" may wait for the same package.
    // Under one key the second would replace the first, whose `done` would then stay unanswered.
    downloads().downloadRes({.package = package,
                             .onSuccess = [end] { end(true); },
                             .onError = [end] { end(false); },
                             .cbKey = "popup " + std::to_string(number)});
}

}

void loadDownloads() {
    setDownloader(&LoginDownloads::getInstance());
    popups().setPackageHook([number = 0](const PopupPackage& package, Once<bool> done) mutable {
        fetchForPopup(package, std::move(done), ++number);
    });

    EventCenter::getInstance().registerEvent(EVENTNAMES::USER::LANGUAGE_CHANGED, "DownloadController", [] {
        downloads().changeLanguage(LanguageController::getInstance().getLanguageKey());
    });
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH, "LanguageController",
                                             [](const Value& package) {
                                                 // "language_german" passes, "lobby_german" does not:
                                                 // only the language's own package makes the texts
                                                 // show again.
                                                 if (package["down_key"].text().starts_with("language_"))
                                                     LanguageController::getInstance().showTexts();
                                             });

    // The login does it again; but the first screens have packages too.
    downloads().initPackageVersions();
    downloads().MergeResVersion();
    downloads().leaveOutMissing();
    // A language loaded here for the first time is merged and its missing packages hidden inside
    // this call; for English, loaded by the constructor, it does nothing.
    downloads().setDownloadLanguageConfig(LanguageController::getInstance().getLanguageKey());
}

}
