/*
 * Each function adds one weapon component to the root it is given and hands it what it refers to:
 * an audio source, a placing indicator, or a portal template with its skin. The right side of an
 * assignment runs first, so the audio source is on the root before the gun's or saw's component
 * is.
 */
#include "content/weapons/OwnerWeapons.h"

#include "content/Meshes.h"
#include "content/sounds/GameMixer.h"
#include "content/weapons/PortalLooks.h"
#include "engine/render/meshes/Shapes.h"
#include "game/weapons/kinds/guns/Minigun.h"
#include "game/weapons/kinds/melee/Chainsaw.h"
#include "game/weapons/kinds/placers/JumpPadPlacer.h"
#include "game/weapons/kinds/placers/PortalGun.h"

using namespace engine;

/// A ghost of the pad, with a post that points the way it will toss.
static MeshRenderer& AddPadIndicator(SceneObject& root) {
    // Mesh and material are static, so the indicators share one of each.
    static const MeshRef ghost = MeshBuilder("Pad indicator")
                                     .Add(*Shapes::Cylinder(), {0, 0.05f, 0}, {1.6f, 0.08f, 1.6f})
                                     .Add(*Shapes::Cylinder(), {0, 0.35f, 0}, {0.14f, 0.5f, 0.14f})
                                     .Add(*Shapes::Cone(), {0, 0.78f, 0}, {0.42f, 0.36f, 0.42f})
                                     .Build();
    static const MaterialRef glass = Material::MakeUnlit(Color::White.WithAlpha(0.5f));
    // Starts inactive, so the ghost stays hidden until something activates it.
    MeshRenderer& renderer = Content::AddRenderer(SceneObject::CreateInactive("Indicator", &root), ghost, {glass});
    renderer.castsShadow = false;
    return renderer;
}

void OwnerWeapons::Minigun(SceneObject& root) {
    root.Add<WeaponSpace::Minigun>()._audioWarmingUp = Content::AddSource(root);
}

void OwnerWeapons::Chainsaw(SceneObject& root) {
    root.Add<WeaponSpace::Chainsaw>()._audioWarming = Content::AddSource(root);
}

void OwnerWeapons::JumpPadPlacer(SceneObject& root) {
    auto& placer = root.Add<WeaponSpace::JumpPadPlacer>();
    placer._placeIndicatorRenderer = AddPadIndicator(root);
    // Renderer and object belong to the same "Indicator", so take the second from the first.
    placer._placeIndicator = placer._placeIndicatorRenderer->Object();
}

void OwnerWeapons::PortalGun(SceneObject& root) {
    auto& gun = root.Add<WeaponSpace::PortalGun>();
    // A pointer to the global template, not a copy of it.
    gun._playerPortalTemplate = &PortalLooks::ownerPortal;
    gun._defaultPortalSkin = PortalLooks::DefaultSkin();
}
