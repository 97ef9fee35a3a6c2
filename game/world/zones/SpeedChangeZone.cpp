/*
 * Switches one shared speed changer on when a listed zone is entered and off when one is left.
 */
#include "game/world/zones/SpeedChangeZone.h"

void SpeedChangeZone::OnCreate() {
    for (auto& zone : _zones) {
        zone->OnEnterEvent.Subscribe(*this, [this] { _speedChanger.Activate(); });
        zone->OnExitEvent.Subscribe(*this, [this] { _speedChanger.Deactivate(); });
    }
}
