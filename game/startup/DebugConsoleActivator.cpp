/*
 * Decides whether the console object is active once the remote config has loaded, immediately or
 * through its event.
 */
#include "game/startup/DebugConsoleActivator.h"

#include "engine/scene/SceneObject.h"
#include "game/config/GameLaunchConfiguration.h"

void DebugConsoleActivator::OnStart() {
    auto& configuration = GameLaunchConfiguration::Instance();
    if (configuration.RemoteConfigLoaded()) return Apply();
    configuration.OnRemoteConfigLoaded.Subscribe(*this, [this] { Apply(); });
}

void DebugConsoleActivator::Apply() {
    const bool isForced = GameLaunchConfiguration::Settings().ForceDebugConsole;
    if (isForced) {
        engine::Log::Error("[DebugConsoleActivator] Debug console force enabled. Use it only for dev builds");
    }
    // Forcing wins over the remote flag; with both false the object is switched off.
    _debugConsole->SetActive(isForced || GameLaunchConfiguration::Instance().ShowDebugConsole());
}
