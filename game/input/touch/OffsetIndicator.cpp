/*
 * Lays a row of dots from the start of a drag to the finger, in the local space of the dots'
 * parent, and hides the dots that are not needed.
 */
#include "game/input/touch/OffsetIndicator.h"

#include "engine/ui/Canvas.h"

using namespace engine;

void OffsetIndicator::Activate(const Vector2& startPoint, const Vector2& endPoint) {
    Object().SetActive(true);
    if (_points.empty()) return;
    const Canvas& canvas = Canvas::Of(Object())->Root();
    const Rectangle& area = Rectangle::Of(*_points.front()->Object().Parent());
    const auto start = area.ScreenToLocal(startPoint, canvas.ViewCamera().Get());
    const auto end = area.ScreenToLocal(endPoint, canvas.ViewCamera().Get());
    if (!start || !end) return;

    // Dots keep their distance, counted from the finger, until they are too few for it.
    const int count = int(_points.size());
    // At least 1, since it is a divisor below and a single dot would make it zero.
    const int last = std::max(count - 1, 1);
    const float length = Length(*end - *start);
    const float spacing = _maxDistance / canvas.ScaleFactor();
    // With a spacing of 20 and six dots, a length of 50 needs 3 + 1 = 4 dots, placed at 0, 10, 30
    // and 50. A length of 200 would need 11, so all six spread out with a step of 200 / 5 = 40.
    const int needed = std::max(int(std::ceil(length / spacing)), 1) + 1;
    const float step = needed > count ? length / float(last) : spacing;
    const int shown = std::min(needed, count);
    const Vector2 direction = Normalized(*end - *start);
    const float opaqueAt = spacing * _alphaDistanceScale;

    for (int i = 0; i < count; ++i) {
        Picture& dot = *_points[i];
        dot.Object().SetActive(i < shown);
        if (i >= shown) continue;
        const float way = i == 0 ? 0 : length - float(shown - 1 - i) * step;
        const Vector2 place = *start + direction * way;
        dot.Object().SetLocalPosition({place, 0});
        dot.Object().SetLocalScale(Vector3(count == 1 ? 1 : Lerp(_minScale, 1, float(i) / float(last))));
        dot.color.a = Lerp(_minAlpha, 1, way / opaqueAt);
    }
}
