// The root of the in-house SDK layer, which sits between the game and the platform that it is published on. Part of the
// first scene; there is one in a process, and it outlives every scene.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/sdk/AnalyticManager.h"
#include "game/sdk/App.h"
#include "game/sdk/BuildType.h"
#include "game/sdk/Experiments.h"
#include "game/sdk/Language.h"
#include "game/sdk/Minigames.h"
#include "game/sdk/Platform.h"
#include "game/sdk/ads/IAdManager.h"
#include "game/sdk/portal/PortalPanels.h"

namespace Tessaro {

class LocalisationManager;
class SaveSystem;

class TessaroInit : public engine::Component {
public:
    // Set by the scene
    Tessaro::BuildType BuildType = Tessaro::BuildType::Android;
    Tessaro::Platform _platform = Tessaro::Platform::None;
    bool _isEnableTextSwitcher = false;  ///< a tool that hides all texts, for screenshots

    static constexpr const char* SDK_VERSION = "1.16.5";

    static engine::Ref<TessaroInit> Instance();
    /// Everything below may be asked once this is true. It stays false when the start failed.
    static bool IsInitialized();
    /// Also true after a start that failed.
    static bool HasTexts() { return Instance() && Instance()->_localisationManager; }
    /// Raised when a portal's page reports the Escape key.
    static engine::Event<>& OnEscapeButtonPressedEvent();

    Tessaro::Platform Platform() const { return _platform; }
    /// The player has a touch screen in place of keyboard and mouse.
    bool IsMobile() const;
    /// The game's language, and the device's own, named in English.
    Tessaro::Language Language() const { return _language; }
    const std::string& RawLang() const { return _rawLang; }
    // Only portals have these.
    const std::string& RawPlatformId() const { return _rawPlatformId; }
    bool IsDraft() const { return false; }

    bool IsGameDistribution() const { return BuildType == Tessaro::BuildType::GameDistribution; }
    bool IsLagged() const { return BuildType == Tessaro::BuildType::Lagged; }
    bool IsJio() const { return BuildType == Tessaro::BuildType::Jio; }
    bool IsGamePush() const { return BuildType == Tessaro::BuildType::GamePush; }
    bool IsBridge() const { return BuildType == Tessaro::BuildType::Bridge; }

    Tessaro::App& App() { return _app; }
    Tessaro::AnalyticManager& AnalyticManager() { return *_analyticManager; }
    IAdManager& AdManager() { return *_adManager; }
    const Tessaro::LocalisationManager& LocalisationManager() const { return *_localisationManager; }
    Tessaro::SaveSystem& SaveSystem() { return *_saveSystem; }
    Tessaro::Minigames& Minigames() { return _minigames; }
    Tessaro::Experiments& Experiments() { return _experiments; }
    Tessaro::LeaderboardManager& LeaderboardManager() { return _leaderboardManager; }
    Tessaro::CollectionPanel& CollectionPanel() { return _collectionPanel; }
    Tessaro::PromoGame& PromoGame() { return _promoGame; }

    // Ad managers pass the availability of their ads through these, so that the game can overrule it.
    static bool OverrideRewardAdAvailability(bool sdkValue) { return sdkValue; }
    static bool OverrideInterstitialAdAvailability(bool sdkValue) { return sdkValue; }
    static bool OverrideBannerAvailability(bool sdkValue) { return sdkValue; }

    /// Takes the texts of that language from all tables of the game.
    void SwitchLanguage(Tessaro::Language language);
    /// From the events of the platform's ads.
    void Unsubscribe() { _adManager->Unsubscribe(); }
    // Only portals need these.
    void SetYandexCurrency(const std::string& /*currencyName*/) {}
    void SetDefines() {}

    TessaroInit();
    ~TessaroInit() override;
    void OnCreate() override;

private:
    engine::Task<> Start();
    engine::Task<> InitSdkAsync();
    void CreateTools() const;
    static void OnEscapeButtonPressed();

    Tessaro::Language _language = Tessaro::Language::English;
    std::string _rawLang;
    std::string _rawPlatformId;
    std::unique_ptr<Tessaro::AnalyticManager> _analyticManager;
    std::unique_ptr<IAdManager> _adManager;
    std::unique_ptr<Tessaro::LocalisationManager> _localisationManager;
    std::unique_ptr<Tessaro::SaveSystem> _saveSystem;
    Tessaro::App _app;
    Tessaro::Minigames _minigames;
    Tessaro::Experiments _experiments;
    Tessaro::LeaderboardManager _leaderboardManager;
    Tessaro::CollectionPanel _collectionPanel;
    Tessaro::PromoGame _promoGame;
};

}  // namespace Tessaro
