// What every scene with a shooting player holds, with or without a network.
#pragma once

class MobileInputControlShooter;

namespace Content {

/// Camera, controls, sounds and pools. The place, the player and the HUD are the scene's own.
/// Returns the touch controls.
MobileInputControlShooter& AddMatchBasics();

}  // namespace Content
