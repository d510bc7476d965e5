#include "engine/base/Value.h"

#include <gtest/gtest.h>

namespace ravo {

TEST(Value, ReadsARecord) {
    const Value reply = json::parse(R"({"coins": 12, "user": {"id": "77", "122": true}, "list": [1, 2.5, null]})");
    EXPECT_EQ(reply["coins"].asInt(), 12);
    EXPECT_EQ(reply["user"]["id"].asInt(), 77);
    EXPECT_TRUE(reply["user"].has(122));
    EXPECT_EQ(reply["list"][1].asNumber(), 2.5);
    EXPECT_FALSE(reply["levelup"]["coins"].has("x"));
    EXPECT_EQ(json::write(reply), R"({"coins":12,"user":{"id":"77","122":true},"list":[1,2.5,null]})");
}

}
