#pragma once
// An install whose packages come from a true server, run by run.

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "server/WebServer.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Download/Download.h"
#include "src/Controllers/Download/DownloadController.h"
#include "tests/client/Controllers/Download/PackedResources.h"

#include <memory>

namespace ravo {

struct ServedPackages {
    PackedResources res;
    server::WebServer web{{.packages = res.path + "server"}};
    std::unique_ptr<App> app;

    /// Closes the game, when it runs, and opens it again.
    void start() {
        app.reset();
        app = std::make_unique<App>(AppOptions{
            .dataDir = res.path + "data", .resources = {res.path + "built", res.path + "res"}, .draws = false});
        state().resourceServer = web.url("/packages/");
        loadPackages();
        loadDownloads();
    }
    /// A package that only the server has: two files that say `text`.
    void publish(const std::string& key, const std::string& text) {
        res.write(key + "/package.json", R"({"install": false})");
        res.write(key + "/ui/first.json", text);
        if (res.read("res/" + key + "/ui/second.json").empty()) res.write(key + "/ui/second.json", text);
    }
    template <class F>
    testing::AssertionResult framesUntil(F done) {
        for (int i = 0; i < 60 * 60; ++i) {
            if (done()) return testing::AssertionSuccess();
            app->frame();
        }
        return testing::AssertionFailure() << "not within a minute of the game";
    }
};

}
