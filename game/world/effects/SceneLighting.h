// The sky, the sun and the fog of a scene, applied when it starts.
#pragma once

#include "engine/render/Light.h"
#include "engine/render/Material.h"

struct SceneLightingSettings {
    enum class AmbientType { Skybox = 0, Gradient = 1, Color = 2 };

    engine::MaterialRef skyboxMaterial;
    engine::Color realtimeShadowColor{0.42f, 0.478f, 0.627f};
    AmbientType ambientMode = AmbientType::Skybox;
    float intensityMultiplier = 1;  ///< of the sky's light
    engine::Color skyColor{0.212f, 0.227f, 0.259f};
    engine::Color equatorColor{0.114f, 0.125f, 0.133f};
    engine::Color groundColor{0.047f, 0.043f, 0.035f};
    engine::Color ambientColor{0.212f, 0.227f, 0.259f};
    engine::Color fogColor{0.72f, 0.82f, 0.92f};
    engine::Vector2 fogRange{40, 300};  ///< metres
};

class SceneLighting : public engine::Component {
public:
    // Set by the scene
    SceneLightingSettings _settings;
    engine::Ref<engine::Light> _sun;

    /// The one that was created last.
    static engine::Ref<SceneLighting> Instance();

    /// What belongs to another ambient mode stays as it was.
    void Apply(const SceneLightingSettings& settings);

    void OnCreate() override;
    void OnStart() override { Apply(_settings); }
};
