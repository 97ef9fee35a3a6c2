/*
 * Sets up the SDK layer over several frames. OnCreate claims the process-wide instance, makes the
 * ad manager and starts InitSdkAsync, which loads the texts, starts the ads and finally raises the
 * flag behind IsInitialized. Instance and flag share one State that is never destroyed.
 */
#include "game/ads/sdk/TessaroInit.h"

#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/tasks/Waits.h"
#include "engine/text/EnumNames.h"
#include "game/ads/sdk/AdManagerAndroid.h"
#include "game/ads/sdk/LocalisationManager.h"

namespace Tessaro {

namespace {

struct State {
    engine::Ref<TessaroInit> instance;
    bool isInitialized = false;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

engine::Ref<TessaroInit> TessaroInit::Instance() { return Get().instance; }
bool TessaroInit::IsInitialized() { return Get().isInitialized; }

TessaroInit::TessaroInit() = default;
TessaroInit::~TessaroInit() = default;

void TessaroInit::OnCreate() {
    if (Get().instance) return;
    Get().instance = this;
    Object().KeepAcrossScenes();
    _adManager = std::make_unique<AdManagerAndroid>(_platform);
    InitSdkAsync().Forget();
}

engine::Task<> TessaroInit::InitSdkAsync() {
    const std::string& deviceLanguage = engine::DeviceProfile::Current().language;
    // A device language that matches no enum name falls back to English.
    const auto language = engine::ParseEnum<Tessaro::Language>(deviceLanguage).value_or(Tessaro::Language::English);
    co_await engine::NextFrame();
    SwitchLanguage(language);
    _adManager->Init();
    co_await engine::NextFrame();
    // Raised last, because LocalisationManager() dereferences a pointer that stays null until
    // SwitchLanguage has run.
    Get().isInitialized = true;
}

void TessaroInit::SwitchLanguage(Tessaro::Language language) {
    // Destroys the previous manager, so a reference from LocalisationManager() must not be kept
    // across a switch.
    _localisationManager = std::make_unique<Tessaro::LocalisationManager>(
        language, engine::Assets::FindAll<LocalisationDataSO>("Localisation"));
    _language = language;
}

}  // namespace Tessaro
