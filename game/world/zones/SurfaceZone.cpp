/*
 * Tells the surface manager of entries and exits, looking it up at each event because a new body
 * registers its own.
 */
#include "game/world/zones/SurfaceZone.h"

void SurfaceZone::OnCreate() {
    for (auto& zone : _zones) {
        zone->OnEnterEvent.Subscribe(*this, [this] {
            if (SurfaceManager* surface = SurfaceManager::Instance()) surface->EnterSurface(_type);
        });
        zone->OnExitEvent.Subscribe(*this, [this] {
            if (SurfaceManager* surface = SurfaceManager::Instance()) surface->ExitSurface(_type);
        });
    }
}
