// The model that a page shows: where it stands on the screen, and how the player turns it.
#pragma once

#include "engine/render/Camera.h"
#include "engine/ui/Rectangle.h"

/// The primary pointer: the left mouse button, or the first finger. Positions are in pixels.
struct ClickTracking {
    static bool ClickStart();
    static bool ClickHold();
    static bool ClickEnd();
    static engine::Vector2 ClickPosition();
    static engine::Vector2 ClickPositionDelta();
};

/// A drag that begins beside the widgets turns the pivot.
class ShopRotateObj : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _weaponMocelRotateCenter;
    float _rotateSensitivity = 1000;  ///< degrees for the screen's width
    float _rotateLerpRate = 0.3f;     ///< of what is left, in each frame

    void OnEnable() override { _isRotate = false; }
    void OnUpdate() override;

private:
    float _rotation = 0;
    bool _isRotate = false;
};

/// Keeps its object behind an area of the page, and as large as fits there.
class PreviewStand : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rectangle> _area;
    engine::Vector2 _size{1};                    ///< of what stands on it, in metres
    engine::Ref<engine::SceneObject> _swinging;  ///< turns to and fro, so that the light moves over the model
    float _yaw = 0;                              ///< in the middle of a swing

    /// Moves the model's parent so that it turns about its middle, and takes its size.
    void Fit(engine::SceneObject& model);

    void OnLateUpdate() override;
};
