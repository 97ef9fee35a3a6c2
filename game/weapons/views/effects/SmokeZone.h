// The cloud of a smoke grenade: it grows, holds and fades, and clouds the screen of the local player who stands in it.
#pragma once

#include "engine/math/Curve.h"
#include "engine/render/Occluder.h"
#include "engine/render/Renderer.h"
#include "game/character/view/ViewShooterVFX.h"

class TriggerZoneShooter;

/// Its object is inactive between clouds, and is made for a radius of 1.
class SmokeZone : public engine::Component {
public:
    // Set by the scene
    engine::Ref<TriggerZoneShooter> _triggerZone;
    engine::Ref<engine::Renderer> _core;  ///< opaque, and gone once the cloud fades
    std::vector<engine::Ref<engine::Renderer>> _renderers;
    engine::Ref<engine::Occluder> _occluder;

    /// The curve maps closeness (0 at the edge, 1 at the centre) to the density on the screen.
    void SetValues(float radius, float time, const engine::Curve& densityCurve);
    /// Starts `elapsed` seconds after the burst.
    void Play(float elapsed);
    void Complete() { OnComplete.Raise(); }
    void Reset();
    void SetSmokeDensity(float density);

    engine::Event<> OnComplete;

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { LeaveScreen(); }

private:
    void Show();
    void EnterScreen();
    void LeaveScreen();

    engine::Curve _densityCurve;
    float _radius = 0;
    float _time = 0;
    float _age = 0;
    float _currentMaxDensity = 1;
    engine::Ref<ViewShooterSmokeVFX> _smokeScreenVFX;
    std::shared_ptr<ViewShooterSmokeVFX::SmokeSource> _smokeSource;
};
