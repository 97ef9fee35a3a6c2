/*
 * Blocks the button of a mode for two separate reasons and explains the block on a left click. The
 * profile's lock works through the CanvasGroup and plays an animated hint, while the party's lock
 * works through the PushButton and sends a notice. The profile is read on enabling and on a click,
 * whereas the party's rules are also applied again whenever the party changes.
 */
#include "game/menus/lobby/ModeLocks.h"

#include "engine/text/EnumNames.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/PushButton.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/menus/results/ChangeRoomButton.h"
#include "game/net/services/PartyService.h"
#include "game/profile/DataBase.h"

using namespace engine;
using namespace Project::App;

static void Scale(const GameModeLockButton::Objects& objects, float scale) {
    for (const auto& object : objects) {
        if (object) object->SetLocalScale(Vector3(scale));
    }
}

bool GameModeLockButton::IsLocked() const {
    return DataBase::PlayerData().progress.gameModeLock.IsLocked(Object().Get<ChangeRoomButton>()->GameMode());
}

void GameModeLockButton::OnEnable() {
    Object().Get<CanvasGroup>()->SetInteractable(!IsLocked());
    if (_lockSign) _lockSign->SetActive(IsLocked());
}

void GameModeLockButton::OnDisable() {
    if (_hint) _hint->SetActive(false);
    // A hint cut off halfway can leave the content at scale 0, so it gets its full size back for
    // the next opening.
    Scale(_lockedContent, 1);
}

void GameModeLockButton::OnPointerClick(PointerEvent& event) {
    if (event.button != PointerButton::Left || !IsLocked()) return;
    // A second click starts the hint over. Two routines at once would both write the scale of the
    // same objects.
    StopRoutine(_hintRoutine);
    _hintRoutine = StartRoutine(ShowHint());
}

Routine GameModeLockButton::ShowHint() {
    const Objects hint{_hint};
    // While the hint is up the content is already at 0, so a repeated click shrinks the hint and
    // springs it out again.
    for (Routine part = Shrink(_hint->IsActive() ? hint : _lockedContent); part.Step();) co_yield {};
    _hint->SetActive(true);
    for (Routine part = Spring(hint); part.Step();) co_yield {};
    co_yield RoutineWait::RealSeconds(_hintSeconds);
    for (Routine part = Shrink(hint); part.Step();) co_yield {};
    _hint->SetActive(false);
    for (Routine part = Spring(_lockedContent); part.Step();) co_yield {};
}

Routine GameModeLockButton::Shrink(Objects objects) {
    if (objects.empty()) co_return;
    // Starts from the present size, since a restarted hint may find the objects in mid-swing. From
    // 1 and with 0.1 seconds, the scale after 0.05 is 1 - 0.25 = 0.75.
    const float start = objects.front()->LocalScale().x;
    for (float time = 0; time < _hideSeconds; time += Time::UnscaledDelta()) {
        const float share = time / _hideSeconds;
        Scale(objects, (1 - share * share) * start);
        co_yield {};
    }
    Scale(objects, 0);
}

Routine GameModeLockButton::Spring(Objects objects) {
    // With a damping of 7 this is about 0.66 seconds.
    const float duration = std::log(100.f) / _springDamping;  // until a hundredth of the swing is left
    for (float time = 0; time < duration; time += Time::UnscaledDelta()) {
        // Begins at 0, as both factors are 1, and overshoots before it settles. With the default
        // values the first peak comes after about 0.17 seconds, at a scale near 1.29.
        Scale(objects, 1 - std::exp(-_springDamping * time) * std::cos(_springFrequency * time));
        co_yield {};
    }
    Scale(objects, 1);
}

std::optional<AppNotice> LockButonIfInParty::RefusalFor(GameModeType mode,
                                                        const Project::Net::Services::PartyService* party) {
    // The order matters: a stale party is refused before its membership is believed, and a solo
    // player leaves before the rules for leaders and size. A leader of three may thus start a
    // deathmatch but not a duel, and a solo player may start both.
    if (!party) return std::nullopt;
    if (party->IsStale()) return AppNotice::NoConnection;
    if (!party->IsInParty()) return std::nullopt;
    if (!party->IsLeader()) return AppNotice::LeaderStartsMatch;
    if (mode == GameModeType::Game1vs1 && party->Size() != 2) return AppNotice::DuelPartyOfTwo;
    return std::nullopt;
}

std::optional<AppNotice> LockButonIfInParty::Refusal() const {
    const auto mode = Object().Get<ChangeRoomButton>();
    // Without a ChangeRoomButton the mode is None, so the duel rule can't apply but the other
    // refusals still do.
    return RefusalFor(mode ? mode->GameMode() : GameModeType::None, ClientApp::Party().get());
}

void LockButonIfInParty::OnEnable() {
    if (const auto party = ClientApp::Party())
        _partyChanged = party->Changed.Subscribe([this] { SwitcInteractable(Refusal()); });
    // Changes made while the component was disabled were not heard, so the state is read once
    // here.
    SwitcInteractable(Refusal());
}

void LockButonIfInParty::SwitcInteractable(const std::optional<AppNotice>& refusal) {
    Object().Get<PushButton>()->SetInteractable(!refusal);
    if (!_reason) return;
    _reason->Object().SetActive(refusal.has_value());
    _unlocked->SetActive(!refusal);
    if (refusal) LocalizedTextBinding::SetText(_reason, "Connection.Notice." + EnumName(*refusal));
}

void LockButonIfInParty::OnPointerClick(PointerEvent& event) {
    if (event.button != PointerButton::Left || Object().Get<PushButton>()->IsInteractable()) return;
    // Asked anew, as the party may have changed since the button went dark. If nothing is refused
    // now, the click sends no notice.
    if (const auto notice = Refusal()) NoticeQueue::Send(*notice);
}
