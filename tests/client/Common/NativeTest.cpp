/*
 * Switches one App through the platforms and checks on which of them a request for a vertical
 * screen turns the view.
 */
#include "src/Common/Native.h"

#include "engine/App.h"
#include "engine/platform/Device.h"
#include "engine/render/View.h"
#include "src/Common/Config.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

TEST(Native, OnlyAPhoneTurnsUpright) {
    // Made without drawing; the view still keeps its orientation, which is what gets read.
    App app({.draws = false});
    EXPECT_TRUE(isAndroid()) << "what the client takes itself for unless told otherwise";
    EXPECT_EQ(Config::getInstance().versionCode(), 400);
    for (const auto& [platform, turns] : {std::pair{Platform::Android, true},
                                          {Platform::Ios, true},
                                          {Platform::Amazon, true},
                                          {Platform::WinRt, false},
                                          {Platform::Win32, false},
                                          {Platform::Mac, false},
                                          {Platform::Web, false},
                                          {Platform::ChromeOs, false}}) {
        app.device().setPlatform(platform);
        setScreenOrientation(ScreenOrientation::vertical);
        EXPECT_EQ(app.view().portrait(), turns) << platformName(platform);
        // Also puts the view back for the next platform, since they share one App: a portrait left
        // over would fail those that must not turn.
        setScreenOrientation(ScreenOrientation::Landscape);
        EXPECT_FALSE(app.view().portrait()) << platformName(platform);
    }
}

}
}
