/*
 * Plays scene sounds on reusable effects. GetAudio takes an effect out of the pool, and its
 * OnReturnEvent puts it back at the end, so a playing effect is never in the pool.
 */
#include "game/audio/SoundEffectsController.h"

#include "engine/Engine.h"
#include "game/base/inhouse/InstanceSlot.h"

using namespace engine;

static constexpr auto& RegisteredEffects = InstanceSlot<SoundEffectsController>;

Ref<SoundEffectsController> SoundEffectsController::Instance() { return RegisteredEffects(); }

void SoundEffectsController::OnCreate() {
    // The newest controller wins: one that is still alive is destroyed and its slot taken over.
    if (RegisteredEffects() && !RegisteredEffects()->Object().IsBeingDestroyed()) {  // the old one dies with its scene
        Log::Error("Creating SoundEffectsController when SoundEffectsController already exists");
        RegisteredEffects()->Object().Destroy();
    }
    RegisteredEffects() = *this;
    for (int i = 0; i < _startCount; ++i) _pool.push_back(Create());
}

void SoundEffectsController::OnDestroy() {
    // A replaced controller may be destroyed after its successor has registered, and must not
    // clear the successor's slot.
    if (RegisteredEffects() == Ref(this)) RegisteredEffects() = nullptr;
}

void SoundEffectsController::PlayAudio(const AudioPlayer::AudioClipSetting& setting, const Vector3& position) {
    // Checked before an effect is taken, because one that never played would not come back to the
    // pool.
    if (setting.clip) GetAudio().Play(setting, position, true);
}

void SoundEffectsController::PlayLocalAudio(const AudioPlayer::AudioClipSetting& setting) {
    if (setting.clip) GetAudio().Play(setting, Zero, false);
}

SoundEffect& SoundEffectsController::GetAudio() {
    // The pool grows on demand: with 20 effects playing, the next sound creates one more, which
    // joins the pool when it returns.
    if (_pool.empty()) return Create();
    SoundEffect& effect = *_pool.front();
    _pool.pop_front();
    return effect;
}

SoundEffect& SoundEffectsController::Create() {
    SceneObject& object = _soundPrefab->Instantiate(_audioContainer.Get());
    object.SetActive(false);
    SoundEffect& effect = *object.Get<SoundEffect>();
    effect.OnReturnEvent.Subscribe(*this, [this](SoundEffect& returned) { _pool.push_back(returned); });
    return effect;
}
