// Chat. A message is echoed to its sender, whose app shows it only then.
#pragma once

#include "backend/node/Fleet.h"
#include "backend/node/Node.h"
#include "game/net/contracts/messages/ChatMessages.h"

namespace Project::Backend {

class Chat {
public:
    Chat(Node& node, Fleet& fleet, Accounts& accounts);

private:
    Contracts::ChatSendResponse Send(Player& player, const Contracts::ChatSendRequest& request);

    Node& _node;
    Fleet& _fleet;
    Accounts& _accounts;
    RateLimit _globalRate{20, 0.2};  ///< of all players together: each message goes to everybody
};

}  // namespace Project::Backend
