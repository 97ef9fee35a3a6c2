/*
 * Shows two short messages from the same kill event: one for a kill by the local player, one for
 * their death. Both components subscribe while enabled, filter the kill by network id, fill their
 * labels, show a panel and start a routine that hides it. The kill message is filled at once,
 * while the death message may load the weapon's skin and waits for its panel to finish closing, so
 * it runs as a task and checks the state again before showing.
 */
#include "game/hud/kills/KillMessages.h"

#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;

namespace {

/// The lower of the local and the server's health: either may have seen the last hit first.
float HealthOf(const PlayerNetworkShooter& player) {
    // With 30 replicated and 12 known locally, the result is 12. A player without a replica is
    // taken to be the local one, who has killed themselves. The floor of 0 hides damage beyond
    // what was left.
    float health = player.currentHealth.Value();
    if (const auto& replica = player.RemoteShooterController()) {
        health = std::min(health, replica->ServerVitalSigns().Health());
    } else if (const auto own = PlayerComponents::Instance()) {
        health = std::min(health, own->_ownerController->PlayerHealth().Health());
    }
    return std::max(health, 0.f);
}

}  // namespace

void KillMessage::OnCreate() {
    _switching = Object().Get<SwitchingComponent>();
    _switching->OnChangeValueEvent.Subscribe(*this, [this](float value) {
        _fadePanel->Object().SetPosition(Lerp(_startP->Position(), _endP->Position(), value));
    });
}

void KillMessage::OnEnable() {
    _killed = KillManager::OnPlayerKilledPlayer().Subscribe([this](const PlayerKilledPlayerInfo& kill) { Send(kill); });
}

void KillMessage::Send(const PlayerKilledPlayerInfo& kill) {
    const ClientId me = MultiplayerManager::GetMyNetworkID();
    // A suicide is left to DieMessage, and a victim who is no longer found is skipped.
    if (kill.killerId != me || kill.deadId == me || !MultiplayerManager::TryGetPlayerShooter(kill.deadId)) return;
    Show(MultiplayerManager::GetNameByNetworkID(kill.deadId));
}

void KillMessage::Show(const std::string& name) {
    _name->SetText(name);
    // Off first, so that the slide begins anew when a second kill comes while the first is still
    // shown.
    _switching->OffForce();
    _switching->On();
    _fadePanel->Show();
    // With a showing time of 2 seconds, a second kill after 1.5 would otherwise be hidden half a
    // second later by the first kill's routine.
    StopAllRoutines();
    StartRoutine(HideLater());
}

Routine KillMessage::HideLater() {
    co_yield RoutineWait::Seconds(_showingTime);
    _fadePanel->Hide();
}

void DieMessage::OnStart() {
    _switchingPanel->ForceHide();
    // It would cover the final screen.
    GameShoteorStatus::OnChangeState().Subscribe(*this, [this](ShooterModeStatus status) {
        if (status == ShooterModeStatus::GameFinish) _switchingPanel->Hide();
    });
}

void DieMessage::OnEnable() {
    _killed = KillManager::OnPlayerKilledPlayer().Subscribe([this](const PlayerKilledPlayerInfo& kill) { Send(kill); });
}

void DieMessage::Send(const PlayerKilledPlayerInfo& kill) {
    if (kill.deadId == MultiplayerManager::GetMyNetworkID()) ShowAsync(kill.killerId, kill.weaponKey).Forget();
}

Task<> DieMessage::ShowAsync(uint64_t killerID, WeaponKey weaponKey) {
    _switchingPanel->Hide();
    const auto killer = MultiplayerManager::TryGetPlayerShooter(killerID);
    if (!killer) co_return;

    const StaticData& catalogues = DataBase::StaticData();
    const UserInfo user = killer->userInfo.Value().value_or(UserInfo{});
    KillerMessageData data{user.name, nullptr, catalogues.ratingSpriteCollection->GetSpriteByRating(user.rating),
                           HealthOf(*killer), killerID == MultiplayerManager::GetMyNetworkID()};
    const auto weapon = weaponKey == WeaponKey::None ? nullptr : catalogues.weaponStorege->GetWeaponItem(weaponKey);
    if (weapon) {
        // Name, health and skin index are taken from the killer before the first suspension, so
        // they don't change during the waits and the killer may leave meanwhile.
        const auto skin = co_await weapon->GetSkinAsync(int(killer->TryGetSkinIndexByWeaponKey(weaponKey).value_or(0)));
        data.WeaponSprite = skin ? skin->sprite : weapon->sprite;
    }
    // The old message has to be fully closed before Show replaces its contents.
    co_await WaitUntil([this] { return _switchingPanel->SwitchingProgress() <= 0; }, LifetimeToken());
    // Read only now, since the match may have ended during the waits, when the handler from
    // OnStart has already done its hiding.
    const bool isOver = GameShoteorStatus::State() == ShooterModeStatus::GameFinish;
    if (IsActiveAndEnabled() && !isOver) Show(data);
}

void DieMessage::Show(const KillerMessageData& data) {
    LocalizedTextBinding::SetText(_caption, data.IsOwnDoing ? "Hud.OwnDoing" : "Hud.KilledBy");
    _weapon->sprite = data.WeaponSprite;
    _weapon->Object().SetActive(data.WeaponSprite != nullptr);
    _skuul->Object().SetActive(data.WeaponSprite == nullptr);
    _rang->sprite = data.RangSprite;
    _killerName->SetText(data.KillerName);
    _barHealth->SetMaxValue(PlayerNetworkShooter::MaxHP);
    _barHealth->SetValue(data.Health);
    // Rounded up, so that 0.4 left reads as 1 and not as 0.
    _TextHealth->SetText(std::to_string(int(std::ceil(data.Health))));

    _switchingPanel->Show();
    StopAllRoutines();
    StartRoutine(HideLater());
}

Routine DieMessage::HideLater() {
    co_yield RoutineWait::Seconds(_showingTime);
    _switchingPanel->Hide();
}
