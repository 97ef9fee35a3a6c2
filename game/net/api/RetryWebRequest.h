// Plain web requests with retries. Backend calls, configuration files, analytics: all go through here.
#pragma once

#include "engine/http/HttpHeaders.h"
#include "engine/tasks/Task.h"
#include "engine/text/EnumNames.h"
#include "game/net/api/RetryPolicy.h"

#include <map>
#include <memory>
#include <string>

namespace engine {
struct HttpRequest;
}

class RetryWebRequest {
public:
    enum class FailureReason {
        None,
        PermanentHttpError,  ///< the server's answer would always be the same
        AttemptsExhausted,
        DeadlineExceeded,
        Busy,            ///< the object's last request has not ended
        InvalidRequest,  ///< it could not even be sent
    };
    BOOST_DESCRIBE_NESTED_ENUM(FailureReason, None, PermanentHttpError, AttemptsExhausted, DeadlineExceeded, Busy,
                               InvalidRequest)

    struct Result {
        bool success = false;
        std::string response;    ///< of the last attempt, even with an error status
        int64_t statusCode = 0;  ///< 0 when the last attempt got no answer
        FailureReason failure = FailureReason::None;
    };

    struct Form {
        std::map<std::string, std::string> fields;
    };

    explicit RetryWebRequest(const RetryPolicy& policy) : _policy(policy) {}

    /// A failure is a result; only a cancelled call throws. Headers without a name are left out. One request at a time;
    /// the object may be destroyed while it runs.
    engine::Task<Result> Get(std::string url, engine::CancellationToken cancellation = {},
                             engine::HttpHeaders headers = {}) const;
    /// Sends JSON, unless the headers name another content type.
    engine::Task<Result> Post(std::string url, std::string json, engine::CancellationToken cancellation = {},
                              engine::HttpHeaders headers = {}) const;
    engine::Task<Result> Post(std::string url, const Form& form, engine::CancellationToken cancellation = {},
                              engine::HttpHeaders headers = {}) const;
    engine::Task<Result> Put(std::string url, std::string json, engine::CancellationToken cancellation = {},
                             engine::HttpHeaders headers = {}) const;

private:
    engine::Task<Result> Send(engine::HttpRequest request, engine::HttpHeaders headers,
                              engine::CancellationToken cancellation) const;

    RetryPolicy _policy;
    std::shared_ptr<bool> _isBusy = std::make_shared<bool>(false);
};
