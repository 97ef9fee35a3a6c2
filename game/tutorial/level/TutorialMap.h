// The places of the tutorial's level where something happens.
#pragma once

#include "engine/Engine.h"
#include "engine/draw/Color.h"

namespace engine {
class Renderer;
}

/// What the player runs into first. A wave keeps spreading from it.
class TutorialRing : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Renderer> _wave;
    float _wavePeriod = 1.5f;
    float _waveMaxScale = 2.2f;
    engine::Color _waveColor{1, 0.76f, 0.23f, 0.9f};

    void OnEnable() override { _startTime = engine::Time::Now(); }
    void OnUpdate() override;

private:
    double _startTime = 0;
};

class TutorialMapMarkers : public engine::Component {
public:
    using Point = engine::Ref<engine::SceneObject>;
    struct RunnerLane {
        Point A, B;
    };

    // Set by the scene
    Point Start;  ///< turned the way the player looks
    engine::Ref<TutorialRing> Ring;
    Point StandingEnemy;
    std::vector<Point> GrenadeEnemies;
    Point GrenadeLimit;  ///< how far along z their middle may be moved away from the player; optional
    std::vector<RunnerLane> RunnerLanes;
};
