/*
 * Feeds bytes to json::parse and aborts when a value does not come back equal from json::write and
 * a second parse, or when a refusal breaks its form.
 */
#include "engine/base/Value.h"
#include "tests/fuzz/Fuzz.h"

// One seed repeats keys within an object, another has 17 keys in one.
const std::vector<std::string> seeds{
    R"({"command":"spin","errorcode":0,"coins":1500000,"win_lines":[[1,2,3],[4,5]],"levelup":{"level":7,"is_vip":true},"x":null})",
    R"([0,-1,1.5e3,123456789012345678,1E-7,"\u8f49\ud83c\udfb0\n\"\\",{"":{"":[]}},false])",
    R"({"a":1,"a":2,"a long key that is not short":3,"a long key that is not short":{}})",
    "{\"0\":0,\"1\":0,\"2\":0,\"3\":0,\"4\":0,\"5\":0,\"6\":0,\"7\":0,\"8\":0,\"9\":0,\"a\":0,\"b\":0,\"c\":0,\"d\":0,"
    "\"e\":0,\"f\":0,\"g\":0}",
    " [ \"Gl\xC3\xBC"
    "ck \xE8\xBD\x89 \xF0\x9F\x8E\xB0\" ] \n",
};

/// Either a value that survives being written and read again, or none and one line that says why.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace ravo;
    std::string error;
    const Value value = json::parse({reinterpret_cast<const char*>(data), size}, &error);
    // The second parse reports into the same error, so the error.empty() behind the comparison
    // speaks of the written text, not of the input.
    const bool sound = error.empty() ? json::parse(json::write(value), &error) == value && error.empty()
                                     : value.isNone() && error.find('\n') == std::string::npos;
    if (!sound) std::abort();
    return 0;
}
