// What the local player's body walks on. Every body brings its own; the newest one counts.
#pragma once

#include "engine/core/Event.h"
#include "game/world/zones/PlayerSpeedChanger.h"

#include <map>

enum class SurfaceType { Normal = 0, Water = 1 };

class SurfaceManager {
public:
    SurfaceManager() = default;
    SurfaceManager(const SurfaceManager&) = delete;
    ~SurfaceManager() { Dispose(); }

    /// Null without a player.
    static SurfaceManager* Instance();
    static SurfaceType Current() { return Instance() ? Instance()->CurrentSurface() : SurfaceType::Normal; }

    void Init(OwnerController& body);
    void Dispose();

    // Called by the zones containing the player. Leaving a zone in mid-air keeps its surface until landing.
    void EnterSurface(SurfaceType surface);
    void ExitSurface(SurfaceType surface);

    SurfaceType CurrentSurface() const { return _currentSurface; }
    engine::Event<> OnSwitchSurfaceEvent;

private:
    void UpdateSurface();

    engine::Ref<OwnerController> _body;
    engine::Subscription _landing;
    std::map<SurfaceType, int> _surfaces;  ///< the number of zones of each surface that the player is in
    SurfaceType _currentSurface = SurfaceType::Normal;
    PlayerSpeedChanger _speedChangerWater{0.6f};
};
