#include "engine/base/PropertyList.h"

#include <gtest/gtest.h>

namespace ravo {

TEST(PropertyList, ReadsEveryKindAndNamesWhatIsWrong) {
    const Value list = plist::parse(
        "<plist><dict><key>n</key><integer>400</integer><key>r</key><real>0.5</real><key>on</key><true/>"
        "<key>items</key><array><string>a &amp; b</string><dict/></array></dict></plist>");
    EXPECT_EQ(list["n"].asInt(), 400);
    EXPECT_EQ(list["r"].asNumber(), 0.5);
    EXPECT_TRUE(list["on"].asBool());
    EXPECT_EQ(list["items"][0].text(), "a & b");
    EXPECT_TRUE(list["items"][1].isMap());

    std::string deep = "<plist>";
    for (int i = 0; i < 100'000; ++i) deep += "<array>";
    for (const std::string broken : {"", "no xml", "<plist/>", "<plist><dict><key>a</key></dict></plist>",
                                     "<plist><dict><string>a</string></dict></plist>", "<plist><date/></plist>", deep.c_str()}) {
        std::string error;
        EXPECT_TRUE(plist::parse(broken, &error).isNone());
        EXPECT_FALSE(error.empty()) << broken.substr(0, 50);
    }
}

}
