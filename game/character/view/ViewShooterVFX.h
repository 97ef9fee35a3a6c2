// Weapon effects on the local player's screen: the glare of a flash, smoke, frost. Reached through
// PlayerShooterComponents.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "game/base/inhouse/Timer.h"

/// Blinds, holds, and fades, with a ringing in the ears.
class ViewShooterFlashVFX : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> _canvasRect;
    engine::Ref<engine::Rectangle> _halo;           ///< a child of the former
    engine::Ref<engine::CanvasGroup> _canvasGroup;  ///< its object is the overlay
    engine::Ref<engine::AudioSource> _audio;
    float _audioVolumeMax = 1;
    float _flashTime = 2;  ///< the longest hold, in real seconds
    float _flashOutTime = 1;

    /// The intensity runs from 0 to 1, and adds to an active flash.
    void Play(const engine::Vector3& position, float intensity);
    /// Hides more than it lets through.
    bool IsBlinding() const { return _canvasGroup->Object().IsActive() && _canvasGroup->alpha > 0.5f; }
    void Reset();

    void OnCreate() override;
    void OnDestroy() override;

private:
    void PlaceHalo(const engine::Vector3& position);
    void Show(float blindness);

    Timer _holdTimer;
    Timer _fadeTimer;
    float _currentIntensity = 0;
};

/// As dense as all the clouds that the player stands in.
class ViewShooterSmokeVFX : public engine::Component {
public:
    struct SmokeSource {
        float density = 0;  ///< written by its cloud
    };

    // Set by the scene
    engine::Ref<engine::Picture> _smokeScreen;
    engine::Ref<engine::Graphic> _puffs;  ///< on the former

    std::shared_ptr<SmokeSource> GetSource();
    void RemoveSource(const std::shared_ptr<SmokeSource>& source);
    void Reset();

    void OnUpdate() override { Show(); }

private:
    void Show();

    std::vector<std::shared_ptr<SmokeSource>> _smokeSources;
};

class ViewShooterFreezeVFX : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _freezeScreen;

    void SetProgress(float value);
    void AddProgress(float value) { SetProgress(_freezeProgress + value); }
    void RemoveProgress(float value) { SetProgress(_freezeProgress - value); }
    void Reset() { SetProgress(0); }

private:
    float _freezeProgress = 0;
};

class ViewShooterVFXController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<ViewShooterFlashVFX> _flashVFX;
    engine::Ref<ViewShooterSmokeVFX> _smokeVFX;
    engine::Ref<ViewShooterFreezeVFX> _freezeVFX;

    ViewShooterFlashVFX& Flash() const { return *_flashVFX; }
    ViewShooterSmokeVFX& Smoke() const { return *_smokeVFX; }
    ViewShooterFreezeVFX& Freeze() const { return *_freezeVFX; }
    void Reset();
};
