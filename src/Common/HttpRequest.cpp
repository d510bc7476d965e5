/*
 * Brings every download into one path: the public functions describe a file and a waiter, and
 * download files the waiter under the saved name. It then answers from the device or sends one
 * request for all who wait. Either way the list is taken out and each waiter is called once, with
 * success or failure. An answer from the device comes before the call returns, one from the
 * network later.
 */
#include "src/Common/HttpRequest.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "src/Common/DebugTips.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int64_t kLeastBytes = 6;

bool isAddress(const std::string& name) {
    return name.find("http://") != name.npos || name.find("https://") != name.npos;
}

/// A debug build tells whoever made a file that no player should have to fetch.
void tellIfHuge(const std::string& savedName, int64_t bytes) {
    const int64_t most = savedName.ends_with(".mp4") ? 50'000'000 : 2'000'000;
    if (state().appDebugMode && bytes > most)
        libDebug::showErrorTip(fmt::format("超大文件 : {}\n{}", bytes, savedName));
}

/// Names may hold blanks and letters of any language; an address may not.
std::string asAddress(std::string_view text) {
    std::string address;
    // Encodes byte by byte, so a letter of several bytes becomes several escapes. A percent sign
    // passes unchanged, which keeps escapes that are already there.
    for (const char c : text) address += c > ' ' && c < 127 ? std::string(1, c) : Http::percentEncode({&c, 1});
    return address;
}

}

HttpRequest::HttpRequest() : server(state().resourceServer), _folder(app().files().writablePath() + "RVDownloadRes/") {
    // Last: what is fetched never takes the place of what was installed.
    app().files().addSearchPath(_folder, false);
}

void HttpRequest::downloadFile(const std::string& name, Callback callback, bool force, Failed failed) {
    // A whole address is saved under its hash; a server path keeps its own name, so it can also
    // find an installed file.
    const File file = isAddress(name) ? File{hash(name), name, kLeastBytes} : File{name, server + name, kLeastBytes};
    download(file, force, {std::move(callback), std::move(failed)});
}

void HttpRequest::downloadVideo(const std::string& url, Callback callback, bool force, Failed failed) {
    const std::string savedName = hash(url) + ".mp4";
    // Debug mode lifts the ban on video downloads, but not the one for Facebook. The failure is
    // reported at once.
    if (isFacebook() || (!isVideoAllowDownload() && !state().appDebugMode)) {
        if (failed) failed(savedName);
        return;
    }
    download({savedName, isAddress(url) ? url : server + url, 0, 7}, force, {std::move(callback), std::move(failed)});
}

void HttpRequest::downloadMp3(const std::string& url, Callback callback, Failed failed) {
    download({hash(url) + ".mp3", url, 0, 30}, false, {std::move(callback), std::move(failed)});
}

void HttpRequest::sendGetRequest(const std::string& url, Callback callback, Failed failed) {
    // An empty address calls neither function.
    if (!url.empty()) downloadFile(url, std::move(callback), false, std::move(failed));
}

void HttpRequest::sendRequest(const std::string& url, const Value& data) {
    if (url.empty() || !data) return;
    app().http().send({.url = url,
                       .method = "POST",
                       .body = json::write(data),
                       .headers = {{"Content-Type", "application/json"}, {"User-Agent", "ReadMe-API-Explorer"}}});
}

void HttpRequest::download(const File& file, bool force, Waiter waiter) {
    const std::string& name = file.savedName;
    // Must be asked before the waiter is added, since adding creates the entry. An entry means
    // that a request is under way, and later callers just join it, even with force.
    const bool isPending = _waiting.contains(name);
    _waiting[name].push_back(std::move(waiter));
    if (isPending) return;

    Files& files = app().files();
    if (const std::string local = files.resolve(name); !local.empty() && !force) {
        if (files.size(local) >= file.leastBytes) return dispatch(name, true);
        // Too small to be the file: it is removed if it was downloaded, while an installed one
        // stays. Both are then fetched.
        if (local.starts_with(_folder)) files.remove(local);
    }
    const std::string place = newFileBelow(_folder, name);
    if (place.empty()) {
        log::warning("refused to download {}: not a name inside the download folder", name);
        return dispatchError(name);
    }
    // Noted before the request is sent, whether or not it succeeds.
    if (file.days) loginHook().recordDownloadFile(name, file.days);
    // Name and place are captured as copies, because the file description is gone when the answer
    // comes.
    app().http().send({.url = asAddress(file.url), .saveAs = place}, [this, name, place](const HttpAnswer& answer) {
        Files& files = app().files();
        files.changed();
        if (answer.ok() && files.size(place) >= kLeastBytes) return dispatch(name, false);
        const std::string why = !answer.error.empty() ? answer.error
                                : answer.ok()         ? "hardly a byte came"
                                                      : fmt::format("the server says {}", answer.status);
        log::info("{} could not be downloaded: {}", name, why);
        // Videos and music accept a local file of any size, so a scrap left here would count as
        // the file next time.
        if (answer.ok()) files.remove(place);
        dispatchError(name);
    });
}

std::vector<HttpRequest::Waiter> HttpRequest::takeWaiting(const std::string& savedName) {
    // Taken out before anyone is called: a callback may ask for the same name again and starts a
    // new list. After clearCallback nothing is found, and a late answer calls nobody.
    const auto found = _waiting.extract(savedName);
    return found ? std::move(found.mapped()) : std::vector<Waiter>();
}

void HttpRequest::dispatch(const std::string& savedName, bool isLocal) {
    tellIfHuge(savedName, app().files().size(_folder + savedName));
    for (const Waiter& each : takeWaiting(savedName))
        if (each.callback) guard("download", [&] { each.callback(savedName, isLocal); });
}

void HttpRequest::dispatchError(const std::string& savedName) {
    for (const Waiter& each : takeWaiting(savedName))
        if (each.failed) guard("download", [&] { each.failed(savedName); });
}

}
