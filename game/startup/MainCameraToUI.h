// Shows a blurred still of the game on the picture of its object, as a backdrop.
#pragma once

#include "engine/render/Material.h"
#include "engine/ui/Picture.h"

class MainCameraToUI : public engine::Component {
public:
    // Set by the scene
    float _blure = 20;

    static constexpr const char* BlurShaderName = "Custom/StochasticBlur";
    static constexpr int BlurDownscale = 2;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Ref<engine::Picture> _rawImage;
    engine::MaterialRef _blurMaterial;  ///< null when the still stays sharp
};
