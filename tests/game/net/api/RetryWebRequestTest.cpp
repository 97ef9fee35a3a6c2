/*
 * Runs RetryWebRequest mostly against a scripted sender instead of a network. The fixture gives
 * HttpClient a sender that records each request with its time and plays back the next status, and
 * the tests step frames until the returned task is done. They then compare the recordings and the
 * final result. A test sets the script and the delay before it calls, because both are read when a
 * request is sent.
 */
#include "game/net/api/RetryWebRequest.h"

#include "engine/http/HttpClient.h"
#include "tests/support/Frames.h"

using namespace engine;

namespace {

using FailureReason = RetryWebRequest::FailureReason;

// The tests rely on 4 attempts, pauses that double from 1 s up to a cap of 3 s, no jitter, and 5 s
// for one attempt.
constexpr RetryPolicy steady{4, 1, 3, 2, 0, 24, 5};
constexpr double silence = 1000;

struct RetryWebRequestTest : testing::Test {
    RetryWebRequestTest() {
        HttpClient::UseSender([this](HttpRequest request, CancellationToken cancellation) {
            return Answer(*this, std::move(request), std::move(cancellation));
        });
    }

    /// Responds with the next status after `delay` seconds, and repeats the last.
    static Task<HttpResponse> Answer(RetryWebRequestTest& test, HttpRequest request, CancellationToken cancellation) {
        // Recorded before the first wait, so a request that later times out or is cancelled counts
        // too.
        test.requests.push_back(request);
        test.sentAt.push_back(Time::Real());
        // With {500, 404} the first request gets 500 and later ones 404. The script needs at least
        // one entry, or the index would wrap.
        int status = test.statuses[std::min(test.requests.size(), test.statuses.size()) - 1];
        co_await DelayReal(std::min(test.delay, request.timeout), cancellation);
        if (test.delay > request.timeout) co_return HttpResponse{.failure = HttpFailure::TimedOut};
        if (status == 0) co_return HttpResponse{.failure = HttpFailure::NoAnswer, .error = "refused"};
        co_return HttpResponse{.status = status, .body = "body " + std::to_string(status)};
    }

    // The RetryWebRequest is a temporary that is gone before the frames run, so the task cannot
    // depend on it. Clearing the recordings restarts the script.
    RetryWebRequest::Result Get(const RetryPolicy& policy) {
        requests.clear();
        sentAt.clear();
        auto task = RetryWebRequest(policy).Get("http://host/");
        EXPECT_TRUE(frames.RunUntil([&] { return task.IsDone(); }, 200, 0.1));
        return task.Result();
    }

    test::Frames frames;
    std::vector<int> statuses{200};
    double delay = 0;
    std::vector<HttpRequest> requests;
    std::vector<double> sentAt;
};

TEST_F(RetryWebRequestTest, RepeatsWhatMayPass) {
    struct Case {
        std::vector<int> statuses;
        size_t attempts;
        FailureReason failure;
        int64_t status;
    };
    // Status 0 means no answer. In the last case the result takes the status of the final attempt,
    // not the earlier 503.
    for (auto& [answers, attempts, failure, status] :
         {Case{{200}, 1, FailureReason::None, 200}, Case{{0, 503, 429, 204}, 4, FailureReason::None, 204},
          Case{{500, 404}, 2, FailureReason::PermanentHttpError, 404},
          Case{{503}, 4, FailureReason::AttemptsExhausted, 503},
          Case{{503, 503, 503, 0}, 4, FailureReason::AttemptsExhausted, 0}}) {
        statuses = answers;
        auto result = Get(steady);
        EXPECT_EQ(requests.size(), attempts);
        EXPECT_EQ(result.failure, failure);
        EXPECT_EQ(result.success, failure == FailureReason::None);
        EXPECT_EQ(result.statusCode, status);
        EXPECT_EQ(result.response, status ? "body " + std::to_string(status) : "");
    }
}

TEST_F(RetryWebRequestTest, PausesLongerEachTimeAndAroundTheSchedule) {
    statuses = {0};
    Get(steady);
    // Doubling gives 1, 2, 4, and the cap turns the 4 into 3.
    for (auto [attempt, pause] : {std::pair{1, 1.0}, {2, 2.0}, {3, 3.0}}) {
        EXPECT_NEAR(sentAt[attempt] - sentAt[attempt - 1], pause, 0.25) << attempt;
    }
    RetryPolicy jittery = steady;
    jittery.maxAttempts = 2;
    jittery.jitterRatio = 0.5;
    std::set<double> pauses;
    for (int i = 0; i < 20; ++i) {
        Get(jittery);
        // Half of 1 s either way, plus the 0.25 s of slack used above.
        EXPECT_NEAR(sentAt[1] - sentAt[0], 1, 0.75);
        pauses.insert(std::round((sentAt[1] - sentAt[0]) * 10));
    }
    EXPECT_GT(pauses.size(), 1u);
}

TEST_F(RetryWebRequestTest, SendsOneRequestAtATime) {
    delay = 1;
    const RetryWebRequest web(steady);
    const auto first = web.Post("http://host/", RetryWebRequest::Form{{{"a", "1&2"}, {"b", ""}}});
    // No frame runs before the result is read, so the refusal has to be immediate.
    EXPECT_EQ(web.Get("http://host/").Result().failure, FailureReason::Busy);
    frames.Run(15, 0.1);
    EXPECT_TRUE(first.Result().success);
    EXPECT_EQ(requests.at(0).body, "a=1%262&b=");
    const auto next = web.Get("http://host/");
    frames.Run(15, 0.1);
    EXPECT_TRUE(next.Result().success);
}

TEST_F(RetryWebRequestTest, KeepsToItsDeadline) {
    delay = silence;
    RetryPolicy policy = steady;
    policy.maxAttempts = RetryPolicy::UnlimitedAttempts;
    policy.totalDeadlineSeconds = 12.5;  // 5 s, a pause of 1, 5 s, and no room for a pause of 2
    auto result = Get(policy);
    EXPECT_EQ(result.failure, FailureReason::DeadlineExceeded);
    EXPECT_EQ(requests.size(), 2u);
    // The task gives up at about 11 s, since the next pause would end at 13. This reads the
    // absolute clock, so it must stand before the second Get.
    EXPECT_LT(Time::Real(), 12);

    policy.totalDeadlineSeconds = 15;
    Get(policy);
    ASSERT_EQ(requests.size(), 3u);
    // 5 + 1 + 5 + 2 = 13 s are used up, which leaves this attempt 2 s instead of 5.
    EXPECT_NEAR(requests[2].timeout, 2, 0.5);
}

TEST_F(RetryWebRequestTest, BuildsItsRequests) {
    RetryWebRequest(RetryPolicy::Single).Post("http://host/a", "{}", {}, {{"X-Id", "7"}, {"", "lost"}}).Forget();
    RetryWebRequest(RetryPolicy::Single).Put("http://host/b", "{}").Forget();
    RetryWebRequest(RetryPolicy::Single).Put("http://host/b", "{}", {}, {{"content-type", "text/plain"}}).Forget();
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(requests[0].method, "POST");
    EXPECT_EQ(requests[0].body, "{}");
    EXPECT_EQ(*requests[0].headers.Find("Content-Type"), "application/json");
    EXPECT_EQ(*requests[0].headers.Find("X-Id"), "7");
    EXPECT_EQ(requests[0].headers.Find(""), nullptr);
    EXPECT_EQ(requests[1].method, "PUT");
    EXPECT_EQ(*requests[1].headers.Find("Content-Type"), "application/json; charset=utf-8");
    EXPECT_EQ(*requests[2].headers.Find("Content-Type"), "text/plain");
}

TEST_F(RetryWebRequestTest, EndsWithItsCaller) {
    for (double answerAfter : {silence, 0.0}) {  // within an attempt, and within a pause
        delay = answerAfter;
        statuses = {503};
        CancellationSource caller;
        auto task = RetryWebRequest(steady).Get("http://host/", caller.Token());
        // 0.5 s falls within the 5 s attempt on the first pass, and within the 1 s pause after an
        // immediate 503 on the second.
        frames.Run(5, 0.1);
        caller.Cancel();
        frames.Run(1);
        EXPECT_TRUE(task.IsCancelled());
    }
}

TEST_F(RetryWebRequestTest, DoesNotRepeatWhatCannotBeSent) {
    // Answer replies to any URL, so the fixture's sender has to go first.
    HttpClient::UseSender({});
    EXPECT_EQ(RetryWebRequest(steady).Get("/no/host").Result().failure, FailureReason::InvalidRequest);
}

}  // namespace
