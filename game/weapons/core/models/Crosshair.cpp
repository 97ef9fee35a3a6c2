/*
 * Animates the crosshairs and decides which of them is shown. The switcher keeps one current
 * crosshair and forwards spread, shots and visibility to it. These calls mostly set targets, and
 * Crosshair::OnUpdate moves the offset and the transparency towards them frame by frame.
 * CrosshairStandard turns the offset into positions of its parts. The view type is shared by all
 * switchers and outlives each of them.
 */
#include "game/weapons/core/models/Crosshair.h"

#include "engine/draw/Screen.h"
#include "engine/frame/Time.h"
#include "engine/ui/Picture.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/character/view/ViewChanger.h"

using namespace engine;

namespace {

constexpr float fadeTime = 0.2f;
constexpr Vector2 fullSizeScreen{1920, 1080};

Ref<CrosshairSwitcher> instance;
ViewType viewType = ViewType::FPS;

}  // namespace

void Crosshair::OnUpdate() {
    float shotFactor = 0;
    // The curve is read before the progress advances, so the first frame of a shot shows the start
    // of the curve. From 1 on, the shot adds nothing.
    if (_shotProgress < 1) {
        shotFactor = _shotOffsetCurve.Evaluate(_shotProgress);
        _shotProgress += FrameShare(_shotOffsetTime);
    }
    // The shot scales the spread: an offset of 2 with a curve value of 0.5 gives 3. With an offset
    // of 0, shots do not move the parts.
    const float offset = _defaultOffset * (1 + shotFactor);
    // Covers a share of the remaining way, so it slows down near the target. At a speed of 10 and
    // frames of 0.02 s, going from 1 to 2 passes 1.2 and then 1.36.
    if (_currentOffset != offset) SetCurrentOffset(Lerp(_currentOffset, offset, _changeSpeed * Time::Delta()));

    const float alpha = _isVisible ? 1 : 0;
    if (_currentTransparency != alpha) SetTransparency(MoveTowards(_currentTransparency, alpha, FrameShare(fadeTime)));
}

// Ends the shot, which would otherwise go on from where it stopped when the crosshair is shown
// again.
void Crosshair::OnDisable() { _shotProgress = 1; }

void Crosshair::PlayAttackAnimation() {
    if (Object().IsActiveInHierarchy()) _shotProgress = 0;
}

void Crosshair::SetScale(float scale) {
    for (auto& part : _visibleParts) part->Object().SetLocalScale(Vector3(scale));
}

void Crosshair::SetVisible(bool enabled) {
    // The new state is stored even while inactive, as the exchange comes first in the condition.
    // When it fades, OnUpdate does the rest. Repeating the same value during a fade jumps to its
    // end.
    const bool fades = std::exchange(_isVisible, enabled) != enabled && Object().IsActiveInHierarchy();
    if (!fades) SetTransparency(enabled ? 1 : 0);
}

void Crosshair::SetTransparency(float alpha) {
    _currentTransparency = alpha;
    // Every part takes the colour of the first one, not only its alpha. Without parts the loop
    // does not run, so front() is not reached.
    for (auto& part : _visibleParts) part->color = _visibleParts.front()->color.WithAlpha(alpha);
}

void Crosshair::SetActive(bool enabled) {
    Object().SetActive(enabled);
    // Comes after the activation, because SetVisible only fades an active crosshair.
    if (enabled) SetVisible(true);
}

void CrosshairStandard::SetCurrentOffset(float offset) {
    Crosshair::SetCurrentOffset(offset);
    // An offset of 2 with the default multiplier of 90 puts a part with direction (1, 0) at (180,
    // 0).
    for (const Part& part : _parts) part.img->SetAnchoredPosition(part.offsetDirection * offset * _distanceMultiplier);
}

Ref<CrosshairSwitcher> CrosshairSwitcher::Instance() { return instance; }
void CrosshairSwitcher::OnCreate() { instance = this; }
void CrosshairSwitcher::SetViewType(ViewType view) { viewType = view; }

void CrosshairSwitcher::ChangeCrosshair(CrosshairType type) {
    if (_currentCrosshair && _currentCrosshair->type == type) return;
    Hide();
    RecalculateResolution();
    _currentCrosshair = GetCrosshair(type);
    if (!_currentCrosshair) return;
    // The new crosshair may have missed earlier changes of spread, so it gets the kept value
    // before it appears.
    _currentCrosshair->SetDefaultOffset(_spread);
    _currentCrosshair->SetActive(true);
}

Ref<Crosshair> CrosshairSwitcher::GetCrosshair(CrosshairType type) const {
    if (type == CrosshairType::None) return nullptr;
    for (auto& crosshair : _crosshairs) {
        if (crosshair->type == type) return crosshair;
    }
    Log::Error("No crosshair with type {} found!", type);
    return _crosshairs.empty() ? nullptr : _crosshairs.front();
}

void CrosshairSwitcher::Hide() {
    if (_currentCrosshair) _currentCrosshair->SetActive(false);
    _currentCrosshair = nullptr;
}

void CrosshairSwitcher::SetSpread(float spread) {
    _spread = spread;
    if (_currentCrosshair) _currentCrosshair->SetDefaultOffset(spread);
}

void CrosshairSwitcher::PlayAttackAnimation() {
    if (_currentCrosshair) _currentCrosshair->PlayAttackAnimation();
}

void CrosshairSwitcher::SetVisible(bool enabled) {
    if (_currentCrosshair) _currentCrosshair->SetVisible(enabled);
}

void CrosshairSwitcher::SetVisibleInScope(bool enabled) {
    if (enabled || viewType != ViewType::TPS) SetVisible(enabled);
}

void CrosshairSwitcher::RecalculateResolution() {
    // Enlarges the crosshairs on screens smaller than the reference: 1280x720 gives 1.5, while
    // 2560x1440 gives 0.75 and is raised to 1. The lower bound of 1 on the screen size avoids a
    // division by zero.
    const Vector2 ratio = fullSizeScreen / glm::max(Screen::Size(), Vector2(1));
    for (auto& crosshair : _crosshairs) crosshair->SetScale(std::max({ratio.x, ratio.y, 1.f}));
}
