/*
 * Shared behaviour of projectile views: restoring the model, playing effects and sounds, and
 * signalling completion. Timed completion waits on a token that lasts from one enable to the next
 * disable.
 */
#include "game/weapons/views/projectiles/BulletView.h"

#include "engine/Engine.h"
#include "engine/physics/Physics.h"
#include "game/audio/SoundEffectsController.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;
using WeaponSpace::Expandings;

// A fresh source for each use, because OnDisable has cancelled the previous one.
void BulletView::OnEnable() { _ctsDisabled = CancellationSource(); }

void BulletView::Reset() {
    SetActiveModel(true);
    Object().SetLocalPose(Zero, Identity);
}

void BulletView::Play(ParticleSystem& effect) {
    constexpr float reach = 3;
    const Vector3 start = effect.Object().Position() + Up * 0.05f;
    // The ray starts 0.05 above the effect, so an effect lying on the ground still finds it. From
    // a height of 1 over ground at 0, start is 1.05, the distance 1.05 and the floor 0; with no
    // ground within reach the floor is 1.05 - 3 = -1.95.
    const auto ground = Physics::Raycast(start, -Up, reach, Expandings::EnvironmentMask(), TriggerQuery::Ignore);
    for (const Ref<ParticleSystem>& layer : effect.Object().GetAllInChildren<ParticleSystem>()) {
        const bool moves = layer->settings.startSpeed.max > 0;
        if (moves) layer->settings.floor = start.y - (ground ? ground->distance : reach);
    }
    effect.Play();
}

void BulletView::PlayToEnd(ParticleSystem& effect) {
    Play(effect);
    CompleteAfter(effect.settings.startLifetime.max).Forget();
}

Task<> BulletView::CompleteAfter(float seconds) {
    co_await Delay(seconds, DisabledToken());
    Complete();
}

void BulletView::PlaySound(const Sound& sound, const Vector3& position) {
    if (const auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(sound, position);
}
