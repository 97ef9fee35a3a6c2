// The game's ad services with an ad network that has ads to show, and the controls that an ad blocks.
#pragma once

#include "content/Content.h"
#include "engine/sdk/MaxSdk.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/sdk/TessaroInit.h"
#include "game/sdk/ads/AdMobService.h"
#include "game/sdk/ads/MaxSDKService.h"
#include "tests/game/support/AnalyticsObserver.h"

class AdsTest : public engine::test::AnalyticsTest {
protected:
    AdsTest() {
        Content::Register();
        engine::MaxSdk::Answers().hasAds = true;
        engine::SceneObject::Create("Max").Add<MaxSDKService>();
        engine::SceneObject& adMob = engine::SceneObject::Create("AdMob");
        adMob.Add<AdMobConsent>();
        adMob.Add<AdMobService>();
        engine::SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>([this](auto& sdk) { tessaro = sdk; });
        controls = engine::SceneObject::Create("Controls").Add<LobbyStateController>();
        frames.Run(50);
        seen.TakeNames();  // drops the events of start-up
    }

    /// Long enough for every interstitial cooldown to end.
    void WaitForInterstitial() {
        ASSERT_TRUE(frames.RunUntil([] { return MaxSDKService::Instance()->CanShowInterstitial(); }, 90, 0.1));
    }

    std::function<void()> Note(const char* what) {
        return [this, what] { heard.push_back(what); };
    }
    std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }

    engine::Ref<Tessaro::TessaroInit> tessaro;
    engine::Ref<GameStateController> controls;
    engine::test::LogRecorder log;
    std::vector<std::string> heard;
};
