// Clips that play once.
#pragma once

#include "engine/audio/Waves.h"

namespace Content {

/// Fades out just before its end, so that it doesn't click.
inline engine::AudioClipPtr OneShot(std::string name, double seconds, engine::Wave wave) {
    return engine::AudioClip::Create(std::move(name), seconds, engine::waves::Until(std::move(wave), float(seconds)));
}

}  // namespace Content
