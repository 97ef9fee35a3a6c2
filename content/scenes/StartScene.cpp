/*
 * Builds the first scene in the order in which its parts need each other. The load screen and
 * splash come first, then a Services object whose components, together with the pre-match offer,
 * go to GameInitializer in a list. Ad services, network and launch configuration follow once the
 * initializer exists. The splash, the services and the offer carry DontDestroy, so that they
 * outlast this scene.
 */
#include "content/scenes/StartScene.h"

#include "content/scenes/LoadScreenWidgets.h"
#include "content/shop/AdOffers.h"
#include "content/sounds/GameMixer.h"
#include "content/sounds/MenuSounds.h"
#include "content/tutorial/Tutorial.h"
#include "content/ui/LogConsole.h"
#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/ui/events/EventSystem.h"
#include "game/analytics/outside/AppMetricaInit.h"
#include "game/analytics/outside/FirebaseInit.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/base/inhouse/DontDestroy.h"
#include "game/character/CoroutineHolder.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/loading/Splashscreen.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/identity/GPGSManager.h"
#include "game/sdk/TessaroInit.h"
#include "game/sdk/ads/AdMobService.h"
#include "game/sdk/ads/AppsFlyerAdAndIAPCallbacks.h"
#include "game/sdk/ads/MaxSDKService.h"
#include "game/shop/offers/PreMatchWeaponOffer.h"
#include "game/shop/offers/RewardSkins.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "game/startup/DebugConsoleActivator.h"
#include "game/startup/GameInitializer.h"
#include "game/tutorial/TutorialSettings.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;

// Consent and service sit together on one AdMob object, with consent added first; the other ad
// components get an object each.
static void AddAdServices() {
    SceneObject::Create("Max").Add<MaxSDKService>();
    SceneObject::Create("AppsFlyer").Add<AppsFlyerAdAndIAPCallbacks>();
    SceneObject::Create("AppsFlyer Ad Revenue").Add<AppsFlyerAdRevenueHandler>();
    SceneObject& adMob = SceneObject::Create("AdMob");
    adMob.Add<AdMobConsent>();
    adMob.Add<AdMobService>();
}

void Content::BuildStartScene() {
    BuildLoadScreen();
    SceneObject& splash = SceneObject::Create("Splash");
    splash.Add<DontDestroy>();  // it is shown between all later scenes
    SceneObject& canvas = BuildSplashCanvas();
    // Hung under the splash so that the canvas is kept along with it; left at the top level, it
    // would go with the scene.
    canvas.SetParent(&splash);
    splash.Add<Splashscreen>([&](Splashscreen& screen) { screen._canvas = canvas; });

    SceneObject& services = SceneObject::Create("Services");
    services.Add<DontDestroy>();
    services.Add<EventSystem>();  // windows can be answered between all later scenes too
    services.Add<AppMetricaInit>(
        [](AppMetricaInit& metrics) { metrics._apiKey = URIAddresses::Hosts().appMetricaKey; });
    // This and the following references are collected for the initializer's list below, so a new
    // service that needs initializing has to be added there as well as here.
    auto& firebase = services.Add<FirebaseInit>();
    auto& volumes = AddAudioController(services);
    auto& menuSounds = AddMenuSounds(services);
    auto& input = services.Add<InputListenerInitializer>();
    auto& routines = services.Add<CoroutineHolder>();
    auto& rewardSkins = services.Add<RewardSkins>();
    auto& weaponOffer = AddPreMatchOffer();

    SceneObject::Create("Game Initializer").Add<GameInitializer>([&](GameInitializer& start) {
        // These lookups go by asset name, a plain string, so the compiler does not notice when an
        // asset is renamed.
        start._weaponStorege = Assets::Find<WeaponStorege>("WeaponStorege");
        start._characterSkinsStorage = Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
        start._ratingSpriteCollection = Assets::Find<RatingSpriteCollection>("RatingSpriteCollection");
        start._mobileControlsLayouts = Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults");
        start._tutorialSettings = Assets::Find<TutorialSettings>(Tutorial::SettingsKey);
        start._listInitializable = {firebase, volumes, menuSounds, input, routines, rewardSkins, weaponOffer};
    });

    // All of these report to the analytics, whose session the initializer has started.
    AddAdServices();
    SceneObject::Create("Tessaro").Add<Tessaro::TessaroInit>();
    SceneObject::Create("Network Config").Add<NetworkConfigLoader>();
    SceneObject& configuration = SceneObject::Create("Launch Configuration");
    configuration.Add<GameLaunchConfiguration>();
    configuration.Add<DebugConsoleActivator>(
        [](DebugConsoleActivator& activator) { activator._debugConsole = AddLogConsole(); });
    // Other devices get no GPGSManager here, so code that looks for one must cope with its
    // absence.
    if (DeviceProfile::Current().IsPhone()) SceneObject::Create("Play Games").Add<GPGSManager>();
}
