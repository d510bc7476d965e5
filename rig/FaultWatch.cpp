/*
 * Sorts the captured error lines by whether they contain an announced text. Asking changes
 * nothing, so an unannounced error is reported again each time. A line logged repeatedly is listed
 * once per report, and order follows the log.
 */
#include "rig/FaultWatch.h"

#include <algorithm>
#include <set>

namespace ravo {

std::string FaultWatch::unexpected() const {
    std::string report;
    std::set<std::string> listed;
    for (const std::string& line : _log.lines(log::Level::Error)) {
        const auto announces = [&](const std::string& part) { return line.find(part) != line.npos; };
        if (std::ranges::none_of(_expected, announces) && listed.insert(line).second) report += "\n  fault: " + line;
    }
    return report;
}

std::string FaultWatch::verdict() const {
    std::string report = unexpected();
    for (const std::string& part : _expected)
        if (!_log.has(part, log::Level::Error)) report += "\n  the expected fault did not come: " + part;
    return report;
}

}
