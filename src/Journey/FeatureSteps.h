#pragma once
// A journey step of a feature's own, for what no tap and no general step reaches. In the feature's load function:
//
//   addJourneyStep("badge count", [](const StepWords& words) -> std::string {
//       return std::to_string(badges().count()) == words.back() ? "" : "the count differs";
//   });

#include <functional>
#include <string>
#include <vector>

namespace ravo {

using StepWords = std::vector<std::string>;  ///< the whole line, the step's name included
/// Returns an empty text, or what went wrong. It may play frames.
using JourneyStep = std::function<std::string(const StepWords& words)>;

void addJourneyStep(std::string name, JourneyStep step);  ///< the name is one word or two
JourneyStep findJourneyStep(const std::string& name);     ///< empty when no loaded feature has added it

}
