/*
 * Fills the replicated state of a room player on the server.
 */
#include "game/match/players/GameModePlayer.h"

void GameModePlayer::InitServer(UserInfo info, SkinData look, int32_t totalCash, int32_t totalRating,
                                const std::string& room, int64_t playerId) {
    userInfo.Set(std::move(info));
    skin.Set(look);
    cashCount.Set(totalCash);
    raitingCount.Set(totalRating);
    roomID.Set(room);
    _serverPlayerId = playerId;
}

// The variable is set as a whole, so one field changes through a copy; without a look, the rest
// are defaults.
void GameModePlayer::SetSkinIndex(int32_t index) {
    SkinData look = skin.Value().value_or(SkinData{});
    look.skinIndex = index;
    skin.Set(look);
}
