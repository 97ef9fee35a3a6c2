// Show something in the player's language: a text by key, a picture or a texture for each language.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

#include <string>

namespace Tessaro {

class LocalisationText : public engine::Component {
public:
    // Set by the scene
    std::string _key;

    /// Writes it onto the label of its object. The SDK layer must be ready.
    void Show();

    /// Shows it as soon as the SDK layer is ready.
    void OnStart() override;

private:
    engine::Task<> ShowWhenReady();
};

class LocalisationImage : public engine::Component {
public:
    // Set by the scene
    engine::SpriteRef _ruSprite, _enSprite, _trSprite, _esSprite, _deSprite, _jaSprite;

    void Show();
    void OnStart() override { Show(); }
};

class LocalisationTexture : public engine::Component {
public:
    using Texture = std::shared_ptr<const engine::Image>;

    // Set by the scene
    Texture _ruTexture, _enTexture, _trTexture, _esTexture, _deTexture, _jaTexture;

    void Show();
    void OnStart() override { Show(); }
};

}  // namespace Tessaro
