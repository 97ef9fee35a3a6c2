// Chat. A message is echoed to its sender, whose app shows it only then.
#pragma once

#include "backend/node/Friends.h"
#include "game/net/contracts/messages/ChatMessages.h"

namespace Project::Backend {

class Chat {
public:
    Chat(Node& node, Fleet& fleet, Accounts& accounts, Friends& friends);

private:
    Contracts::ChatSendResponse Send(Player& player, const Contracts::ChatSendRequest& request);

    Node& _node;
    Fleet& _fleet;
    Accounts& _accounts;
    Friends& _friends;
    RateLimit _globalRate{60, 0.1};  ///< of all players together: each message goes to everybody
};

}  // namespace Project::Backend
