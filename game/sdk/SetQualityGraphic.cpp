/*
 * Applies the quality level stored under "Quality", or level 1 when none is stored.
 */
#include "game/sdk/SetQualityGraphic.h"

#include "engine/storage/Preferences.h"
#include "game/profile/PlayerSettings.h"

void Tessaro::SetQualityGraphic::SetQuality() {
    GraphicsSettingsData::ApplyQuality(engine::Preferences::GetInt("Quality", 1));
}
