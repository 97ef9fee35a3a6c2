// Parts of a body of which a skin shows one kind.
#pragma once

#include "engine/render/Renderer.h"
#include "game/skins/CharacterSkinData.h"

class CharacterSkinPart : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::Renderer>> renderers;

    /// An empty list restores the renderers' original materials.
    void SetMaterials(const std::vector<engine::MaterialRef>& materials);
    /// Shows or hides the part; its object stays as it is.
    void SetActive(bool isActive);

private:
    std::vector<std::vector<engine::MaterialRef>> _defaultMaterials;
};

class CharacterPartHead : public CharacterSkinPart {
public:
    // Set by the scene
    CharacterPartHeadType type = CharacterPartHeadType::Standard;
};

class CharacterPartBoots : public CharacterSkinPart {
public:
    // Set by the scene
    CharacterPartBootsType type = CharacterPartBootsType::Standard;
};
