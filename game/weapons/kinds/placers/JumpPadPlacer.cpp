/*
 * Probes the ground along the view, previews in green or red whether the pad may stand there, and
 * places it after the attack delay. Init creates a single pad, which is afterwards moved, shown
 * and hidden rather than created again. A placement goes from Place through PlaceProcess to the
 * attack module, whose events give the pad to the bullet and send out the same pose.
 */
#include "game/weapons/kinds/placers/JumpPadPlacer.h"

#include "engine/math/Random.h"
#include "engine/render/Renderer.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/core/modules/AttackRayModules.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;

namespace WeaponSpace {

/// Portals take their indices from far above this.
static constexpr int MaxJumpPadNetworkIndex = 5'000'000;

void JumpPadPlacer::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    Placer::Init(key, std::move(data));
    const auto& placer = DataAs<JumpPadPlacerData>();
    InitPlacer(placer.bullets.owner, placer.poolCapacity);

    _jumpPad = placer.jumpPadTemplate->Instantiate().Get<JumpPad>();
    _jumpPad->SetTossHeight(placer.tossHeight);
    ClearRoomPlacement();
    // A provisional index, replaced through the same method once the room reports another. The pad
    // must exist by now, or it would miss this one.
    SetRoomNetworkIndex(Random::Shared().Range(100, MaxJumpPadNetworkIndex + 1));
}

void JumpPadPlacer::OnDestroy() {
    Placer::OnDestroy();
    if (_jumpPad) _jumpPad->Object().Destroy();
}

void JumpPadPlacer::OnUpdate() {
    if (!IsReady()) return;
    if (_input.attack.pressDown) Place();
    if (_input.inspect) StartInspect();
}

// The surface

HitToGroundData JumpPadPlacer::Surface() const { return GroundModule().Probe(AttackM().LookDirection()); }

// Flat ground has an angle of 0 and a wall 90, and the limit itself is already too steep. A probe
// that missed fails first, so its normal is not used.
bool JumpPadPlacer::IsAvailable(const HitToGroundData& surface) const {
    return surface.IsHited() && Angle(Up, surface.normal) < DataAs<JumpPadPlacerData>().maxPlacementAngle;
}

Vector3 JumpPadPlacer::GetRotateDirection(bool available, const Vector3& startPoint, const Vector3& endPoint,
                                          const Vector3& normal) {
    // On flat ground, a start of (0,2,0) and an end of (3,0,4) give (-3,2,-4), which flattens to
    // (-3,0,-4), back towards the viewer. Looking straight down flattens to zero, so Right is
    // tried next.
    for (const Vector3& wanted : {available ? startPoint - endPoint : Forward, Right}) {
        if (const Vector3 along = ProjectOnPlane(wanted, normal); !Same(along, Zero)) return along;
    }
    // Reached when Right too is parallel to the normal, so Up lies along the surface and cannot
    // vanish.
    return ProjectOnPlane(Up, normal);
}

void JumpPadPlacer::OnLateUpdate() {
    const auto player = PlayerShooterComponents::Instance();
    const HitToGroundData surface = Surface();
    const bool isShown = surface.IsHited() && player && player->_ownerController->IsAlive();
    _placeIndicator->SetActive(isShown);
    if (!isShown) return;

    const bool available = IsAvailable(surface);
    const Color color = available ? Color{0, 1, 0, 0.5f} : Color{1, 0, 0, 0.5f};
    _placeIndicatorRenderer->Properties().SetColor(SurfaceProperty::BaseColor, color);
    const Vector3 forward = GetRotateDirection(available, surface.startPoint, surface.endPoint, surface.normal);
    _placeIndicator->SetPose(surface.endPoint, LookRotation(forward, surface.normal));
}

// Placing

void JumpPadPlacer::Place() {
    if (!IsAvailable(Surface())) return;
    StartWeaponProcces({[this](auto token) { return PlaceProcess(token); }, [this] { OnEndPlace(); }}, false);
}

Task<> JumpPadPlacer::PlaceProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    AddRunBlocker("Placing");
    OutputStartAttak();
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
    // The view may have moved during the delay, so the surface is probed again. If it no longer
    // fits, nothing is placed.
    if (IsAvailable(Surface())) AttackM().Attack();
}

void JumpPadPlacer::OnEndPlace() {
    // Must name the same blocker that PlaceProcess added.
    RemoveRunBlocker("Placing");
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

void JumpPadPlacer::OnCreateBulletHandler(Bullet& bullet) {
    dynamic_cast<BulletJumpPadPlacer&>(bullet).SetJumpPad(_jumpPad);
}

void JumpPadPlacer::OnMakeAttackHandler(const HitToGroundData& hit) {
    if (!hit.IsHited()) return;
    // The same calculation as in the bullet's Launch, so that the pose sent out matches the local
    // one.
    const Vector3 forward = GetRotateDirection(true, hit.startPoint, hit.endPoint, hit.normal);
    OutputAttackData({forward, hit.endPoint, hit.normal, {_jumpPadNetworkIndex, 0, 0}}, MainAttackId,
                     AttackModule::LastAttackIndex());
}

void JumpPadPlacer::SetRoomNetworkIndex(int index) {
    _jumpPadNetworkIndex = index;
    if (_jumpPad) _jumpPad->SetNetworkIndex(index);
}

// Hides the pad but keeps it, since the next shot shows it again.
void JumpPadPlacer::ClearRoomPlacement() {
    if (_jumpPad) _jumpPad->Object().SetActive(false);
}

}  // namespace WeaponSpace
