#include "game/skins/CharacterSkinPart.h"

void CharacterSkinPart::OnCreate() {
    for (auto& renderer : renderers) _defaultMaterials.push_back(renderer->sharedMaterials);
}

void CharacterSkinPart::SetMaterials(const std::vector<engine::MaterialRef>& materials) {
    for (size_t i = 0; i < renderers.size(); ++i) {
        renderers[i]->sharedMaterials = materials.empty() ? _defaultMaterials.at(i) : materials;
    }
}

void CharacterSkinPart::SetActive(bool isActive) {
    for (auto& renderer : renderers) renderer->SetEnabled(isActive);
}
