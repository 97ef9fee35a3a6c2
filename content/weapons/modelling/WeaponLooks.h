// A weapon's visuals and sounds, from which the models of both views are built.
#pragma once

#include "content/characters/WeaponMovements.h"
#include "content/weapons/modelling/WeaponMoves.h"
#include "content/weapons/modelling/WeaponSounds.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

class WeaponModelFPS;

namespace Modelling {

using WeaponMovements::Grip;

/// The objects of a model, for the component that drives it.
struct Rig {
    engine::SceneObject& root;
    engine::SceneObject& container;
    engine::SceneObject& weapon;  ///< the part that is dropped
    engine::SceneObject& shape;
    engine::SceneObject& slide;
    engine::SceneObject& magazine;
    engine::SceneObject& barrel;
    engine::SceneObject& muzzle;
    engine::Ref<engine::ParticleSystem> flash;    ///< plays the casings too
    engine::Ref<engine::ParticleSystem> casings;  ///< only in first person
};

template <class Model>
WeaponModelFPS& FirstPerson(const Rig& rig) {
    return rig.root.Add<Model>();
}
template <class Model>
WeaponModelTPS& ThirdPerson(const Rig& rig) {
    return rig.root.Add<Model>();
}

/// Sizes are in centimetres; 0 for none.
struct ShotEffects {
    float flash = 0;
    uint32_t flashColor = 0xFFC46B;
    float casing = 0;
    uint32_t casingColor = 0xE0B04A;
    float casingDelay = 0;  ///< until the pump or the bolt throws it out
};

}  // namespace Modelling

struct WeaponLooks {
    Modelling::WeaponShape (*shape)();
    void (*moves)(Modelling::WeaponMoves&);
    WeaponSounds::List sounds;
    Modelling::ShotEffects effects = {};
    Modelling::Grip grip;
    /// Add the model's component, and set what is special about it.
    WeaponModelFPS& (*firstPerson)(const Modelling::Rig&);
    WeaponModelTPS& (*thirdPerson)(const Modelling::Rig&) = Modelling::ThirdPerson<GunStandardModelTPS>;
};
