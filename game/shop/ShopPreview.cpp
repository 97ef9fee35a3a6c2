/*
 * Turns mouse and touch input into a rotation of the previewed model, and fits the model into its
 * area of the screen. ShopRotateObj moves a target angle with the drag and eases the pivot towards
 * it. PreviewStand measures the model in Fit, then OnLateUpdate places and scales it from the
 * area's current corners.
 */
#include "game/shop/ShopPreview.h"

#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/events/EventSystem.h"

using namespace engine;

static const Touch* FirstTouch() { return Input::Touches().empty() ? nullptr : &Input::Touches().front(); }
static bool IsTouchIn(TouchPhase phase) { return FirstTouch() && FirstTouch()->phase == phase; }

bool ClickTracking::ClickStart() { return Input::WentDown(Button::MouseLeft) || IsTouchIn(TouchPhase::Began); }
bool ClickTracking::ClickEnd() { return Input::WentUp(Button::MouseLeft) || IsTouchIn(TouchPhase::Ended); }
bool ClickTracking::ClickHold() {
    return Input::IsHeld(Button::MouseLeft) || IsTouchIn(TouchPhase::Moved) || IsTouchIn(TouchPhase::Stationary);
}
Vector2 ClickTracking::ClickPosition() { return FirstTouch() ? FirstTouch()->position : Input::MousePosition(); }
Vector2 ClickTracking::ClickPositionDelta() { return FirstTouch() ? FirstTouch()->delta : Input::MouseDelta(); }

static bool IsPointerOverWidget() {
    return EventSystem::Current()->IsPointerOverWidget(FirstTouch() ? FirstTouch()->id : EventSystem::MouseId);
}

void ShopRotateObj::OnUpdate() {
    if (_isRotate) {
        // The frame of the release still adds its own movement below before the drag ends.
        _isRotate = ClickTracking::ClickHold() && !ClickTracking::ClickEnd();
        // With the default sensitivity, a drag across a tenth of the screen turns the target by
        // 100 degrees.
        _rotation -= _rotateSensitivity * ClickTracking::ClickPositionDelta().x / Screen::Width();
    } else {
        _isRotate = ClickTracking::ClickStart() && !IsPointerOverWidget();
    }
    const Quaternion current = _weaponMocelRotateCenter->Rotation(), target = AngleAxis(_rotation, Up);
    // A quaternion and its negative are the same rotation, hence the absolute value. The easing
    // stops about 0.16 degrees from the target.
    if (std::abs(glm::dot(current, target)) > 0.999999f) return;
    _weaponMocelRotateCenter->SetRotation(Lerp(current, target, _rotateLerpRate));
}

void PreviewStand::Fit(SceneObject& model) {
    Vector3 low(1e9f), high(-1e9f);
    for (const Ref<MeshRenderer>& renderer : model.GetAllInChildren<MeshRenderer>(true)) {
        low = glm::min(low, renderer->mesh->center - renderer->mesh->halfSize);
        high = glm::max(high, renderer->mesh->center + renderer->mesh->halfSize);
    }
    model.Parent()->SetLocalPosition((low + high) * -0.5f);
    // Padded, so that a grenade does not look as large as a rifle.
    const Vector3 size = high - low;
    // The width is the diagonal of the footprint, so the model stays inside at any yaw: 3 by 4
    // gives 5 before the padding.
    _size = Vector2(std::hypot(size.x, size.z), size.y) + Vector2(0.16f, 0.08f);
}

void PreviewStand::OnLateUpdate() {
    constexpr float distance = 6, swingDegrees = 22, swingSpeed = 0.7f;
    const auto corners = _area->WorldCorners();
    const auto behind = [&](const Vector3& corner) { return _camera->ScreenToWorld({corner.x, corner.y, distance}); };
    const Vector3 bottomLeft = behind(corners[0]), topLeft = behind(corners[1]), topRight = behind(corners[2]);
    // An area of 4 by 2 and a _size of 2 by 0.5 give 2 and 4; the smaller becomes the scale, so
    // neither side overflows.
    const Vector2 scale = Vector2(Distance(topLeft, topRight), Distance(bottomLeft, topLeft)) / _size;
    Object().SetPosition((bottomLeft + topRight) / 2.f);
    Object().SetLocalScale(Vector3(std::min(scale.x, scale.y)));
    // A full sway, 22 degrees to either side of _yaw, takes about 9 seconds.
    _swinging->SetLocalRotation(Euler(0, _yaw + swingDegrees * float(std::sin(Time::Now() * swingSpeed)), 0));
}
