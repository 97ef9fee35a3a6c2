// Flat bodies that fall and bounce among widgets. They stand where their objects do, in pixels; one turns about the
// axis that leads into the screen.
#pragma once

#include "engine/scene/SceneObject.h"

class b2Body;

namespace engine {

class Body2D : public Component {
public:
    // Set by the scene
    bool isCircle = false;
    bool isTrigger = false;  ///< stops nobody, but tells who comes
    Vector2 size{100};       ///< in the object's own scale; a circle's width is its diameter

    /// From the start a body stays where code puts it. Only one that is not kinematic falls.
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool kinematic);
    /// How many pixels a second the fall gains for each metre a second.
    void SetGravityScale(float scale);
    /// Share of the speed kept in a bounce; the larger of both bodies counts.
    void SetBounciness(float bounciness);

    /// Pixels a second.
    Vector2 Velocity() const;
    void SetVelocity(const Vector2& velocity);

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class World2D;
    void TakePose();
    void WritePose();
    void SetShape();

    bool _isKinematic = true;
    float _gravityScale = 1;
    float _bounciness = 0;

    b2Body* _body = nullptr;  ///< while it is switched on
    Vector3 _position{0};     ///< of the object, as the simulation knows it
    Quaternion _rotation = Identity;
    Vector3 _scale{0};
};

/// Implemented by components that stand on the object of a body. Called after the simulation.
class Body2DListener {
public:
    /// One of the two is a trigger.
    virtual void OnTriggerEnter(Body2D& /*other*/) {}
    virtual void OnCollisionStart(Body2D& /*other*/) {}

protected:
    ~Body2DListener() = default;
};

}  // namespace engine
