// Keeps one canvas's widgets in draw order: batches their triangles and hit-tests them.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace engine {

class CanvasPainter {
public:
    explicit CanvasPainter(Canvas& canvas) : _canvas(canvas) {}

    const DrawList& Draw();
    void Raycast(const Vector2& screen, std::vector<PointerHit>& hits);

private:
    /// An object that is drawn, or that affects how its descendants are drawn.
    struct Node {
        Ref<Rectangle> rectangle;
        Ref<Graphic> graphic;
        Ref<CanvasGroup> group;
        Ref<Mask> mask;
        int parent;  ///< the nearest node above; -1 at the top

        float alpha = 1;
        Area clip{};  ///< in pixels
        bool isShown = false;
    };

    void CollectNodes();
    void Collect(SceneObject& object, int parent);
    Area ClipOf(const Node& node, const Camera* camera) const;
    void Append(const Node& node);

    Canvas& _canvas;
    std::vector<Node> _nodes;
    uint64_t _treeVersion = 0;
    DrawList _list;
};

}  // namespace engine
