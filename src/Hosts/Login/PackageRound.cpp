/*
 * Keeps the books of one batch of downloads. Packages are added first, progress and end reports
 * are then matched to them by id, and the totals follow each accepted report. Reports for an
 * unknown id change no figure.
 */
#include "src/Hosts/Login/PackageRound.h"

#include "engine/base/Log.h"

#include <utility>

namespace ravo {

void PackageRound::add(const EntrancePackage& package) {
    if (!_packages.try_emplace(package.id, Record{.totalByte = package.zipBytes, .forceType = package.forceType})
             .second)
        return;
    _totalBytes += package.zipBytes;
}

void PackageRound::progress(const Package& id, int64_t received, int64_t total, double now) {
    const auto found = _packages.find(id);
    if (found == _packages.end()) return log::info("progress of {}, which nobody waits for", id.key);
    Record& record = found->second;
    _lastKey = id.key;
    // The first contradiction of either sort is dropped and sets its flag for good. After 800
    // bytes a report of 500 is ignored; the next 500 is taken and lowers the received sum by 300.
    const auto isNews = [&](bool contradicts, bool& seen) { return contradicts && !std::exchange(seen, true); };
    if (isNews(total != record.totalByte, record.oddTotal) || isNews(received < record.curByte, record.oddCurrent))
        return log::info("{}: {} of {} bytes, after {} of {}", id.key, received, total, record.curByte,
                         record.totalByte);
    if (received == record.curByte) return;
    _receivedBytes += received - record.curByte;
    record.curByte = received;
    if (!record.startTs) record.startTs = now;
}

bool PackageRound::end(const Package& id, bool ok, double now) {
    const auto found = _packages.find(id);
    // Marking the record here keeps a repeated end from pushing _done past count().
    if (found == _packages.end() || std::exchange(found->second.ended, true)) return false;
    ++_done;
    if (!ok) return true;
    ++_succeeded;
    found->second.endTs = now;
    return true;
}

auto PackageRound::sums() const -> std::map<std::string, Sum> {
    std::map<std::string, Sum> sums;
    for (const auto& [id, record] : _packages) {
        Sum& sum = sums[record.forceType];
        // Failed packages have no end time: their bytes count, their time does not.
        if (record.startTs && record.endTs) sum.time += record.endTs - record.startTs;
        sum.byte += record.totalByte;
    }
    return sums;
}

}
