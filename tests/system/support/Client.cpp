/*
 * Sends commands to a running game as HTTP posts. The first one waits for the bridge's address in
 * the log of the process, and later ones reuse it. Download returns the body as it came, even that
 * of a refusal, while Call parses it and throws unless it says "ok".
 */
#include "tests/system/support/Client.h"

#include <curl/curl.h>

#include <memory>

namespace engine::test {

namespace {

// curl takes any other number than that of the bytes it passed as a failed write and aborts the
// transfer.
size_t Append(const char* bytes, size_t size, size_t count, std::string* text) {
    text->append(bytes, size * count);
    return size * count;
}

/// Blocks: the game runs in processes of its own.
std::string Post(const std::string& url, const std::string& body) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    std::string answer;
    curl_easy_setopt(request.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(request.get(), CURLOPT_POSTFIELDS, body.c_str());
    // A proxy set in the environment must not get requests for this machine.
    curl_easy_setopt(request.get(), CURLOPT_NOPROXY, "*");
    curl_easy_setopt(request.get(), CURLOPT_TIMEOUT, 60L);
    curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, Append);
    curl_easy_setopt(request.get(), CURLOPT_WRITEDATA, &answer);
    const CURLcode result = curl_easy_perform(request.get());
    if (result != CURLE_OK) throw std::runtime_error(url + ": " + curl_easy_strerror(result));
    return answer;
}

}  // namespace

std::string Client::Download(const std::string& command, const Json& arguments) {
    if (_bridge.empty()) _bridge = "http://" + WaitForLog(R"(\[AgentBridge\] \S+ (127\.0\.0\.1:\d+))") + "/";
    return Post(_bridge + command, ToText(arguments));
}

Json Client::Call(const std::string& command, const Json& arguments) {
    const std::string answer = Download(command, arguments);
    Json json = ParseJson(answer);
    // An answer without "ok" counts as refused too.
    if (!json.value("ok", false)) throw std::runtime_error(command + ": " + answer);
    return json;
}

}  // namespace engine::test
