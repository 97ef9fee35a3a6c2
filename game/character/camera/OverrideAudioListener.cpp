/*
 * Keeps one audio listener in force: enabling a component takes over from the previous one and
 * tells the player's camera.
 */
#include "game/character/camera/OverrideAudioListener.h"

#include "game/character/camera/PlayerCamera.h"

using engine::AudioListener;
using engine::Ref;

static Ref<AudioListener>& Active() {
    // Never freed, so it stays usable while the program shuts down.
    static auto& listener = *new Ref<AudioListener>;
    return listener;
}

static void Use(Ref<AudioListener> listener) {
    Active() = listener;
    if (auto camera = PlayerCamera::Instance()) camera->SetOverrideAudioListener(listener);
}

Ref<AudioListener> OverrideAudioListener::ActiveListener() { return Active(); }

void OverrideAudioListener::OnEnable() {
    if (Active()) {
        // Raised while the previous listener is still enabled.
        OnOverride.Raise();
        Active()->SetEnabled(false);
    }
    Use(Object().Get<AudioListener>());
    Active()->SetEnabled(true);
}

void OverrideAudioListener::OnDisable() {
    // If another listener has taken over since, it stays in force.
    if (Active() == Object().Get<AudioListener>()) Use(nullptr);
}
