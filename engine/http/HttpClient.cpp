#include "engine/http/HttpClient.h"

#include "engine/frame/FrameLoop.h"
#include "engine/http/Url.h"
#include "engine/tasks/Waits.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <memory>

namespace engine {

namespace {

HttpClient::Sender& TestSender() {
    static auto& sender = *new HttpClient::Sender;
    return sender;
}

/// Why a request cannot be built; empty when it can.
std::string FindFault(const HttpRequest& request) {
    auto url = Url::Parse(request.url);
    if (!url || (url->scheme != "http" && url->scheme != "https")) return "Not an HTTP address: " + request.url;
    if (request.method != "GET" && request.method != "HEAD" && request.method != "POST" && request.method != "PUT") {
        return "Unknown method: " + request.method;
    }
    for (auto& [name, value] : request.headers) {
        bool isGood = !name.empty() && value.find_first_of(std::string_view("\r\n\0", 3)) == std::string::npos;
        for (unsigned char c : name) isGood = isGood && c > ' ' && c < 127 && c != ':';
        if (!isGood) return "Bad header: " + name;
    }
    return {};
}

/// One exchange from the first byte to the last. Destroying it drops the connection.
class Transfer {
public:
    explicit Transfer(const HttpRequest& request);
    Transfer(const Transfer&) = delete;
    ~Transfer();

    /// Handles the timeout and progress; returns true once the response is complete.
    bool Advance();

    HttpResponse response;

    static void Poll();

private:
    static CURLM* Multi();
    static size_t& RunningCount() {
        static size_t count = 0;
        return count;
    }
    static size_t OnHeader(char* line, size_t, size_t size, void* self);
    static size_t OnBody(char* bytes, size_t, size_t size, void* self);

    void Start();
    void Close();
    void Finish(CURLcode result);
    void Fail(HttpFailure failure, std::string error);

    const HttpRequest& _request;
    double _deadline;
    int64_t _reported = -1;
    bool _areHeadersWhole = false;
    CURL* _easy = nullptr;  ///< while the exchange runs
    curl_slist* _headers = nullptr;
    char _error[CURL_ERROR_SIZE] = {};
};

Transfer::Transfer(const HttpRequest& request)
    : _request(request), _deadline(request.timeout > 0 ? Time::Real() + request.timeout : 0) {
    if (auto fault = FindFault(request); !fault.empty()) {
        Fail(HttpFailure::InvalidRequest, fault);
    } else {
        Start();
    }
}

Transfer::~Transfer() {
    Close();
    curl_slist_free_all(_headers);
}

void Transfer::Close() {
    if (!_easy) return;
    curl_multi_remove_handle(Multi(), _easy);
    curl_easy_cleanup(_easy);
    _easy = nullptr;
    --RunningCount();
}

void Transfer::Start() {
    _easy = curl_easy_init();
    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_ERRORBUFFER, _error);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // dropping a request must not wait for DNS
    set(CURLOPT_URL, _request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // Over HTTP/2, libcurl would go on using a dead connection after each timeout.
    set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    // With a folder of certificates, libcurl would read the whole bundle anew for each connection.
    set(CURLOPT_CAPATH, nullptr);
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 16L);
    set(CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(_request.maxBodyBytes));

    // The agent bridge refuses requests with a referrer. Otherwise a server could command a client, by naming the
    // bridge's address or redirecting to it.
    set(CURLOPT_REFERER, "about:blank");

    // The environment may name a proxy that doesn't lead to a host on the same network. Websockets and UDP go without
    // one anyway, so whoever can play doesn't need it.
    set(CURLOPT_PROXY, "");

    if (_request.method == "HEAD") {
        set(CURLOPT_NOBODY, 1L);
    } else if (_request.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_request.body.size()));
        set(CURLOPT_POSTFIELDS, _request.body.c_str());
        if (_request.method == "PUT") {
            set(CURLOPT_CUSTOMREQUEST, "PUT");
            // The method outlives a redirect, so the body has to as well.
            set(CURLOPT_POSTREDIR, static_cast<long>(CURL_REDIR_POST_ALL));
        }
    }

    auto add = [this](const std::string& line) { _headers = curl_slist_append(_headers, line.c_str()); };
    for (auto& [name, value] : _request.headers) add(value.empty() ? name + ";" : name + ": " + value);
    if (!_request.headers.Find("Content-Type")) add("Content-Type:");
    if (!_request.headers.Find("Expect")) add("Expect:");
    set(CURLOPT_HTTPHEADER, _headers);

    curl_multi_add_handle(Multi(), _easy);
    ++RunningCount();
    Poll();  // starts the transfer a frame sooner
}

bool Transfer::Advance() {
    if (!_easy) return true;
    if (_deadline > 0 && Time::Real() >= _deadline) {
        Fail(HttpFailure::TimedOut, fmt::format("No answer within {} s", _request.timeout));
        return true;
    }
    auto received = static_cast<int64_t>(response.body.size());
    if (_request.onProgress && received != _reported) {
        curl_off_t expected = 0;
        curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
        _reported = received;
        _request.onProgress(received, std::max<int64_t>(expected, 0));
    }
    return false;
}

void Transfer::Poll() {
    if (RunningCount() == 0) return;
    int running = 0;
    curl_multi_perform(Multi(), &running);
    int waiting = 0;
    while (CURLMsg* message = curl_multi_info_read(Multi(), &waiting)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
}

CURLM* Transfer::Multi() {
    static CURLM* multi = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        FrameLoop::Add("Receive", {"Http", &Transfer::Poll});
        return curl_multi_init();
    }();
    return multi;
}

// libcurl treats truncated headers as a complete response without a body.
size_t Transfer::OnHeader(char* line, size_t, size_t size, void* self) {
    std::string_view text(line, size);
    auto& transfer = *static_cast<Transfer*>(self);
    if (text.starts_with("HTTP/")) transfer._areHeadersWhole = false;
    if (text == "\r\n" || text == "\n") transfer._areHeadersWhole = true;
    return size;
}

size_t Transfer::OnBody(char* bytes, size_t, size_t size, void* self) {
    auto& transfer = *static_cast<Transfer*>(self);
    if (transfer.response.body.size() + size > transfer._request.maxBodyBytes) return 0;
    transfer.response.body.append(bytes, size);
    return size;
}

void Transfer::Finish(CURLcode result) {
    if (result != CURLE_OK) {
        Fail(HttpFailure::NoAnswer, *_error ? _error : curl_easy_strerror(result));
        return;
    }
    if (!_areHeadersWhole) {
        Fail(HttpFailure::NoAnswer, "The connection ended within the headers");
        return;
    }
    long status = 0;
    curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
    response.status = status;
    if (status >= 400) response.error = fmt::format("The server answered {}", status);
    Close();
}

void Transfer::Fail(HttpFailure failure, std::string error) {
    response = {.failure = failure, .error = std::move(error)};
    Close();
}

}  // namespace

Task<HttpResponse> HttpClient::Send(HttpRequest request, CancellationToken cancellation) {
    if (TestSender()) co_return co_await TestSender()(request, cancellation);
    cancellation.ThrowIfCancelled();
    Transfer transfer(request);
    co_await WaitUntil([&] { return transfer.Advance(); }, cancellation);
    co_return std::move(transfer.response);
}

void HttpClient::UseSender(Sender sender) { TestSender() = std::move(sender); }

}  // namespace engine
