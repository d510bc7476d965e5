#pragma once
// Makes the zips and digests of the packages that changed, and remembers what was published before: from that a client
// can fetch the difference.

#include "src/Controllers/Download/Catalogue.h"
#include "tools/packres/Sources.h"

#include <atomic>

class Publisher {
public:
    /// `folder` holds what was published so far.
    explicit Publisher(std::filesystem::path folder);

    /// Gives the packages' rows of the catalogue, in the same order. Throws when one can't be written.
    std::vector<ravo::RES_CONFIG> publish(const std::vector<SourcePackage>& packages);
    int newVersions() const { return _newVersions; }

private:
    struct Build {
        int64_t version = 0;
        std::string contentId;
        bool wasInstalled = false;                 ///< came with an install
        std::map<std::string, std::string> files;  ///< path -> digest
    };
    using History = std::vector<Build>;  // the newest last

    void read();
    void write() const;
    ravo::RES_CONFIG publish(const SourcePackage& package, History& history);
    void addBuild(const SourcePackage& package, History& history);
    void withdraw(const ravo::Package& package, const Build& build) const;
    static ravo::RES_CONFIG rowOf(const Build& build);
    static void pack(const SourcePackage& package, const Build& build, const Build* from,
                     const std::filesystem::path& zip);

    const std::filesystem::path _folder;
    std::map<std::string, History> _published;  // by unique name
    std::atomic<int> _newVersions = 0;
};
