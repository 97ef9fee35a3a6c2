/*
 * Spawns the lobby body at the spawn point, initialises it with a null argument and destroys it
 * along with this component.
 */
#include "game/character/SinglePlayerLobbyInitialization.h"

#include "game/character/OwnerLobbyController.h"

using namespace engine;

void SinglePlayerLobbyInitialization::OnStart() {
    const Vector3 position = _spawnPoint ? _spawnPoint->Position() : Zero;
    _ownerShooter = _ownerCharacter->Instantiate(position, Identity).Get<OwnerLobbyController>();
    _ownerShooter->Init(nullptr);
}

void SinglePlayerLobbyInitialization::OnDestroy() {
    // Empty if the start never ran.
    if (_ownerShooter) _ownerShooter->Destroy();
}
