/*
 * Registers a joint with the simulation while it is enabled, and removes it afterwards.
 */
#include "engine/physics/Joint.h"

#include "engine/physics/internal/Simulation.h"

namespace engine {

void Joint::OnEnable() { physics::Simulation::Get().Add(*this); }
void Joint::OnDisable() { physics::Simulation::Get().Remove(*this); }

}  // namespace engine
