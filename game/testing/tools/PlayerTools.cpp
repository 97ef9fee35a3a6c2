/*
 * Drives the player's body directly: TestPlayerInit calls Init with null and knocks bodies back,
 * TestRespawner starts a bare wait on death, and RayCasterTest probes ahead every frame. Both
 * steps of TestPlayerInit go through IsInScene, as either controller may be missing.
 */
#include "game/testing/tools/PlayerTools.h"

#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/FlatRenderers.h"
#include "game/character/CoroutineHolder.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerLobbyController.h"
#include "game/character/OwnerShooterController.h"

using namespace engine;

namespace {

// An object switched off through its parent counts as absent too.
bool IsInScene(const Ref<Component>& controller) { return controller && controller->Object().IsActiveInHierarchy(); }

Routine Wait(float seconds) { co_yield RoutineWait::Seconds(seconds); }

}  // namespace

void TestPlayerInit::OnStart() {
    if (IsInScene(_ownerShooterControllerInstance)) _ownerShooterControllerInstance->Init(nullptr);
    if (IsInScene(_ownerLobbyControllerInstance)) _ownerLobbyControllerInstance->Init(nullptr);
}

void TestPlayerInit::OnUpdate() {
    if (Input::WentUp(Button::V)) TestKnock();
}

void TestPlayerInit::TestKnock() {
    const Ref<Component> controllers[] = {_ownerShooterControllerInstance, _ownerLobbyControllerInstance};
    for (const auto& controller : controllers) {
        // The array holds plain components, so KnockBack is reached by looking up the
        // OwnerController on the same object.
        if (IsInScene(controller)) controller->Object().Get<OwnerController>()->KnockBack(Velocity, false);
    }
}

void TestSpace::TestRespawner::OnCreate() { _controller = Object().Get<OwnerShooterController>(); }
void TestSpace::TestRespawner::OnDie() { CoroutineHolder::CoroutineStart(Wait(_respawnTime)); }

void RayCasterTest::OnUpdate() {
    constexpr float reach = 500;
    const Vector3 from = Object().Position(), ahead = Object().Forward();
    const auto hit = Physics::Raycast(from, ahead, reach, Layers::All, TriggerQuery::Include);
    // Replaced every frame and null after a miss, so Target never keeps an earlier hit. It is set
    // before the line is checked and works without one.
    _target = hit ? &hit->collider->Object() : nullptr;
    if (!_line) return;
    _line->positions = {from, hit ? hit->point : from + ahead * reach};
    _line->startColor = _line->endColor = hit ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}
