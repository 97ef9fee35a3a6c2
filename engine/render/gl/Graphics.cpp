/*
 * Turns cameras and overlay lists into pictures, for the window or for an image. DrawToWindow()
 * and Capture() open the device if need be and share DrawFrame(): the overlays fill their lists,
 * DrawScene() draws the cameras, and the remaining widgets go on top. Render() and Copy() only use
 * a device that is already open, and otherwise fill the image with one colour. Capture(), Render()
 * and Copy() can share captureTarget because they read it back before they return.
 */
#include "engine/render/Graphics.h"

#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/render/gl/Blur.h"
#include "engine/render/gl/FlatPainter.h"
#include "engine/render/gl/GpuTimer.h"
#include "engine/render/gl/ScenePainter.h"
#include "engine/window/GraphicsContext.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine {

namespace {

using gl::Framebuffer;

/// Resources that live as long as the context.
struct Device {
    // The order matters: scene, flat and blur are given references to members above them.
    gl::Driver driver;
    gl::Pictures pictures;
    gl::FlatTriangles triangles;
    gl::ScenePainter scene{driver, pictures, triangles};
    gl::FlatPainter flat{pictures, triangles};
    gl::Blur blur{pictures};
    gl::Target sceneTarget;
    gl::Target captureTarget;
    gl::GpuTimer timer;
};

struct State {
    std::unique_ptr<Device> device;
    // Set after an unsuccessful attempt, so that Open() doesn't try again at the next call.
    bool failed = false;
    std::vector<std::pair<int, Graphics::Overlay>> overlays;
    int frames = 0;
};

State& Get() {
    // Never destroyed, so no destructor calls OpenGL at exit, when the context may be gone.
    static auto& state = *new State;
    return state;
}

Device* Open() {
    State& state = Get();
    if (state.device || state.failed) return state.device.get();
    try {
        // The context comes first, as Device creates OpenGL objects while it is constructed.
        if (GraphicsContext::Open()) state.device = std::make_unique<Device>();
    } catch (const std::exception& error) {
        Log::Exception(error, "Graphics");
    }
    state.failed = !state.device;
    return state.device.get();
}

// The base comes first, then its overlays in the order of the stack, less those that are null or
// disabled.
std::vector<const Camera*> StackOf(const Camera& base) {
    std::vector<const Camera*> cameras{&base};
    for (const Ref<Camera>& overlay : base.stack) {
        if (overlay && overlay->IsActiveAndEnabled()) cameras.push_back(overlay.Get());
    }
    return cameras;
}

bool Covers(const Camera& camera) { return camera.clear == CameraClear::Sky || camera.clear == CameraClear::Color; }

/// The base cameras that draw to the screen, in draw order.
std::vector<const Camera*> CamerasOnScreen() {
    std::vector<const Camera*> bases;
    for (const Camera* camera : Camera::Running()) {
        if (camera->isOverlay || camera->targetTexture) continue;
        // upper_bound puts a camera behind those of equal depth, which keeps their order in
        // Running().
        bases.insert(std::ranges::upper_bound(bases, camera->depth, {}, &Camera::depth), camera);
    }
    // What a later camera paints over need not be drawn.
    auto covering =
        std::ranges::find_if(bases.rbegin(), bases.rend(), [](const Camera* camera) { return Covers(*camera); });
    // covering.base() - 1 is the same camera as a forward iterator. Of three cameras that clear
    // Sky, Color and Depth, in this order, the first is erased and the others stay.
    if (covering != bases.rend()) bases.erase(bases.begin(), covering.base() - 1);
    return bases;
}

using DrawLists = std::vector<Graphics::FlatList>;

using Depth = gl::FlatPainter::Depth;

void DrawFlat(Device& device, const DrawLists& lists, Depth depth, const Camera* after, const Framebuffer& to) {
    for (const auto& [list, camera] : lists) {
        // Lists among the solids are drawn only with OfVertices. The others go by their camera,
        // which is null for those above everything.
        if (list->isAmongSolids != (depth == Depth::OfVertices) || camera != after) continue;
        device.flat.Draw(*list, Screen::Size(), to, depth);
    }
}

/// Without a GPU, MSAA doubles the cost of a frame and fine filters add a fifth: only the top level gets them there.
QualityLevel QualityFor(const Device& device) {
    QualityLevel quality = Quality::Current();
    if (device.driver.IsSoftware() && Quality::Level() + 1 < Quality::LevelCount()) {
        quality.samples = 1;
        quality.hasFineFilters = false;
    }
    return quality;
}

void DrawScene(Device& device, const std::vector<const Camera*>& cameras, const DrawLists& lists,
               const Framebuffer& to) {
    const QualityLevel quality = QualityFor(device);
    device.pictures.SetTrilinear(quality.hasFineFilters);
    // Only multisampling or another scale needs a target of its own and the copy below.
    bool isDirect = quality.samples <= 1 && quality.renderScale == 1;
    // The minimum of 1 keeps a tiny size from rounding down to 0; 1920 at a scale of 0.75 becomes
    // 1440.
    const Framebuffer& target =
        isDirect ? to
                 : device.sceneTarget.Resize(std::max(int(float(to.width) * quality.renderScale), 1),
                                             std::max(int(float(to.height) * quality.renderScale), 1), quality.samples);
    target.Bind();
    // Without a covering camera, what the target held before would show through.
    if (cameras.empty() || !Covers(*cameras.front())) {
        glClearColor(0.07f, 0.06f, 0.11f, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    const auto drawWidgets = [&](const Camera& camera) {
        // The main camera alone gets the widgets among the solids; when there is none, they aren't
        // drawn.
        if (&camera == Camera::Main().Get()) DrawFlat(device, lists, Depth::OfVertices, nullptr, target);
        DrawFlat(device, lists, Depth::Nearest, &camera, target);
    };
    for (const Camera* base : cameras) device.scene.Draw(StackOf(*base), target, quality, drawWidgets);
    if (isDirect) return;
    // Needed before each change of the framebuffer: here for the copy, below for what is drawn to
    // `to` next.
    device.driver.StartRasterising();
    gl::CopyColors(target, to);
    device.driver.StartRasterising();
}

/// False when there was nothing to draw.
bool DrawFrame(Device& device, const Framebuffer& to) {
    DrawLists lists;
    for (const auto& [order, overlay] : Get().overlays) overlay(lists);
    const std::vector<const Camera*> cameras = CamerasOnScreen();
    DrawScene(device, cameras, lists, to);
    // Drawn after the scene was copied, so these widgets keep the full resolution at any render
    // scale.
    DrawFlat(device, lists, Depth::AboveAll, nullptr, to);
    if (++Get().frames % 256 == 0) {
        device.pictures.Tidy();
        device.scene.Tidy();
    }
    return !cameras.empty() || std::ranges::any_of(lists, [](auto& flat) { return !flat.list->commands.empty(); });
}

/// OpenGL rows run bottom-up, image rows top-down.
void Read(const Framebuffer& from, Image& into) {
    into.width = from.width;
    into.height = from.height;
    into.pixels.resize(size_t(from.width) * from.height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.id);
    glReadPixels(0, 0, from.width, from.height, GL_RGBA, GL_UNSIGNED_BYTE, into.pixels.data());
    // Swaps rows from both ends: of five rows 0 and 4, then 1 and 3, while 2 stays.
    for (int row = 0; row < from.height / 2; ++row) {
        auto upper = into.pixels.begin() + ptrdiff_t(row) * from.width;
        auto lower = into.pixels.begin() + ptrdiff_t(from.height - 1 - row) * from.width;
        std::swap_ranges(upper, upper + from.width, lower);
    }
    // Blending leaves varying alpha in the target, so the image is made opaque.
    for (uint32_t& pixel : into.pixels) pixel |= 0xFF000000;
    ++into.revision;
}

}  // namespace

bool Graphics::IsOpen() { return Get().device != nullptr; }
std::string Graphics::DeviceType() { return IsOpen() ? "OpenGLCore" : "Null"; }
std::string Graphics::DeviceName() { return IsOpen() ? Get().device->driver.Name() : ""; }
double Graphics::GpuSeconds() { return IsOpen() ? Get().device->timer.Seconds() : 0; }

void Graphics::AddOverlay(int order, Overlay overlay) {
    auto& overlays = Get().overlays;
    // Overlays of equal order stay in the order in which they were added.
    auto after = std::ranges::upper_bound(overlays, order, {}, &std::pair<int, Overlay>::first);
    overlays.emplace(after, order, std::move(overlay));
}

Image Graphics::Capture() {
    Image image;
    Device* device = Open();
    if (!device) return image;
    const Framebuffer& target = device->captureTarget.Resize(int(Screen::Width()), int(Screen::Height()));
    // Draws a whole frame of its own, which the timer doesn't measure.
    DrawFrame(*device, target);
    Read(target, image);
    return image;
}

void Graphics::Render(const Camera& camera, Image& into) {
    // Without a window the image may never be seen, so don't open a device for it.
    if (Device* device = Get().device.get()) {
        const Framebuffer& target = device->captureTarget.Resize(into.width, into.height);
        // Draws this camera and its stack alone, without the overlays' lists.
        DrawScene(*device, {&camera}, {}, target);
        Read(target, into);
        return;
    }
    into.pixels.assign(size_t(into.width) * into.height, camera.backgroundColor.Packed());
    ++into.revision;
}

void Graphics::Copy(const std::shared_ptr<const Image>& from, Image& into, const Material& with) {
    if (Device* device = Get().device.get()) {
        const Framebuffer& target = device->captureTarget.Resize(into.width, into.height);
        device->blur.Draw(from, with, target);
        Read(target, into);
        return;
    }
    // Without a device the result is the source's first pixel everywhere, or 0 for an empty
    // source.
    into.pixels.assign(size_t(into.width) * into.height, from->pixels.empty() ? 0 : from->pixels.front());
    ++into.revision;
}

bool Graphics::DrawToWindow() {
    Device* device = Open();
    if (!device) return false;
    device->timer.BeginFrame();
    // Framebuffer 0 is the window's.
    const bool hasPicture = DrawFrame(*device, {0, int(Screen::Width()), int(Screen::Height())});
    device->timer.EndFrame();
    device->driver.StartRasterising();
    return hasPicture;
}

}  // namespace engine
