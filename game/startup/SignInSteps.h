// From the remote configuration to the player's profile: the part of the start that needs the backend. Whatever fails
// is told to the player, who may have it tried again.
#pragma once

#include "engine/core/Ref.h"
#include "engine/tasks/Task.h"

class FirebaseInit;

class SignInSteps {
public:
    /// False when the start ends here: the app has to be updated, or its configuration names no backend. Works without
    /// Firebase.
    static engine::Task<bool> Run(engine::Ref<FirebaseInit> firebase, engine::CancellationToken cancellation);
};
