/*
 * Moves a content rectangle behind a view and keeps it from leaving gaps at the ends. Drag events
 * set the position directly, while the wheel and the speed left by a drag are stored and spent in
 * OnLateUpdate. Excess measures how far the content is out of place; dragging, returning and
 * jumping to a position build on it. ShowBars then derives the bar handles and the changed event
 * from where the content ended up.
 */
#include "engine/ui/controls/ScrollView.h"

#include "engine/frame/Time.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float returnSpeed = 12;  ///< how fast content that was pulled too far comes back
constexpr float wheelSpeed = 18;
// Units per second
constexpr float slowest = 1;  ///< at which a motion ends
constexpr float fast = 200;   ///< from here on nobody aims at a row

/// The further content is pulled over its end, the less it follows.
float Rubber(float excess, float room) {
    if (excess == 0 || room <= 0) return 0;
    // Grows ever slower and stays below room: with a room of 400, an excess of 100 gives about 48.
    return std::copysign((1 - 1 / (std::abs(excess) * 0.55f / room + 1)) * room, excess);
}

}  // namespace

Rectangle& ScrollView::View() const { return viewport ? *viewport : Rectangle::Of(Object()); }

// In the space of the content's parent, which must be the view for the comparisons with
// View().Local() to hold.
Area ScrollView::ContentArea() const {
    const SceneObject& object = content->Object();
    Vector2 position = object.LocalPosition(), scale = object.LocalScale();
    return {position + content->Local().min * scale, position + content->Local().max * scale};
}

/// The correction needed after that move for the content to fill the view, or to sit at its start if smaller.
Vector2 ScrollView::Excess(const Vector2& move) const {
    Area view = View().Local(), area = ContentArea();
    area = {area.min + move, area.max + move};
    Vector2 excess{0};
    for (int i = 0; i < 2; ++i) {
        // A gap at the low end makes low negative, one at the high end makes high positive. With a
        // view of 0 to 100, content at 20 to 320 gives -20, and content at -250 to 50 gives 50.
        float low = view.min[i] - area.min[i], high = view.max[i] - area.max[i];
        bool isSmall = area.max[i] - area.min[i] <= view.max[i] - view.min[i];
        if (isSmall) {
            // Small content sits at the left and, as y points up, at the top.
            excess[i] = i == 0 ? low : high;
        } else if (low < 0) {
            excess[i] = low;
        } else if (high > 0) {
            excess[i] = high;
        }
    }
    return excess * Vector2(horizontal, vertical);
}

Vector2 ScrollView::NormalizedPosition() const {
    Layout::RebuildChanged();
    Area view = View().Local(), area = ContentArea();
    Vector2 hidden = area.Size() - view.Size(), position{0, 1};
    for (int i = 0; i < 2; ++i) {
        // A view of 0 to 100 over content from -50 to 250 hides 200 and gives 0.25.
        if (hidden[i] > 0.01f) position[i] = (view.min[i] - area.min[i]) / hidden[i];
    }
    return position;
}

void ScrollView::SetNormalizedPosition(const Vector2& position) {
    if (!content) return;
    // Apply pending layout first: chats add a line and scroll to it right away.
    Layout::RebuildChanged();
    StopMotion();
    Area view = View().Local(), area = ContentArea();
    Vector2 hidden = glm::max(area.Size() - view.Size(), Vector2(0));
    // The inverse of NormalizedPosition. Excess then brings positions outside 0 to 1 back to an
    // end, and puts content that fits at its start.
    Vector2 move = (view.min - position * hidden) - area.min;
    move = move * Vector2(hidden.x > 0, hidden.y > 0);
    MoveTo(content->AnchoredPosition() + move + Excess(move));
}

void ScrollView::StopMotion() { _velocity = _wheelWay = Vector2(0); }

void ScrollView::MoveTo(const Vector2& position) {
    Vector2 old = content->AnchoredPosition();
    content->SetAnchoredPosition({horizontal ? position.x : old.x, vertical ? position.y : old.y});
}

void ScrollView::OnLateUpdate() {
    if (!content) return;
    // The drag speed is divided by this, so it must not be zero.
    float delta = std::max(Time::UnscaledDelta(), 1e-4f);
    Vector2 position = content->AnchoredPosition();
    if (_isDragged) {
        // Blends in a sixth of the newest speed at 60 frames per second. Holding still before
        // letting go makes the speed fade, so no fling follows.
        _velocity = glm::mix(_velocity, (position - _lastPosition) / delta, std::min(delta * 10, 1.f));
        _lastPosition = position;
    } else {
        Vector2 excess = Excess({0, 0}), move{0};
        Vector2 wheel = _wheelWay * (1 - std::exp(-wheelSpeed * delta));
        _wheelWay -= wheel;
        for (int i = 0; i < 2; ++i) {
            if (excess[i] != 0) {
                move[i] = std::abs(excess[i]) < 0.5f ? excess[i] : excess[i] * (1 - std::exp(-returnSpeed * delta));
                _velocity[i] = _wheelWay[i] = 0;
                continue;
            }
            _velocity[i] *= std::pow(inertia, delta);
            if (std::abs(_velocity[i]) < slowest) _velocity[i] = 0;
            move[i] = _velocity[i] * delta + wheel[i];
        }
        // The wheel stops at the ends, a fling runs a little over them.
        if (wheel != Vector2(0)) move += Excess(move);
        if (move != Vector2(0)) MoveTo(position + move);
    }
    ShowBars(View().Local(), ContentArea());
}

void ScrollView::ShowBars(const Area& view, const Area& area) {
    // For a view of 0 to 100 over content from -50 to 250, the handle reaches from 1/6 to 1/2 of
    // its track.
    Vector2 start = (view.min - area.min) / glm::max(area.Size(), Vector2(1));
    Vector2 end = (view.max - area.min) / glm::max(area.Size(), Vector2(1));
    start = glm::clamp(start, Vector2(0), Vector2(1));
    end = glm::clamp(end, Vector2(0), Vector2(1));
    if (horizontalBar) {
        horizontalBar->SetAnchors({start.x, 0}, {end.x, 1});
        horizontalBar->Object().SetActive(area.Width() > view.Width() + 0.5f);
    }
    if (verticalBar) {
        verticalBar->SetAnchors({0, start.y}, {1, end.y});
        verticalBar->Object().SetActive(area.Height() > view.Height() + 0.5f);
    }
    if (start == _shown) return;
    _shown = start;
    if (changed.HasSubscribers()) changed.Raise(NormalizedPosition());
}

void ScrollView::OnDisable() {
    _isDragged = false;
    StopMotion();
}

void ScrollView::OnPossibleDrag(PointerEvent& event) {
    // A press on a fast fling just stops it: no click, and a drag that follows moves this view
    // instead of a control inside it.
    if (Length(_velocity) > fast) {
        event.isEligibleForClick = false;
        event.dragTarget = Object();
    }
    StopMotion();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    // Measured in the view, which stays put while the content moves.
    std::optional<Vector2> point = View().ScreenToLocal(event.position, event.PressCamera().Get());
    if (!point || !content || event.button != PointerButton::Left) return;
    _isDragged = true;
    _dragStart = *point;
    _contentStart = _lastPosition = content->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& event) {
    std::optional<Vector2> point = View().ScreenToLocal(event.position, event.PressCamera().Get());
    if (!_isDragged || !point || !content) return;
    Vector2 target = _contentStart + *point - _dragStart;
    Vector2 excess = Excess(target - content->AnchoredPosition());
    Vector2 room = View().Size();
    // Target plus excess is the end itself; the damped excess is then let through. A pull of 100
    // past the end of a 400 wide view shows as 48.
    MoveTo(target + excess - Vector2(Rubber(excess.x, room.x), Rubber(excess.y, room.y)));
}

void ScrollView::OnEndDrag(PointerEvent&) { _isDragged = false; }

void ScrollView::OnScroll(PointerEvent& event) {
    if (!content) return;
    Vector2 notches = event.scrollDelta;
    if (horizontal && !vertical && notches.x == 0) notches.x = -notches.y;
    _wheelWay += Vector2(notches.x, -notches.y) * wheelStep;
}

}  // namespace engine
