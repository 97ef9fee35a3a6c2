/*
 * Plays the effects above a body that was hit: the running damage number and the picture of its
 * death. Each turns its object away from the camera in every update, so its path lies across the
 * view, while a routine moves the visible part along that path by curves over normalised time. At
 * its end the routine deactivates the object, which for the number also clears the sum.
 */
#include "game/character/death/HitFeedback.h"

#include "engine/math/Random.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/world/effects/PathCurve.h"
#include "game/world/training/Unit.h"

using namespace engine;

// Moves only the path, along the line of sight: at 0.5 from the camera it goes 0.7 further back,
// to 1.2; from 1.2 on it stays at the object.
static void FaceAwayFromCamera(SceneObject& object, PathCurve& path) {
    constexpr float nearest = 1.2f;  // from closer by, what moves along the path would not fit on the screen
    const auto camera = Camera::Main();
    if (!camera) return;
    const Vector3 way = object.Position() - camera->Object().Position();
    object.SetRotation(LookRotation(way));
    path.Object().SetPosition(object.Position() + Normalized(way) * std::max(nearest - Length(way), 0.f));
}

void TextDMG::OnCreate() {
    _normalColor = _textDmg->color;
    if (_unit) _unit->VitalSigns().OnTakeDamage.Subscribe(*this, [this](const Damage& damage) { UpdateDmg(damage); });
    Object().SetActive(false);
}

void TextDMG::OnUpdate() { FaceAwayFromCamera(Object(), *_path); }

void TextDMG::UpdateDmg(const Damage& damage) {
    Object().SetActive(true);
    if (!IsActiveAndEnabled()) return;
    _accumulatedDmg += damage.value;
    // Only the text is truncated, not the sum: two hits of 12.6 show 12, then 25.
    _textDmg->SetText(fmt::format("{:.7g}", _useIntegers ? std::trunc(_accumulatedDmg) : _accumulatedDmg));
    _textDmg->color = damage.isCrit ? _critColor : _normalColor;
    // The object stays active through a restart, so the sum survives and only one routine moves
    // the text.
    StopAllRoutines();
    StartRoutine(Animate());
}

Routine TextDMG::Animate() {
    const float side = Random::Shared().Range(0, 2) == 0 ? -1 : 1;
    _path->Object().SetLocalScale({side, 1, 1});
    FaceAwayFromCamera(Object(), *_path);
    for (float t = 0; t < 1; t += Time::Delta() / _time) {
        // In each frame: at a death, the view jumps to the killer, who may have been hit from afar.
        const auto camera = Camera::Main();
        const float distance = camera ? Distance(Object().Position(), camera->Object().Position()) : 0;
        _textDmg->Object().SetLocalScale(Vector3(std::pow(_scalecoeff, distance)));
        _textContainer->SetPosition(_path->GetPoint(_speedT.Evaluate(t)));
        // At half a turn the shortest rotation is ambiguous, so the side is tracked explicitly.
        const float turned = std::clamp(_rotateT.Evaluate(t), 0.f, 1.f);
        // Half way, (0.5, 0, 0, ±0.5) normalises to a quarter turn; at 1 it is a half turn,
        // towards the side that the path is mirrored to.
        _textContainer->SetLocalRotation(glm::normalize(Quaternion(1 - turned, 0, 0, -side * turned)));
        _textContainer->SetLocalScale(Lerp(One, Zero, _scaleT.Evaluate(t)));
        co_yield {};
    }
    Object().SetActive(false);
}

void EnemyDieEffect::OnUpdate() { FaceAwayFromCamera(Object(), *_path); }

// Hides the picture alone, since the routine has to run on to deactivate the object.
void EnemyDieEffect::OnLateUpdate() { _image->SetEnabled(PlayerCamera::Sees(Object().Position())); }

void EnemyDieEffect::Play() {
    Object().SetActive(true);
    StopAllRoutines();
    if (IsActiveAndEnabled()) StartRoutine(Animate());
}

Routine EnemyDieEffect::Animate() {
    FaceAwayFromCamera(Object(), *_path);
    for (float t = 0; t < 1; t += Time::Delta() / _time) {
        _image->Object().SetPosition(_path->GetPoint(_speedCurve.Evaluate(t)));
        _image->Object().SetLocalScale(Vector3(_scaleCurve.Evaluate(t)));
        _image->color.a = _transparencyCurve.Evaluate(t);
        co_yield {};
    }
    Object().SetActive(false);
}
