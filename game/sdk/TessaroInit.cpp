/*
 * Starts the SDK layer and owns its managers. OnCreate registers the single instance and builds
 * the ad and analytics managers, then Start runs InitSdkAsync, which reads the language and
 * platform, creates the save system and the texts, and sets the initialized flag last. The steps
 * are spread over several frames and each stage is reported to the initialization analytics. Until
 * the flag is set, the save system and the texts may not exist.
 */
#include "game/sdk/TessaroInit.h"

#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/scene/Template.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/SdkInitializationAnalytics.h"
#include "game/sdk/LocalisationManager.h"
#include "game/sdk/SaveSystem.h"
#include "game/sdk/ads/AdManagerAndroid.h"
#include "game/sdk/console/TextSwitcher.h"
#include "game/sdk/portal/TessaroJS.h"
#include "game/social/chat/ChatFilter.h"

using engine::Assets;
using engine::Log;
using engine::NextFrame;
using engine::Task;
using Project::Scripts::Analytics::Facades::SdkInitializationAnalytics;

namespace Tessaro {

namespace {

struct State {
    engine::Ref<TessaroInit> instance;
    bool isInitialized = false;
    engine::Event<> escapePressed;
};

// Created on first use and never destroyed, so the static accessors work at any time, even before
// an instance exists or during shutdown.
State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

engine::Ref<TessaroInit> TessaroInit::Instance() { return Get().instance; }
bool TessaroInit::IsInitialized() { return Get().isInitialized; }
engine::Event<>& TessaroInit::OnEscapeButtonPressedEvent() { return Get().escapePressed; }
bool TessaroInit::IsMobile() const { return TessaroJS::TSR_IsMobile(); }

// Defined here because the header only forward-declares LocalisationManager and SaveSystem, and
// their unique_ptr members need the complete types to be destroyed.
TessaroInit::TessaroInit() = default;
TessaroInit::~TessaroInit() = default;

void TessaroInit::OnCreate() {
    // A further copy of the component stops here, with no managers of its own, so the running
    // instance and its state stay untouched.
    if (Get().instance) return;
    Get().instance = this;
    Object().KeepAcrossScenes();
    // Windows ask for these at any time.
    _adManager = std::make_unique<AdManagerAndroid>(_platform);
    _analyticManager = std::make_unique<AnalyticManagerAndroid>();
    Start().Forget();
}

// Nobody awaits this task, so errors are caught and reported here. After a failure the texts are
// loaded in whatever language is known by then: English if the build type was refused, since that
// check runs before the language is read.
Task<> TessaroInit::Start() {
    SdkInitializationAnalytics::Started();
    try {
        co_await InitSdkAsync();
    } catch (const std::exception& error) {
        SdkInitializationAnalytics::Failed(error);
        Log::Exception(error);
        SwitchLanguage(_language);  // the player has to be told that startup has stopped
    }
}

Task<> TessaroInit::InitSdkAsync() {
    if (BuildType == BuildType::None) throw std::invalid_argument("BuildType cannot be NONE!");
    TessaroJS::TSR_AddListenerEscapeButton(&TessaroInit::OnEscapeButtonPressed);
    _platform = TessaroJS::TSR_GetCurrentPlatform();
    _language = TessaroJS::TSR_GetLanguage();
    _rawLang = engine::DeviceProfile::Current().language;
    co_await NextFrame();
    SdkInitializationAnalytics::ParametersLoaded(_rawLang, _rawPlatformId);

    _saveSystem = std::make_unique<Tessaro::SaveSystem>(BuildType);
    co_await NextFrame();
    SdkInitializationAnalytics::ManagersCreated();
    co_await NextFrame();

    // Records the current time scale and audio pause as the state to return to after an ad.
    _adManager->Init();
    ChatFilter::Init();
    SdkInitializationAnalytics::ServicesInitialized();
    SwitchLanguage(_language);
    SdkInitializationAnalytics::LocalizationInitialized();
    _adManager->Subscribe();
    co_await NextFrame();
    SdkInitializationAnalytics::SubscriptionsConfigured();

    CreateTools();
    co_await NextFrame();
    Log::Warning("TESSARO_SDK_{}", SDK_VERSION);
    // Must follow everything above: waiting code such as LocalisationText uses the managers as
    // soon as it sees this flag.
    Get().isInitialized = true;
    SdkInitializationAnalytics::Completed(_rawLang, _rawPlatformId);
    _analyticManager->SendAnalyticCustom("TSR_SDK", "INITED");
}

// Replaces the manager as a whole, so references taken from LocalisationManager() earlier become
// invalid. Labels keep their old text until they are shown again.
void TessaroInit::SwitchLanguage(Tessaro::Language language) {
    _localisationManager =
        std::make_unique<Tessaro::LocalisationManager>(language, Assets::FindAll<LocalisationDataSO>("Localisation"));
    _language = language;
}

void TessaroInit::CreateTools() const {
    if (_isEnableTextSwitcher) Assets::Find<engine::Template>(TextSwitcher::ResourcePath)->Instantiate();
}

// Static, so that it can be registered as a plain function. It reaches the event through the
// shared state and needs no instance.
void TessaroInit::OnEscapeButtonPressed() {
    Log::Info("User pressed Escape");
    Get().escapePressed.Raise();
}

}  // namespace Tessaro
