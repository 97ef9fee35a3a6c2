/*
 * Keeps the enabled canvases in drawing order and hands their draw lists to the renderer. The
 * shared State hooks into the frame loop and the overlay when it is first used; Draw then rebuilds
 * layouts, sorts, paints and collects the lists. For a nested canvas, the outermost one above it
 * decides the camera, the scale and the depth. RaycastAll goes through the same order backwards.
 */
#include "engine/ui/Canvas.h"

#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace engine {

namespace {

struct State {
    std::vector<Canvas*> shown;  ///< in drawing order
    std::vector<const DrawList*> lists;
    std::vector<const Camera*> cameras;  ///< for each list, the camera whose stack is drawn over it
    uint64_t treeVersion = 1;

    State() {
        FrameLoop::Add("Draw", {"Layout", Layout::RebuildChanged});
        Graphics::AddOverlay(0, [this](std::vector<Graphics::FlatList>& all) {
            // Draw refills cameras before the loop takes its first step, so entry i belongs to
            // list i.
            for (size_t i = 0; const DrawList* list : Canvas::Draw()) all.push_back({list, cameras[i++]});
        });
    }
};

State& Get() {
    // Never deleted, since the overlay callback keeps a pointer to it.
    static auto& state = *new State;
    return state;
}

}  // namespace

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

Canvas& Canvas::Create(std::string name, const Vector2& referenceSize, int sortingOrder, SceneObject* parent) {
    return SceneObject::Create(std::move(name), parent).Add<Canvas>([&](Canvas& canvas) {
        canvas.referenceSize = referenceSize;
        canvas._sortingOrder = sortingOrder;
    });
}

uint64_t Canvas::TreeVersion() { return Get().treeVersion; }
// Raised by a new parent, enabling, disabling and a new order. Comparing it with a number seen
// earlier tells whether the tree has changed.
void Canvas::MarkTreeChanged() { ++Get().treeVersion; }

void Canvas::SetSortingOrder(int order) {
    if (_sortingOrder == order) return;
    _sortingOrder = order;
    MarkTreeChanged();
}

bool Canvas::IsNested() const {
    const SceneObject* parent = Object().Parent();
    return parent && parent->GetInParents<Canvas>();
}

Canvas& Canvas::Root() const {
    Ref<Canvas> root = *const_cast<Canvas*>(this);
    // Goes on to the top instead of stopping at the first canvas found, so the outermost wins.
    for (const SceneObject* place = Object().Parent(); place; place = place->Parent()) {
        if (Ref<Canvas> canvas = place->Get<Canvas>()) root = canvas;
    }
    return *root;
}

Ref<Canvas> Canvas::Of(const SceneObject& object) { return object.GetInParents<Canvas>(); }

Ref<Camera> Canvas::ViewCamera() const {
    const Canvas& root = Root();
    if (root.mode == CanvasMode::Overlay) return nullptr;
    return root.camera ? root.camera : Camera::Main();
}

// With a reference of 1920 by 1080 on a screen of 1080 by 1080, x is 0.5625 and y falls from 1 to
// 0.75. A matchHeight of 0 gives 0.5625, and 1 gives 0.75.
float Canvas::ScaleFactor() const {
    const Canvas& root = Root();
    // Without a usable reference there is nothing to divide by, and the scale stays neutral.
    if (root.referenceSize.x <= 0 || root.referenceSize.y <= 0) return 1;
    Vector2 scale = Screen::Size() / root.referenceSize;
    // Layouts can do without a quarter of the reference's width: of 16:9, that leaves 4:3. On still narrower screens,
    // such as that of an unfolded phone, everything gets smaller.
    scale.y = std::min(scale.y, scale.x / 0.75f);
    // In powers of two, so that twice the width and half the height balance each other.
    Vector2 steps = glm::log2(scale);
    return std::exp2(std::lerp(steps.x, steps.y, root.matchHeight));
}

void Canvas::Fit() {
    if (mode == CanvasMode::World || IsNested()) return;
    float scale = ScaleFactor();
    _rectangle->SetPivot(Vector2(0.5f));
    // Size times scale fills the screen: at scale 2, 3840 by 2160 pixels are 1920 by 1080 units.
    // FollowCamera divides by this height, so the size must be set before it runs.
    _rectangle->SetSize(Screen::Size() / scale);
    if (mode == CanvasMode::Camera) return FollowCamera();
    Object().SetRotation(Identity);
    Object().SetPosition({Screen::Size() * 0.5f, 0});
    const SceneObject* parent = Object().Parent();
    // Dividing by the parent's scale cancels it, so a unit covers the same number of pixels
    // whatever lies above.
    Object().SetLocalScale(Vector3(scale) / (parent ? parent->WorldScale() : One));
}

void Canvas::FollowCamera() {
    Ref<Camera> view = ViewCamera();
    if (!view) return;
    const SceneObject& eye = view->Object();
    Object().SetPose(eye.Position() + eye.Forward() * cameraDistance, eye.Rotation());
    // The height that the camera sees at cameraDistance. An orthographicSize is half of it; a
    // field of view of 60 degrees at distance 10 gives about 11.55.
    float height = view->isOrthographic ? view->orthographicSize * 2
                                        : 2 * cameraDistance * std::tan(glm::radians(view->fieldOfView) / 2);
    Object().SetLocalScale(Vector3(height / _rectangle->Height()));
}

void Canvas::OnParentChange(bool) {
    // Only the first call comes in here, so the canvas subscribes once. Fit and Draw use these two
    // members without a check and rely on this having run.
    if (!_rectangle) {
        _rectangle = Rectangle::Of(Object());
        _painter = std::make_unique<CanvasPainter>(*this);
        Screen::Changed().Subscribe(*this, [this] { Fit(); });
    }
    MarkTreeChanged();
    Fit();
}

void Canvas::OnEnable() {
    Get().shown.push_back(this);
    MarkTreeChanged();
}

void Canvas::OnDisable() {
    // The list holds raw pointers, so a canvas must leave it before it is destroyed.
    std::erase(Get().shown, this);
    MarkTreeChanged();
}

/// Tells which of two cards in the world is in front. The same for all others.
float Canvas::DistanceToCamera() const {
    if (mode != CanvasMode::World) return 0;
    const Ref<Camera> view = ViewCamera();
    return view ? Distance(Object().Position(), view->Object().Position()) : 0;
}

// Nearly sorted as it is, so this moves little and allocates nothing.
void Canvas::SortByDepth() {
    // Smaller keys are drawn first and end up behind. The first four parts come from the root, so
    // a nested canvas sorts at its root's level. The distance is negated: of 5 and 2, -5 comes
    // before -2, and the farther canvas is drawn first.
    auto depth = [](const Canvas& canvas) {
        const Canvas& root = canvas.Root();
        return std::tuple(root.mode != CanvasMode::Camera && !root.IsAmongSolids(), root._sortingOrder,
                          -root.DistanceToCamera(), root.Slot(), &root == &canvas ? 0 : canvas._sortingOrder);
    };
    auto& shown = Get().shown;
    for (size_t i = 1; i < shown.size(); ++i) {
        // The strict comparison leaves canvases with equal keys in the order they had.
        for (size_t j = i; j > 0 && depth(*shown[j]) < depth(*shown[j - 1]); --j) std::swap(shown[j], shown[j - 1]);
    }
    for (Canvas* canvas : shown) {
        // The camera may have moved since the last call, so the canvas is placed in front of it
        // again before anything is drawn or hit.
        if (canvas->mode == CanvasMode::Camera && !canvas->IsNested()) canvas->FollowCamera();
    }
}

bool Canvas::IsDrawn() const {
    const Canvas& root = Root();
    // A nested canvas disappears with its root, even while it is enabled itself.
    return HasOwnList() && root.IsEnabled() && (root.mode == CanvasMode::Overlay || ViewCamera());
}

void Canvas::RaycastAll(const Vector2& screen, std::vector<PointerHit>& hits) {
    // Sorts again, because canvases may have moved or been enabled since the last Draw. What is
    // drawn last lies in front and is asked first.
    SortByDepth();
    auto& shown = Get().shown;
    for (auto canvas = shown.rbegin(); canvas != shown.rend(); ++canvas) {
        if ((*canvas)->IsDrawn() && (*canvas)->receivesPointers) (*canvas)->_painter->Raycast(screen, hits);
    }
}

std::span<const DrawList* const> Canvas::Draw() {
    // Layouts come first, because the painters need the final rectangles.
    Layout::RebuildChanged();
    SortByDepth();
    auto& lists = Get().lists;
    auto& cameras = Get().cameras;
    lists.clear();
    cameras.clear();
    for (Canvas* canvas : Get().shown) {
        if (!canvas->IsDrawn()) continue;
        const DrawList& list = canvas->_painter->Draw();
        // Skipped before either push, which keeps lists and cameras at equal length.
        if (list.commands.empty()) continue;
        lists.push_back(&list);
        cameras.push_back(canvas->Root().mode == CanvasMode::Camera ? canvas->ViewCamera().Get() : nullptr);
    }
    // The span refers to the shared vector, so it holds only until the next call.
    return lists;
}

}  // namespace engine
