// The states of another player, such as being frozen, and how they look.
#pragma once

#include "engine/animation/Animator.h"
#include "game/audio/AudioPlayer.h"

struct PlayerState;

/// A body that stands still in a block of ice. Training dummies have one too.
class IceBlockEffectRemote : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _iceBlockModel;
    engine::Ref<engine::Animator> _animator;
    AudioPlayer::AudioClipSetting _soundFreeze;
    AudioPlayer::AudioClipSetting _soundUnfreeze;

    void SetActive(bool on);
};

class VfxControllerRemote : public engine::Component {
public:
    // Set by the scene
    engine::Ref<IceBlockEffectRemote> _iceBlockEffectRemote;
};

class PlayerStateControllerRemote : public engine::Component {
public:
    // Set by the scene
    engine::Ref<VfxControllerRemote> _vfxControllerRemote;

    /// Takes all current states. Only added or removed states have an effect; changed data is ignored.
    void SetUpPlayerState(std::span<const PlayerState> states);

private:
    void Show(int32_t state, bool on);

    std::vector<int32_t> _currentStates;
};
