/*
 * Flattens one canvas's object tree into a list of nodes, parents before children, which serves
 * both drawing and hit-testing. Draw goes through it forwards, so that a node finds the alpha and
 * clip of its parent already updated, and then joins the graphics' triangles into one list, unless
 * nothing has changed. Raycast goes through it backwards, so that the topmost graphic comes first.
 * Both begin by collecting the nodes again if the tree has changed since.
 */
#include "engine/ui/CanvasPainter.h"

#include "engine/draw/Screen.h"
#include "engine/render/cameras/Camera.h"

#include <algorithm>

namespace engine {

void CanvasPainter::CollectNodes() {
    if (_treeVersion == Canvas::TreeVersion()) return;
    _treeVersion = Canvas::TreeVersion();
    _nodes.clear();
    // Draw takes an empty list as changed, so this forces a rebuild. Without it, a removed widget
    // could stay on the screen, as it no longer has a node that could report a change.
    _list.commands.clear();
    Collect(_canvas.Object(), -1);
}

void CanvasPainter::Collect(SceneObject& object, int parent) {
    if (!object.IsActiveInHierarchy()) return;
    // The canvas's own object skips this test, or a canvas with its own list would leave itself
    // out.
    if (parent >= 0) {
        Ref<Canvas> other = object.Get<Canvas>();
        if (other && (!other->IsEnabled() || other->HasOwnList())) return;
    }
    Node node{object.Get<Rectangle>(), object.Get<Graphic>(), object.Get<CanvasGroup>(), object.Get<Mask>(), parent};
    // Other objects get no node, and their children hang on the nearest node above. The top one is
    // kept even if it draws nothing, since ClipOf compares with its clip.
    if (node.rectangle && (node.graphic || node.group || node.mask || parent < 0)) {
        parent = static_cast<int>(_nodes.size());
        _nodes.push_back(std::move(node));
    }
    for (SceneObject* child : object.Children()) Collect(*child, parent);
}

namespace {

Area OnScreen(const Rectangle& rectangle, const Camera* camera) {
    // Starts inside out, so that the first corner replaces both limits.
    Area area{Vector2(1e9f), Vector2(-1e9f)};
    for (const Vector3& corner : rectangle.WorldCorners()) {
        Vector2 point = Rectangle::WorldToScreen(corner, camera);
        area = {glm::min(area.min, point), glm::max(area.max, point)};
    }
    return {glm::round(area.min), glm::round(area.max)};
}

/// Only a rectangle entirely in front of the camera can be projected to the screen.
bool IsInView(const Rectangle& rectangle, const Camera* camera) {
    return !camera || std::ranges::all_of(rectangle.WorldCorners(), [&](const Vector3& corner) {
        return camera->WorldToScreen(corner).z > camera->nearPlane;
    });
}

/// Culls rows scrolled far out of their list, with their children. The margin is generous, since shadows and texts
/// extend beyond their rectangles.
bool IsScrolledAway(const Rectangle& rectangle, const Area& clip) {
    // With a clip from y = 100 to 300, rectangles entirely above 500 or below -100 are culled.
    const Area area = OnScreen(rectangle, nullptr);
    return area.min.y > clip.max.y + clip.Height() || area.max.y < clip.min.y - clip.Height();
}

/// The clip area from the masks on the object and its ancestors.
Area ClipAbove(const SceneObject* object, const Camera* camera) {
    Area clip{{0, 0}, Screen::Size()};
    for (; object; object = object->Parent()) {
        Ref<Mask> mask = object->Get<Mask>();
        if (mask && mask->IsEnabled()) clip = clip.Cut(OnScreen(*object->Get<Rectangle>(), camera));
    }
    return clip;
}

}  // namespace

Area CanvasPainter::ClipOf(const Node& node, const Camera* camera) const {
    if (node.parent < 0) return ClipAbove(&_canvas.Object(), camera);
    const Area& outer = _nodes[node.parent].clip;
    // Culling is only for overlays, and only where a mask below the first node has narrowed the
    // clip.
    const bool isMasked = !camera && outer != _nodes.front().clip;
    // The empty area passes down to the descendants, which are then culled without being measured.
    if (outer.IsEmpty() || (isMasked && IsScrolledAway(*node.rectangle, outer))) return {};
    return node.mask && node.mask->IsEnabled() ? outer.Cut(OnScreen(*node.rectangle, camera)) : outer;
}

const DrawList& CanvasPainter::Draw() {
    CollectNodes();
    Ref<Camera> camera = _canvas.ViewCamera();
    float unitPixels = _canvas.ScaleFactor();
    bool changed = _list.commands.empty();
    for (Node& node : _nodes) {
        bool wasShown = node.isShown;
        Area oldClip = node.clip;
        // A nested canvas inherits from objects above its own nodes.
        float outer = node.parent < 0 ? CanvasGroup::AlphaOf(_canvas.Object()) : _nodes[node.parent].alpha;
        // AlphaOf has already counted the group on the canvas's own object. Counting it again
        // would turn an alpha of 0.5 into 0.25.
        bool hasGroup = node.parent >= 0 && node.group && node.group->IsEnabled();
        node.alpha = hasGroup ? (node.group->ignoresParentGroups ? 1 : outer) * node.group->alpha : outer;
        node.clip = ClipOf(node, camera.Get());
        node.isShown = node.graphic && node.graphic->IsEnabled() && node.alpha > 0 && !node.clip.IsEmpty() &&
                       IsInView(*node.rectangle, camera.Get());
        // Refresh must run for each shown node, even after a change was found, since Append copies
        // the mesh that it leaves behind.
        if (node.isShown && node.graphic->Refresh(camera.Get(), unitPixels, node.alpha)) changed = true;
        if (node.isShown != wasShown || (node.isShown && node.clip != oldClip)) changed = true;
    }
    if (!changed) return _list;

    _list.isAmongSolids = _canvas.Root().IsAmongSolids();
    _list.vertices.clear();
    _list.indices.clear();
    _list.commands.clear();
    for (const Node& node : _nodes) {
        if (node.isShown) Append(node);
    }
    return _list;
}

void CanvasPainter::Append(const Node& node) {
    const DrawList& mesh = node.graphic->OnScreen();
    auto firstVertex = static_cast<uint32_t>(_list.vertices.size());
    auto firstIndex = static_cast<uint32_t>(_list.indices.size());
    _list.vertices.insert(_list.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
    if (_canvas.Root().isBeforeSolids) {
        for (DrawVertex& vertex : std::span(_list.vertices).subspan(firstVertex)) vertex.depth = -1;
    }
    // The mesh counts its vertices from 0: after 4 earlier vertices, its triangle 0, 1, 2 becomes
    // 4, 5, 6.
    for (uint32_t index : mesh.indices) _list.indices.push_back(index + firstVertex);
    Vector4 clip{node.clip.min, node.clip.max};
    for (const DrawCommand& command : mesh.commands) {
        if (command.indexCount == 0) continue;
        if (!_list.commands.empty()) {
            DrawCommand& last = _list.commands.back();
            if (last.image == command.image && last.clip == clip) {
                last.indexCount += command.indexCount;
                continue;
            }
        }
        _list.commands.push_back({command.image, clip, firstIndex + command.firstIndex, command.indexCount});
    }
}

void CanvasPainter::Raycast(const Vector2& screen, std::vector<PointerHit>& hits) {
    CollectNodes();
    Ref<Camera> camera = _canvas.ViewCamera();
    for (auto node = _nodes.rbegin(); node != _nodes.rend(); ++node) {
        if (!node->graphic || !node->graphic->IsEnabled() || !node->graphic->catchesPointers) continue;
        std::optional<Vector2> point = node->rectangle->ScreenToLocal(screen, camera.Get());
        const Margins& margins = node->graphic->pointerMargins;
        Area area = node->rectangle->Local();
        area = {area.min + Vector2(margins.left, margins.bottom), area.max - Vector2(margins.right, margins.top)};
        if (!point || !area.Contains(*point)) continue;
        SceneObject& object = node->rectangle->Object();
        // The nodes' own clips date from the last Draw, and newly collected nodes have none yet,
        // so the clip is worked out from the ancestors.
        if (CanvasGroup::ReceivesPointers(object) && ClipAbove(&object, camera.Get()).Contains(screen))
            hits.push_back({object, _canvas});
    }
}

}  // namespace engine
