#pragma once
// HTTP on a worker; answers come on the game thread. HTTPS with the certificate checked; plain only to a loopback
// address.

#include "engine/base/Budget.h"
#include "engine/base/Function.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ravo {

struct HttpCall {
    std::string url;
    std::string method = "GET";
    std::string body;
    std::vector<std::pair<std::string, std::string>> headers;
    double connectTimeout = 15;
    double silenceTimeout = 15;              ///< a transfer without a byte for so long is dead
    std::string saveAs;                      ///< full path: the body goes into this file, which exists only on success
    int64_t longestFile = Budget::kPackage;  ///< bytes; when more is announced, none of it is fetched
    std::string caFile;                      ///< trusts these certificates instead of the system's; for tests
};

struct HttpAnswer {
    int status = 0;    ///< 0: no answer; `error` says why
    std::string body;  ///< at most 64 MiB; empty when it went into a file
    std::string error;
    bool ok() const { return status >= 200 && status < 300; }
};

class Http {
public:
    using Id = uint64_t;
    using Done = Function<void(const HttpAnswer&)>;
    using Progress = Function<void(int64_t received, int64_t total)>;  ///< total 0: not known
    explicit Http(Post post);
    ~Http();  ///< running transfers end, their callbacks never come
    Id send(HttpCall request, Done done = {}, Progress progress = {});
    void cancel(Id id);  ///< its callback never comes
    void rest();         ///< ends what runs; no connection stays open, and no thread until the next request
    static std::string percentEncode(std::string_view text);

private:
    struct Calls;
    struct Worker;
    std::shared_ptr<Calls> _calls;
    std::unique_ptr<Worker> _worker;
};

}
