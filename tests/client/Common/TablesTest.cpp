/*
 * Pins down the edge cases of the text, list and tree helpers: empty input, missing values,
 * negative numbers and repeated entries. Most checks work on plain values. An App is made just
 * where random picks or nodes come in.
 */
#include "src/Common/Tables.h"

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Tables, SplitTexts) {
    EXPECT_THAT(splitStr(",a,,b,", ","), ElementsAre("", "a", "", "b", ""));
    EXPECT_THAT(splitStr("whole", "&"), ElementsAre("whole"));
    EXPECT_THAT(splitStr("", ","), IsEmpty());
    EXPECT_THAT(splitStr("a", ""), IsEmpty());
    // The escaped separator matches the dot, but its percent sign stays on the last part.
    EXPECT_THAT(splitStr("com.coins", "%."), ElementsAre("com", "coins%"));
    EXPECT_THAT(splitStr_2("com.coins.99", "%.", "."), ElementsAre("com", "coins", "99"));
    // Without a third argument the text behind the last separator is dropped, so 99 is lost here
    // and a text without a separator gives nothing.
    EXPECT_THAT(splitStr_2("com.coins.99", "%."), ElementsAre("com", "coins"));
    EXPECT_THAT(splitStr_2("com", "%."), IsEmpty());
}

TEST(Tables, JoinAndDivide) {
    // Empty texts are left out together with their commas, and a large whole number is written
    // without an exponent.
    EXPECT_EQ(table2string(Value::list({"", "a", "", 12, 0.1, 2e15})), "a,,12,0.1,2000000000000000");
    EXPECT_EQ(table2string(Value::list()), "");
    // The quotient rounds down, which keeps the remainder from 0 to 59: -7 = -1 * 60 + 53.
    const auto [quotient, remainder] = divide_with_remainder(-7, 60);
    EXPECT_EQ(quotient, -1);
    EXPECT_EQ(remainder, 53);
    EXPECT_EQ(divide_with_remainder(125, 60).remainder, 5);
}

TEST(Tables, TakeOutOfLists) {
    Value list = Value::list({1, "a", 2, "a", 3});
    // A list answers with the position counted from 0, a map with the key, and -1 means not found.
    EXPECT_EQ(table::find(list, "a"), 1);
    EXPECT_EQ(table::find(Value::map({{"x", 1}, {"y", 2}}), 2), "y");
    EXPECT_EQ(table::find(Value(), 2), -1);
    EXPECT_EQ(table::remove(list, "a"), 1);
    EXPECT_EQ(table::remove(list, "b"), -1);
    EXPECT_EQ(list, Value::list({1, 2, "a", 3}));
    // Each entry takes out one match at most. From 1, 2, a, 3 go a and the first 1; the second 1
    // finds nothing, and 2, 3 remain.
    table::minus(list, Value::list({"a", 1, 1}));
    EXPECT_EQ(table::last(list), 3);
    EXPECT_EQ(table::pop(list), 3);
    EXPECT_EQ(list, Value::list({2}));

    App app({.draws = false});
    EXPECT_EQ(table::randomPop(list), 2);
    EXPECT_TRUE(table::randomPop(list).isNone());
    EXPECT_TRUE(table::last(list).isNone());
    EXPECT_TRUE(table::pop(list).isNone());
}

TEST(Tables, MergeAndReadNumbers) {
    EXPECT_EQ(table::mergeArr({Value(), Value::list({1}), Value(), Value::list({2, 3})}), Value::list({1, 2, 3}));
    EXPECT_TRUE(table::mergeArr({}).isNone());
    // Texts that are numbers become numbers at any depth. A text that is none is dropped with its
    // key, while true and null stay.
    EXPECT_EQ(table::cp(json::parse(R"({"a": "12", "b": "x", "c": [true, "3", {"d": "0.5"}], "e": null})")),
              json::parse(R"({"a": 12, "c": [true, 3, {"d": 0.5}], "e": null})"));
}

TEST(Tables, FindANodeDepthFirst) {
    App app({.draws = false});
    const auto add = [](Node& parent, const char* name) {
        Node* child = parent.addChild(Node::create());
        child->setName(name);
        return child;
    };
    Node root;
    root.setName("x");
    // The branch is searched to its end before its sibling, so the x three levels down wins over
    // the x right below the root. The root has that name too, but is not an answer.
    Node* deep = add(*add(*add(root, "first"), "y"), "x");
    add(root, "x");
    EXPECT_EQ(deepFind(root, "x"), deep);
    EXPECT_EQ(deepFind(root, "z"), nullptr);
}

}
}
