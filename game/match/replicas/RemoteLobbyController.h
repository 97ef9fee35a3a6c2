// Another player's lobby character, interpolated towards its replicated position.
#pragma once

#include "game/match/players/GameModePlayer.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/replicas/AnimationControllerRemote.h"

class CharacterSkinSetterTPS;
class NetworkPlayerInfo;
namespace engine {
class HollowBody;
}

class RemoteLobbyController : public engine::Component {
public:
    // Set by the scene
    float _lerpValueHorizontald = 10;  ///< interpolation rate, as a fraction per second
    float _lerpVertical = 20;
    engine::Ref<engine::SceneObject> _bodyRotate;
    engine::Ref<engine::HollowBody> _hollowBody;
    engine::Ref<AnimationControllerRemote> _animation;
    engine::Ref<CharacterSkinSetterTPS> _skinSetter;
    engine::Ref<NetworkPlayerInfo> _playerInfo;

    void SI_InitPlayerInfo(GameModePlayer& player);
    void SI_SetActivePlayerInfo(bool active);
    void SI_ChangePlayerData(const PlayerMotionData& previous, const PlayerMotionData& now);
    /// By its index in the catalogue of character skins.
    void SI_SetSkin(int32_t skinIndex);
    void SI_SetSurface(SurfaceType surface);
    void ChangeCrouch(bool enabled) { _animation->ChangeCrouch(enabled); }
    void ChangeClimbing(bool enabled) { _animation->ChangeClimbing(enabled); }
    void ForceSetPosition(const engine::Vector3& position, float bodyRotate);
    void Destroy() { Object().Destroy(); }

    void OnCreate() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    engine::Vector3 _positionTarget = engine::Zero;
    float _rotationYTarget = 0;
};
