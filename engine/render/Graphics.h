// The door from the state of the scene to pictures of it. The device opens when the first picture is asked for, so
// that a client without a display draws nothing until then.
#pragma once

#include "engine/draw/DrawList.h"
#include "engine/draw/Image.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

class Camera;
class Material;

class Graphics {
public:
    /// What the whole frame shows now, in the screen's size; with a window and without. Empty when there is no
    /// device to draw with.
    static Image Capture();
    /// What one camera sees, in the picture's size.
    static void Render(const Camera& camera, Image& into);
    /// Draws one picture into another through the material's shader.
    static void Copy(const std::shared_ptr<const Image>& from, Image& into, const Material& with);
    /// Called once a frame while there is a window.
    static void DrawToWindow();

    struct FlatList {
        const DrawList* list;
        /// Drawn right after this camera and before its stack; above the whole scene when null.
        const Camera* camera = nullptr;
    };
    /// Called whenever a frame is drawn; the higher order comes later.
    using Overlay = std::function<void(std::vector<FlatList>& lists)>;
    static void AddOverlay(int order, Overlay overlay);

    static bool IsOpen();
    /// "Null" as long as nothing has been drawn.
    static std::string DeviceType();
    static std::string DeviceName();
};

}  // namespace engine
