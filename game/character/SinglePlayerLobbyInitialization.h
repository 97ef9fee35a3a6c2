// A lobby without a network: gives the player a body as soon as the scene starts.
#pragma once

#include "engine/scene/Template.h"

class OwnerLobbyController;

class SinglePlayerLobbyInitialization : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _ownerCharacter = nullptr;  ///< has an OwnerLobbyController
    engine::Ref<engine::SceneObject> _spawnPoint;       ///< the origin when there is none

    void OnStart() override;
    void OnDestroy() override;

private:
    engine::Ref<OwnerLobbyController> _ownerShooter;
};
