/*
 * Searches the points of the registered targets in physics steps and keeps the one best aligned
 * with the main camera. The result is rebuilt from nothing in an active step, so it is empty when
 * no point is visible. The static tests for alignment, visibility and a free way can also be used
 * apart from that search.
 */
#include "game/character/controls/AutoCombatController.h"

#include "engine/device/DeviceProfile.h"
#include "engine/physics/Physics.h"
#include "engine/render/Occluder.h"
#include "engine/render/cameras/Camera.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

// A foreign point is logged and leaves both references null, so IsActive is false for the result
// and its distances stay 0.
AutoCombatController::CombatTargetInfo::CombatTargetInfo(AutoCombatTarget& owner, SceneObject& point) {
    if (std::ranges::count(owner.TargetPoints, Ref(point)) == 0) {
        Log::Error(
            "An attempt was made to create a CombatTargetInfo with invalid parameters: the target is not one of the "
            "AutoCombatTarget’s points.");
        return;
    }
    _autoCombatTarget = owner;
    _target = point;
    Update();
}

void AutoCombatController::CombatTargetInfo::Update() {
    const auto camera = Camera::Main();
    // Infinity stays in place without a camera or target, so that comparisons with a maximum
    // distance fail.
    _distance = _offsetDistance = std::numeric_limits<float>::infinity();
    if (!camera || !_target) return;
    const Vector3 way = _target->Position() - camera->Object().Position();
    _distance = Length(way);
    // With a forward of length 1, the cross product's length is the distance from the line of
    // view. For forward (0, 0, 1) and way (3, 0, 4), the distance is 5 and the offset 3.
    _offsetDistance = Length(glm::cross(camera->Object().Forward(), way));
}

static constexpr auto& Registered = InstanceSlot<AutoCombatController>;

Ref<AutoCombatController> AutoCombatController::Instance() { return Registered(); }

void AutoCombatController::OnCreate() {
    if (Registered()) Registered()->Destroy();
    Registered() = *this;
    _isActive = DeviceProfile::Current().IsPhone();
}

void AutoCombatController::OnPhysicsStep() {
    if (_isActive) FindClosestByViewAngle();
}

float AutoCombatController::Alignment(const SceneObject& point) {
    const auto camera = Camera::Main();
    if (!camera) return 0;
    return glm::dot(camera->Object().Forward(), Normalized(point.Position() - camera->Object().Position()));
}

static bool IsBlinded() {
    const auto player = PlayerShooterComponents::Instance();
    const auto screen = player ? player->_viewShooterVFXController : nullptr;
    return screen && screen->Flash().IsBlinding();
}

bool AutoCombatController::IsVisible(const SceneObject& point) {
    // An angle of 60 degrees gives a limit of 0.5. Without an instance the limit is 0, which
    // admits the whole half space in front.
    const float limit = Instance() ? std::cos(glm::radians(std::clamp(Instance()->_maxTargetAngle, 1.f, 90.f))) : 0;
    const float alignment = Alignment(point);
    // Alignment is 0 without a camera, so this also guards the use of the camera below.
    if (alignment <= 0 || alignment < limit) return false;
    const Vector3& eye = Camera::Main()->Object().Position();
    return !IsBlinded() && !Occluder::IsBetween(eye, point.Position()) && HasFreeWay(eye, point);
}

bool AutoCombatController::HasFreeWay(const Vector3& from, const SceneObject& point) {
    const auto hit = Physics::Linecast(from, point.Position(), WeaponSpace::Expandings::CombatEnvironmentMask());
    // A hit on a collider below the point itself is the target, not a wall.
    return !hit || hit->collider->Object().IsBelow(point);
}

void AutoCombatController::FindClosestByViewAngle() {
    _closestTarget.reset();
    float best = -1;
    for (const auto& target : AutoCombatTarget::All()) {
        if (!target->IsActive()) continue;
        for (const auto& point : target->TargetPoints) {
            if (!point) continue;
            const float alignment = Alignment(*point);
            // The cheap comparison comes first, so rays are cast only for points that would
            // improve the result. Of equally aligned points the first one stays.
            if (alignment <= best || !IsVisible(*point)) continue;
            best = alignment;
            _closestTarget.emplace(*target, *point);
        }
    }
}
