/*
 * Checks that a Handle notices when its object ends: from endLife on it tests false, equals
 * nullptr and throws DeadHandle when used, even while the memory still exists. An empty handle
 * behaves alike but is not gone, since it was never set.
 */
#include "engine/base/Handle.h"

#include <gtest/gtest.h>

#include <memory>

namespace ravo {
namespace {

struct Thing : Tracked {
    int number = 7;
    using Tracked::endLife;
};
struct Other : Thing {};

TEST(Handle, TestsFalseFromTheEndOn) {
    auto thing = std::make_unique<Other>();
    const Handle<Other> exact(thing.get());
    const Handle<Thing> handle = exact;
    EXPECT_EQ(handle->number, 7);
    EXPECT_EQ(handle, thing.get());

    thing->endLife();
    EXPECT_FALSE(handle);
    EXPECT_TRUE(handle == nullptr);
    EXPECT_TRUE(handle.gone());
    EXPECT_TRUE(Handle<Thing>(thing.get()).gone());  // one made too late
    EXPECT_THROW(handle->number = 1, DeadHandle);
    thing.reset();

    // Whoever gets the place of the dead one is somebody else.
    const Thing next;
    EXPECT_FALSE(handle);
    EXPECT_NE(handle, Handle<const Thing>(&next));
}

TEST(Handle, OfNothing) {
    const Handle<Thing> none;
    EXPECT_TRUE(none == nullptr);
    EXPECT_FALSE(none.wasSet());
    EXPECT_FALSE(none.gone());
    EXPECT_THROW(*none, DeadHandle);
}

}
}
