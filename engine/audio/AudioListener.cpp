/*
 * Keeps the enabled listeners in the order of enabling, so when the last one is disabled, the one
 * enabled before it takes over.
 */
#include "engine/audio/AudioListener.h"

namespace engine {

namespace {

std::vector<AudioListener*>& Enabled() {
    static auto& enabled = *new std::vector<AudioListener*>;
    return enabled;
}

}  // namespace

Ref<AudioListener> AudioListener::Active() { return Enabled().empty() ? nullptr : Enabled().back(); }

void AudioListener::OnEnable() { Enabled().push_back(this); }
void AudioListener::OnDisable() { std::erase(Enabled(), this); }

}  // namespace engine
