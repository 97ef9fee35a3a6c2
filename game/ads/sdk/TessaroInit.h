// The root of the in-house SDK layer, which stands between the game and the platform that it is published on. Part of
// the first scene; there is one in a process, and it outlives every scene.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/ads/sdk/AnalyticManager.h"
#include "game/ads/sdk/App.h"
#include "game/ads/sdk/IAdManager.h"
#include "game/ads/sdk/Language.h"
#include "game/ads/sdk/Platform.h"

namespace Tessaro {

class LocalisationManager;

class TessaroInit : public engine::Component {
public:
    // Set by the scene
    Tessaro::Platform _platform = Tessaro::Platform::None;

    static engine::Ref<TessaroInit> Instance();
    /// Everything below may be asked once this is true.
    static bool IsInitialized();

    Tessaro::Platform Platform() const { return _platform; }
    /// The player has a touch screen in place of keyboard and mouse.
    bool IsMobile() const { return engine::DeviceProfile::Current().IsPhone(); }
    Tessaro::Language Language() const { return _language; }
    Tessaro::App& App() { return _app; }
    const Tessaro::LocalisationManager& LocalisationManager() const { return *_localisationManager; }
    IAdManager& AdManager() { return *_adManager; }
    Tessaro::AnalyticManager& AnalyticManager() { return _analyticManager; }

    /// Takes the texts of that language from all tables of the game.
    void SwitchLanguage(Tessaro::Language language);

    TessaroInit();
    ~TessaroInit() override;
    void OnCreate() override;

private:
    engine::Task<> InitSdkAsync();

    Tessaro::Language _language = Tessaro::Language::English;
    Tessaro::App _app;
    std::unique_ptr<Tessaro::LocalisationManager> _localisationManager;
    std::unique_ptr<IAdManager> _adManager;
    Tessaro::AnalyticManager _analyticManager;
};

}  // namespace Tessaro
