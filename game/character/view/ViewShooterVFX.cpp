/*
 * Draws three independent effects over the player's screen. A flash runs on two timers: the hold
 * keeps it at full strength, then starts the fade, whose end resets everything. Smoke adds up the
 * densities of shared sources each update, so a cloud only writes to its source. Frost shows
 * whatever progress it was last given.
 */
#include "game/character/view/ViewShooterVFX.h"

#include "engine/render/cameras/Camera.h"

using namespace engine;

void ViewShooterFlashVFX::OnCreate() {
    _holdTimer.OnTickEvent.Subscribe(*this, [this] { Show(_currentIntensity); });
    _holdTimer.OnTimeoutEvent.Subscribe(*this, [this] { _fadeTimer.TimeSecond() > 0 ? _fadeTimer.Start() : Reset(); });
    _fadeTimer.OnTickEvent.Subscribe(*this, [this] {
        // The fade is linear: at intensity 0.8 with half of the time left, the overlay's alpha is
        // 0.4.
        Show(_fadeTimer.MaxTime > 0 ? _currentIntensity * _fadeTimer.TimeSecond() / _fadeTimer.MaxTime : 0);
    });
    _fadeTimer.OnTimeoutEvent.Subscribe(*this, [this] { Reset(); });
}

void ViewShooterFlashVFX::OnDestroy() {
    _holdTimer.Dispose();
    _fadeTimer.Dispose();
}

void ViewShooterFlashVFX::Play(const Vector3& position, float intensity) {
    // Written as a negation so that NaN is turned away too.
    if (!(intensity > 0)) return;
    intensity = std::min(intensity, 1.f);
    PlaceHalo(position);
    // Flashes add up to the longest hold: with _flashTime 2, an intensity of 0.5 adds 1 second, so
    // 0.4 seconds left become 1.4, and 1.5 left become 2.
    _holdTimer.SetTime(std::clamp(_holdTimer.TimeSecond() + intensity * _flashTime, 0.f, _flashTime));
    _fadeTimer.SetTime(std::clamp(_fadeTimer.TimeSecond() + intensity * _flashOutTime, 0.f, _flashOutTime));
    // A fade in progress has to wait, with its lengthened time, until the new hold runs out.
    _fadeTimer.Stop();
    _holdTimer.Start();
    _canvasGroup->Object().SetActive(true);
    if (!_audio->IsPlaying()) _audio->Play();
    // Adds to the strength at which the flash was held, not to what a fade has left of it.
    _currentIntensity = std::min(_currentIntensity + intensity, 1.f);
    Show(_currentIntensity);
}

void ViewShooterFlashVFX::PlaceHalo(const Vector3& position) {
    const auto camera = Camera::Main();
    const Vector3 seen = camera ? camera->WorldToScreen(position) : Zero;
    // A depth of 0 or less means that the point is behind the camera, or that there is no camera.
    // The halo is then hidden, but the overlay still blinds.
    const auto place = seen.z > 0 ? _canvasRect->ScreenToLocal({seen.x, seen.y}) : std::nullopt;
    _halo->Object().SetActive(place.has_value());
    if (place) _halo->Object().SetLocalPosition({*place, 0});
}

void ViewShooterFlashVFX::Show(float blindness) {
    _canvasGroup->alpha = std::clamp(blindness, 0.f, 1.f);
    _audio->volume = blindness * _audioVolumeMax;
}

void ViewShooterFlashVFX::Reset() {
    _holdTimer.Stop();
    _fadeTimer.Stop();
    _currentIntensity = 0;
    Show(0);
    _audio->Stop();
    _canvasGroup->Object().SetActive(false);
}

std::shared_ptr<ViewShooterSmokeVFX::SmokeSource> ViewShooterSmokeVFX::GetSource() {
    _smokeSources.push_back(std::make_shared<SmokeSource>());
    Show();
    return _smokeSources.back();
}

void ViewShooterSmokeVFX::RemoveSource(const std::shared_ptr<SmokeSource>& source) {
    std::erase(_smokeSources, source);
    Show();
}

void ViewShooterSmokeVFX::Reset() {
    _smokeSources.clear();
    Show();
}

void ViewShooterSmokeVFX::Show() {
    float density = 0;
    for (const auto& source : _smokeSources) density += source->density;
    // Densities of 0.7 and 0.6 give a fully opaque 1, not 1.3.
    _smokeScreen->color.a = _puffs->color.a = std::min(density, 1.f);
    _smokeScreen->Object().SetActive(!_smokeSources.empty());
}

void ViewShooterFreezeVFX::SetProgress(float value) {
    // Only the lower end is cut off here. Progress above 1 is remembered, so going from 1.4 down
    // by 0.3 still shows full frost.
    _freezeProgress = std::max(value, 0.f);
    _freezeScreen->color.a = std::min(_freezeProgress, 1.f);
    _freezeScreen->Object().SetActive(_freezeProgress > 0);
}

void ViewShooterVFXController::Reset() {
    Flash().Reset();
    Smoke().Reset();
    Freeze().Reset();
}
