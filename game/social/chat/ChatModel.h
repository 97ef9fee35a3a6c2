// The texts of every chat that the player can read, and the names of those the player writes to in private.
#pragma once

#include "game/base/inhouse/Singleton.h"

class ChatModel : public Quorvane::Singleton<ChatModel> {
public:
    /// The private chat with this player goes on under the new name. There are no private chats yet.
    void UpdatePlayerName(const std::string& id, const std::string& name);
};
