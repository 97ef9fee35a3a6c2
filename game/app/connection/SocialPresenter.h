// Shows notices about invitations, requests and the party, and reports the outcomes to analytics.
#pragma once

#include "game/net/services/FriendsService.h"
#include "game/net/services/PartyService.h"

namespace Project::App {

class SocialPresenter {
public:
    SocialPresenter(std::shared_ptr<Net::Services::PartyService> party,
                    std::shared_ptr<Net::Services::FriendsService> friends);

private:
    void OnPartyNotice(const Net::Services::PartyNotice& notice);
    void OnFriendActionCompleted(const Net::Services::FriendActionResult& result);
    void OnFriendActionFailed(const Net::Services::FriendActionResult& result);

    std::shared_ptr<Net::Services::PartyService> _party;
    std::shared_ptr<Net::Services::FriendsService> _friends;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
