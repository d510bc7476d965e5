/*
 * Serves fixed text pages and packages over HTTP, and keeps the latest posts in memory. take()
 * appends each post as text and drops the oldest beyond a budget; posts() hands out copies and
 * parses only those. Both hold the mutex, since they may run on different threads.
 */
#include "server/WebServer.h"

#include "engine/base/Budget.h"

#include <algorithm>
#include <iterator>

namespace ravo::server {

namespace {

constexpr int64_t kLongestPost = 1 << 20;
// Whichever runs out first, 200 posts or 4 MiB, ends what is kept.
constexpr Budget kPostsKept{.entries = 200, .memory = 4 * kLongestPost};

/// Stands for every promo video: the file type box of an MP4, and no film.
constexpr std::string_view kEmptyVideo{"\0\0\0\020ftypisom\0\0\0\0", 16};

struct Page {
    const char *path, *text;
};
constexpr Page kPages[] = {
    {"/terms",
     "Terms of service\n\nThe game is played for fun. Its coins are bought or won here, and can't be turned into money "
     "or prizes.\n"},
    {"/privacy",
     "Privacy policy\n\nThis server keeps what you play and own, so that you find it again. It hands nothing on.\n"},
    {"/responsible-gaming",
     "Responsible gaming\n\nPlay for fun, set yourself a limit, and take a break when it is no fun any more.\n"},
    {"/exclusions", "Exclusions\n\nWhoever wants to be kept out of the game can ask for it here at any time.\n"},
    {"/store", "The game's page in the app store\n\nThis build is in no store. Thank you for wanting to rate it!\n"},
    {"/events", "The game's event page\n\nNews would stand here. Nothing has been posted for you.\n"},
    {"/survey", "A survey\n\nThere are no questions today. Go back to the game for your reward!\n"},
};

}

WebServer::WebServer(Options options) : _packages(std::move(options.packages)), _http(options.port, kLongestPost) {
    // The handlers hold only pointers to the texts, which are constants and last as long as the
    // program.
    for (const auto& [path, text] : kPages)
        _http.handle("GET", path,
                     [text = text](const HttpServer::Request&) { return HttpServer::Answer{.body = text}; });
    _http.handle("POST", "/", [this](const HttpServer::Request& request) { return take(request); });
    static constexpr std::string_view kPackages = "/packages/";
    _http.handle("GET", std::string(kPackages), [this](const HttpServer::Request& request) {
        const std::string name = request.path.substr(kPackages.size());
        // The prefix is already cut off: /packages/videos/trailer1.mp4 arrives here as
        // videos/trailer1.mp4 and never reaches the shelf.
        if (name.starts_with("videos/trailer") && name.ends_with(".mp4"))
            return HttpServer::Answer{.body = std::string(kEmptyVideo), .type = "video/mp4"};
        return _packages.give(name);
    });
}

HttpServer::Answer WebServer::take(const HttpServer::Request& request) {
    const std::lock_guard lock(_mutex);
    _posts.push_back({request.path, request.query, request.body});
    Budget left = kPostsKept;
    // Each call spends from the same budget, so the posts must be tried once each, the newest
    // first.
    const auto fits = [&left](const Post& post) {
        return left.takeEntries(1) && left.takeMemory(std::ssize(post.path) + std::ssize(post.query)) &&
               left.takeMemory(std::ssize(post.body.text()));
    };
    // Finds the newest post that no longer fits. base() points just behind it, so the erase takes
    // it and everything older: of 201 small posts only the first goes. When all fit, base() is
    // begin() and nothing is erased.
    const auto oldest = std::ranges::find_if_not(_posts.rbegin(), _posts.rend(), fits);
    _posts.erase(_posts.begin(), oldest.base());
    return {};
}

std::vector<WebServer::Post> WebServer::posts() const {
    const std::lock_guard lock(_mutex);
    std::vector<Post> posts(_posts.begin(), _posts.end());
    for (Post& post : posts) {
        // Must start empty for each post, or the fault of one would leave the next valid body as
        // text.
        std::string fault;
        Value read = json::parse(post.body.text(), &fault);
        if (fault.empty()) post.body = std::move(read);
    }
    return posts;
}

}
