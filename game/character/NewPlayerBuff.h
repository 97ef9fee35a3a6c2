// The bonus of a new player's first matches: more damage to other players, and more aim assist.
#pragma once

class NetworkRoomShooter;
class PlayerNetworkShooter;

class NewPlayerBuff {
public:
    /// Called each time the room's state is applied. A running Deathmatch or duel takes its factors from the profile,
    /// once.
    static void TryStartMatch(NetworkRoomShooter& room);
    static void LeaveRoom(const NetworkRoomShooter& room);

    // 1 unless the bonus match is running
    static float GetAimMultiplier();
    static float GetDamageMultiplier(const PlayerNetworkShooter* target);

    // As stored, without any check
    static float CurrentDamageMultiplier();
    static float CurrentAimMultiplier();
};
