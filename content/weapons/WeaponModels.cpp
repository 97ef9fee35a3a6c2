/*
 * Builds the model of a weapon by itself. Base keeps one template per weapon, whose build function
 * calls AddShape to add a mesh renderer and the component that skins it.
 */
#include "content/weapons/WeaponModels.h"

#include "content/weapons/WeaponShapes.h"
#include "game/skins/WeaponSkinSetter.h"

#include <map>

using namespace engine;

const Template& WeaponModels::Base(WeaponKey weapon) {
    static auto& templates = *new std::map<WeaponKey, Template>;
    // The object has the template's name, so one function builds them all.
    auto build = [](SceneObject& root) { AddShape(root, ParseEnum<WeaponKey>(root.name).value()); };
    // A map doesn't move its entries as it grows, so the returned references stay valid.
    return templates.try_emplace(weapon, EnumName(weapon), build).first->second;
}

void WeaponModels::AddShape(SceneObject& root, WeaponKey weapon) {
    auto& renderer = root.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = WeaponShapes::Get(weapon);
        // One material for each of the two parts of the mesh that WeaponShapes::Get makes.
        renderer.sharedMaterials = {Material::Make(Color::White), Material::Make(Color::White)};
    });
    root.Add<WeaponSkinSetter>([&](WeaponSkinSetter& setter) { setter.renderersSet = {{{renderer}}}; });
}
