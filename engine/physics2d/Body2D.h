// 2D rigid bodies that fall and bounce among widgets. They share their objects' positions, in pixels, and rotate about
// the axis into the screen.
#pragma once

#include "engine/scene/SceneObject.h"

class b2Body;

namespace engine {

class Body2D : public Component {
public:
    // Set by the scene
    bool isCircle = false;
    bool isTrigger = false;  ///< blocks nothing, but reports what enters
    Vector2 size{100};       ///< in the object's own scale; a circle's width is its diameter

    /// Kinematic by default: a body stays where code puts it. Only a dynamic one falls.
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool kinematic);
    /// Pixels per second of fall speed for each metre per second.
    void SetGravityScale(float scale);
    /// Fraction of the speed kept in a bounce; the larger of the two bodies' values is used.
    void SetBounciness(float bounciness);

    /// Pixels a second.
    Vector2 Velocity() const;
    void SetVelocity(const Vector2& velocity);

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class World2D;
    void TakePose();
    /// Draws a dynamic body between the last two physics steps.
    void Interpolate();
    void SetShape();
    /// By other code, since the last of these two.
    bool IsMoved() const;
    Vector3 SimulatedPose() const;  ///< x and y in metres, and the angle

    bool _isKinematic = true;
    float _gravityScale = 1;
    float _bounciness = 0;

    b2Body* _body = nullptr;  ///< while enabled
    Vector3 _previous{0};     ///< the simulated pose before the last step
    Vector3 _position{0};     ///< of the object, as this class has last seen or drawn it
    Quaternion _rotation = Identity;
    Vector3 _scale{0};
};

/// Implemented by components on a body's object. Called after the simulation.
class Body2DListener {
public:
    /// One of the two is a trigger.
    virtual void OnTriggerEnter(Body2D& /*other*/) {}
    virtual void OnCollisionStart(Body2D& /*other*/) {}

protected:
    ~Body2DListener() = default;
};

}  // namespace engine
