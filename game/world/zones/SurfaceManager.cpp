/*
 * Counts the zones of each surface around the player and derives the current surface from them,
 * where Water beats Normal. Entering a zone re-evaluates at once; leaving one does so on the
 * ground, and in the air the landing event does it later. Init makes this manager the registered
 * one, and Dispose withdraws it.
 */
#include "game/world/zones/SurfaceManager.h"

#include "game/character/OwnerController.h"

static SurfaceManager*& Registered() {
    static SurfaceManager* manager = nullptr;
    return manager;
}

SurfaceManager* SurfaceManager::Instance() { return Registered(); }

void SurfaceManager::Init(OwnerController& body) {
    if (Registered()) engine::Log::Error("Attempt to reinitialize singleton SurfaceManager");
    Registered() = this;
    _body = body;
    _landing = body.MotionIndicators().OnLandingEvent.Subscribe([this] { UpdateSurface(); });
}

void SurfaceManager::Dispose() {
    // By now the body that replaces this one may have registered its own.
    if (Registered() == this) Registered() = nullptr;
    _landing.End();
    _speedChangerWater.Deactivate();
}

void SurfaceManager::EnterSurface(SurfaceType surface) {
    ++_surfaces[surface];
    UpdateSurface();
}

void SurfaceManager::ExitSurface(SurfaceType surface) {
    auto zones = _surfaces.find(surface);
    // In two overlapping pools Water counts 2, so leaving one keeps it at 1.
    if (zones != _surfaces.end() && --zones->second < 1) _surfaces.erase(zones);
    if (_body->MotionIndicators().IsGrounded()) UpdateSurface();
}

void SurfaceManager::UpdateSurface() {
    const bool isWater = _surfaces.contains(SurfaceType::Water);
    const SurfaceType surface = isWater ? SurfaceType::Water : SurfaceType::Normal;
    // The new surface is stored before the event, so listeners already read it from
    // CurrentSurface.
    if (std::exchange(_currentSurface, surface) != surface) OnSwitchSurfaceEvent.Raise();
    isWater ? _speedChangerWater.Activate() : _speedChangerWater.Deactivate();
}
