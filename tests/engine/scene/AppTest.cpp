#include "engine/App.h"

#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace ravo {
namespace {

TEST(App, OwnsOneObjectOfATypeAndEndsThemInReverse) {
    static std::vector<std::string> log;
    log.clear();
    struct First {
        First() { log.push_back("+first"); }
        ~First() { log.push_back(app().files().writablePath().empty() ? "-first without files" : "-first"); }
    };
    struct Second {
        Second() { app().single<First>(), log.push_back("+second"); }
        ~Second() { log.push_back("-second"); }
    };
    EXPECT_THROW(app(), std::logic_error);
    {
        App app({.draws = false});
        EXPECT_EQ(&app.single<Second>(), &app.single<Second>());
    }
    EXPECT_EQ(log, (std::vector<std::string>{"+first", "+second", "-second", "-first"}));
    EXPECT_FALSE(App::running());
}

}
}
