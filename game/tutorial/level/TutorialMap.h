// The places of the tutorial's level where something happens.
#pragma once

#include "engine/Engine.h"
#include "engine/draw/Color.h"

namespace engine {
class Renderer;
}

/// The move step's target, with a pulsing wave around it.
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
    Point Start;  ///< its yaw is the player's initial facing
    engine::Ref<TutorialRing> Ring;
    Point StandingEnemy;
    std::vector<Point> GrenadeEnemies;
    Point GrenadeLimit;  ///< the farthest z of the group's centre; optional
    std::vector<RunnerLane> RunnerLanes;
};
