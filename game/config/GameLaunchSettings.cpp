/*
 * Looks up the build's switches by resource name, and supplies the message for a build that has no
 * such asset and runs on the defaults.
 */
#include "game/config/GameLaunchSettings.h"

#include "game/base/addresses/BuiltInSettings.h"

const GameLaunchSettings& GameLaunchSettings::Instance() {
    return BuiltInSettings<GameLaunchSettings>(
        ResourceName,
        "[GameLaunchSettings] Нет ассета Resources/GameLaunchSettings, взяты значения по умолчанию. Создаётся из "
        "Tools/Сборка и платформа/Build Window.");
}
