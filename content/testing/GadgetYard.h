// A developer scene with the things for places that no map uses, set up around a player who can walk among them.
#pragma once

namespace Content::DeveloperScenes {

void BuildGadgetYard();
/// The overlays FlashBangFX and ScytheFX.
void AddFlashes();

}  // namespace Content::DeveloperScenes
