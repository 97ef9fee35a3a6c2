// What the local player brings into a room.
#pragma once

#include "game/base/terms/SkinData.h"
#include "game/base/terms/UserInfo.h"

#include <optional>

namespace Project::Net::GameServer {

struct RoomEntryProfile {
    SkinData skin;
    int32_t cash = 0;
    std::optional<UserInfo> localUser;
};

}  // namespace Project::Net::GameServer
