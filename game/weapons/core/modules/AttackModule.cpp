/*
 * Holds what the kinds of attack share: a process-wide counter, the damage, the points that rays
 * and projectiles start from, and the making of the attack record. An attack counts itself first,
 * then creates its record, which listeners may adjust, and binds it to a pooled bullet. The melee
 * strike needs no bullet and deals its damage straight away.
 */
#include "game/weapons/core/modules/AttackModule.h"

#include "engine/math/Rounding.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/view/ViewChanger.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;
using namespace WeaponSpace;

static uint32_t lastAttackIndex = 1;

uint32_t AttackModule::LastAttackIndex() { return lastAttackIndex; }

void AttackModule::CountAttack() { ++lastAttackIndex; }

int AttackModule::Dmg() const { return RoundToInt(_dmgMultiplier * float(_dmg)); }

void AttackModule::SetDmg(int dmg, float critMultiplier) {
    _dmg = dmg;
    _dmgCritMultiplier = critMultiplier;
}

/// The player stays armed between the waiting room's scene and the map's, where there is no camera.
SceneObject& AttackModule::CameraRayPoint() const {
    const Ref<Camera> camera = Camera::Main();
    return camera ? camera->Object() : Owner().Object();
}

Vector3 AttackModule::DirectionForOthers(const Vector3& direction) const {
    if (ViewChanger::SelectedViewType() == ViewChanger::ViewType::FPS) return direction;
    // In third person the camera's ray finds the point, and the result runs to it from the body.
    // With nothing hit, the camera's direction serves as it is.
    const auto aimed = Physics::Raycast(CameraRayPoint().Position(), direction, Physics::Endless,
                                        Expandings::BulletRayCastMask(), TriggerQuery::Include);
    return aimed ? Normalized(aimed->point - Owner().Object().Position()) : direction;
}

SceneObject& AttackModule::FinalRayPont() const {
    return ViewChanger::SelectedViewType() == ViewChanger::ViewType::FPS ? CameraRayPoint() : Owner().Object();
}

SceneObject& AttackModule::WeaponSpawnPoint() const { return Owner().AttackOriginPoint(); }

AttackPtr AttackModule::CreateAttack(const Vector3& startPoint) {
    auto attack = std::make_shared<WeaponSpace::Attack>(Dmg(), _dmgCritMultiplier, Owner().Key(), startPoint);
    OnCreateAttackEvent.Raise(*attack);
    return attack;
}

void AttackModule::Bind(Bullet& bullet, AttackPtr attack) const {
    bullet.Init(std::move(attack));
    bullet.StartAutoRelease();
    // Set even without a falloff, or the pooled bullet would keep that of the weapon that fired it last.
    if (auto* handler = dynamic_cast<IDamageFalloffHandler*>(&bullet)) {
        handler->SetDamageFalloff(Owner().Data().settings.GetSetting<WSettings::DamageFalloff>());
    }
}

void AttackMeleeModule::Strike(const Vector3& direction, bool isCrit) {
    CountAttack();
    const Vector3 body = FinalRayPont().Position(), blade = WeaponSpawnPoint().Position();
    // The sphere's centre lies _distance ahead of the body, so a distance of 1.5 and a radius of 1
    // reach 2.5 at most.
    const HitOverlap reached = Expandings::OverlapHit(body + direction * _distance, _radius, true, body, false);
    // One record serves all victims of the strike.
    const AttackPtr attack = CreateAttack(blade);
    for (const auto& victim : reached.owners) {
        if (victim.obj) attack->DealDamage(*victim.obj, blade, isCrit ? HitType::Vulnerability : HitType::Normal);
    }
}
