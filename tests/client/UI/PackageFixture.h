#pragma once
// An App without pictures, and a package folder that a test writes into.

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "tests/client/NoFaults.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>

#include <fstream>

namespace ravo {

class PackageFixture : public testing::Test {
protected:
    PackageFixture() : app({.draws = false}) { app.files().addSearchPath(folder.path()); }

    void write(const std::string& path, std::string_view json) {
        const std::filesystem::path file = folder / (path + ".json");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << json;
        app.files().changed();
    }
    /// A layout with these top-level nodes.
    void writeLayout(const std::string& path, const std::string& nodes) {
        write(path, R"([{"name": ")" + path.substr(path.rfind('/') + 1) +
                        R"(", "plist": [], "buttonList": [], "controllerList": []}, )" + nodes + "]");
    }
    /// The running scene's layer, for what needs frames.
    Node& stage() {
        if (!app.scene()) app.runScene(std::make_unique<Scene>("test")), app.frame(0);
        return app.scene()->layer();
    }

    TempFolder folder;
    App app;
    log::Capture log;
    NoFaults faults;
};

}
