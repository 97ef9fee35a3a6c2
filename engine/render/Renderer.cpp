/*
 * Enabled renderers register themselves in one shared list, which the scene geometry walks to have
 * them describe themselves. Each remembers its place there, so leaving needs no search. Materials
 * are shared until OwnMaterial puts a private copy in the first slot.
 */
#include "engine/render/Renderer.h"

#include "engine/render/SceneGeometry.h"

namespace engine {

namespace {

std::vector<Renderer*>& All() {
    static auto& all = *new std::vector<Renderer*>;
    return all;
}

}  // namespace

const std::vector<Renderer*>& Renderer::Running() { return All(); }

void Renderer::OnEnable() {
    _place = All().size();
    All().push_back(this);
}

// The last renderer takes over the freed place, so removal is quick but changes the order. Its
// _place must be updated before the pop; if this is the last one itself, both assignments change
// nothing.
void Renderer::OnDisable() {
    All().back()->_place = _place;
    All()[_place] = All().back();
    All().pop_back();
}

void Renderer::SetSharedMaterial(MaterialRef material) {
    if (sharedMaterials.empty()) sharedMaterials.emplace_back();
    sharedMaterials.front() = std::move(material);
}

Material& Renderer::OwnMaterial() {
    // Copies again if another material has been set since the last copy, so the result is the one
    // in the first slot.
    if (!_ownMaterial || SharedMaterial() != _ownMaterial) {
        MaterialRef shared = SharedMaterial();
        _ownMaterial = shared ? std::make_shared<Material>(*shared) : std::make_shared<Material>();
        SetSharedMaterial(_ownMaterial);
    }
    return *_ownMaterial;
}

const PropertyBlock* Renderer::SlotProperties(size_t slot) const {
    if (_slotProperties.empty()) return nullptr;
    auto found = _slotProperties.find(slot);
    return found == _slotProperties.end() ? nullptr : &found->second;
}

void MeshRenderer::Describe(SceneGeometry& scene) const {
    if (mesh) scene.AddSolid(*this, mesh);
}

float SkinnedMeshRenderer::BlendShapeWeight(int index) const {
    return index >= 0 && index < static_cast<int>(_weights.size()) ? _weights[index] : 0;
}

void SkinnedMeshRenderer::SetBlendShapeWeight(int index, float weight) {
    if (index < 0 || index >= static_cast<int>(blendShapes.size())) return;
    // Weights get their storage on the first valid set; the new ones start at 0.
    _weights.resize(blendShapes.size());
    _weights[index] = weight;
}

}  // namespace engine
