/*
 * Scales finger movement by screen height, so that the same share of the screen turns the view
 * equally at any resolution, and keeps a mark under the finger.
 */
#include "game/input/touch/TouchPad.h"

#include "engine/draw/Screen.h"

using namespace engine;

Vector2 LookTrack::Measure(const Vector2& movedInFrame) const {
    // With a sensitivity of 150 and a height of 1000, 20 pixels give 3.
    return movedInFrame * (_sensitivity / Screen::Height());
}

void TouchPad::Show() {
    _pointer->SetActive(IsFollowing());
    if (!IsFollowing()) return;
    const Canvas& canvas = Canvas::Of(Object())->Root();
    if (auto place = canvas.Rect().ScreenToWorld(CurrentPoint(), canvas.ViewCamera().Get())) {
        _pointer->SetPosition(*place);
    }
}
