/*
 * Answers requests for files below a folder, spoils the answers on order, and notes the paths that
 * were asked for. command sets one fault, which give applies until the next known order. One mutex
 * covers the fault and the notes, also while a file is read, so answers are made one at a time.
 */
#include "server/PackageShelf.h"

#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <utility>

namespace ravo::server {

constexpr size_t kMostAsked = 1000, kLongestAsked = 200;

std::string PackageShelf::built() { return RAVO_PACKAGES; }

HttpServer::Answer PackageShelf::give(const std::string& path) {
    const std::lock_guard lock(_mutex);
    // The oldest path makes room; without a limit the list would grow for as long as nobody takes
    // it.
    if (_asked.size() == kMostAsked) _asked.erase(_asked.begin());
    _asked.push_back(path.substr(0, kLongestAsked));
    const std::string file = _folder.empty() ? "" : fileBelow(_folder, path);
    auto bytes = file.empty() || _fault == Fault::Gone ? std::nullopt : readWhole(file);
    if (!bytes) return {.status = 404};
    HttpServer::Answer answer{.body = std::move(*bytes), .type = "application/octet-stream"};
    if (!path.ends_with(".zip")) return answer;
    // Of 1000 bytes, Cut leaves the body whole and sets cutAfter to 500; Half shortens the body
    // itself to 500.
    if (_fault == Fault::Cut) answer.cutAfter = answer.body.size() / 2;
    if (_fault == Fault::Half) answer.body.resize(answer.body.size() / 2);
    if (_fault == Fault::Forged) answer.body.back() ^= 1;
    return answer;
}

bool PackageShelf::command(const std::string& order) {
    static constexpr std::pair<std::string_view, Fault> kOrders[] = {{"well", Fault::None},
                                                                     {"cut", Fault::Cut},
                                                                     {"half", Fault::Half},
                                                                     {"forged", Fault::Forged},
                                                                     {"gone", Fault::Gone}};
    const std::lock_guard lock(_mutex);
    for (const auto& [name, fault] : kOrders)
        if (order == name) {
            _fault = fault;
            return true;
        }
    return false;
}

std::vector<std::string> PackageShelf::takeAsked() {
    const std::lock_guard lock(_mutex);
    return std::exchange(_asked, {});
}

}
