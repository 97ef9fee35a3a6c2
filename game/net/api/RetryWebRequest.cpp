/*
 * Sends a request through HttpClient, again and again, until it succeeds, fails for good, or runs
 * out of attempts or time. The public methods only build the request; Send runs the loop for all
 * of them. Its state lives in local copies and a shared busy flag, which admits one request per
 * object. RetryPolicy supplies the pauses and the time left, and each way out of the loop names
 * its reason in the result.
 */
#include "game/net/api/RetryWebRequest.h"

#include "engine/core/Finally.h"
#include "engine/frame/Time.h"
#include "engine/http/HttpClient.h"
#include "engine/http/Url.h"
#include "engine/math/Random.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Numbers.h"

using namespace engine;

namespace {

using Result = RetryWebRequest::Result;
using FailureReason = RetryWebRequest::FailureReason;

// Every other failure is worth another attempt: 408, 429, the 5xx codes, and 0, which means no
// answer.
bool IsPermanentHttpError(int64_t status) {
    switch (status) {
        case 400:
        case 401:
        case 403:
        case 404:
        case 405:
        case 410:
        case 413:
        case 422: return true;
        default: return false;
    }
}

}  // namespace

Task<Result> RetryWebRequest::Get(std::string url, CancellationToken cancellation, HttpHeaders headers) const {
    return Send({.url = std::move(url)}, std::move(headers), std::move(cancellation));
}

Task<Result> RetryWebRequest::Post(std::string url, std::string json, CancellationToken cancellation,
                                   HttpHeaders headers) const {
    return Send({.method = "POST",
                 .url = std::move(url),
                 .headers = {{"Content-Type", "application/json"}},
                 .body = std::move(json)},
                std::move(headers), std::move(cancellation));
}

Task<Result> RetryWebRequest::Post(std::string url, const Form& form, CancellationToken cancellation,
                                   HttpHeaders headers) const {
    // Fields come out in the map's order, sorted by name: {b: 2, a: 1} gives "a=1&b=2". Escaping
    // keeps a "&" or "=" inside a value from splitting it.
    std::string body;
    for (const auto& [name, value] : form.fields) {
        body += (body.empty() ? "" : "&") + Url::Escape(name) + "=" + Url::Escape(value);
    }
    return Send({.method = "POST",
                 .url = std::move(url),
                 .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                 .body = std::move(body)},
                std::move(headers), std::move(cancellation));
}

Task<Result> RetryWebRequest::Put(std::string url, std::string json, CancellationToken cancellation,
                                  HttpHeaders headers) const {
    return Send({.method = "PUT",
                 .url = std::move(url),
                 .headers = {{"Content-Type", "application/json; charset=utf-8"}},
                 .body = std::move(json)},
                std::move(headers), std::move(cancellation));
}

Task<Result> RetryWebRequest::Send(HttpRequest request, HttpHeaders headers, CancellationToken cancellation) const {
    // A rejected call leaves before `release` exists, so it can't clear the flag of the request
    // that is running.
    if (std::exchange(*_isBusy, true)) {
        Log::Warning("[RetryWebRequest] A request is already in progress.");
        co_return Result{.failure = FailureReason::Busy};
    }
    // Copies, since the object may be gone after the first wait
    const RetryPolicy policy = _policy;
    // Holds its own share of the flag, and clears it on every way out, including a cancellation
    // that throws.
    const Finally release([isBusy = _isBusy] { *isBusy = false; });

    // Runs after the request got its own Content-Type, so the caller's header wins.
    for (auto& [name, value] : headers) {
        if (!name.empty()) request.headers.Set(name, value);
    }

    double start = Time::Real();
    Result result;
    auto give = [&](FailureReason reason) {
        result.failure = reason;
        return result;
    };
    for (int attempt = 1;; ++attempt) {
        // The shorter of the attempt's limit and the time left. With Persistent (6 s per attempt,
        // 30 s in all) an attempt starting at 27 s gets 3 s.
        request.timeout = policy.AttemptTimeoutSeconds(Time::Real() - start);
        HttpResponse answer = co_await HttpClient::Send(request, cancellation);
        if (answer.failure == HttpFailure::InvalidRequest) {
            Log::Error("[RetryWebRequest] Request could not be built: {}", answer.error);
            co_return give(FailureReason::InvalidRequest);
        }
        // Filled before the checks below, so that a failure still carries the body and status of
        // the last attempt.
        result = {answer.Succeeded(), std::move(answer.body), answer.status};
        if (result.success) co_return result;

        if (answer.failure == HttpFailure::TimedOut) {
            Log::Warning("[RetryWebRequest] Attempt {} exceeded its time budget of {}s.", attempt,
                         FormatNumber(request.timeout, "0.##"));
        } else {
            Log::Warning("[RetryWebRequest] Attempt {} failed: {}, status={}", attempt, answer.error, answer.status);
        }
        if (IsPermanentHttpError(answer.status)) {
            Log::Warning("[RetryWebRequest] Permanent HTTP error {}. Request will not be retried.", answer.status);
            co_return give(FailureReason::PermanentHttpError);
        }
        // A negative maximum means no limit. With 4, the fourth failure ends the request without
        // another pause.
        if (policy.maxAttempts >= 0 && attempt >= policy.maxAttempts) {
            Log::Warning("[RetryWebRequest] Request failed after {} attempt(s).", attempt);
            co_return give(FailureReason::AttemptsExhausted);
        }

        // Unit's 0 to 1 becomes -1 to 1, then is scaled by the ratio. After the third attempt of
        // Persistent the delay is 0.5 * 2 * 2 = 2 s, so the pause is between 1.5 and 2.5 s.
        double spread = (2 * Random::Shared().Unit() - 1) * policy.jitterRatio;
        double delay = policy.DelaySeconds(attempt) * (1 + spread);
        // Gives up at once if the pause would use up the deadline: at 28 s of 30, a pause of 4 s
        // leaves -2. Without a deadline this is never negative.
        if (policy.AttemptTimeoutSeconds(Time::Real() - start + delay) > 0) {
            co_await DelayReal(delay, cancellation);
            // The frame in which the pause ends may come late.
            if (policy.AttemptTimeoutSeconds(Time::Real() - start) > 0) continue;
        }
        Log::Warning("[RetryWebRequest] Request gave up after {} attempt(s): deadline of {}s reached.", attempt,
                     FormatNumber(policy.totalDeadlineSeconds, "0.##"));
        co_return give(FailureReason::DeadlineExceeded);
    }
}
