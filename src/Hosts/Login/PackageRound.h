#pragma once
// The packages that are fetched together before the lobby opens: how many are there, how many bytes came, and what each
// kind of them cost.

#include "src/Controllers/Download/Downloader.h"

#include <map>
#include <string>

namespace ravo {

class PackageRound {
public:
    void add(const EntrancePackage& package);
    /// As the downloader tells it. A report that contradicts the one before is believed only when it is repeated.
    void progress(const Package& id, int64_t received, int64_t total, double now);
    /// False when the package had ended already.
    bool end(const Package& id, bool ok, double now);

    size_t count() const { return _packages.size(); }
    size_t done() const { return _done; }
    size_t succeeded() const { return _succeeded; }
    bool isComplete() const { return _done == count(); }
    double share() const { return count() ? static_cast<double>(_done) / static_cast<double>(count()) : 1; }
    int64_t totalBytes() const { return _totalBytes; }
    int64_t receivedBytes() const { return _receivedBytes; }
    const std::string& lastKey() const { return _lastKey; }  ///< of the package that was heard of last

    struct Sum {
        double time = 0;  ///< seconds; packages that came at once take more than have passed
        int64_t byte = 0;
    };
    std::map<std::string, Sum> sums() const;  ///< by DOWN_FORCE_TYPE

private:
    struct Record {
        int64_t curByte = 0, totalByte = 0;
        std::string forceType;
        double startTs = 0, endTs = 0;
        bool oddTotal = false, oddCurrent = false, ended = false;
    };
    std::map<Package, Record> _packages;
    size_t _done = 0, _succeeded = 0;
    int64_t _totalBytes = 0, _receivedBytes = 0;
    std::string _lastKey;
};

}
