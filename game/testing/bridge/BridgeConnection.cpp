/*
 * Speaks just enough HTTP/1.1 to read one request from a socket and write one answer. ReadRequest
 * gathers bytes up to the blank line, judges the headers, reads as much body as Content-Length
 * says and leaves the rest to ParseTarget. Arguments come from the query first and the body
 * second, so the body wins when both name the same one. A refusal travels as a BridgeException, a
 * socket failure as std::system_error, and a peer that closes too early gives no request at all.
 */
#include "game/testing/bridge/BridgeConnection.h"

#include "engine/http/Url.h"
#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

using engine::Json;

namespace {

constexpr std::string_view HeaderEnd = "\r\n\r\n";

struct Headers {
    uint32_t contentLength = 0;
    bool expectsContinue = false;
    bool isFromBrowser = false;
};

// Has to be called right after the failed call, before anything else can change errno.
[[noreturn]] void ThrowSocketError(const char* what) { throw std::system_error(errno, std::generic_category(), what); }

/// Cuts off and returns the part before the separator, or all that is left.
std::string_view TakeUntil(std::string_view& rest, std::string_view separator) {
    // With "a=1&b=2" and "&" this returns "a=1" and leaves "b=2"; the next call returns "b=2" and
    // leaves nothing, which ends the callers' loops.
    const size_t end = rest.find(separator);
    const std::string_view part = rest.substr(0, end);
    rest = end == rest.npos ? std::string_view() : rest.substr(end + separator.size());
    return part;
}

/// 0 if not a number. A negative one wraps to far above every limit.
uint32_t ParseLength(std::string_view text) {
    if (text.starts_with('+')) text.remove_prefix(1);
    // For example, -1 becomes 4294967295, which ReadRequest then refuses as too large a body.
    return uint32_t(engine::ParseNumber<int32_t>(text).value_or(0));
}

/// Guards against DNS rebinding: a web page can resolve its own name to this machine and then send requests without an
/// Origin.
bool IsLoopback(std::string_view host) {
    // Cuts the port only if nothing but digits follows the last colon: "[::1]:7900" becomes
    // "[::1]", while a bare "[::1]" keeps its colons because of the bracket.
    const size_t colon = host.rfind(':');
    if (colon != host.npos && host.find_first_not_of("0123456789", colon + 1) == host.npos)
        host = host.substr(0, colon);
    return host == "127.0.0.1" || host == "[::1]" || engine::EqualIgnoringCase(host, "localhost");
}

Headers ParseHeaders(std::string_view lines) {
    Headers headers;
    while (!lines.empty()) {
        const std::string_view line = TakeUntil(lines, "\r\n");
        const size_t colon = line.find(':');
        // A line without a colon or without a name is skipped, not refused.
        if (colon == line.npos || colon == 0) continue;
        const std::string_view name = engine::Trim(line.substr(0, colon)), value = engine::Trim(line.substr(colon + 1));
        if (engine::EqualIgnoringCase(name, "Content-Length")) {
            headers.contentLength = ParseLength(value);
        } else if (engine::EqualIgnoringCase(name, "Expect")) {
            headers.expectsContinue = engine::EqualIgnoringCase(value, "100-continue");
        } else if (engine::EqualIgnoringCase(name, "Origin") || engine::EqualIgnoringCase(name, "Referer") ||
                   engine::StartsWithIgnoringCase(name, "Sec-")) {
            // The presence of such a header is enough, its value does not matter. Browsers set
            // Sec- headers themselves, and a page's script can't.
            headers.isFromBrowser = true;
        } else if (engine::EqualIgnoringCase(name, "Host") && !IsLoopback(value)) {
            headers.isFromBrowser = true;
        }
    }
    return headers;
}

std::string Unescape(std::string_view text) {
    std::string plain(text);
    // Before the percent codes are decoded, so that an escaped plus survives: "a+b%2Bc" becomes "a
    // b+c".
    std::replace(plain.begin(), plain.end(), '+', ' ');
    return engine::ToValidUtf8(engine::Url::Unescape(plain));
}

/// Each one is looked for among those before it, so their number is bounded.
void AddArgument(Json& args, const std::string& name, Json value) {
    args[name] = std::move(value);
    // A repeated name overwrites its value and doesn't add to the count. The 64th distinct name
    // still passes, the 65th throws.
    if (args.size() > BridgeConnection::MaxArguments) throw BridgeException("слишком много аргументов");
}

void AddForm(Json& args, std::string_view form) {
    while (!form.empty()) {
        const std::string_view item = TakeUntil(form, "&");
        if (item.empty()) continue;
        const size_t equals = item.find('=');
        // A name without "=" is a switch and gets "1". Only the first "=" splits, so "a=b=c" gives
        // a the value "b=c".
        AddArgument(args, Unescape(item.substr(0, equals)),
                    equals == item.npos ? "1" : Unescape(item.substr(equals + 1)));
    }
}

const char* Reason(int status) {
    switch (status) {
        case 200: return "OK";
        case 400: return "Bad Request";
        case 403: return "Forbidden";
        case 404: return "Not Found";
        case 409: return "Conflict";
        case 413: return "Payload Too Large";
        case 431: return "Request Header Fields Too Large";
        case 499: return "Client Closed Request";
        case 500: return "Internal Server Error";
        case 503: return "Service Unavailable";
        case 504: return "Gateway Timeout";
        default: return "Error";
    }
}

}  // namespace

BridgeConnection::BridgeConnection(int socket) : _socket(socket) {
    const int on = 1;
    // Write sends the headers and the body separately; without this the second piece could be held
    // back until the first is acknowledged.
    setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // A peer that stays silent for 10 seconds makes recv or send fail, so it can't hold the thread
    // forever.
    const timeval timeout{.tv_sec = SocketTimeoutMs / 1000, .tv_usec = 0};
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    setsockopt(_socket, SOL_SOCKET, SO_SNDTIMEO, &timeout, sizeof timeout);
}

BridgeConnection::~BridgeConnection() { close(_socket); }

// Blocks until some bytes arrive and appends them. False means that the peer has closed its
// sending side; a signal only repeats the call.
bool BridgeConnection::ReadMore(std::string& buffer, size_t atMost) const {
    char chunk[8192];
    ssize_t count;
    do {
        count = recv(_socket, chunk, std::min(atMost, sizeof chunk), 0);
    } while (count < 0 && errno == EINTR);
    if (count < 0) ThrowSocketError("recv");
    buffer.append(chunk, size_t(count));
    return count > 0;
}

std::optional<BridgeRequest> BridgeConnection::ReadRequest() const {
    std::string buffer;
    size_t headerEnd = buffer.npos;
    while (headerEnd == buffer.npos) {
        // The blank line may be split between two reads, so the search steps back four bytes
        // instead of starting over from the beginning.
        const size_t searched = buffer.size() < HeaderEnd.size() ? 0 : buffer.size() - HeaderEnd.size();
        if (!ReadMore(buffer, buffer.max_size())) return std::nullopt;
        headerEnd = buffer.find(HeaderEnd, searched);
        if (headerEnd == buffer.npos && buffer.size() > MaxHeaderBytes) {
            throw BridgeException("слишком длинные заголовки", 431);
        }
    }

    // These are views into the buffer, which therefore must stay unchanged until the headers are
    // parsed.
    std::string_view head = std::string_view(buffer).substr(0, headerEnd);
    std::string_view requestLine = TakeUntil(head, "\r\n");
    const size_t space = requestLine.find(' ');
    if (space == requestLine.npos) return std::nullopt;
    // Drops the method without looking at it, so GET and POST are handled alike.
    requestLine.remove_prefix(space + 1);
    const std::string target(TakeUntil(requestLine, " "));

    const Headers headers = ParseHeaders(head);
    if (headers.isFromBrowser) throw BridgeException("запросы из браузера мост не принимает", 403);
    // Comes before the 100 Continue, so a client that waits for it is refused without sending its
    // large body.
    if (headers.contentLength > MaxBodyBytes) throw BridgeException("слишком большое тело", 413);
    if (headers.expectsContinue) Send("HTTP/1.1 100 Continue\r\n\r\n");

    // The last read may already have brought part of the body. Whatever goes beyond Content-Length
    // is left out.
    std::string body = buffer.substr(headerEnd + HeaderEnd.size(), headers.contentLength);
    while (body.size() < headers.contentLength) {
        if (!ReadMore(body, headers.contentLength - body.size())) return std::nullopt;
    }
    return ParseTarget(target, body);
}

BridgeRequest BridgeConnection::ParseTarget(std::string_view target, std::string_view body) {
    BridgeRequest request;
    // Leaves only the query in target. From "/log.tail/?count=5" come the command "log.tail" and
    // the argument count with the value "5".
    std::string_view path = TakeUntil(target, "?");
    while (path.starts_with('/')) path.remove_prefix(1);
    while (path.ends_with('/')) path.remove_suffix(1);
    request.command = path.empty() ? "help" : Unescape(path);
    AddForm(request.args, target);

    const std::string text = engine::ToValidUtf8(body);
    const std::string_view content = engine::Trim(text);
    // The first character decides, not the Content-Type header. An empty body goes through the
    // form branch and adds nothing.
    if (!content.starts_with('{')) {
        AddForm(request.args, content);
        return request;
    }
    try {
        const Json members = engine::ParseJson(content);
        // Values keep their JSON types here, whereas those from a query or form are strings.
        for (const auto& [name, value] : members.items()) AddArgument(request.args, name, value);
    } catch (const engine::JsonError& error) {
        throw BridgeException(fmt::format("тело не JSON: {}", error.what()));
    }
    return request;
}

void BridgeConnection::Write(const BridgeResponse& response) const {
    const std::string body = response.Body();
    Send(fmt::format("HTTP/1.1 {} {}\r\nContent-Type: {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n",
                     response.Status(), Reason(response.Status()), response.ContentType(), body.size()));
    Send(body);

    // To close with bytes unread would reset the connection, and the agent might never see why it was refused.
    shutdown(_socket, SHUT_WR);
    const timeval patience{.tv_sec = 1, .tv_usec = 0};
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    char unread[8192];
    // Ends when the peer closes, after a second of silence or after 2 MiB, so a peer that keeps
    // sending can't hold the thread for good.
    for (size_t total = 0; total < 2 * MaxBodyBytes;) {
        const ssize_t count = recv(_socket, unread, sizeof unread, 0);
        if (count <= 0) return;
        total += size_t(count);
    }
}

void BridgeConnection::Send(std::string_view bytes) const {
    while (!bytes.empty()) {
        // May take only part of the bytes, hence the loop. MSG_NOSIGNAL turns a vanished peer into
        // an error instead of a SIGPIPE, which would end the process by default.
        const ssize_t count = send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) ThrowSocketError("send");
        bytes.remove_prefix(size_t(count));
    }
}

bool BridgeConnection::IsClosed() const {
    // Asks without waiting. A socket that is readable but has no bytes to read has reached the end
    // of its stream; unread bytes make it count as open.
    pollfd readable{.fd = _socket, .events = POLLIN, .revents = 0};
    const int ready = poll(&readable, 1, 0);
    // An interrupted poll says nothing about the peer, so the connection counts as open until the
    // next check.
    if (ready < 0) return errno != EINTR;
    int available = 0;
    return ready > 0 && (ioctl(_socket, FIONREAD, &available) < 0 || available == 0);
}
