// The SDK layer for tests that need its texts. Only what every start asks for over HTTP gets a response.
#pragma once

#include "engine/http/HttpClient.h"
#include "engine/scene/SceneObject.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/sdk/TessaroInit.h"
#include "tests/support/Frames.h"

namespace engine::test {

inline HttpResponse AnswerStart(const std::string& url) {
    if (url == URIAddresses::AnalyticsURL()) return {.status = 200};
    if (url == URIAddresses::AnalyticsRegionURL() || url.ends_with('/'))  // the services that know the player's country
        return {.status = 200, .body = R"({"country": "US"})"};
    if (url.ends_with(URIAddresses::badwords_RUS)) return {.status = 200, .body = "badword"};
    return {.failure = HttpFailure::NoAnswer};
}

inline bool StartSdkLayer(Frames& frames) {
    HttpClient::UseSender(
        [](HttpRequest request, CancellationToken) -> Task<HttpResponse> { co_return AnswerStart(request.url); });
    SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>();
    return frames.RunUntil(&Tessaro::TessaroInit::IsInitialized);
}

}  // namespace engine::test
