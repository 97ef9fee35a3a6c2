// The bodies in which players fight.
#pragma once

#include "engine/scene/Template.h"

namespace Content {

extern const engine::Template MatchOwnCharacter;     ///< of this client's player, with an OwnerShooterController
extern const engine::Template MatchRemoteCharacter;  ///< of everybody else, with a RemoteShooterController

}  // namespace Content
