/*
 * Runs frames on the calling thread until a condition holds or real time runs out, and logs a
 * player in over HTTP.
 */
#include "tests/bench/support/Requests.h"

#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/http/HttpClient.h"
#include "engine/json/Json.h"

#include <thread>

namespace engine::test {

bool RunFor(double seconds, const std::function<bool()>& condition) {
    // The condition is tested before the clock, so one that already holds gives true without
    // running a frame, even for zero seconds.
    const double end = Time::Real() + seconds;
    while (!condition()) {
        if (Time::Real() > end) return false;
        FrameLoop::RunFrame();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}

void RunUntil(const std::function<bool()>& condition) {
    if (!RunFor(60, condition)) throw std::runtime_error("The servers don't answer");
}

Task<std::string> LogIn(std::string backendUrl, int player) {
    const Json login{{"platform", "android"}, {"platformUserId", fmt::format("player{}", player)}};
    const HttpResponse answer =
        co_await HttpClient::Send({.method = "POST", .url = backendUrl + "/v1/auth/login", .body = ToText(login)});
    co_return ParseJson(answer.body).at("token");
}

}  // namespace engine::test
