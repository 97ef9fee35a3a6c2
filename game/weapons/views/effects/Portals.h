// The portals of portal guns: what everybody sees and hears of one, and the local player's own, which also teleport.
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/tasks/Task.h"
#include "game/audio/AudioPlayer.h"

class NetworkInteractableObject;
class PlayerPortal;
namespace engine {
class SpriteRenderer;
}

class PortalModel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SpriteRenderer> _portalModel;
    engine::Ref<engine::SceneObject> _scaleCenter;  ///< grows as the portal opens
    float _showAnimationTime = 0.25f;
    AudioPlayer::AudioClipSetting _soundShowSetting;
    AudioPlayer::AudioClipSetting _teleportingSetting;

    /// The same on every client; identifies the portal in teleport messages.
    void SetNetworkIndex(int index);
    /// Null leaves the current one.
    void SetImage(engine::SpriteRef sprite);
    /// Opens it. Later portals cover earlier ones, and the player's own cover those of others.
    void SetActivePortal(engine::SpriteRef sprite, bool isOwner);
    void PlayTeleportingAudio();

    void OnCreate() override;
    void OnDisable() override { _ctsShowAnimation.Cancel(); }

private:
    void Listen(NetworkInteractableObject& interactable);
    void OnPlayerTeleport();
    void SendTeleportingAudio();
    engine::Task<> ShowAnimation(engine::CancellationToken token);

    engine::Ref<NetworkInteractableObject> _networkInteractable;
    engine::CancellationSource _ctsShowAnimation;
};

class PortalGunOwnerPortal : public engine::Component {
public:
    // Set by the scene
    engine::Ref<::PlayerPortal> _portal;
    engine::Ref<PortalModel> _model;
    engine::Ref<engine::SceneObject> _mouseIndicator;  ///< shows which mouse button moves this portal
    float _referenceDistance = 1;                      ///< beyond it the indicator grows, to stay readable
    float _distanceScaleFactor = 1;

    void Init();
    void SetActive(bool enabled);
    void Link(PortalGunOwnerPortal& other);
    void SetNetworkIndex(int index) { _model->SetNetworkIndex(index); }
    void SetImage(engine::SpriteRef sprite) { _model->SetImage(std::move(sprite)); }
    /// Places it on a surface as portal 0 or 1 of its pair, and opens it.
    void SetupPortal(int index, const engine::Vector3& position, const engine::Vector3& normal,
                     engine::SpriteRef sprite);

    void OnUpdate() override;

private:
    engine::Vector3 _indicatorScaleStart{1};
    int _index = 0;
};
