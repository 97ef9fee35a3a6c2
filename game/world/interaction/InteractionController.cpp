/*
 * Each physics step picks a target while interaction is active, and SelectNewInteract tells the
 * old and the new one about the change. The input event then uses whatever target is current. The
 * active flag belongs to the process, and its change event reaches the controllers, which drop
 * their target when it goes off.
 */
#include "game/world/interaction/InteractionController.h"

#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "game/input/InputListeneer.h"
#include "game/world/interaction/PopUpInteractions.h"

#include <algorithm>

using namespace engine;

namespace {

bool isActive = false;

bool IsTagged(const Collider& collider) { return collider.Object().tag == InteractionController::Tag; }

Ref<IInteract> InteractOf(const Collider& collider) {
    return IsTagged(collider) ? collider.Object().Get<IInteract>() : nullptr;
}

const Vector3& PromptOf(const Ref<IInteract>& interact) { return interact->PopUpInteractions().Object().Position(); }

bool CanSee(const Vector3& eye, const Vector3& prompt) {
    static const LayerMask obstacles = ~Layers::Mask({"Hit Box", "Ignore Weapons And Player", "Player", "Player Border",
                                                      "Player Projectile BorderBlocked", "Player Screen Overlay"});
    const auto hit = Physics::Linecast(eye, prompt, obstacles);
    // A tagged collider doesn't block the view, since the line to a prompt may well end in or pass
    // through the thing it belongs to.
    return !hit || IsTagged(*hit->collider);
}

Ref<IInteract> NearestInFront(const SceneObject& body, const Vector3& eye) {
    // Half a metre ahead of the body's origin and half a metre up.
    const Vector3 middle = body.Position() + (body.Forward() + Up) * 0.5f;
    Ref<IInteract> nearest;
    float least = Physics::Endless;
    for (const auto& collider : Physics::OverlapBox(middle, One, body.Rotation(), Layers::All, TriggerQuery::Include)) {
        const Ref<IInteract> interact = InteractOf(*collider);
        if (!interact) continue;
        const float distance = Distance(body.Position(), PromptOf(interact));
        // The distance is compared first, which saves a line cast for things that couldn't win. At
        // equal distances the first one found stays.
        if (distance >= least || !CanSee(eye, PromptOf(interact))) continue;
        least = distance;
        nearest = interact;
    }
    return nearest;
}

}  // namespace

bool InteractionController::IsActive() { return isActive; }

void InteractionController::SetActive(bool active) {
    // The new value is stored before the event is raised, because subscribers read it. Setting the
    // same value again raises nothing.
    if (std::exchange(isActive, active) != active) OnChangeActiveEvent().Raise();
}

Event<>& InteractionController::OnChangeActiveEvent() {
    // It is not deleted, so the reference stays valid even while statics are destroyed at exit.
    static auto& event = *new Event<>;
    return event;
}

void InteractionController::OnStart() {
    InputListeneer::OnUpdateEnvironment().Subscribe(*this, [this](const InputEnvironment& input) {
        if (input.interaction) TryInteract();
    });
    OnChangeActiveEvent().Subscribe(*this, [this] {
        // Physics steps no longer change the target once inactive, and TryInteract doesn't look at
        // the flag, so a target left here could still be used.
        if (!isActive) SelectNewInteract(nullptr);
    });
}

void InteractionController::OnPhysicsStep() {
    if (isActive) SelectNewInteract(Find());
}

Ref<IInteract> InteractionController::Find() const {
    const auto camera = Camera::Main();
    if (!camera) return nullptr;
    const SceneObject& eye = camera->Object();
    // The nearest hit decides: a wall in front of a usable thing ends this attempt, and the search
    // around the bodies follows.
    if (auto hit = Physics::Raycast(eye.Position(), eye.Forward(), _interactionDistance)) {
        if (auto interact = InteractOf(*hit->collider)) return interact;
    }
    // The order matters: the first active body that finds something wins, even if a later one has
    // something nearer.
    for (const auto& body : _bodies) {
        if (!body->IsActiveInHierarchy()) continue;
        if (auto interact = NearestInFront(*body, eye.Position())) return interact;
    }
    return nullptr;
}

void InteractionController::TryInteract() {
    if (_currentInteract) _currentInteract->Interact();
}

void InteractionController::SelectNewInteract(Ref<IInteract> interact) {
    // Called on every physics step while active, so without this the prompt would be shown anew
    // each time.
    if (interact == _currentInteract) return;
    // The old target is left before the new one is entered, so two are not hovered at once. Either
    // may be null.
    if (_currentInteract) _currentInteract->Unhovered();
    if (interact) interact->Hovered();
    _currentInteract = interact;
}
