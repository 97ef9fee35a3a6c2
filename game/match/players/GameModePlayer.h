// A player's state that is visible to the whole room. Each mode extends it.
#pragma once

#include "engine/net/FixedText.h"
#include "engine/net/NetworkVariable.h"
#include "game/base/terms/SkinData.h"
#include "game/base/terms/UserInfo.h"
#include "game/base/terms/WeaponKey.h"

#include <optional>

class GameModePlayer : public engine::NetworkBehaviour {
public:
    engine::NetworkVariable<std::optional<UserInfo>> userInfo{*this, "userInfo"};
    engine::NetworkVariable<std::optional<SkinData>> skin{*this, "skin"};
    engine::NetworkVariable<int32_t> cashCount{*this, "cashCount"};
    engine::NetworkVariable<int32_t> raitingCount{*this, "raitingCount"};
    engine::NetworkVariable<engine::FixedText> roomID{*this, "roomID"};

    /// On the server, before the object is spawned.
    void InitServer(UserInfo info, SkinData look, int32_t totalCash, int32_t totalRating, const std::string& room,
                    int64_t playerId);

    // On the server
    /// The player's backend id.
    int64_t ServerPlayerId() const { return _serverPlayerId; }
    /// Whether the player's weapon can attack now. Only those in a match or on the range have weapons.
    virtual bool MayAttack(WeaponKey /*weapon*/) { return false; }

protected:
    GameModePlayer() = default;

    /// For the calls with which a player changes looks.
    void SetSkinIndex(int32_t index);

private:
    int64_t _serverPlayerId = 0;
};
