/*
 * Feeds property list texts to the parser and looks at its two outcomes: a tree of values,
 * compared through the JSON written from it, or a none value with a reason in the error string. A
 * helper wraps a body in the XML head and the plist element, so that a case shows just the part
 * that matters. Texts that have to fail before that point are passed bare.
 */
#include "engine/base/PropertyList.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

std::string document(std::string_view body) {
    return R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//X//DTD PLIST 1.0//EN" "http://example.com/p.dtd">
<plist version="1.0">)" +
           std::string(body) + "</plist>";
}

TEST(PropertyList, ReadsASheet) {
    const Value sheet = plist::parse(document(R"(
        <!-- packed -->
        <dict>
            <key>frames</key>
            <dict>
                <key>a &amp; b.png</key>
                <dict>
                    <key>frame</key> <string>{{2,2},{64,32}}</string>
                    <key>rotated</key> <false/> <key>used</key> <true/>
                    <key>scale</key> <real>-0.5</real>
                    <key>aliases</key> <array><string/> <string> </string> <integer>3</integer><dict/></array>
                </dict>
            </dict>
        </dict>)"));
    // One line of JSON checks content, types and field order together. The empty string element
    // gives "", while a string of one blank keeps its blank.
    EXPECT_EQ(
        json::write(sheet),
        R"({"frames":{"a & b.png":{"frame":"{{2,2},{64,32}}","rotated":false,"used":true,"scale":-0.5,"aliases":[""," ",3,{}]}}})");
}

TEST(PropertyList, SaysWhatIsWrong) {
    // A reader that recursed without a limit would run out of stack on 100,000 levels; an error is
    // expected instead.
    std::string deep;
    for (int i = 0; i < 100'000; ++i) deep += "<array>";
    for (int i = 0; i < 100'000; ++i) deep += "</array>";
    const std::pair<std::string, const char*> cases[] = {
        {"", "No document element found"},
        {"{\"json\": 1}", "No document"},
        {"<plist><dict><key>a</key>", "Start-end tags mismatch"},
        {document(""), "no property list"},
        {document("<dict><key>a</key></dict>"), "a key without its value"},
        {document("<dict><string>a</string><string>b</string></dict>"), "a key without its value"},
        {document("<array><integer>many</integer></array>"), "no number"},
        {document("<colour/>"), "an unknown type"},
        {document(deep), "nested too deep"},
    };
    for (const auto& [text, message] : cases) {
        std::string error;
        EXPECT_TRUE(plist::parse(text, &error).isNone());
        // A part of the message is enough to match. The text is cut for the report because the
        // deep one has 1.5 million characters.
        EXPECT_NE(error.find(message), std::string::npos) << error << " for " << text.substr(0, 300);
    }
}

}
}
