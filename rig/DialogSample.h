#pragma once
// What it takes to show a popup: tests/dialogs/<key>.json, or <key>.<variant>.json. Every field may be left out.
//
//   {"before": ["server on badge", "server level 20"], "data": {"index": 2}, "close": ["tap btn_collect"]}

#include "engine/base/Value.h"

#include <string>
#include <vector>

namespace ravo {

class Journey;

struct DialogSample {
    std::string key;
    std::vector<std::string> before;  ///< journey steps; the login follows unless it is among them
    Value data;                       ///< what the opener hands over
    std::vector<std::string> close;   ///< journey steps, for a dialog that the back key does not close

    static std::vector<std::string> names();            ///< of all files, without ".json"
    static DialogSample load(const std::string& name);  ///< throws std::runtime_error when it is missing or broken

    /// Plays the steps before it and logs in. Returns what went wrong, or an empty text.
    std::string prepare(Journey& journey) const;
};

}
