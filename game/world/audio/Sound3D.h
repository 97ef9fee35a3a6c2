// Makes the source of its object quieter while something stands between it and the listener.
#pragma once

#include "game/audio/AudioSourceProxy.h"

class Sound3D : public engine::Component {
public:
    // Set by the scene
    float _attenuationPower = 3;    ///< what is left of the volume behind an obstacle: one part of so many
    float _attenuationTime = 0.2f;  ///< seconds in which it changes by a full volume

    void OnCreate() override;
    void OnEnable() override { SwitchAtOnce(); }
    void OnPhysicsStep() override;
    void OnUpdate() override;

private:
    float GetCurrentVolume() const { return _haveObstacle ? _defaultVolume / _attenuationPower : _defaultVolume; }
    bool FindObstacle() const;
    void SwitchAtOnce();
    void Write(float volume);

    engine::Ref<AudioSourceProxy> _audio;
    float _defaultVolume = 1;  ///< as set by others
    float _currentVolume = 1;
    bool _haveObstacle = false;
};
