/*
 * Spawns the shooter body at the spawn point, initialises it with a null argument and destroys it
 * along with this component.
 */
#include "game/character/SinglePlayerShooterInitialization.h"

#include "game/character/OwnerShooterController.h"

using namespace engine;

void SinglePlayerShooterInitialization::OnStart() {
    const Vector3 position = _spawnPoint ? _spawnPoint->Position() : Zero;
    // The body starts turned 90 degrees about the vertical axis, whatever the spawn point's
    // rotation.
    SceneObject& body = _ownerShooterControllerTemplate->Instantiate(position, Euler(0, 90, 0));
    _ownerShooter = body.Get<OwnerShooterController>();
    _ownerShooter->Init(nullptr);
}

void SinglePlayerShooterInitialization::OnDestroy() {
    if (_ownerShooter) _ownerShooter->Destroy();
}
