// The SDK layer for tests that need its texts. There is no outside world: who asks for something over HTTP gets no
// answer.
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
