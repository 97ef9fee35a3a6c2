// The entry point for rendering. The device is opened on the first request for an image, so a client without a display
// draws nothing until then.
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
    /// A screen-sized capture of the current frame, with or without a window. Empty when there is no graphics device.
    static Image Capture();
    /// Renders one camera at the image's size.
    static void Render(const Camera& camera, Image& into);
    /// Blits one image into another through the material's shader.
    static void Copy(const std::shared_ptr<const Image>& from, Image& into, const Material& with);
    /// Called once a frame while there is a window. False when neither a camera nor a widget draws, as between two
    /// scenes.
    static bool DrawToWindow();

    struct FlatList {
        const DrawList* list;
        /// Drawn right after this camera and before its stack; above the whole scene when null.
        const Camera* camera = nullptr;
    };
    /// Called whenever a frame is drawn; higher orders are drawn later.
    using Overlay = std::function<void(std::vector<FlatList>& lists)>;
    static void AddOverlay(int order, Overlay overlay);

    static bool IsOpen();
    /// "Null" as long as nothing has been drawn.
    static std::string DeviceType();
    static std::string DeviceName();
    /// The GPU time of a recent frame in the window; 0 without a window.
    static double GpuSeconds();
};

}  // namespace engine
