// A lobby's shop and offers, with an ad network that has ads.
#pragma once

#include "content/menus/LobbyMenus.h"
#include "content/shop/AdOffers.h"
#include "engine/render/cameras/Camera.h"
#include "engine/sdk/MaxSdk.h"
#include "game/ads/AdManager.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/sdk/ads/AdMobService.h"
#include "game/sdk/ads/MaxSDKService.h"
#include "game/shop/Purchases.h"
#include "game/shop/offers/RewardSkinWindow.h"
#include "tests/game/support/AnalyticsObserver.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"

namespace engine::test {

using Shop::Progress;

// Sets up the ad services, the rewards and a lobby, and gives the tests ways to press buttons and
// to read labels and the profile. Buttons and labels are found by what they say or are called, so
// renaming one in the content breaks the tests that look for it.
class ShopFixture : public testing::Test {
protected:
    // The network's answer is set before MaxSDKService exists, because the service's first load
    // depends on it. The lobby comes after the services, and the 100 frames give it and the first
    // ads time to load.
    explicit ShopFixture(bool hasAds = true) {
        MaxSdk::Answers().hasAds = hasAds;
        SceneObject::Create("Max").Add<MaxSDKService>();
        SceneObject& adMob = SceneObject::Create("AdMob");
        adMob.Add<AdMobConsent>();
        adMob.Add<AdMobService>();
        SceneObject::Create("Rewards").Add<RewardSkins>().Init();
        stage.Load([] {
            SceneObject& eye = SceneObject::Create("Main Camera");
            eye.tag = Camera::MainTag;
            eye.Add<Camera>();
            SceneObject::Create("Controls").Add<LobbyStateController>();
            Content::AddLobbyUi(Content::AddSceneUi());
        });
        frames.Run(100);
    }

    /// The first active button with this name, parent name or label text; null if there is none.
    static Ref<PushButton> Button(std::string_view what) {
        for (const auto& button : Scenes::FindAll<PushButton>()) {
            const SceneObject& object = button->Object();
            if (object.IsBeingDestroyed()) continue;
            if (object.name == what || object.Parent()->name == what) return button;
            for (const auto& label : object.GetAllInChildren<Label>()) {
                if (label->Text() == what) return button;
            }
        }
        return nullptr;
    }
    // Compares the whole text of a label, not a part of it, and sees active labels only.
    static bool Shows(std::string_view text) {
        return std::ranges::count(Scenes::FindAll<Label>(), text, &Label::Text) > 0;
    }

    /// Taps, and runs frames until the loads that it starts have finished.
    void Tap(std::string_view what) {
        // Goes through the screen like a real touch, unlike Click, so a covered button isn't
        // reached. The button must exist: Button's result is used unchecked.
        Finger(frames).Tap(Button(what)->Object());
        frames.Run(20);
    }
    void DoubleTap(std::string_view what) {
        // The place is worked out once, because the first tap may remove or move the button. The
        // second tap then lands on whatever is there.
        const Vector2 place = Finger::CenterOf(Button(what)->Object());
        for (int i = 0; i < 2; ++i) Finger(frames).Tap(place);
        frames.Run(20);
    }
    /// Presses twice, and waits for the end of the ad and for the next one.
    void WatchAd(PushButton& button) {
        button.Click();
        // The second press comes while the first is still being dealt with, and must not count as
        // another view.
        button.Click();
        frames.Run(60, 0.1);
    }
    void PassMidnight() {
        // A whole day passes exactly one midnight, whatever the time at the start. The frames
        // after it let the counters and labels follow.
        frames.Skip(24 * 3600);
        frames.Run(5);
    }

    // Replaces the whole balance, so resources other than these two are dropped.
    static void Give(int32_t obolin, int32_t gems) {
        Progress().resource.resources = {{ResourceType::Obolin, obolin}, {ResourceType::Gem, gems}};
    }
    static int32_t Obolin() { return Progress().resource.GetAmmount(ResourceType::Obolin); }
    static int32_t Gems() { return Progress().resource.GetAmmount(ResourceType::Gem); }
    // True for lent skins as well as for bought ones.
    static bool Owns(const WeaponId& skin) { return Progress().weaponUnlockedStorage.HaveWeapon(skin); }
    static bool Wears(const WeaponId& skin) { return Progress().weaponSelectStorage.IsUsingSkin(skin); }

    // Has to be declared before frames, which refers into it. The observer and the recorder exist
    // before the constructor's body runs, so they also catch what the services do while starting.
    Stage stage;
    Frames& frames = stage.frames;
    AnalyticsObserver seen;
    LogRecorder log;
};

}  // namespace engine::test
