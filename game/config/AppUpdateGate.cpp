/*
 * Holds one verdict for the process, which the getters read. Evaluate derives it from the launch
 * configuration and shows nothing; RequireFromServer turns it into a requirement and goes on to
 * the screen. ShowRequiredScreen acts only on a required update, and puts up its screen once.
 */
#include "game/config/AppUpdateGate.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/device/DeviceProfile.h"
#include "engine/scene/Template.h"
#include "engine/text/Unicode.h"
#include "game/config/AppVersion.h"
#include "game/config/JObjects.h"

using engine::Log;

namespace {

struct Verdict {
    AppUpdateRequirement requirement = AppUpdateRequirement::None;
    std::string requiredVersion;
    std::string targetVersion;
    std::string storeUrl;
};

struct State {
    Verdict verdict;
    // Evaluate leaves this as it is; only a server refusal replaces it.
    std::string source = "launch_config";
    bool isScreenShown = false;
};

State& Get() {
    // Never destroyed, so the references that the getters return stay valid up to the end of the
    // process. Their text changes with the next verdict.
    static auto& state = *new State;
    return state;
}

const std::string& Current() { return engine::DeviceProfile::Current().appVersion; }

}  // namespace

void AppUpdateGate::Evaluate(const std::optional<JObjectLaunchConfig>& config) {
    // Starts from an empty verdict, so nothing of an earlier one remains. Without a configuration
    // there is no requirement and no store address.
    Verdict& verdict = Get().verdict = {};
    if (!config) return;
    verdict.storeUrl = engine::Trim(config->AndroidStoreUrl);
    // The minimum is checked first and wins: build 1.4 with minimum 1.5 and target 1.6 is a
    // required update, and the target version reads 1.5.
    if (AppVersion::IsNewer(config->AndroidMinVersion, Current())) {
        verdict.requirement = AppUpdateRequirement::Required;
        verdict.requiredVersion = verdict.targetVersion = engine::Trim(config->AndroidMinVersion);
        Log::Warning("[AppUpdateGate] Версия {} ниже минимальной {}: запуск заблокирован.", Current(),
                     verdict.requiredVersion);
    } else if (AppVersion::IsNewer(config->AndroidTargetVersion, Current())) {
        verdict.requirement = AppUpdateRequirement::Optional;
        verdict.targetVersion = engine::Trim(config->AndroidTargetVersion);
    }
}

void AppUpdateGate::RequireFromServer(const std::string& source) {
    // A requirement that already stands keeps its source and versions, and only the screen is
    // tried again. A new one from the server keeps the target version that Evaluate may have
    // found.
    if (!BlocksStartup()) {
        Get().verdict.requirement = AppUpdateRequirement::Required;
        Get().source = source.empty() ? "server" : source;
        Log::Warning("[AppUpdateGate] Версия {} устарела по ответу сервера ({}).", Current(), Source());
    }
    ShowRequiredScreen();
}

void AppUpdateGate::ShowRequiredScreen() {
    if (!BlocksStartup() || Get().isScreenShown) return;
    auto screen = engine::Assets::Find<engine::Template>(RequiredScreenResource);
    if (!screen) {
        Log::Error("[AppUpdateGate] Не найден префаб блокирующего окна: Resources/{}", RequiredScreenResource);
        return;
    }
    // Set only once the template is found, so after a failed search a later call can try again.
    Get().isScreenShown = true;
    screen->Instantiate().KeepAcrossScenes();
}

AppUpdateRequirement AppUpdateGate::Requirement() { return Get().verdict.requirement; }
const std::string& AppUpdateGate::RequiredVersion() { return Get().verdict.requiredVersion; }
const std::string& AppUpdateGate::TargetVersion() { return Get().verdict.targetVersion; }
const std::string& AppUpdateGate::StoreUrl() { return Get().verdict.storeUrl; }
const std::string& AppUpdateGate::Source() { return Get().source; }
