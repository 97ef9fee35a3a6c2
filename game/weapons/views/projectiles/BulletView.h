// A projectile's visuals and sounds, the local player's or a replica. A view is a child of its projectile, which tells
// it what happened and goes back to its pool when the view completes. It deals no damage and sends nothing.
#pragma once

#include "engine/core/Event.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/audio/AudioPlayer.h"

class BulletView : public engine::Component {
public:
    using Sound = AudioPlayer::AudioClipSetting;

    // Set by the scene
    engine::Ref<engine::SceneObject> _model;

    engine::SceneObject& Model() const { return *_model; }
    void SetActiveModel(bool enabled) { _model->SetActive(enabled); }

    virtual void Complete() { OnComplete.Raise(); }
    /// As it was before the launch.
    virtual void Reset();

    /// May fire more than once.
    engine::Event<> OnComplete;

    void OnEnable() override;
    void OnDisable() override { _ctsDisabled.Cancel(); }

protected:
    /// Ends the view's waits when it goes back to its pool.
    engine::CancellationToken DisabledToken() const { return _ctsDisabled.Token(); }

    /// Its smoke lies on the ground below, if there is any.
    void Play(engine::ParticleSystem& effect);
    /// Plays it, and completes after the start lifetime of its particles.
    void PlayToEnd(engine::ParticleSystem& effect);
    engine::Task<> CompleteAfter(float seconds);

    void PlaySound(const Sound& sound) const { PlaySound(sound, Object().Position()); }
    static void PlaySound(const Sound& sound, const engine::Vector3& position);

private:
    engine::CancellationSource _ctsDisabled;
};
