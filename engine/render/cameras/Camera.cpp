/*
 * Cameras turn their settings into a Viewpoint, and the conversions between world, viewport and
 * screen go through it. It is built afresh on each call, so a change to the camera shows at once.
 */
#include "engine/render/cameras/Camera.h"

#include "engine/draw/Screen.h"
#include "engine/render/Graphics.h"

#include <algorithm>

namespace engine {

// Layers that a stacked overlay draws are left to it: with layers 0b111 and an overlay on 0b100,
// 0b011 remains.
uint32_t Camera::ShownLayers() const {
    uint32_t shown = layers;
    for (const Ref<Camera>& overlay : stack) {
        if (overlay) shown &= ~overlay->layers;
    }
    return shown;
}

// The first tagged camera wins unless it is being destroyed; null if none is tagged.
Ref<Camera> Camera::Main() {
    Ref<Camera> main;
    for (Camera* camera : Running()) {
        // The camera of a scene that is being replaced lasts to the end of the frame, but gives way to the new one.
        if (camera->Object().tag == MainTag && (!main || main->Object().IsBeingDestroyed())) main = camera;
    }
    return main;
}

void Camera::Render() {
    if (targetTexture) Graphics::Render(*this, *targetTexture);
}

Vector2 Camera::PixelSize() const {
    return targetTexture ? Vector2(targetTexture->width, targetTexture->height) : Screen::Size();
}

Viewpoint Camera::View() const {
    Vector2 size = PixelSize();
    // The height counts as at least 1, so an empty target causes no division by zero.
    Lens lens{isOrthographic, fieldOfView, orthographicSize, size.x / std::max(size.y, 1.f), nearPlane, farPlane};
    return Viewpoint(Object().Position(), Object().Rotation(), lens);
}

Vector3 Camera::WorldToViewport(const Vector3& world) const { return View().ToPicture(world); }
Vector3 Camera::ViewportToWorld(const Vector3& viewport) const { return View().FromPicture(viewport); }
// Scales x and y to pixels and keeps z, so ScreenToWorld can undo it.
Vector3 Camera::WorldToScreen(const Vector3& world) const { return WorldToViewport(world) * Vector3(PixelSize(), 1); }
Vector3 Camera::ScreenToWorld(const Vector3& screen) const { return ViewportToWorld(screen / Vector3(PixelSize(), 1)); }

}  // namespace engine
