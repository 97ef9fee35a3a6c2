// The SDK layer for tests that need its texts. HTTP requests get no response.
#pragma once

#include "engine/http/HttpClient.h"
#include "engine/scene/SceneObject.h"
#include "game/sdk/TessaroInit.h"
#include "tests/support/Frames.h"

namespace engine::test {

inline bool StartSdkLayer(Frames& frames) {
    HttpClient::UseSender([](HttpRequest, CancellationToken) -> Task<HttpResponse> {
        co_return HttpResponse{.failure = HttpFailure::NoAnswer};
    });
    SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>();
    return frames.RunUntil(&Tessaro::TessaroInit::IsInitialized);
}

}  // namespace engine::test
