/*
 * Handles leaving the tutorial, either early through a confirmed skip or at the end through the
 * result window. Both use TutorialWindow, which tells an answer from a plain close: only the
 * latter raises Dismissed. TutorialSkip raises Confirmed after a yes and moves its button into the
 * pause menu while that is open. TutorialResult opens its window, waits for one of two buttons,
 * and reopens the window when it is dismissed without a choice.
 */
#include "game/tutorial/cards/TutorialWindows.h"

#include "engine/input/Button.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/tutorial/cards/UiTween.h"
#include "game/ui/UiController.h"

using namespace engine;

void TutorialWindow::Close() {
    // A second Close must not raise Dismissed again.
    if (!IsActive()) return;
    Window::Close();
    Dismissed.Raise();
}

void TutorialWindow::CloseByAnswer() {
    // Goes straight to the base class, since the override would raise Dismissed.
    if (IsActive()) Window::Close();
}

// Skipping

void TutorialSkip::OnCreate() {
    _root = Rectangle::Of(Object());
    // Read before SetInPause can change it, as this is the place to return to.
    _place = _root->Place();
    _button->clicked.Subscribe(*this, [this] { OnSkipPressed(); });
    _no->clicked.Subscribe(*this, [this] { _dialog->CloseByAnswer(); });
    _yes->clicked.Subscribe(*this, [this] {
        _dialog->CloseByAnswer();
        if (!_locked) Confirmed.Raise();
    });
}

void TutorialSkip::Init(Ref<Rectangle> pauseSlot, bool isMobile) {
    _pauseSlot = pauseSlot;
    _showBadge = !isMobile;
    _keyBadgeText->SetText(TextOf(Button::K));
    _keyBadge->SetActive(_showBadge);
    _dialog->Object().SetActive(false);
    SetVisible(false);
}

void TutorialSkip::SetVisible(bool visible) {
    Object().SetActive(visible);
    if (!visible) _dialog->Close();
}

void TutorialSkip::SetLocked(bool locked) {
    _locked = locked;
    _group->SetInteractable(!locked);
    _group->alpha = locked ? 0.6f : 1;
    if (locked) _dialog->Close();
}

void TutorialSkip::OnSkipPressed() {
    if (!_locked && !_dialog->IsActive()) _dialog->Open();
}

void TutorialSkip::OpenByKey() {
    // A key press arrives even while the button is hidden, unlike a click.
    if (Object().IsActive()) OnSkipPressed();
}

void TutorialSkip::HandleBack() {
    const auto shell = UiController::Instance();
    if (shell && Object().IsActive()) shell->OnPressCloseButton();
}

void TutorialSkip::Tick(bool pauseOpen) {
    if (!Object().IsActive()) return;
    const auto slot = pauseOpen ? TryGetSlotCenter(_pauseSlot) : std::nullopt;
    // Changes the place only on entering or leaving the slot. It must come before the size and
    // position below, which SetPlace would overwrite.
    if (slot.has_value() != _inPause) SetInPause(slot.has_value());
    if (!slot) return;
    _root->SetSize(_pauseSlot->Size());
    Object().SetPosition(*slot);
}

void TutorialSkip::SetInPause(bool inPause) {
    _inPause = inPause;
    _root->SetPlace(inPause ? Placement::At(Anchor::Center, {0, 0}, _place.sizeDelta) : _place);
    _keyBadge->SetActive(_showBadge && !inPause);
}

std::optional<Vector3> TutorialSkip::TryGetSlotCenter(const Ref<Rectangle>& slot) {
    const SceneObject* parent = slot ? slot->Object().Parent() : nullptr;
    if (!parent || !parent->Get<Rectangle>() || !parent->IsActiveInHierarchy()) return std::nullopt;
    return slot->WorldCenter();
}

// The result

void TutorialResult::Init(CancellationToken life) {
    _life = std::move(life);
    // Fill shifts from these resting values, so showing the result again does not add up the
    // shifts.
    _containerPosition = _container->AnchoredPosition();
    _containerHeight = _container->Height();
    _rewardsPosition = _rewards->AnchoredPosition();
    _buttonsPosition = _buttons->AnchoredPosition();
    const auto choose = [this](TutorialExit exit) {
        // There is no choice before ShowAsync, and a second press after the first has no effect.
        if (_choice) _choice->TrySetResult(exit);
    };
    _toLobby->clicked.Subscribe(*this, [choose] { choose(TutorialExit::Lobby); });
    _toBattle->clicked.Subscribe(*this, [choose] { choose(TutorialExit::Battle); });
    _window->Dismissed.Subscribe(*this, [this] { ReopenIfUnanswered().Forget(); });
    Object().SetActive(false);
}

Task<TutorialExit> TutorialResult::ShowAsync(TutorialResultStats stats, CancellationToken ct) {
    Fill(stats);
    const CompletionSource<TutorialExit> choice = _choice.emplace();
    _window->Open();
    const auto slideIn = [this](float t) {
        _group->alpha = t;
        // Rises from 16 units below its place; at t = 0.5 EaseOut gives 0.75 and 4 units remain.
        _container->SetAnchoredPosition(_containerPosition - Vector2(0, 16 * (1 - UiTween::EaseOut(t))));
    };
    UiTween::Run(0.25f, slideIn, _life).Forget();

    // Polled, so that a cancellation does not resume the caller while the scene is being destroyed.
    co_await WaitUntil([&choice] { return choice.IsDone(); }, ct);
    co_return choice.Task().Result();
}

void TutorialResult::Fill(const TutorialResultStats& stats) {
    LocalizedTextBinding::SetText(_title, stats.Skipped ? TutorialTexts::WelcomeTitle : TutorialTexts::ResultTitle);
    _stats->SetActive(!stats.Skipped);
    _kills->SetText(std::to_string(stats.Kills));
    _damage->SetText(std::to_string(stats.Damage));
    // Fractions are cut off, not rounded: 125.9 seconds show as 2:05.
    _time->SetText(fmt::format("{}:{:02}", int(stats.Seconds) / 60, int(stats.Seconds) % 60));
    _coins->SetText(fmt::format("+{}", stats.Coins));
    LocalizedTextBinding::SetText(_skinWeapon, stats.SkinWeapon);
    LocalizedTextBinding::SetText(_skinName, stats.SkinName);
    _skinIcon->sprite = stats.SkinIcon;
    _skinIcon->SetEnabled(stats.SkinIcon != nullptr);

    // After a skip the stats are hidden, so the rewards and buttons move up by the freed space and
    // the container shrinks by as much.
    const Vector2 shift{0, stats.Skipped ? _skippedShift : 0};
    _container->SetHeight(_containerHeight - shift.y);
    _rewards->SetAnchoredPosition(_rewardsPosition + shift);
    _buttons->SetAnchoredPosition(_buttonsPosition + shift);
}

/// Its buttons are the only way out of the tutorial. Waits a frame, since the caller may be closing all windows.
Task<> TutorialResult::ReopenIfUnanswered() {
    co_await NextFrame(_life);
    // An answer may have come during the frame, and the window must then stay closed.
    if (_choice && !_choice->IsDone()) _window->Open();
}
