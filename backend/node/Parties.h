// Parties: friends who play every match together. The leader starts them and decides what comes after.
#pragma once

#include "backend/node/Presence.h"
#include "backend/node/Seats.h"

namespace Project::Backend {

struct Party {
    std::string id;
    int64_t revision = 0;
    int64_t leader = 0;
    std::vector<int64_t> members;

    Contracts::PartyActivityKind activity = Contracts::PartyActivityKind::Idle;
    Contracts::GameMode mode{};
    std::string roomId, matchId;    ///< of the last match
    double decisionEndsAt = 0;      ///< for the leader, after a match
    std::multiset<int64_t> failed;  ///< did not get into it, once for each of the first tries

    std::string told;  ///< the state last sent to the members, without its timers

    bool Has(int64_t player) const;
};

class Parties {
public:
    Parties(Node& node, Fleet& fleet, Seats& seats, Presence& presence, Accounts& accounts);

    void Tick();

private:
    struct Invite {
        std::string id;
        int64_t from = 0, to = 0;
        double endsAt = 0;
    };

    Contracts::PartyInviteResponse SendInvite(Player& player, int64_t target);
    void Respond(Player& player, const Contracts::PartyRespondRequest& answer);
    void Join(Player& player, int64_t host);
    Party Found(const Player& founder);
    void CloseInvite(const std::string& id, Contracts::InviteCloseReason reason);
    Contracts::PartyInvitedEvent Describe(const Invite& invite);

    void Kick(Player& player, int64_t member);
    void Start(Player& player, Contracts::GameMode mode);
    void Decide(Player& player, Contracts::AfterMatchChoice choice);
    bool Play(Party& party, Contracts::SeatReason reason);
    Room* GiveRanges(const std::vector<int64_t>& players, Contracts::SeatReason reason);
    void GoToLobby(Party& party);
    void BringToRange(const Party& party);

    /// Refuses a player who is not in a party, or does not lead it.
    Party& Of(const Player& player);
    Party& LedBy(const Player& player);

    void Remove(Party& party, int64_t player, Contracts::PartyUpdateReason reason);
    /// Updates the party, and notifies its members if their view of it changed or a reason is given.
    void Update(Party& party, std::optional<Contracts::PartyUpdateReason> reason = {});
    void FollowMatch(Party& party);
    double DecisionEndOf(const Party& party);
    void ChooseLeader(Party& party);
    Contracts::PartyState Describe(const Party& party);
    Contracts::PartyMember DescribeMember(const Party& party, int64_t player);
    std::vector<int64_t> OnlineMembers(const Party& party);

    Node& _node;
    Fleet& _fleet;
    Seats& _seats;
    Presence& _presence;
    Accounts& _accounts;
    const int _maxSize;  ///< so that all members can play a Deathmatch together
    std::map<std::string, Party> _parties;
    std::vector<Invite> _invites;
};

}  // namespace Project::Backend
