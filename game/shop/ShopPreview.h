// The 3D preview of a shop page: its placement on the screen, and rotation by dragging.
#pragma once

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Rectangle.h"

/// The primary pointer: the left mouse button, or the first finger. Positions are in pixels.
struct ClickTracking {
    static bool ClickStart();
    static bool ClickHold();
    static bool ClickEnd();
    static engine::Vector2 ClickPosition();
    static engine::Vector2 ClickPositionDelta();
};

/// Rotates the pivot by dragging. Drags that begin on a widget are ignored.
class ShopRotateObj : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _weaponMocelRotateCenter;
    float _rotateSensitivity = 1000;  ///< degrees per screen width
    float _rotateLerpRate = 0.3f;     ///< fraction of the remaining turn per frame

    void OnEnable() override { _isRotate = false; }
    void OnUpdate() override;

private:
    float _rotation = 0;
    bool _isRotate = false;
};

/// Positions and scales its object so that the model fills an area of the page.
class PreviewStand : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rectangle> _area;
    engine::Vector2 _size{1};                    ///< of the model, in metres
    engine::Ref<engine::SceneObject> _swinging;  ///< sways, so that the light moves over the model
    float _yaw = 0;                              ///< in the middle of a swing

    /// Centres the model on the pivot by moving its parent, and sets _size from its bounds.
    void Fit(engine::SceneObject& model);

    void OnLateUpdate() override;
};
