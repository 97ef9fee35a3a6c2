/*
 * Lays out three kinds of wares on a stall's counter, each in a group at the given position, so
 * the coordinates within count from the counter's top. Gifts and figurines are coloured boxes
 * merged into one mesh under a white material, which makes a whole row a single renderer. Weapons
 * bring their own meshes and materials and so stay separate objects.
 */
#include "content/places/Goods.h"

#include "content/Meshes.h"
#include "content/places/Buildings.h"
#include "content/places/Paints.h"
#include "content/weapons/WeaponShapes.h"
#include "content/weapons/WeaponSkins.h"
#include "engine/render/meshes/Shapes.h"

using namespace engine;

void Content::AddGifts(SceneObject& stall, const Vector3& position) {
    constexpr struct {
        float x, size, yaw;
        uint32_t paper, ribbon;
    } gifts[] = {{-0.95f, 0.36f, 12, 0xFF6FA5, 0xFFE28A},
                 {-0.1f, 0.5f, -8, 0x35C2B4, 0xFFFFFF},
                 {0.5f, 0.3f, 25, 0xFFD34F, 0xE0524A},
                 {1.05f, 0.4f, -15, 0x7A67D8, 0xFFD34F}};
    MeshBuilder mesh("Gifts");
    for (const auto& [x, size, yaw, paper, ribbon] : gifts) {
        const Mesh& box = *Shapes::Box()->rough;
        const Quaternion turn = Euler(0, yaw, 0);
        // Works in units of the gift: offset and extent are scaled by its size and turned by its
        // yaw, and only then moved along the counter. At size 0.5 the paper is 0.45 high and the
        // ribbon 0.46.
        const auto add = [&](const Vector3& at, const Vector3& extent, uint32_t color, float tilt = 0) {
            mesh.Add(box, Vector3(x, 0, 0) + turn * (at * size), extent * size, Color::Rgb(color),
                     turn * Euler(0, 0, tilt));
        };
        add({0, 0.45f, 0}, {1, 0.9f, 1}, paper);
        // The ribbons are slightly larger than the paper, or their faces would coincide with its
        // own.
        add({0, 0.46f, 0}, {0.2f, 0.92f, 1.03f}, ribbon);
        add({0, 0.46f, 0}, {1.03f, 0.92f, 0.2f}, ribbon);
        // The two loops of the bow tilt opposite ways, so that both outer ends point up.
        for (const float side : {-1.f, 1.f}) add({side * 0.2f, 1.02f, 0}, {0.36f, 0.14f, 0.2f}, ribbon, side * 30);
    }
    AddRenderer(AddGroup(stall, "Gifts", position), mesh.Build(), {Colors().white}).castsShadow = false;
}

void Content::AddWeaponRack(SceneObject& stall, const Vector3& position) {
    SceneObject& rack = AddGroup(stall, "Weapon Rack", position);
    constexpr float height = 0.3f, scale = 1.25f;
    // `x` moves on by 1 at the end of the body, which puts the weapons at -1, 0 and 1. Another key
    // would land at 2, off centre.
    for (float x = -1; const WeaponKey key : {WeaponKey::Revolver, WeaponKey::SCAR, WeaponKey::Uzi}) {
        AddDecor(rack, Colors().navy, {.base = {x, 0, -0.06f}, .size = {0.12f, height, 0.06f}});
        // Rests on top of its post. The yaw of 90 lays the weapon's z axis along the counter.
        SceneObject& weapon = AddGroup(rack, "Weapon", {x, height, 0}, 90);
        weapon.SetLocalScale(Vector3(scale));
        const auto [body, details] = WeaponSkins::StandardColors(key);
        AddRenderer(weapon, WeaponShapes::Get(key), {Material::Make(body), Material::Make(details)}).castsShadow =
            false;
        x += 1;
    }
}

void Content::AddFigurines(SceneObject& stall, const Vector3& position) {
    constexpr struct {
        uint32_t coat, trousers, hair;
    } figures[] = {{0xC03B3B, 0x2E3550, 0x2A1C14}, {0x35A37E, 0x4A4038, 0xE8C15A}, {0x5B59C9, 0x20242E, 0x8A4A28}};
    constexpr uint32_t skin = 0xE8AF86;
    MeshBuilder mesh("Figurines");
    for (float x = -1; const auto& [coat, trousers, hair] : figures) {
        // Moves a part along the counter only. Parts are stacked by their centres and overlap a
        // little: legs reach from 0.06 to 0.28, the coat starts at 0.27.
        const auto add = [&](const Vector3& at, const Vector3& size, uint32_t color) {
            mesh.Add(*Shapes::Box()->rough, at + Vector3(x, 0, 0), size, Color::Rgb(color));
        };
        add({0, 0.03f, 0}, {0.42f, 0.06f, 0.3f}, 0x241B40);
        for (const float side : {-1.f, 1.f}) {
            add({side * 0.06f, 0.17f, 0}, {0.11f, 0.22f, 0.12f}, trousers);
            add({side * 0.18f, 0.39f, 0}, {0.09f, 0.24f, 0.11f}, coat);
        }
        add({0, 0.39f, 0}, {0.25f, 0.24f, 0.14f}, coat);
        add({0, 0.61f, 0}, {0.2f, 0.2f, 0.19f}, skin);
        add({0, 0.7f, -0.02f}, {0.22f, 0.08f, 0.22f}, hair);
        // The eyes are centred on the front of the head, at 0.095, so half of their depth stands
        // out. The hair ends at 0.09 and leaves them free.
        for (const float side : {-1.f, 1.f}) add({side * 0.05f, 0.62f, 0.095f}, {0.03f, 0.05f, 0.01f}, 0x241B40);
        x += 1;
    }
    AddRenderer(AddGroup(stall, "Figurines", position), mesh.Build(), {Colors().white}).castsShadow = false;
}
