// Starts the game: from the first frame to the loaded profile and on to the offline scene. Lives as long as the process
// and passes its frames, pauses and changes of focus on to the client's services.
#pragma once

#include "engine/Engine.h"
#include "game/base/inhouse/IInitializable.h"
#include "game/profile/identity/ABTestService.h"

class CharacterSkinsStorage;
class FirebaseInit;
class MobileControlsLayoutDefaults;
class RatingSpriteCollection;
class WeaponStorege;
struct TutorialPreparation;
struct TutorialSettings;

class GameInitializer : public engine::Component {
public:
    // Set by the scene
    std::shared_ptr<WeaponStorege> _weaponStorege;
    std::shared_ptr<CharacterSkinsStorage> _characterSkinsStorage;
    std::shared_ptr<RatingSpriteCollection> _ratingSpriteCollection;
    std::shared_ptr<MobileControlsLayoutDefaults> _mobileControlsLayouts;
    std::shared_ptr<const TutorialSettings> _tutorialSettings;
    ABTestService::TestMode _abTestMode = ABTestService::TestMode::Testing;
    int _abTestAcceptedVariant = 0;
    std::vector<engine::Ref<engine::Component>> _listInitializable;  ///< in this order, once the content is loaded

    static constexpr float MobileMaximumDeltaTime = 0.1f;

    /// Before the first scene: makes startup end in this scene instead of the tutorial and the lobby.
    static void StartIn(std::string scene);
    /// Startup has finished. Stays false if it failed.
    static bool IsInitialized();
    engine::Event<> OnInitialized;

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void OnDestroy() override { ABTestService::Dispose(); }

private:
    engine::Task<> Init();
    engine::Task<> Start();
    engine::Task<> ShowLoadingScreen();
    engine::Task<bool> InitializeClient();
    engine::Task<> InitializeTessaroSdk();
    engine::Task<> InitializeStorages();
    engine::Ref<FirebaseInit> FindFirebase() const;
    void InitializeListed();
    static void SetupApplicationSettings();
    static void ResumeServices();

    std::shared_ptr<TutorialPreparation> _tutorial;
};
