// Shooting without a network: gives the player a body as soon as the scene starts.
#pragma once

#include "engine/scene/Template.h"

class OwnerShooterController;

class SinglePlayerShooterInitialization : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _ownerShooterControllerTemplate = nullptr;
    engine::Ref<engine::SceneObject> _spawnPoint;  ///< the origin when there is none

    void OnStart() override;
    void OnDestroy() override;

private:
    engine::Ref<OwnerShooterController> _ownerShooter;
};
