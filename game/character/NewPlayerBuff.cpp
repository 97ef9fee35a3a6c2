/*
 * Holds the bonus factors of one match for the local player and hands them out while it runs.
 * TryStartMatch fills the shared state once the room's match is running, and LeaveRoom resets it
 * to factors of 1. The two checked getters ask Beneficiary on each call, so the bonus pauses
 * whenever its conditions fail, without the stored factors being lost.
 */
#include "game/character/NewPlayerBuff.h"

#include "engine/text/Unicode.h"
#include "game/match/modes/NetworkRoom1x1.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/profile/DataBase.h"

using engine::Ref;

namespace {

struct Bonus {
    Ref<NetworkRoomShooter> room;
    float damageMultiplier = 1;
    float aimMultiplier = 1;
};

Bonus& Current() {
    static auto& bonus = *new Bonus;
    return bonus;
}

bool IsRunning(const NetworkRoomShooter& room) {
    return room.IsClientSceneReady() && room.roomVariantIndex.Value() != 0 &&
           room.Status() == ShooterModeStatus::GameRun;
}

/// The local player, while fighting in the bonus match.
Ref<PlayerNetworkShooter> Beneficiary() {
    const auto room = Current().room;
    const auto local = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!room || !room->IsSpawned() || !IsRunning(*room) || !local || !local->IsSpawned()) return nullptr;
    // The player's own mode counts too: someone whose mode is Polygon gets no bonus, even if the
    // room's match is running.
    const GameModeType mode = local->currentShooterMode.Value();
    return mode == GameModeType::Deathmatch || mode == GameModeType::Game1vs1 ? local : nullptr;
}

}  // namespace

void NewPlayerBuff::TryStartMatch(NetworkRoomShooter& room) {
    // A room that already has its bonus is skipped, so repeated calls neither ask the profile
    // again nor change the factors in mid-match.
    if (Current().room.Get() == &room || !IsRunning(room)) return;
    if (!dynamic_cast<NetworkRoomDeathmatch*>(&room) && !dynamic_cast<NetworkRoom1x1*>(&room)) return;
    const std::string matchId = room.RoomId();
    // Returning before the room is stored lets a later call try again once the id is there.
    if (engine::IsBlank(matchId)) return;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    const auto bonus = progress.newPlayerBuff.TryStartMatch(matchId);
    // Only damage is capped here: a multiplier of 2 under a maximum of 1.5 becomes 1.5.
    Current() = {room, std::min(bonus.multiplier, GameSettings::maxNewPlayerDamage()), bonus.aimMultiplier};
    if (bonus.isNew) progress.Save();
}

void NewPlayerBuff::LeaveRoom(const NetworkRoomShooter& room) {
    // Comparing the rooms keeps a late call for an earlier room from clearing the present bonus.
    if (Current().room.Get() == &room) Current() = {};
}

float NewPlayerBuff::GetAimMultiplier() { return Beneficiary() ? Current().aimMultiplier : 1; }

float NewPlayerBuff::GetDamageMultiplier(const PlayerNetworkShooter* target) {
    const auto local = Beneficiary();
    // Damage to the local player, to another object of the same client or to a player in a
    // different mode keeps the factor 1.
    const bool isOpponent = local && target && target->IsSpawned() && !target->IsOwner() &&
                            target->OwnerClientId() != local->OwnerClientId() &&
                            target->currentShooterMode.Value() == local->currentShooterMode.Value();
    return isOpponent ? Current().damageMultiplier : 1;
}

float NewPlayerBuff::CurrentDamageMultiplier() { return Current().damageMultiplier; }
float NewPlayerBuff::CurrentAimMultiplier() { return Current().aimMultiplier; }
