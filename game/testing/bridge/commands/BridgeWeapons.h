// Commands for trying weapons and for seeing what they leave in the scene. Only among players who agreed to a test.
#pragma once

namespace BridgeWeapons {

void Register();

}  // namespace BridgeWeapons
