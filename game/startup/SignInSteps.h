// From the remote configuration to the player's profile: the part of startup that needs the backend. Failures are shown
// to the player, who can retry.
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
