/*
 * Copies a scene's settings into the current render environment. OnCreate registers the component
 * and OnStart applies its own settings; other settings can be applied later through Instance.
 */
#include "game/world/effects/SceneLighting.h"

#include "engine/render/Environment.h"
#include "game/base/inhouse/InstanceSlot.h"

using namespace engine;

static constexpr auto& Registered = InstanceSlot<SceneLighting>;

Ref<SceneLighting> SceneLighting::Instance() { return Registered(); }
// A later scene's lighting simply takes the place of the earlier one.
void SceneLighting::OnCreate() { Registered() = *this; }

void SceneLighting::Apply(const SceneLightingSettings& settings) {
    Environment& around = Environment::Current();
    // The sun comes from the component, not from the settings, so applying other settings keeps
    // it.
    around.sun = _sun;
    around.sky = settings.skyboxMaterial;
    around.shadowColor = settings.realtimeShadowColor;
    around.fogColor = settings.fogColor;
    around.fogStart = settings.fogRange.x;
    around.fogEnd = settings.fogRange.y;
    // Only the fields that the chosen mode uses are written; Gradient, for example, leaves the
    // intensity alone.
    switch (settings.ambientMode) {
        using enum SceneLightingSettings::AmbientType;
        case Skybox:
            around.ambientMode = AmbientMode::Sky;
            around.ambientIntensity = settings.intensityMultiplier;
            break;
        case Gradient:
            around.ambientMode = AmbientMode::Gradient;
            around.ambientSky = settings.skyColor;
            around.ambientEquator = settings.equatorColor;
            around.ambientGround = settings.groundColor;
            break;
        case Color:
            around.ambientMode = AmbientMode::Flat;
            around.ambientColor = settings.ambientColor;
            break;
    }
}
