/*
 * Places the tutorial's markers on the canvas from world positions. Tick projects the living
 * enemies through the main camera and hands out tags from a pool built in Init, then shows the
 * marker or the edge arrow for the target. The target is an enemy or a fixed point, and setting
 * one clears the other. Init must run before Tick, which does nothing without a camera or canvas.
 */
#include "game/tutorial/cards/TutorialMarkers.h"

#include "engine/draw/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/tutorial/TutorialSettings.h"
#include "game/tutorial/level/TutorialEnemy.h"
#include "game/world/training/Mannequin.h"

#include <numbers>

using namespace engine;

void TutorialMarkers::Init(const TutorialSettings& settings) {
    _tagHeight = settings.EnemyTagHeight;
    _markerHeight = settings.EnemyMarkerHeight;
    _canvas = Object().GetInParents<Canvas>();
    for (int index = 0; index < _tagCount; ++index) {
        SceneObject& tag = _tagTemplate->Instantiate(&Object());
        tag.SetSiblingIndex(index);
        _tags.push_back(tag.Get<TutorialEnemyTag>());
    }
    HideAll();
}

void TutorialMarkers::SetTarget(const TutorialEnemy* enemy) {
    _targetEnemy = enemy;
    _targetPoint.reset();
}

void TutorialMarkers::SetTarget(const Vector3& point) {
    _targetEnemy = nullptr;
    _targetPoint = point;
}

void TutorialMarkers::HideAll() {
    ClearTarget();
    for (const auto& tag : _tags) tag->Object().SetActive(false);
    _marker->Object().SetActive(false);
    _edgeArrow->Object().SetActive(false);
}

bool TutorialMarkers::IsOnScreen(const Camera& camera, const Vector3& world, float margin) {
    const Vector3 view = camera.WorldToViewport(world);
    // A margin of 0.1 accepts x between 0.1 and 0.9 of the width. Points behind the camera can
    // project into that range too, hence the test of z.
    return view.z > 0 && std::abs(view.x - 0.5f) < 0.5f - margin && view.y > 0 && view.y < 1;
}

void TutorialMarkers::Tick(std::span<TutorialEnemy* const> enemies) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !_canvas) return;
    TickTags(*camera, enemies);
    TickTarget(*camera);
}

void TutorialMarkers::TickTags(const Camera& camera, std::span<TutorialEnemy* const> enemies) {
    size_t used = 0;
    for (const TutorialEnemy* enemy : enemies) {
        // Tags go to the first enemies in the list that qualify; once the pool is used up, the
        // rest are passed over.
        if (used == _tags.size() || !enemy->IsActive() || !enemy->IsAlive()) continue;
        const Vector3 screen = camera.WorldToScreen(enemy->Position() + Up * _tagHeight);
        if (screen.z <= 0.1f) continue;

        TutorialEnemyTag& tag = *_tags[used++];
        tag.Object().SetActive(true);
        tag.Object().SetPosition({screen.x, screen.y, 0});
        // Full size up to a depth of 5, half at 10, and never below 0.45.
        tag.Object().SetLocalScale(Vector3(std::clamp(5 / screen.z, 0.45f, 1.f)));
        const VitalSigns& vitals = enemy->Unit->VitalSigns();
        tag.SetHealth(vitals.MaxHealth() > 0 ? vitals.Health() / vitals.MaxHealth() : 0);
    }
    for (; used < _tags.size(); ++used) _tags[used]->Object().SetActive(false);
}

std::optional<Vector3> TutorialMarkers::Target() const {
    if (_targetEnemy && _targetEnemy->IsActive() && _targetEnemy->IsAlive()) return _targetEnemy->Position();
    // Empty for an enemy that has died, since setting an enemy reset the point.
    return _targetPoint;
}

void TutorialMarkers::TickTarget(const Camera& camera) {
    const std::optional<Vector3> target = Target();
    const Vector3 world = target.value_or(Zero) + Up * _markerHeight, view = camera.WorldToViewport(world);
    const Vector2 offCentre = Vector2(view) - 0.5f;
    const bool isOnScreen = view.z > 0 && std::abs(offCentre.x) < 0.48f && std::abs(offCentre.y) < 0.48f;
    _marker->Object().SetActive(target && isOnScreen);
    _edgeArrow->Object().SetActive(target && !isOnScreen);
    if (!target) return;

    if (isOnScreen) return PlaceMarker(camera.WorldToScreen(world));
    // Behind the camera the projection is mirrored, so the arrow only points left or right, by the
    // side on which the target lies.
    PlaceArrow(view.z > 0 ? offCentre : Vector2(camera.Object().PointToLocal(world).x < 0 ? -1 : 1, 0));
}

void TutorialMarkers::PlaceMarker(const Vector3& screen) {
    // Swings between 0 and 12 canvas units once per second of real time.
    const float bob = 6 + 6 * float(std::sin(2 * std::numbers::pi * Time::Real()));
    _marker->Object().SetPosition({screen.x, screen.y + (bob + _marker->Height() / 2) * _canvas->ScaleFactor(), 0});
}

void TutorialMarkers::PlaceArrow(Vector2 direction) {
    direction = SqrLength(direction) < 0.0001f ? Vector2(1, 0) : Normalized(direction);
    SceneObject& arrow = _edgeArrow->Object();
    arrow.SetPosition(Vector3(Screen::Size() * (0.5f + direction * Vector2(0.42f, 0.3f)), 0));
    // The picture points up, so a direction to the right, at 0 degrees, needs a turn of -90.
    arrow.SetLocalRotation(Euler(0, 0, glm::degrees(std::atan2(direction.y, direction.x)) - 90));
    arrow.SetLocalScale(Vector3(1 + 0.08f * float(std::sin(6 * Time::Real()))));
}
