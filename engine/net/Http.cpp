/*
 * Runs HTTP transfers through one curl multi handle on a worker thread and hands the results to
 * the game thread. `send` and `cancel` leave orders in lists under a lock and wake the worker;
 * `run` takes them, drives curl and judges addresses, sizes and silence in the callbacks of
 * Transfer. Answers and progress come back through `post` with an id, by which the user's
 * callbacks are looked up in `Calls`. An id missing there means that nobody waits any more, which
 * makes `cancel` take effect at once.
 */
#include "engine/net/Http.h"

#include "engine/base/Awaited.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <signal.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>
#include <unordered_map>

namespace ravo {

namespace {

using Seconds = std::chrono::duration<double>;
using Time = std::chrono::steady_clock::time_point;

constexpr int64_t mostInMemory = int64_t{64} << 20;
constexpr Seconds progressInterval(0.05);

bool isLoopback(const sockaddr& address) {
    if (address.sa_family == AF_INET)
        return (ntohl(reinterpret_cast<const sockaddr_in&>(address).sin_addr.s_addr) >> 24) == 127;
    return address.sa_family == AF_INET6 &&
           IN6_IS_ADDR_LOOPBACK(&reinterpret_cast<const sockaddr_in6&>(address).sin6_addr);
}

bool startsWithScheme(std::string_view url, std::string_view scheme) {
    return url.size() > scheme.size() &&
           std::equal(scheme.begin(), scheme.end(), url.begin(), [](char a, char b) { return a == (b | 0x20); });
}

bool isPlainLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

// For methods and header names: a space, colon or line break in one would change the shape of the
// request.
bool isToken(std::string_view text) {
    return !text.empty() &&
           std::all_of(text.begin(), text.end(), [](char c) { return isPlainLetter(c) || c == '-' || c == '_'; });
}

// One request with its curl handle. It stays at one place behind a unique_ptr, because curl is
// given `this` and a pointer into the body of `request`, which it does not copy.
struct Transfer {
    const Http::Id id;
    const HttpCall request;
    const Http::Progress report;     ///< on the worker
    std::optional<Awaited> awaited;  ///< of who wants an answer

    CURL* curl = nullptr;
    curl_slist* headers = nullptr;
    HttpAnswer answer;
    std::optional<WholeFile> file;
    Budget budget{.bytes = mostInMemory};
    std::string refusal;  ///< why we ended it ourselves
    bool connected = false;
    curl_off_t moved = 0;
    Time lastByte = std::chrono::steady_clock::now();
    Time lastReport{};

    Transfer(Http::Id id, HttpCall request, Http::Progress report)
        : id(id), request(std::move(request)), report(std::move(report)) {}
    ~Transfer() {
        // The handle goes before the header list that it refers to. Either may still be null,
        // which curl accepts. By now the handle must have left the multi handle; `end` and
        // `~Worker` see to that.
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }

    std::string setUp();
    bool mayTalkTo(const sockaddr& address);
    void begins();
    bool beginFile();
    bool receives(std::string_view bytes);
    bool moves(curl_off_t total, curl_off_t received, curl_off_t sent);
    void ends(CURLcode result);
    bool refuse(std::string why) {
        // The first reason stays. The answer is false so that a callback can refuse and return in
        // one step.
        if (refusal.empty()) refusal = std::move(why);
        return false;
    }
};

// curl_easy_setopt is variadic and converts nothing: a flag has to be a long such as 1L, a size a
// curl_off_t. Naming the callback type as F turns a lambda into the function pointer that curl
// expects.
template <class F>
void set(CURL* curl, CURLoption option, F value) {
    curl_easy_setopt(curl, option, value);
}

/// Gives why it cannot be sent, or nothing.
std::string Transfer::setUp() {
    const bool plain = startsWithScheme(request.url, "http://");
    if (!plain && !startsWithScheme(request.url, "https://")) return "only http and https addresses are fetched";
    if (!isToken(request.method)) return "no HTTP method: " + request.method;
    for (const auto& [name, value] : request.headers) {
        // The length 3 is given because the view would otherwise end before the NUL.
        if (!isToken(name) || value.find_first_of(std::string_view("\r\n\0", 3)) != value.npos)
            return "no HTTP header: " + name;
        // To curl "Name;" is a header with an empty value, while "Name:" would take the header
        // out.
        headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
    }
    // Without this the server is first asked whether it wants the body.
    headers = curl_slist_append(headers, "Expect:");

    curl = curl_easy_init();
    if (!curl) return "out of memory";
    set(curl, CURLOPT_PRIVATE, this);
    set(curl, CURLOPT_URL, request.url.c_str());
    set(curl, CURLOPT_HTTPHEADER, headers);
    set(curl, CURLOPT_NOSIGNAL, 1L);
    set(curl, CURLOPT_QUICK_EXIT, 1L);  // the end of the game waits for no look-up of a name
    set(curl, CURLOPT_CONNECTTIMEOUT_MS, std::max(1L, static_cast<long>(request.connectTimeout * 1000)));
    if (!request.caFile.empty()) set(curl, CURLOPT_CAINFO, request.caFile.c_str());

    // A plain transfer may go on to a secure address, never the other way round; see `mayTalkTo`.
    set(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    set(curl, CURLOPT_REDIR_PROTOCOLS_STR, plain ? "http,https" : "https");
    // The empty text also turns off a proxy named in the environment. With one, `mayTalkTo` would
    // be shown the proxy's address instead of the server's.
    if (plain) set(curl, CURLOPT_PROXY, "");
    set(curl, CURLOPT_FOLLOWLOCATION, 1L);
    set(curl, CURLOPT_MAXREDIRS, 5L);

    if (request.method == "HEAD") {
        set(curl, CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET" || !request.body.empty()) {
        set(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(curl, CURLOPT_POSTFIELDS, request.body.data());
        // The post fields make curl say POST; a PUT, or a GET with a body, needs its own word put
        // back.
        if (request.method != "POST") set(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }

    set(curl, CURLOPT_OPENSOCKETDATA, this);
    set<curl_opensocket_callback>(curl, CURLOPT_OPENSOCKETFUNCTION,
                                  [](void* self, curlsocktype, curl_sockaddr* to) -> curl_socket_t {
                                      // Asked with the address after the look-up, so a host name
                                      // cannot hide where it leads. A bad socket makes curl give
                                      // up this connection.
                                      if (!static_cast<Transfer*>(self)->mayTalkTo(to->addr)) return CURL_SOCKET_BAD;
                                      return ::socket(to->family, to->socktype | SOCK_CLOEXEC, to->protocol);
                                  });
    set(curl, CURLOPT_PREREQDATA, this);
    set<curl_prereq_callback>(curl, CURLOPT_PREREQFUNCTION, [](void* self, char*, char*, int, int) {
        static_cast<Transfer*>(self)->begins();
        return CURL_PREREQFUNC_OK;
    });
    set(curl, CURLOPT_WRITEDATA, this);
    set<curl_write_callback>(curl, CURLOPT_WRITEFUNCTION,
                             [](char* bytes, size_t one, size_t count, void* self) -> size_t {
                                 // Any count but the one handed in makes curl end the transfer.
                                 return static_cast<Transfer*>(self)->receives({bytes, one * count}) ? one * count : 0;
                             });
    set(curl, CURLOPT_NOPROGRESS, 0L);
    set(curl, CURLOPT_XFERINFODATA, this);
    set<curl_xferinfo_callback>(curl, CURLOPT_XFERINFOFUNCTION,
                                [](void* self, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent) {
                                    return static_cast<Transfer*>(self)->moves(total, received, sent) ? 0 : 1;
                                });
    return {};
}

/// Asked before a connection is made, also after each redirect.
bool Transfer::mayTalkTo(const sockaddr& address) {
    // The address after redirects, not the one in `request`: a hop from http to https is judged as
    // https.
    const char* url = nullptr;
    curl_easy_getinfo(curl, CURLINFO_EFFECTIVE_URL, &url);
    return (url && startsWithScheme(url, "https://")) || isLoopback(address) ||
           refuse("plain HTTP goes to this device only");
}

/// The connection stands: from now on silence counts.
void Transfer::begins() {
    connected = true;
    lastByte = std::chrono::steady_clock::now();
}

/// The file that the answer goes into, and how long it may get.
bool Transfer::beginFile() {
    file.emplace(request.saveAs);
    // Stays below 0 when the server names no length.
    curl_off_t announced = -1;
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
    if (announced > request.longestFile)
        return refuse(std::to_string(announced) + " bytes are announced, " + std::to_string(request.longestFile) +
                      " is the most");
    const int64_t room = roomLeft(std::filesystem::path(request.saveAs).parent_path());
    if (announced > room) return refuse("no room on the disk for " + std::to_string(announced) + " bytes");
    // An announced length is also the limit: of 1000 bytes announced, no more than 1000 are taken.
    // Without one, a longestFile of 500 MB and 200 MB of room give 200 MB.
    budget.bytes = announced >= 0 ? announced : std::min(request.longestFile, room);
    return true;
}

bool Transfer::receives(std::string_view bytes) {
    // The file is begun at the first bytes of a 2xx answer. The body of any other status goes into
    // memory, so that an error page never lands in the file. This comes before the budget is
    // charged, since `beginFile` sets it anew.
    if (!request.saveAs.empty() && !file) {
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        if (status >= 200 && status < 300 && !beginFile()) return false;
    }
    if (!budget.takeBytes(static_cast<int64_t>(bytes.size())))
        return refuse(file ? "the file does not end, or the disk is full" : "the answer is larger than 64 MiB");
    if (file) return file->write(bytes) ? true : refuse("cannot write " + request.saveAs);
    answer.body += bytes;
    return true;
}

// curl calls this also while nothing moves, which is how silence is noticed. Bytes in both
// directions count as life, but only received ones are reported. With a silenceTimeout of 30, a
// last byte at second 10 ends the transfer soon after second 40.
bool Transfer::moves(curl_off_t total, curl_off_t received, curl_off_t sent) {
    const Time now = std::chrono::steady_clock::now();
    if (received + sent != moved) {
        moved = received + sent;
        lastByte = now;
        // The last byte is reported whatever the interval says, so that a display can reach its
        // end.
        if (report && (received == total || now - lastReport > progressInterval)) {
            lastReport = now;
            report(received, total);
        }
    }
    if (connected && now - lastByte > Seconds(request.silenceTimeout)) return refuse("the server fell silent");
    return true;
}

void Transfer::ends(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    if (result != CURLE_OK) {
        // Our own reason goes first: curl would only say that a callback stopped it.
        answer.error = refusal.empty() ? curl_easy_strerror(result) : refusal;
    } else {
        answer.status = static_cast<int>(status);
        if (answer.ok() && !request.saveAs.empty()) {
            // A 2xx answer without a body never came through `receives`; it still has to leave an
            // empty file.
            if (!file) file.emplace(request.saveAs);
            if (!file->keep()) answer = {0, "", "cannot write " + request.saveAs};
        }
    }
    // What had arrived before a failure is not passed off as an answer.
    if (answer.status == 0) answer.body.clear();
    file.reset();
}

}

/// The callbacks never leave the game thread: what they hold must neither run nor die elsewhere.
struct Http::Calls {
    struct Call {
        Done done;
        Progress progress;
    };
    std::unordered_map<Id, std::shared_ptr<const Call>> waiting;
    // Kept here and not in the Worker, so that ids go on counting over `rest`. The first is 1.
    Id last = 0;
};

struct Http::Worker {
    const Post post;
    const std::weak_ptr<Calls> calls;
    CURLM* const multi = curl_multi_init();

    std::mutex lock;  ///< of these three
    std::vector<std::unique_ptr<Transfer>> added;
    std::vector<Id> cancelled;
    bool stopping = false;

    // Used by the thread without the lock, and by the destructor once the thread is joined.
    std::unordered_map<Id, std::unique_ptr<Transfer>> running;
    std::thread thread;  ///< from the first request on

    Worker(Post post, std::weak_ptr<Calls> calls) : post(std::move(post)), calls(std::move(calls)) {}

    ~Worker() {
        if (thread.joinable()) {
            tell([this] { stopping = true; });
            thread.join();
        }
        // curl wants this order: handles out of the multi handle, then freed, then the multi
        // handle itself. Transfers cut off here give no answer.
        for (const auto& [id, transfer] : running) curl_multi_remove_handle(multi, transfer->curl);
        running.clear();
        curl_multi_cleanup(multi);
    }

    template <class F>
    void tell(F change) {
        {
            std::lock_guard holding(lock);
            change();
        }
        if (!thread.joinable()) thread = std::thread([this] { run(); });
        // Also works when the worker is not yet in its poll: the next poll then returns at once,
        // and no order is left lying.
        curl_multi_wakeup(multi);
    }

    void run() {
        // A server that hangs up while TLS writes to it must not end the process.
        sigset_t hangUp;
        sigemptyset(&hangUp);
        sigaddset(&hangUp, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &hangUp, nullptr);
        while (takeOrders()) {
            int left = 0;
            curl_multi_perform(multi, &left);
            while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
                Transfer* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                // The result is read before `end`, as removing the handle makes `message` invalid.
                // The answer is moved out first too, because `end` destroys the transfer.
                transfer->ends(message->data.result);
                answer(transfer->id, std::move(transfer->answer));
                end(transfer->id);
            }
            // Often enough to see that a server fell silent.
            curl_multi_poll(multi, nullptr, 0, running.empty() ? 60'000 : 50, nullptr);
        }
    }

    bool takeOrders() {
        std::unique_lock holding(lock);
        // Both lists are emptied under the lock and worked on without it, so that `send` on the
        // game thread does not wait for `setUp`.
        auto begun = std::exchange(added, {});
        auto ended = std::exchange(cancelled, {});
        if (stopping) return false;
        holding.unlock();
        for (auto& transfer : begun) {
            // A request that cannot be sent is answered like a failed one, by way of `post`;
            // `done` is not called from within `send`.
            if (std::string fault = transfer->setUp(); !fault.empty()) {
                answer(transfer->id, {0, "", std::move(fault)});
                continue;
            }
            curl_multi_add_handle(multi, transfer->curl);
            running.emplace(transfer->id, std::move(transfer));
        }
        // After the new ones: a request sent and cancelled between two rounds is in both lists,
        // and the other way round it would be started and never ended. Ids already finished are
        // passed over by `end`.
        for (const Id id : ended) end(id);
        return true;
    }

    void end(Id id) {
        const auto transfer = running.find(id);
        if (transfer == running.end()) return;
        curl_multi_remove_handle(multi, transfer->second->curl);
        running.erase(transfer);
    }

    /// On the game thread: who waits for a transfer, if anybody still does. The caller holds it: it may cancel itself.
    static std::shared_ptr<const Calls::Call> waiting(const std::weak_ptr<Calls>& calls, Id id, bool ends) {
        const auto here = calls.lock();
        if (!here) return nullptr;
        const auto found = here->waiting.find(id);
        if (found == here->waiting.end()) return nullptr;
        const auto call = found->second;
        // Taken out before `done` runs, so a `cancel` of the same id from within it finds nothing
        // to do.
        if (ends) here->waiting.erase(found);
        return call;
    }

    void answer(Id id, HttpAnswer answer) {
        post([calls = calls, id, answer = std::move(answer)] {
            if (const auto call = waiting(calls, id, true); call && call->done)
                guard("http answer", [&] { call->done(answer); });
        });
    }

    Progress reporter(Id id) {
        // `this` is fine for the outer function, which dies with its transfer and no later than
        // the worker. The posted one may run after that and so takes only copies.
        return [this, id](int64_t received, int64_t total) {
            post([calls = calls, id, received, total] {
                if (const auto call = waiting(calls, id, false))
                    guard("http progress", [&] { call->progress(received, total); });
            });
        };
    }
};

Http::Http(Post post) : _calls(std::make_shared<Calls>()) {
    // Static, so that curl is set up once however many Http objects are made.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK) log::error("HTTP does not work: {}", curl_easy_strerror(ready));
    _worker = std::make_unique<Worker>(std::move(post), _calls);
}

Http::~Http() = default;

// The new worker is built first, from the old one's `post`; then the old one is joined and its
// open transfers end unanswered. Answers already posted still arrive, since `_calls` stays. The
// new thread starts with the next order.
void Http::rest() { _worker = std::make_unique<Worker>(_worker->post, _calls); }

Http::Id Http::send(HttpCall request, Done done, Progress progress) {
    const Id id = ++_calls->last;
    // `progress` and `done` are tested here, before both are moved into the table below.
    auto transfer = std::make_unique<Transfer>(id, std::move(request), progress ? _worker->reporter(id) : Progress());
    if (done || progress) transfer->awaited.emplace();
    _calls->waiting[id] = std::make_shared<Calls::Call>(std::move(done), std::move(progress));
    _worker->tell([&] { _worker->added.push_back(std::move(transfer)); });
    return id;
}

void Http::cancel(Id id) {
    // The callbacks are dropped right here, so none runs afterwards even if its answer is already
    // posted. An unknown or finished id does not trouble the worker.
    if (_calls->waiting.erase(id)) _worker->tell([&] { _worker->cancelled.push_back(id); });
}

std::string Http::percentEncode(std::string_view text) {
    std::string encoded;
    for (const char c : text) {
        if (isPlainLetter(c) || std::string_view("-._~").find(c) != std::string_view::npos)
            encoded += c;
        else
            encoded += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return encoded;
}

}
