/*
 * Moves an object forward each frame and shows a temporary effect at its start and at its
 * collision. The effects are objects of their own, so the one at the hit outlasts the projectile.
 */
#include "game/weapons/views/projectiles/ProjectileMove.h"

#include "engine/Engine.h"
#include "engine/render/ParticleSystem.h"

using namespace engine;

/// For as long as its particles are emitted.
static Task<> Show(const Template* effect, Vector3 position, Quaternion rotation) {
    // Position and rotation are parameters by value, so they stay valid after the caller's object
    // is gone.
    if (!effect) co_return;
    const Ref<SceneObject> made = effect->Instantiate(position, rotation);
    const auto particles = made->GetInChildren<ParticleSystem>();
    co_await Delay(particles ? particles->settings.duration : 0);
    // The effect may have been destroyed during the wait.
    if (made) made->Destroy();
}

void ProjectileMove::OnStart() { Show(muzzlePrefab, Object().Position(), Object().Rotation()).Forget(); }

void ProjectileMove::OnUpdate() {
    if (speed == 0) return Log::Info("No Speed");
    Object().SetPosition(Object().Position() + Object().Forward() * (speed * Time::Delta()));
}

void ProjectileMove::OnCollisionStart(const Collision& collision) {
    speed = 0;
    const ContactPoint& contact = collision.contacts.front();
    // Turns the effect's up axis onto the surface normal: on a floor it stands upright, on a wall
    // it points out from it.
    Show(hitPrefab, contact.point, FromTo(Up, contact.normal)).Forget();
    Object().Destroy();
}
