// On phones, picks the target for aim assist and auto-attack: the visible enemy point nearest the view centre.
#pragma once

#include "game/input/AutoCombatTarget.h"

#include <optional>

class AutoCombatController : public engine::Component {
public:
    class CombatTargetInfo {
    public:
        /// Has no target when the point is not one of the owner's.
        CombatTargetInfo(AutoCombatTarget& owner, engine::SceneObject& point);

        bool IsActive() const { return _autoCombatTarget && _autoCombatTarget->IsActive() && _target; }
        const engine::Ref<engine::SceneObject>& Target() const { return _target; }
        // As of the last Update
        float Distance() const { return _distance; }              ///< from the camera
        float OffsetDistance() const { return _offsetDistance; }  ///< from the ray of its view
        void Update();

        bool operator==(const CombatTargetInfo& other) const { return _target == other._target; }

    private:
        engine::Ref<AutoCombatTarget> _autoCombatTarget;
        engine::Ref<engine::SceneObject> _target;
        float _distance = 0;
        float _offsetDistance = 0;
    };

    // Set by the scene
    float _maxTargetAngle = 60;  ///< from the middle of the view, clamped from 1 to 90 degrees

    /// The newest one.
    static engine::Ref<AutoCombatController> Instance();
    /// The cosine of the angle between the middle of the view and the point; 0 without a camera.
    static float Alignment(const engine::SceneObject& point);
    /// Inside the cone, and neither behind walls or smoke nor hidden by a flash.
    static bool IsVisible(const engine::SceneObject& point);
    /// Whether no wall stands in between.
    static bool HasFreeWay(const engine::Vector3& from, const engine::SceneObject& point);

    const std::optional<CombatTargetInfo>& ClosestTarget() const { return _closestTarget; }
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }
    void Destroy() { Object().Destroy(); }

    void OnCreate() override;
    void OnPhysicsStep() override;

private:
    void FindClosestByViewAngle();

    std::optional<CombatTargetInfo> _closestTarget;
    bool _isActive = true;
};
