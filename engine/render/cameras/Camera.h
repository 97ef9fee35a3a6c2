// Shows the scene from its object's pose. The main camera is the enabled one on an object tagged "MainCamera".
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/Image.h"
#include "engine/render/cameras/Viewpoint.h"
#include "engine/scene/Listed.h"

namespace engine {

enum class CameraClear { Sky, Color, Depth, Nothing };

class Camera : public Listed<Camera> {
public:
    static constexpr const char* MainTag = "MainCamera";

    // Set by the scene
    float fieldOfView = 60;  ///< vertical, in degrees
    bool isOrthographic = false;
    float orthographicSize = 5;  ///< half the height, in metres
    float nearPlane = 0.1f;
    float farPlane = 500;
    CameraClear clear = CameraClear::Sky;
    Color backgroundColor = Color::Rgb(0x1B2233);
    uint32_t layers = ~0u;  ///< one bit for each layer that it shows
    float depth = 0;        ///< higher values are drawn later
    /// Draws only on top of cameras that have it in their stack, using their shadows; its `clear` is ignored.
    bool isOverlay = false;
    std::vector<Ref<Camera>> stack;

    /// The target of Render; null means the screen.
    std::shared_ptr<Image> targetTexture;

    /// None when there is no such camera.
    static Ref<Camera> Main();

    /// Renders once into the target texture, immediately. Without a device it is filled with the background colour.
    void Render();

    /// x and y in 0..1 from the lower left corner, z the distance in front (negative behind).
    Vector3 WorldToViewport(const Vector3& world) const;
    Vector3 ViewportToWorld(const Vector3& viewport) const;
    /// The same in pixels.
    Vector3 WorldToScreen(const Vector3& world) const;
    Vector3 ScreenToWorld(const Vector3& screen) const;

    Vector2 PixelSize() const;
    Viewpoint View() const;
    /// Its layers, less those that it leaves to the cameras of its stack.
    uint32_t ShownLayers() const;
};

}  // namespace engine
