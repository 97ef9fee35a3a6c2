// Attenuates its object's audio source while it is occluded from the listener.
#pragma once

#include "game/audio/AudioSourceProxy.h"

class Sound3D : public engine::Component {
public:
    // Set by the scene
    float _attenuationPower = 3;    ///< the volume is divided by this when occluded
    float _attenuationTime = 0.2f;  ///< seconds for a full volume change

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
