/*
 * Turns the shape functions of the weapon designs into solids, meshes and icons. Looks collects
 * the looks of every family on first use, Shape builds a weapon's solids from them, and Get, Round
 * and Icon make meshes of those solids. All of that is cached per weapon and never freed; just the
 * picture in Icon is drawn anew on each call.
 */
#include "content/weapons/WeaponShapes.h"

#include "content/pictures/MeshPicture.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/WeaponLooks.h"

#include <map>

using namespace engine;
using namespace Modelling;

namespace {

/// One cache per type of `make`, and so per caller.
template <class Make>
const auto& Cached(WeaponKey weapon, Make make) {
    static auto& cache = *new std::map<WeaponKey, decltype(make())>;
    const auto found = cache.find(weapon);
    return found != cache.end() ? found->second : cache.emplace(weapon, make()).first->second;
}

MeshRef Skinnable(const Solids& solids, const Vector3& origin = Zero) {
    return MakeMesh(solids, {{Paint::Body}, {Paint::Detail, Paint::Plain, Paint::Glow}}, origin);
}

}  // namespace

const WeaponLooks& WeaponShapes::Looks(WeaponKey weapon) {
    static const auto& all = *new std::map([] {
        std::map<WeaponKey, WeaponLooks> looks;
        for (auto* family : WeaponFamilies::all) {
            // Every design must set its looks, as it is called here. If a key comes twice, the
            // first one stays.
            for (const WeaponDesign& design : family()) looks.emplace(design.key, design.looks());
        }
        return looks;
    }());
    // Throws std::out_of_range for a weapon that is in no family.
    return all.at(weapon);
}

const WeaponShape& WeaponShapes::Shape(WeaponKey weapon) {
    return Cached(weapon, [&] { return Looks(weapon).shape(); });
}

MeshRef WeaponShapes::Get(WeaponKey weapon) {
    return Cached(weapon, [&] { return Skinnable(Shape(weapon).Whole()); });
}

MeshRef WeaponShapes::Round(WeaponKey weapon) {
    return Cached(weapon, [&] { return Skinnable(Shape(weapon).magazine.solids, Shape(weapon).magazine.pivot); });
}

SpriteRef WeaponShapes::Icon(std::string name, WeaponKey weapon, const Color& body, const Color& details,
                             const Image* pattern) {
    // Three groups, so that Plain and Glow parts take white and not the details' colour.
    const MeshRef& mesh = Cached(weapon, [&] {
        return MakeMesh(Shape(weapon).Whole(), {{Paint::Body}, {Paint::Detail}, {Paint::Plain, Paint::Glow}});
    });
    MeshView view = WeaponIconView;
    // A bow would be a thin line in the middle of the wide picture.
    if (mesh->halfSize.y > 0.4f) view.rotation = Euler(0, 0, 70) * view.rotation;
    return DrawMesh(std::move(name), *mesh, std::array{body, details, Color::White}, view, pattern);
}
