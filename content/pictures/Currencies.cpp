/*
 * Draws the coin and the gem from simple solid shapes and names each sprite after its enum value.
 * The first call of SpriteOf draws both, whichever is asked for, and later calls return the same
 * two. Register adds them to the sprites that texts can show.
 */
#include "content/pictures/Currencies.h"

#include "content/pictures/MeshPicture.h"
#include "engine/render/meshes/Shapes.h"
#include "engine/ui/text/RichText.h"

using namespace engine;

namespace {

constexpr MeshView view{128, 128};

/// A rim around a field, with a square hole.
SpriteRef DrawCoin() {
    // Cylinders stand upright, so a quarter turn about x shows their round face.
    const Quaternion facing = Euler(90, 0, 0);
    MeshBuilder mesh("Coin");
    mesh.Add(*Shapes::Cylinder(), Zero, {1, 0.1f, 1}, Color::White, facing);
    // Each layer lies 0.1 further towards negative z than the one before, which keeps it in front.
    mesh.NextPart().Add(*Shapes::Cylinder(), {0, 0, -0.1f}, {0.78f, 0.1f, 0.78f}, Color::White, facing);
    mesh.NextPart().Add(*Shapes::Box(), {0, 0, -0.2f}, {0.26f, 0.26f, 0.1f}, Color::White, Euler(0, 0, 45));
    constexpr Color colors[] = {Color::Rgb(0xF2A51F), Color::Rgb(0xFFD34A)};  // a light rim vanishes on yellow buttons
    return DrawMesh(EnumName(ResourceType::Obolin), *mesh.Build(), colors, view);
}

/// A flat crown on a long point.
SpriteRef DrawGem() {
    MeshBuilder mesh("Gem");
    // Turned upside down, so that the point is at the bottom.
    mesh.Add(*Shapes::Cone(), {0, -0.25f, 0}, {1, 0.7f, 1}, Color::White, Euler(180, 0, 0));
    mesh.NextPart().Add(*Shapes::Cylinder(), {0, 0.135f, 0}, {1, 0.08f, 1}, Color::White);
    mesh.NextPart().Add(*Shapes::Cone(), {0, 0.34f, 0}, {0.96f, 0.34f, 0.96f}, Color::White);
    // One colour for each part, in the order they were added.
    constexpr Color colors[] = {Color::Rgb(0x2FC4F0), Color::Rgb(0x9BF0FF), Color::Rgb(0x5FDCFA)};
    return DrawMesh(EnumName(ResourceType::Gem), *mesh.Build(), colors, view);
}

}  // namespace

const SpriteRef& SpriteOf(ResourceType currency) {
    static const auto& coin = *new SpriteRef(DrawCoin());
    static const auto& gem = *new SpriteRef(DrawGem());
    // Any value other than Gem gets the coin.
    return currency == ResourceType::Gem ? gem : coin;
}

void Currencies::Register() {
    for (const ResourceType currency : {ResourceType::Obolin, ResourceType::Gem}) TextSprites::Add(SpriteOf(currency));
}
