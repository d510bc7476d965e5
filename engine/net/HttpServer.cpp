/*
 * Answers HTTP requests on the thread of one IoThread. The acceptor makes a Client per connection,
 * which goes through a chain of asio callbacks: readHead, readBody, Server::answer, reply, write,
 * then back to readHead or on to hangUp. Handlers, the client list and the buffers belong to that
 * thread and have no lock, so other threads must post to it, as handle() does. A slow handler
 * holds up the other clients too.
 */
#include "engine/net/HttpServer.h"

#include "engine/base/Log.h"
#include "engine/net/IoThread.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <list>
#include <map>
#include <optional>
#include <utility>

namespace ravo {

using asio::ip::tcp;

namespace {

constexpr size_t mostHeader = 16 << 10, mostClients = 64;
constexpr size_t mostHeld = size_t{128} << 20;  // bytes, of all clients together

// ASCII letters only: 'H' is 0x48, and with 0x20 set it is 0x68, 'h'. Names of different length
// never match.
bool sameName(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? c | 0x20 : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

// For text of blanks only, the last search gives npos, and npos + 1 is 0: the count wraps round to
// a huge number, but from is already the end, so the result is empty.
std::string_view trimmed(std::string_view text) {
    const size_t from = std::min(text.find_first_not_of(" \t"), text.size());
    return text.substr(from, text.find_last_not_of(" \t") + 1 - from);
}

// Nothing on a broken escape: "%4" is too short, and "%4g" stops after one digit. It decodes once,
// so "%252F" becomes "%2F"; a "+" stays as it is.
std::optional<std::string> percentDecoded(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            plain += text[i];
            continue;
        }
        unsigned char byte = 0;
        const char* const digits = text.data() + i + 1;
        if (i + 2 >= text.size() || std::from_chars(digits, digits + 2, byte, 16).ptr != digits + 2) return {};
        plain += static_cast<char>(byte);
        i += 2;
    }
    return plain;
}

/// What stands before the body: the request line and the headers.
std::optional<HttpServer::Request> parseHead(std::string_view head) {
    HttpServer::Request request;
    const auto takeUntil = [&](std::string_view end) {
        const size_t at = std::min(head.find(end), head.size());
        const std::string_view part = head.substr(0, at);
        head.remove_prefix(std::min(at + end.size(), head.size()));
        return part;
    };
    std::string_view line = takeUntil("\r\n");
    // In "GET /a HTTP/1.1" the spaces are at 3 and 6, so the target is the 2 characters from 4.
    // Fewer than two spaces are refused.
    const size_t first = line.find(' '), last = line.rfind(' ');
    if (first == line.npos || first == last || !line.substr(last + 1).starts_with("HTTP/1.")) return {};
    request.method = line.substr(0, first);
    const std::string_view target = line.substr(first + 1, last - first - 1);
    const size_t question = std::min(target.find('?'), target.size());
    // Split before decoding, so an escaped question mark stays in the path: "/a%3Fb?c=1" gives the
    // path "/a?b" and the query "c=1".
    auto path = percentDecoded(target.substr(0, question));
    if (!path || !path->starts_with("/")) return {};
    request.path = std::move(*path);
    if (question < target.size()) request.query = target.substr(question + 1);
    while (!(line = takeUntil("\r\n")).empty()) {
        const size_t colon = line.find(':');
        if (colon == line.npos) return {};
        request.headers.emplace_back(line.substr(0, colon), trimmed(line.substr(colon + 1)));
    }
    return request;
}

std::string_view typeOf(std::string_view file) {
    for (const auto& [ending, type] : {std::pair<std::string_view, std::string_view>{".json", "application/json"},
                                       {".html", "text/html; charset=utf-8"},
                                       {".png", "image/png"},
                                       {".txt", "text/plain; charset=utf-8"}})
        if (file.ends_with(ending)) return type;
    return "application/octet-stream";
}

std::string_view reason(int status) {
    switch (status) {
        case 200:
            return "OK";
        case 204:
            return "No Content";
        case 302:
            return "Found";
        case 400:
            return "Bad Request";
        case 404:
            return "Not Found";
        case 405:
            return "Method Not Allowed";
        case 413:
            return "Content Too Large";
        case 431:
            return "Request Header Fields Too Large";
        case 500:
            return "Internal Server Error";
        case 501:
            return "Not Implemented";
        default:
            return "Status";
    }
}

HttpServer::Answer plainly(int status) { return {status, std::string(reason(status)) + "\n"}; }

}

std::string_view HttpServer::Request::header(std::string_view name) const {
    for (const auto& [key, value] : headers)
        if (sameName(key, name)) return value;
    return {};
}

// The order of the members matters: thread comes first, so that io is there for the acceptor, and
// the acceptor last, so that handlers and clients exist when the first connection arrives.
struct HttpServer::Server {
    IoThread thread;
    std::map<std::string, std::map<std::string, Handler>> handlers;  ///< by path, then by method; used on the thread
    const int64_t longestBody;
    std::list<std::shared_ptr<Client>> clients;  ///< the one that was silent for the longest time first
    Acceptor acceptor;

    Server(uint16_t port, int64_t longestBody);
    ~Server() { thread.stop(); }
    Answer answer(const Request& request) const;
    void makeRoomFor(Client& asking);
};

/// One connection: reads a request, answers it, reads the next.
struct HttpServer::Client : std::enable_shared_from_this<Client> {
    Server& server;
    tcp::socket socket;
    asio::steady_timer delay;
    // incoming may already hold the start of the next request. outgoing must stay unchanged while
    // a write runs, because asio only refers to it.
    std::string incoming, outgoing;
    Request request;

    Client(Server& server, tcp::socket socket) : server(server), socket(std::move(socket)), delay(server.thread.io) {}

    size_t held() const { return incoming.capacity() + request.body.capacity() + outgoing.capacity(); }

    // The callback holds a shared pointer, so the client outlives its removal from the list while
    // an operation is pending. Bytes past the blank line stay in incoming for readBody().
    void readHead() {
        asio::async_read_until(socket, asio::dynamic_buffer(incoming, mostHeader), "\r\n\r\n",
                               [self = shared_from_this()](asio::error_code error, size_t size) {
                                   if (error == asio::error::not_found) return self->refuse(431);
                                   if (error) return self->close();
                                   auto request = parseHead(std::string_view(self->incoming).substr(0, size));
                                   self->incoming.erase(0, size);
                                   if (!request) return self->refuse(400);
                                   self->request = std::move(*request);
                                   self->readBody();
                               });
    }

    void readBody() {
        int64_t size = 0;
        const std::string_view length = request.header("Content-Length");
        const auto [end, fault] = std::from_chars(length.data(), length.data() + length.size(), size);
        // Without a length from_chars fails and size stays 0: no body. "-5", "12x" and a number
        // too big for int64_t are refused with 400.
        const bool isNumber = fault == std::errc() && end == length.data() + length.size() && size >= 0;
        if (!length.empty() && !isNumber) return refuse(400);
        if (!request.header("Transfer-Encoding").empty()) return refuse(501);
        if (!Budget{.bytes = server.longestBody}.takeBytes(size)) return refuse(413);
        // Reserved first, so that held() counts the whole body before it arrives and makeRoomFor()
        // can hang up on others in time.
        incoming.reserve(size);
        server.makeRoomFor(*this);
        const size_t missing = size - std::min<size_t>(size, incoming.size());
        asio::async_read(socket, asio::dynamic_buffer(incoming), asio::transfer_exactly(missing),
                         [self = shared_from_this(), size](asio::error_code error, size_t) {
                             if (error) return self->close();
                             // substr() copies what follows the body before the buffer moves out.
                             // Of 130 bytes with a size of 100, 30 stay for the next request; the
                             // body takes all 130 and is cut below.
                             self->request.body = std::exchange(self->incoming, self->incoming.substr(size));
                             self->request.body.resize(size);
                             self->reply(self->server.answer(self->request),
                                         !sameName(self->request.header("Connection"), "close"));
                         });
    }

    /// What follows on this connection cannot be told apart any more.
    void refuse(int status) { reply(plainly(status), false); }

    void reply(const Answer& answer, bool goOn) {
        outgoing = fmt::format("HTTP/1.1 {} {}\r\nContent-Type: {}\r\nContent-Length: {}\r\n", answer.status,
                               reason(answer.status), answer.type, answer.body.size());
        for (const auto& [name, value] : answer.headers) outgoing += name + ": " + value + "\r\n";
        outgoing += goOn ? "\r\n" : "Connection: close\r\n\r\n";
        if (request.method != "HEAD") outgoing += answer.body;
        // Counted from the status line on, headers included. After a cut the client still waits
        // for the rest, so the connection cannot carry another answer.
        if (answer.cutAfter < outgoing.size()) {
            outgoing.resize(answer.cutAfter);
            goOn = false;
        }
        server.makeRoomFor(*this);
        if (answer.delay <= 0) return write(goOn);
        delay.expires_after(asioSeconds(answer.delay));
        delay.async_wait([self = shared_from_this(), goOn](asio::error_code cancelled) {
            if (!cancelled) self->write(goOn);
        });
    }

    void write(bool goOn) {
        asio::async_write(socket, asio::buffer(outgoing),
                          [self = shared_from_this(), goOn](asio::error_code error, size_t) {
                              if (error) return self->close();
                              std::exchange(self->outgoing, {});  // an assignment alone would keep the memory
                              // Otherwise the method of a HEAD request would remain, and a refusal
                              // of the next head would go out without its body.
                              std::exchange(self->request, {});
                              goOn ? self->readHead() : self->hangUp();
                          });
    }

    /// What the client still sends is taken in until it hangs up too: else it might never see the answer.
    void hangUp() {
        asio::error_code ignored;
        socket.shutdown(tcp::socket::shutdown_send, ignored);
        takeRest();
    }
    void takeRest() {
        // One block is overwritten again and again. No time limit applies: it ends when the read
        // fails, as on a hang-up, or makeRoomFor() closes the client.
        incoming.resize(mostHeader);
        socket.async_read_some(asio::buffer(incoming), [self = shared_from_this()](asio::error_code error, size_t) {
            error ? self->close() : self->takeRest();
        });
    }

    // May run twice for a client: closing the socket ends its pending operations with an error,
    // and their callbacks come here again.
    void close() {
        asio::error_code ignored;
        socket.shutdown(tcp::socket::shutdown_both, ignored);
        socket.close(ignored);
        server.clients.remove(shared_from_this());
    }
};

HttpServer::Server::Server(uint16_t port, int64_t longestBody)
    : longestBody(longestBody), acceptor(thread.io, port, [this](tcp::socket socket) {
          clients.push_back(std::make_shared<Client>(*this, std::move(socket)));
          makeRoomFor(*clients.back());
          clients.back()->readHead();
      }) {}

/// The client that asks is never hung up on.
void HttpServer::Server::makeRoomFor(Client& asking) {
    // Moving the asker to the end keeps the list in order. Silence counts from the last call here,
    // on connecting, after a head or on a reply, not from the last byte.
    const auto place = std::ranges::find(clients, &asking, &std::shared_ptr<Client>::get);
    if (place == clients.end()) return;  // it was hung up on meanwhile
    clients.splice(clients.end(), clients, place);
    size_t held = 0;
    for (const auto& client : clients) held += client->held();
    // With 100, 20 and 30 MiB held, in the order of the list, the first is closed and 50 remain. A
    // lone client stays, even above the limit.
    while (clients.size() > 1 && (clients.size() > mostClients || held > mostHeld)) {
        held -= clients.front()->held();
        const auto silent = clients.front();
        silent->close();
    }
}

HttpServer::Answer HttpServer::Server::answer(const Request& request) const {
    // From the whole path up to "/": "/a/b", "/a/", "/".
    for (std::string path = request.path; !path.empty();) {
        if (const auto found = handlers.find(path); found != handlers.end()) {
            // The longest path decides alone: if it lacks the method, the answer is 405, even if a
            // shorter path has it. For HEAD by way of GET, reply() leaves out the body.
            auto handler = found->second.find(request.method);
            if (handler == found->second.end() && request.method == "HEAD") handler = found->second.find("GET");
            if (handler == found->second.end()) return plainly(405);
            // Stays in place when the handler throws, because the assignment is then never
            // reached.
            Answer answer = plainly(500);
            guard("http handler", [&] { answer = handler->second(request); });
            return answer;
        }
        // "/a/b" becomes "/a/", then "/". For "/" the pop leaves nothing, rfind() gives npos, and
        // npos + 1 is 0, so the path is empty and the loop ends.
        if (path.ends_with('/')) path.pop_back();
        path.erase(path.rfind('/') + 1);
    }
    return plainly(404);
}

HttpServer::HttpServer(uint16_t port, int64_t longestBody) : _server(std::make_unique<Server>(port, longestBody)) {}
HttpServer::~HttpServer() = default;

uint16_t HttpServer::port() const { return _server->acceptor.port(); }
std::string HttpServer::url(std::string_view path) const { return fmt::format("http://127.0.0.1:{}{}", port(), path); }

void HttpServer::handle(std::string method, std::string path, Handler handler) {
    // The call returns before the handler is in place; a second one for the same path and method
    // replaces the first. The bare pointer holds because ~Server() joins the loop before the map
    // goes.
    asio::post(_server->thread.io,
               [server = _server.get(), method = std::move(method), path = std::move(path),
                handler = std::move(handler)]() mutable { server->handlers[path][method] = std::move(handler); });
}

void HttpServer::serveFolder(std::string path, std::string folder) {
    handle("GET", path, [path, folder](const Request& request) -> Answer {
        // The path is already decoded, so fileBelow() sees ".." even if it came as "%2e%2e". With
        // the path "/files/", a request for "/files/a/b.txt" asks for "a/b.txt".
        const std::string file = fileBelow(folder, request.path.substr(path.size()));
        auto bytes = file.empty() ? std::nullopt : readWhole(file);
        if (!bytes) return plainly(404);
        return {200, std::move(*bytes), std::string(typeOf(file))};
    });
}

}
