// A bar for a wait of unknown length: it creeps towards its end and never gets there.
#pragma once

#include "engine/frame/Time.h"
#include "engine/math/Random.h"
#include "game/ui/widgets/Bar.h"

class FakeProgress : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Bar> _bar;
    bool _onlyStart = true;  ///< starts at 0, and stays away once it was hidden

    void OnCreate() override { _bar->SetMaxValue(End); }
    void OnEnable() override {
        if (_onlyStart) _bar->SetValue(0);
    }
    void OnDisable() override {
        if (_onlyStart) Object().SetActive(false);
    }
    void OnUpdate() override {
        const float share = engine::Random::Shared().Range(0.f, 0.1f) * engine::Time::Delta();
        _bar->SetValue(engine::Lerp(_bar->Value(), End, share));
    }

private:
    static constexpr float End = 100;
};
