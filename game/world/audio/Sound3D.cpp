/*
 * Keeps two volumes: the one others set on the proxy, and the one written to the source, which is
 * lower behind an obstacle. Physics steps look for obstacles while the sound plays, and updates
 * fade towards the result. Playing or enabling skips the fade.
 */
#include "game/world/audio/Sound3D.h"

#include "engine/Engine.h"
#include "engine/physics/Physics.h"
#include "game/character/camera/PlayerCamera.h"

using namespace engine;

void Sound3D::OnCreate() {
    _audio = Object().GetOrAdd<AudioSourceProxy>();
    _defaultVolume = _audio->Volume();
    // Obstacles are not looked for while the source is silent, so the last answer may be outdated
    // when it starts.
    _audio->OnPlay.Subscribe(*this, [this] { SwitchAtOnce(); });
    _audio->OnChangeVolume.Subscribe(*this, [this](float volume) {
        _defaultVolume = volume;
        Write(_currentVolume);  // from there it fades
    });
}

bool Sound3D::FindObstacle() const {
    // Bodies and projectiles don't occlude sound.
    static const LayerMask obstacles = ~Layers::Mask({"Player", "Player Screen Overlay", "Player Projectile", "Hit Box",
                                                      "Ignore Player", "Ignore Weapons And Player"});
    auto camera = PlayerCamera::Instance();
    auto listener = camera ? camera->AudioListener() : nullptr;
    // A sound without spatial blend has no place in the world, so nothing can stand in its way.
    if (_audio->AudioSource().spatialBlend == 0 || !listener) return false;
    const Vector3 from = Object().Position(), way = listener->Object().Position() - from;
    return Physics::SphereCast(from, 0.1f, way, Length(way), obstacles, TriggerQuery::Ignore).has_value();
}

void Sound3D::SwitchAtOnce() {
    _haveObstacle = FindObstacle();
    Write(GetCurrentVolume());
}

void Sound3D::OnPhysicsStep() {
    if (_audio->AudioSource().IsPlaying()) _haveObstacle = FindObstacle();
}

void Sound3D::OnUpdate() {
    if (_currentVolume != GetCurrentVolume()) {
        // The step is a share of the full range: with the defaults, going from 1 to 1/3 takes
        // about 0.13 of the 0.2 seconds.
        Write(MoveTowards(_currentVolume, GetCurrentVolume(), Time::Delta() / _attenuationTime));
    }
}

void Sound3D::Write(float volume) { _currentVolume = _audio->AudioSource().volume = volume; }
