#include "content/weapons/WeaponShapes.h"

#include "engine/render/Shapes.h"

#include <map>

using namespace engine;

namespace {

enum Solid { Box, Rod, Ball, Cone };
enum Part { Body, Detail };

struct Piece {
    Part part;
    Solid solid;
    float back, front;    ///< along z
    float height, width;  ///< a rod or cone is as thick as it is high
    float up;             ///< of its middle
    float turn = 0;       ///< in degrees, its front upwards
    float side = 0;
};

// clang-format off
const std::map<WeaponKey, std::vector<Piece>> pieces = {
    {WeaponKey::SCAR, {
        {Body, Box, -0.08f, 0.28f, 0.09f, 0.055f, 0.06f}, {Body, Box, -0.34f, -0.08f, 0.1f, 0.045f, 0.035f},
        {Body, Box, 0.28f, 0.46f, 0.06f, 0.05f, 0.065f}, {Detail, Rod, 0.46f, 0.64f, 0.022f, 0, 0.07f},
        {Detail, Box, 0.07f, 0.14f, 0.17f, 0.035f, -0.06f, 12}, {Detail, Box, -0.04f, 0.02f, 0.13f, 0.035f, -0.04f, -14},
        {Detail, Rod, 0, 0.2f, 0.045f, 0, 0.135f}, {Detail, Box, 0.06f, 0.12f, 0.03f, 0.02f, 0.11f}}},
    {WeaponKey::M16, {
        {Body, Box, -0.08f, 0.24f, 0.075f, 0.045f, 0.06f}, {Body, Box, -0.36f, -0.08f, 0.085f, 0.04f, 0.03f, 6},
        {Body, Rod, 0.24f, 0.5f, 0.055f, 0, 0.06f}, {Detail, Rod, 0.5f, 0.72f, 0.018f, 0, 0.065f},
        {Detail, Box, 0.06f, 0.12f, 0.14f, 0.03f, -0.05f, 8}, {Detail, Box, -0.04f, 0.01f, 0.12f, 0.035f, -0.03f, -14},
        {Detail, Box, -0.02f, 0.16f, 0.02f, 0.02f, 0.13f}, {Detail, Box, -0.02f, 0.02f, 0.05f, 0.02f, 0.11f},
        {Detail, Box, 0.12f, 0.16f, 0.05f, 0.02f, 0.11f}, {Detail, Box, 0.5f, 0.52f, 0.07f, 0.015f, 0.1f}}},
    {WeaponKey::AWP, {
        {Body, Box, -0.1f, 0.3f, 0.08f, 0.05f, 0.04f}, {Body, Box, -0.44f, -0.1f, 0.12f, 0.05f, 0.01f, 4},
        {Detail, Rod, 0.3f, 0.88f, 0.026f, 0, 0.06f}, {Detail, Rod, 0.88f, 0.96f, 0.05f, 0, 0.06f},
        {Detail, Rod, -0.06f, 0.26f, 0.05f, 0, 0.13f}, {Detail, Rod, 0.2f, 0.28f, 0.075f, 0, 0.13f}, {Detail, Box, 0.04f, 0.14f, 0.04f, 0.02f, 0.1f},
        {Detail, Box, 0.06f, 0.14f, 0.09f, 0.035f, -0.03f}, {Detail, Rod, -0.02f, 0.02f, 0.02f, 0, 0.07f, 0, 0.05f}}},
    {WeaponKey::Minigun, {
        {Body, Box, -0.24f, 0.12f, 0.18f, 0.16f, 0}, {Body, Rod, 0.12f, 0.2f, 0.17f, 0, 0},
        {Detail, Rod, 0.2f, 0.72f, 0.034f, 0, 0.05f}, {Detail, Rod, 0.2f, 0.72f, 0.034f, 0, -0.05f},
        {Detail, Rod, 0.2f, 0.72f, 0.034f, 0, 0, 0, 0.05f}, {Detail, Rod, 0.2f, 0.72f, 0.034f, 0, 0, 0, -0.05f},
        {Detail, Rod, 0.6f, 0.63f, 0.16f, 0, 0}, {Detail, Box, -0.18f, 0.06f, 0.03f, 0.035f, 0.165f}, {Detail, Box, -0.18f, -0.15f, 0.08f, 0.035f, 0.12f},
        {Detail, Box, 0.03f, 0.06f, 0.08f, 0.035f, 0.12f},
        {Body, Box, -0.2f, 0, 0.16f, 0.14f, -0.16f}}},
    {WeaponKey::RPG, {
        {Body, Rod, -0.5f, 0.46f, 0.1f, 0, 0.06f}, {Detail, Cone, -0.64f, -0.48f, 0.17f, 0, 0.06f},
        {Detail, Rod, 0.46f, 0.56f, 0.13f, 0, 0.06f}, {Detail, Cone, 0.56f, 0.74f, 0.13f, 0, 0.06f},
        {Detail, Box, -0.03f, 0.03f, 0.15f, 0.035f, -0.06f, -10}, {Detail, Box, 0.14f, 0.19f, 0.12f, 0.035f, -0.05f},
        {Detail, Box, 0.02f, 0.08f, 0.08f, 0.02f, 0.14f}}},
    {WeaponKey::GrenadeLauncher, {
        {Body, Rod, 0.02f, 0.18f, 0.16f, 0, 0.04f}, {Body, Rod, 0.18f, 0.46f, 0.075f, 0, 0.07f},
        {Body, Box, -0.3f, -0.06f, 0.1f, 0.045f, 0.02f}, {Detail, Box, -0.08f, 0.04f, 0.05f, 0.05f, 0.06f},
        {Detail, Box, -0.06f, 0, 0.13f, 0.035f, -0.05f, -12}, {Detail, Rod, 0.46f, 0.5f, 0.095f, 0, 0.07f},
        {Detail, Box, 0.24f, 0.29f, 0.11f, 0.035f, -0.03f}}},
    {WeaponKey::ExoGun, {
        {Body, Box, -0.14f, 0.24f, 0.12f, 0.08f, 0.05f}, {Body, Ball, 0, 0.16f, 0.16f, 0.13f, 0.08f},
        {Detail, Rod, 0.24f, 0.44f, 0.05f, 0, 0.06f}, {Detail, Rod, 0.3f, 0.32f, 0.11f, 0, 0.06f},
        {Detail, Rod, 0.36f, 0.38f, 0.09f, 0, 0.06f}, {Detail, Ball, 0.43f, 0.49f, 0.06f, 0.06f, 0.06f},
        {Detail, Box, -0.06f, 0, 0.13f, 0.035f, -0.06f, -12}}},
    {WeaponKey::EnergyRifle, {
        {Body, Box, -0.32f, 0.06f, 0.1f, 0.05f, 0.04f}, {Body, Box, 0.06f, 0.5f, 0.035f, 0.05f, 0.1f},
        {Body, Box, 0.06f, 0.5f, 0.035f, 0.05f, 0.01f}, {Detail, Rod, 0.06f, 0.56f, 0.035f, 0, 0.055f},
        {Detail, Ball, -0.06f, 0.04f, 0.1f, 0.08f, 0.05f}, {Detail, Box, -0.08f, -0.02f, 0.13f, 0.035f, -0.06f, -12}}},
    {WeaponKey::Bow, {
        {Body, Box, -0.02f, 0.03f, 0.34f, 0.035f, 0}, {Body, Box, -0.06f, -0.02f, 0.34f, 0.03f, 0.3f, 20},
        {Body, Box, -0.06f, -0.02f, 0.34f, 0.03f, -0.3f, -20}, {Detail, Box, -0.125f, -0.12f, 0.92f, 0.005f, 0},
        {Detail, Rod, -0.12f, 0.5f, 0.012f, 0, 0.02f}, {Detail, Cone, 0.5f, 0.56f, 0.035f, 0, 0.02f}}},
    {WeaponKey::Remington870, {
        {Body, Box, -0.42f, -0.1f, 0.1f, 0.045f, 0, 8}, {Body, Rod, 0.2f, 0.44f, 0.065f, 0, 0.02f},
        {Detail, Box, -0.12f, 0.16f, 0.08f, 0.045f, 0.04f}, {Detail, Rod, 0.16f, 0.74f, 0.03f, 0, 0.06f},
        {Detail, Rod, 0.16f, 0.66f, 0.028f, 0, 0.02f}, {Detail, Box, 0.72f, 0.73f, 0.02f, 0.008f, 0.085f}}},
    {WeaponKey::P226, {
        {Body, Box, -0.07f, 0.15f, 0.05f, 0.032f, 0.07f}, {Detail, Box, -0.05f, 0.13f, 0.025f, 0.03f, 0.035f},
        {Detail, Box, -0.05f, 0.01f, 0.13f, 0.032f, -0.025f, -12}, {Detail, Rod, 0.15f, 0.17f, 0.018f, 0, 0.07f},
        {Detail, Box, 0.13f, 0.14f, 0.012f, 0.006f, 0.1f}}},
    {WeaponKey::Revolver, {
        {Body, Rod, 0.01f, 0.09f, 0.065f, 0, 0.05f}, {Body, Box, -0.04f, 0.12f, 0.06f, 0.025f, 0.055f},
        {Detail, Rod, 0.12f, 0.32f, 0.032f, 0, 0.075f}, {Detail, Rod, 0.12f, 0.26f, 0.018f, 0, 0.045f},
        {Detail, Box, -0.07f, -0.01f, 0.14f, 0.034f, -0.03f, -22}, {Detail, Box, -0.055f, -0.025f, 0.03f, 0.01f, 0.085f, 30}}},
    {WeaponKey::Uzi, {
        {Body, Box, -0.12f, 0.2f, 0.075f, 0.05f, 0.06f}, {Detail, Rod, 0.2f, 0.28f, 0.025f, 0, 0.06f},
        {Detail, Box, -0.01f, 0.05f, 0.24f, 0.036f, -0.08f}, {Detail, Box, -0.26f, -0.12f, 0.02f, 0.03f, 0.07f},
        {Detail, Box, -0.27f, -0.25f, 0.1f, 0.035f, 0.04f}, {Detail, Box, 0.02f, 0.06f, 0.03f, 0.02f, 0.11f}}},
    {WeaponKey::SawedOff, {
        {Body, Box, -0.22f, 0.02f, 0.075f, 0.04f, -0.01f, 16}, {Body, Box, 0.08f, 0.22f, 0.04f, 0.055f, 0.025f},
        {Detail, Box, -0.04f, 0.08f, 0.075f, 0.05f, 0.04f}, {Detail, Rod, 0.06f, 0.38f, 0.034f, 0, 0.06f, 0, 0.018f},
        {Detail, Rod, 0.06f, 0.38f, 0.034f, 0, 0.06f, 0, -0.018f}}},
    {WeaponKey::Slingshot, {
        {Body, Box, -0.015f, 0.015f, 0.2f, 0.03f, -0.04f}, {Body, Box, -0.015f, 0.015f, 0.03f, 0.15f, 0.07f},
        {Body, Box, -0.015f, 0.015f, 0.13f, 0.025f, 0.13f, 0, 0.065f}, {Body, Box, -0.015f, 0.015f, 0.13f, 0.025f, 0.13f, 0, -0.065f},
        {Detail, Box, -0.2f, 0, 0.012f, 0.01f, 0.18f, 8, 0.06f}, {Detail, Box, -0.2f, 0, 0.012f, 0.01f, 0.18f, 8, -0.06f},
        {Detail, Ball, -0.23f, -0.17f, 0.06f, 0.06f, 0.165f}}},
    {WeaponKey::PaintballGun, {
        {Body, Box, -0.1f, 0.2f, 0.06f, 0.045f, 0.05f}, {Body, Ball, 0, 0.16f, 0.13f, 0.12f, 0.13f},
        {Detail, Rod, 0.2f, 0.5f, 0.03f, 0, 0.06f}, {Detail, Rod, -0.34f, -0.09f, 0.075f, 0, 0.03f},
        {Detail, Box, -0.04f, 0.01f, 0.13f, 0.032f, -0.04f, -12}, {Detail, Box, 0.14f, 0.18f, 0.1f, 0.03f, -0.02f}}},
    {WeaponKey::FreezeRay, {
        {Body, Box, -0.12f, 0.16f, 0.09f, 0.06f, 0.05f}, {Body, Rod, -0.06f, 0.1f, 0.08f, 0, 0.13f},
        {Detail, Rod, 0.16f, 0.32f, 0.035f, 0, 0.06f}, {Detail, Cone, 0.26f, 0.4f, 0.11f, 0, 0.06f, 180},
        {Detail, Box, -0.05f, 0.01f, 0.13f, 0.034f, -0.04f, -12}, {Detail, Rod, 0.2f, 0.22f, 0.08f, 0, 0.06f}}},
    {WeaponKey::Fists, {
        {Body, Box, -0.05f, 0.05f, 0.09f, 0.1f, 0}, {Body, Box, 0.05f, 0.09f, 0.045f, 0.022f, 0.02f, 0, -0.037f},
        {Body, Box, 0.05f, 0.095f, 0.045f, 0.022f, 0.02f, 0, -0.012f}, {Body, Box, 0.05f, 0.095f, 0.045f, 0.022f, 0.02f, 0, 0.012f},
        {Body, Box, 0.05f, 0.09f, 0.045f, 0.022f, 0.02f, 0, 0.037f}, {Body, Box, 0, 0.07f, 0.03f, 0.03f, -0.03f, 0, -0.055f},
        {Detail, Rod, -0.14f, -0.05f, 0.08f, 0, 0}, {Detail, Box, -0.06f, -0.04f, 0.1f, 0.11f, 0}}},
    {WeaponKey::Knife, {
        {Body, Box, -0.12f, 0, 0.035f, 0.028f, 0}, {Detail, Box, 0, 0.02f, 0.075f, 0.03f, 0},
        {Detail, Box, 0.02f, 0.17f, 0.042f, 0.008f, 0.004f}, {Detail, Cone, 0.17f, 0.24f, 0.042f, 0.008f, 0.004f}}},
    {WeaponKey::Scythe, {
        {Body, Rod, -0.5f, 0.9f, 0.035f, 0, 0}, {Detail, Box, 0.82f, 0.92f, 0.2f, 0.012f, -0.08f},
        {Detail, Box, 0.72f, 0.86f, 0.18f, 0.012f, -0.22f, 30}, {Detail, Box, 0.58f, 0.74f, 0.1f, 0.01f, -0.33f, 45},
        {Detail, Rod, 0, 0.03f, 0.05f, 0, 0}, {Detail, Rod, -0.3f, -0.27f, 0.05f, 0, 0}}},
    {WeaponKey::Chainsaw, {
        {Body, Box, -0.22f, 0.12f, 0.18f, 0.14f, 0}, {Body, Box, -0.12f, 0.04f, 0.03f, 0.03f, 0.17f},
        {Body, Box, 0.02f, 0.05f, 0.1f, 0.03f, 0.13f}, {Detail, Box, 0.12f, 0.6f, 0.1f, 0.02f, -0.01f},
        {Detail, Rod, 0.56f, 0.64f, 0.1f, 0.02f, -0.01f}, {Detail, Box, 0.12f, 0.62f, 0.12f, 0.008f, -0.01f},
        {Detail, Box, -0.34f, -0.22f, 0.04f, 0.035f, 0.02f}}},
    {WeaponKey::Grenade, {
        {Body, Ball, -0.05f, 0.05f, 0.13f, 0.1f, 0}, {Detail, Box, -0.02f, 0.02f, 0.04f, 0.04f, 0.08f},
        {Detail, Box, 0.02f, 0.05f, 0.1f, 0.02f, 0.05f, 12}, {Detail, Rod, -0.006f, 0.006f, 0.106f, 0, 0, 90}}},
    {WeaponKey::Molotov, {
        {Body, Box, -0.045f, 0.045f, 0.18f, 0.09f, -0.02f}, {Body, Box, -0.02f, 0.02f, 0.09f, 0.04f, 0.1f},
        {Detail, Box, -0.025f, 0.025f, 0.05f, 0.03f, 0.16f, 20}, {Detail, Box, -0.047f, 0.047f, 0.06f, 0.094f, -0.03f}}},
    {WeaponKey::FlashGrenade, {
        {Body, Box, -0.035f, 0.035f, 0.16f, 0.07f, 0}, {Detail, Box, -0.02f, 0.02f, 0.04f, 0.04f, 0.1f},
        {Detail, Box, 0.02f, 0.045f, 0.12f, 0.018f, 0.06f, 8}, {Detail, Box, -0.037f, 0.037f, 0.02f, 0.074f, 0.04f},
        {Detail, Box, -0.037f, 0.037f, 0.02f, 0.074f, -0.04f}}},
    {WeaponKey::SmokeGrenade, {
        {Body, Box, -0.045f, 0.045f, 0.17f, 0.09f, 0}, {Detail, Box, -0.02f, 0.02f, 0.03f, 0.04f, 0.1f},
        {Detail, Box, 0.02f, 0.05f, 0.11f, 0.018f, 0.06f, 8}, {Detail, Box, -0.047f, 0.047f, 0.05f, 0.094f, 0}}},
    {WeaponKey::SubspaceTripmine, {
        {Body, Box, -0.11f, 0.11f, 0.05f, 0.22f, 0}, {Body, Box, -0.08f, 0.08f, 0.03f, 0.16f, 0.04f},
        {Detail, Ball, -0.045f, 0.045f, 0.07f, 0.09f, 0.06f}, {Detail, Box, -0.13f, -0.09f, 0.02f, 0.04f, -0.02f},
        {Detail, Box, 0.09f, 0.13f, 0.02f, 0.04f, -0.02f}}},
    {WeaponKey::JumpPadPlacer, {
        {Body, Box, -0.12f, 0.12f, 0.03f, 0.24f, -0.04f}, {Body, Box, -0.09f, 0.09f, 0.03f, 0.18f, 0.06f},
        {Detail, Rod, -0.07f, -0.04f, 0.08f, 0, 0.01f}, {Detail, Rod, 0.04f, 0.07f, 0.08f, 0, 0.01f},
        {Detail, Cone, -0.03f, 0.03f, 0.05f, 0.05f, 0.1f, 90}}},
    {WeaponKey::PortalGun, {
        {Body, Ball, -0.2f, 0.14f, 0.17f, 0.15f, 0.04f}, {Body, Box, 0.06f, 0.24f, 0.09f, 0.09f, 0.04f},
        {Detail, Rod, 0.24f, 0.3f, 0.07f, 0, 0.04f}, {Detail, Box, 0.24f, 0.4f, 0.02f, 0.02f, 0.1f, -14},
        {Detail, Box, 0.24f, 0.4f, 0.02f, 0.02f, -0.02f, 14}, {Detail, Box, -0.08f, -0.02f, 0.13f, 0.035f, -0.08f, -12}}},
    {WeaponKey::PortalGem, {
        {Body, Cone, -0.05f, 0.05f, 0.12f, 0, 0.05f, 90}, {Body, Cone, -0.07f, 0.07f, 0.12f, 0, -0.07f, -90},
        {Detail, Rod, -0.01f, 0.01f, 0.13f, 0, 0, 90}}},
};
// clang-format on

/// The round edges of larger boxes would eat up such small ones.
const Mesh& HardBox() {
    static const auto& box = *new Mesh([] {
        Mesh box = *Shapes::Box();
        box.hasSoftEdges = false;
        return box;
    }());
    return box;
}

void Add(MeshBuilder& builder, const Piece& piece) {
    const Vector3 middle(piece.side, piece.up, (piece.back + piece.front) / 2);
    const float length = piece.front - piece.back, width = piece.width > 0 ? piece.width : piece.height;
    const Quaternion turned = Euler(-piece.turn, 0, 0);
    switch (piece.solid) {
        case Box: builder.Add(HardBox(), middle, {width, piece.height, length}, Color::White, turned); break;
        case Ball: builder.Add(*Shapes::Sphere(), middle, {width, piece.height, length}, Color::White, turned); break;
        // These two stand upright by themselves.
        case Rod:
        case Cone: {
            MeshRef solid = piece.solid == Rod ? Shapes::Cylinder() : Shapes::Cone();
            builder.Add(*solid, middle, {width, length, piece.height}, Color::White, turned * Euler(90, 0, 0));
            break;
        }
    }
}

}  // namespace

MeshRef WeaponShapes::Get(WeaponKey weapon) {
    static auto& meshes = *new std::map<WeaponKey, MeshRef>;
    MeshRef& mesh = meshes[weapon];
    if (mesh) return mesh;
    MeshBuilder builder(EnumName(weapon));
    for (Part part : {Body, Detail}) {
        if (part == Detail) builder.NextPart();
        for (const Piece& piece : pieces.at(weapon)) {
            if (piece.part == part) Add(builder, piece);
        }
    }
    return mesh = builder.Build();
}
