/*
 * Accepts a player name update and does nothing with it.
 */
#include "game/social/ChatModel.h"

void ChatModel::UpdatePlayerName(const std::string&, const std::string&) {}
