// Concurrent, non-blocking HTTP requests. Sockets are polled once per frame on the main thread, and awaiting coroutines
// resume at the update point.
#pragma once

#include "engine/http/HttpHeaders.h"
#include "engine/tasks/Task.h"

#include <functional>
#include <string>

namespace engine {

struct HttpRequest {
    std::string method = "GET";  ///< GET, HEAD, POST or PUT
    std::string url;             ///< http or https
    HttpHeaders headers;
    std::string body;    ///< raw bytes
    double timeout = 0;  ///< real seconds for the whole exchange; 0 sets no limit
    size_t maxBodyBytes = 1 << 20;

    /// Called once per frame while the response arrives. `expected` is 0 while the size is unknown.
    std::function<void(int64_t received, int64_t expected)> onProgress;
};

enum class HttpFailure {
    None,
    InvalidRequest,  ///< it could not even be sent
    NoAnswer,        ///< no connection, or it closed before the response was complete
    TimedOut,
};

/// A failure is a value, never an exception.
struct HttpResponse {
    int64_t status = 0;  ///< 0 without a complete response
    std::string body;
    HttpFailure failure = HttpFailure::None;
    std::string error;  ///< human-readable reason for the failure

    bool Succeeded() const { return status > 0 && status < 400; }
};

class HttpClient {
public:
    /// Cancelling ends the wait and drops the connection. A redirect to another host does not carry the
    /// "Authorization" header along.
    static Task<HttpResponse> Send(HttpRequest request, CancellationToken cancellation = {});

    /// Lets a test answer every request itself; an empty function restores the network.
    using Sender = std::function<Task<HttpResponse>(HttpRequest, CancellationToken)>;
    static void UseSender(Sender sender);
};

}  // namespace engine
