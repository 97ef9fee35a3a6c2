#include "game/skins/CharacterSkinPart.h"

void CharacterSkinPart::SetMaterials(const std::vector<engine::MaterialRef>& materials) {
    // Taken here, since a body that is not shown in this view gets its skin before it has ever been active.
    if (_defaultMaterials.empty()) {
        for (auto& renderer : renderers) _defaultMaterials.push_back(renderer->sharedMaterials);
    }
    for (size_t i = 0; i < renderers.size(); ++i) {
        renderers[i]->sharedMaterials = materials.empty() ? _defaultMaterials.at(i) : materials;
    }
}

void CharacterSkinPart::SetActive(bool isActive) {
    for (auto& renderer : renderers) renderer->SetEnabled(isActive);
}
