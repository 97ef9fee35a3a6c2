// What characters sound like.
#pragma once

#include "game/character/OwnerSoundsController.h"
#include "game/world/audio/RemoteSoundsController.h"

namespace Content {

AudioPlayer& AddAudioPlayer(engine::SceneObject& body);
/// On the local player's body.
OwnerSoundsController& AddOwnerSounds(engine::SceneObject& body);
/// On another player's.
RemoteSoundsController& AddRemoteSounds(engine::SceneObject& body);

}  // namespace Content
