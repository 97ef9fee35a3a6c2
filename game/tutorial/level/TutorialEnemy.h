// A training dummy as the steps need it: it pops in, watches the player or runs along a lane, and reports what killed
// it.
#pragma once

#include "engine/Engine.h"
#include "game/base/terms/WeaponKey.h"

class Mannequin;
class MannequinPatrol;
struct AttackResult;
namespace engine {
class Rigidbody;
}

class TutorialEnemy {
public:
    using Point = engine::Ref<engine::SceneObject>;

    static constexpr float PopStartScale = 0.05f;
    static constexpr float TurnSpeed = 4;

    /// A runner comes with the two points of its patrol.
    explicit TutorialEnemy(Mannequin& unit, Point laneA = nullptr, Point laneB = nullptr);
    TutorialEnemy(const TutorialEnemy&) = delete;

    const engine::Ref<Mannequin> Unit;
    bool FacePlayer = false;

    bool IsAlive() const;
    bool IsActive() const { return _root && _root->IsActive(); }
    bool KilledByExplosion() const { return _killedByExplosion; }
    engine::Vector3 Position() const { return _root->Position(); }

    void Show(const engine::Vector3& position, float health, float popSeconds);
    /// Anywhere on the lane, in either direction.
    void ShowRunner(const engine::Vector3& laneStart, const engine::Vector3& laneEnd, float health, float popSeconds);
    void Place(const engine::Vector3& position);
    void Revive(float popSeconds);
    void Hide();

    /// `now` is the tutorial's time; a runner's pause lasts from `pauseRange.x` to `pauseRange.y`.
    void Tick(float deltaTime, const engine::Vector3& player, float now, const engine::Vector2& pauseRange);

    engine::Event<TutorialEnemy&, WeaponKey> Died;  ///< once in each life
    engine::Event<float> Damaged;

private:
    void OnHit(const AttackResult& hit);
    void Pop(float deltaTime);
    void Face(const engine::Vector3& player, float deltaTime);
    void PauseAtLaneEnds(float now, const engine::Vector2& pauseRange);

    engine::Ref<engine::SceneObject> _root;
    engine::Ref<engine::Rigidbody> _body;
    engine::Ref<MannequinPatrol> _patrol;
    Point _laneA, _laneB, _lastLaneEnd;
    engine::Subscription _hits;
    float _popTime = -1;  ///< negative once it has its full size
    float _popDuration = 0;
    float _pauseUntil = -1;
    bool _deathHandled = false;
    bool _killedByExplosion = false;
};
