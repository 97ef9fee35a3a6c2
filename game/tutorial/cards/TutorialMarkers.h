// Shows where the enemies are: a health tag over each, and a marker over the target or an arrow that leads to it.
#pragma once

#include "engine/Engine.h"
#include "engine/ui/Rectangle.h"

class TutorialEnemy;
struct TutorialSettings;
namespace engine {
class Canvas;
}

class TutorialEnemyTag : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> _fill;  ///< its pivot is on the left

    void SetHealth(float share) { _fill->Object().SetLocalScale({std::clamp(share, 0.f, 1.f), 1, 1}); }
};

class TutorialMarkers : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _tagTemplate = nullptr;  ///< has a TutorialEnemyTag
    int _tagCount = 5;                               ///< further enemies get none
    engine::Ref<engine::Rectangle> _marker;
    engine::Ref<engine::Rectangle> _edgeArrow;  ///< points up

    void Init(const TutorialSettings& settings);

    /// Marks the enemy while it is active and alive. May be null.
    void SetTarget(const TutorialEnemy* enemy);
    void SetTarget(const engine::Vector3& point);
    void ClearTarget() { SetTarget(nullptr); }
    void HideAll();

    void Tick(std::span<TutorialEnemy* const> enemies);

    /// The margin is the fraction of the width that is excluded, on each side.
    static bool IsOnScreen(const engine::Camera& camera, const engine::Vector3& world, float margin);

private:
    void TickTags(const engine::Camera& camera, std::span<TutorialEnemy* const> enemies);
    void TickTarget(const engine::Camera& camera);
    std::optional<engine::Vector3> Target() const;
    void PlaceMarker(const engine::Vector3& screen);
    void PlaceArrow(engine::Vector2 direction);

    std::vector<engine::Ref<TutorialEnemyTag>> _tags;
    engine::Ref<engine::Canvas> _canvas;
    float _tagHeight = 0;
    float _markerHeight = 0;
    const TutorialEnemy* _targetEnemy = nullptr;
    std::optional<engine::Vector3> _targetPoint;
};
