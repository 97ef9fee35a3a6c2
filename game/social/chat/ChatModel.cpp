#include "game/social/chat/ChatModel.h"

void ChatModel::UpdatePlayerName(const std::string&, const std::string&) {}
