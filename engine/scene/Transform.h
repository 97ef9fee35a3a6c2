// An object's pose relative to its parent, and the world pose derived from it.
#pragma once

#include "engine/math/Vector.h"

#include <vector>

namespace engine {

class SceneObject;

class Transform {
public:
    const Vector3& LocalPosition() const { return _localPosition; }
    const Quaternion& LocalRotation() const { return _localRotation; }
    const Vector3& LocalScale() const { return _localScale; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalPose(const Vector3& position, const Quaternion& rotation);

    const Vector3& Position() const { return World().position; }
    const Quaternion& Rotation() const { return World().rotation; }
    const Vector3& WorldScale() const { return World().scale; }
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetPose(const Vector3& position, const Quaternion& rotation);

    engine::Vector3 EulerAngles() const { return engine::EulerAngles(Rotation()); }
    engine::Vector3 LocalEulerAngles() const { return engine::EulerAngles(_localRotation); }
    Vector3 Forward() const { return Rotation() * engine::Forward; }
    Vector3 Up() const { return Rotation() * engine::Up; }
    Vector3 Right() const { return Rotation() * engine::Right; }

    /// Between this object's own space and the world, with rotation and scale; points also with the position.
    Vector3 PointToWorld(const Vector3& local) const;
    Vector3 PointToLocal(const Vector3& world) const;
    Vector3 VectorToWorld(const Vector3& local) const;
    Vector3 VectorToLocal(const Vector3& world) const;

    /// For objects whose moves are observed, such as bodies: they are listed once after each change.
    void TrackMoves(bool track);
    static std::vector<SceneObject*>& MovedObjects();

protected:
    struct Pose {
        Vector3 position{0};
        Quaternion rotation = Identity;
        Vector3 scale{1};
    };

    const Pose& World() const;
    void MarkMoved();

private:
    friend class SceneObject;
    SceneObject& Self();
    const SceneObject& Self() const;

    Vector3 _localPosition{0};
    Quaternion _localRotation = Identity;
    Vector3 _localScale{1};
    mutable Pose _world;
    mutable bool _worldIsOld = false;
    bool _tracked = false;
};

}  // namespace engine
