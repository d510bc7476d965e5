#include "server/WebServer.h"

namespace ravo::server {

namespace {

constexpr size_t kMostPosts = 200, kLongestPost = 1 << 20;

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

WebServer::WebServer(Options options) : _packages(std::move(options.packages)), _http(options.port) {
    for (const auto& [path, text] : kPages)
        _http.handle("GET", path,
                     [text = text](const HttpServer::Request&) { return HttpServer::Answer{.body = text}; });
    _http.handle("POST", "/", [this](const HttpServer::Request& request) { return take(request); });
    static constexpr std::string_view kPackages = "/packages/";
    _http.handle("GET", std::string(kPackages), [this](const HttpServer::Request& request) {
        const std::string name = request.path.substr(kPackages.size());
        if (name.starts_with("videos/trailer") && name.ends_with(".mp4"))
            return HttpServer::Answer{.body = std::string(kEmptyVideo), .type = "video/mp4"};
        return _packages.give(name);
    });
}

HttpServer::Answer WebServer::take(const HttpServer::Request& request) {
    if (request.body.size() > kLongestPost) return {.status = 413};
    std::string fault;
    Value body = json::parse(request.body, &fault);
    if (!fault.empty()) body = request.body;
    const std::lock_guard lock(_mutex);
    _posts.push_back({request.path, request.query, std::move(body)});
    if (_posts.size() > kMostPosts) _posts.pop_front();
    return {};
}

std::vector<WebServer::Post> WebServer::posts() const {
    const std::lock_guard lock(_mutex);
    return {_posts.begin(), _posts.end()};
}

}
