/*
 * Lights a scene from one description: a new object, turned to the given angles, carries both the
 * sun's light and the scene's lighting settings, which hold the sky's material.
 */
#include "content/places/Sky.h"

#include "game/world/effects/SceneLighting.h"

using namespace engine;

void Content::AddSky(const Sky& sky) {
    auto material = std::make_shared<Material>(Shader::Find("Sky"));
    material->SetColor(SkyProperty::Top, Color::Rgb(sky.top));
    material->SetColor(SkyProperty::Horizon, Color::Rgb(sky.horizon));
    material->SetColor(SkyProperty::Ground, Color::Rgb(sky.ground));

    SceneObject& sun = SceneObject::Create("Sun");
    sun.SetRotation(Euler(sky.sunAngles.x, sky.sunAngles.y, 0));
    sun.Add<SceneLighting>([&](SceneLighting& lighting) {
        // The fog takes the horizon's colour, so that distant things fade into the sky without an
        // edge.
        lighting._settings = {.skyboxMaterial = material,
                              .realtimeShadowColor = Color::Rgb(sky.shadow),
                              .intensityMultiplier = sky.ambient,
                              .fogColor = Color::Rgb(sky.horizon),
                              .fogRange = sky.fog};
        lighting._sun = sun.Add<Light>([&](Light& light) {
            light.kind = LightKind::Sun;
            light.color = Color::Rgb(sky.sun);
            light.intensity = sky.sunIntensity;
        });
    });
}
