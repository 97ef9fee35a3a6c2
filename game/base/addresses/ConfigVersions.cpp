/*
 * Loads the versions on the first call and returns the same object afterwards, with the defaults
 * if the asset is missing.
 */
#include "game/base/addresses/ConfigVersions.h"

#include "game/base/addresses/BuiltInSettings.h"

const ConfigVersions& ConfigVersions::Instance() {
    return BuiltInSettings<ConfigVersions>(
        ResourceName,
        "[ConfigVersions] Нет ассета Resources/ConfigVersions, взята версия по умолчанию 1.9.0. Создаётся из "
        "Tools/Сборка и платформа/Build Window.");
}
