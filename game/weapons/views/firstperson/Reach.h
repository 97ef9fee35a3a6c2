// Keeps its object pointing at another after the animations have moved both: a sleeve at its elbow, a bow's string at
// the nock.
#pragma once

#include "engine/scene/SceneObject.h"

class Reach : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _target;
    bool _stretches = false;  ///< for an object one metre long, which then ends at the target

    void OnEnable() override { OnLateUpdate(); }
    void OnLateUpdate() override {
        engine::SceneObject& object = Object();
        const engine::Vector3 way = object.Parent()->PointToLocal(_target->Position()) - object.LocalPosition();
        object.SetLocalRotation(engine::FromTo(engine::Forward, way));
        if (_stretches) object.SetLocalScale({1, 1, engine::Length(way)});
    }
};
