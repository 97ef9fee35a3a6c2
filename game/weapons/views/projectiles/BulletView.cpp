#include "game/weapons/views/projectiles/BulletView.h"

#include "engine/Engine.h"
#include "game/audio/SoundEffectsController.h"

using namespace engine;

void BulletView::OnEnable() { _ctsDisabled = CancellationSource(); }

void BulletView::Reset() {
    SetActiveModel(true);
    Object().SetLocalPose(Zero, Identity);
}

void BulletView::PlayToEnd(ParticleSystem& effect) {
    effect.Play();
    CompleteAfter(effect.settings.startLifetime.max).Forget();
}

Task<> BulletView::CompleteAfter(float seconds) {
    co_await Delay(seconds, DisabledToken());
    Complete();
}

void BulletView::PlaySound(const Sound& sound, const Vector3& position) {
    if (const auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(sound, position);
}
