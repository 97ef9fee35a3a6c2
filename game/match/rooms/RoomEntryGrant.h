// The game server's permission for one player to enter one room.
#pragma once

#include "game/base/terms/GameModeType.h"
#include "game/base/terms/SkinData.h"
#include "game/base/terms/UserInfo.h"

#include <optional>

struct RoomEntryGrant {
    GameModeType Mode{};
    std::string RoomId;
    std::string MatchId;  ///< empty where no match is played
    int32_t Capacity = 0;
    int64_t PlayerId = 0;
    std::string Name;
    int32_t Rating = 0;
    std::optional<SkinData> Skin;
    bool ReservedFlag = false;
    int32_t Cash = 0;

    UserInfo ToUserInfo() const { return {std::to_string(PlayerId), Name, Rating, Cash, ReservedFlag}; }
};
