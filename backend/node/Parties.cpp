/*
 * Runs parties from the first invitation until one member is left. Requests come in through
 * handlers on the node's messages, while events from the node, fleet and seats report what happens
 * to members and rooms. Changes go through Update, which works out the activity from the room
 * again and sends the state to the members if it differs from what they were last told. Play asks
 * Seats for a room; after the match the leader's choice, or the timer in Tick, leads to another
 * match or the lobby. Player::partyId, Party::members and _parties refer to each other by id and
 * have to change together.
 */
#include "backend/node/Parties.h"

#include "backend/node/Regions.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/frame/Time.h"

#include <algorithm>

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr double inviteTime = 30, decisionTime = 30;
constexpr double leaderAbsence = 10;  ///< until another member leads, or nobody waits for a decision
constexpr int triesToEnter = 3;       ///< the range, as apps do with matches

// Apps get the time that is left, not a moment on our clock. At 100.5, an end at 130 gives 29500.
// Negative once the time has passed.
int64_t MsUntil(double time) { return int64_t((time - engine::Time::Real()) * 1000); }

}  // namespace

bool Party::Has(int64_t player) const { return std::ranges::count(members, player) > 0; }

// The handlers capture this and are not removed here, so this object has to live for as long as
// the node, fleet and seats can call them.
Parties::Parties(Node& node, Fleet& fleet, Seats& seats, Presence& presence, Accounts& accounts)
    : _node(node),
      _fleet(fleet),
      _seats(seats),
      _presence(presence),
      _accounts(accounts),
      _maxSize(std::min(8, fleet.SizeOf(GameMode::Deathmatch))) {
    auto& messages = _node.messages;
    messages.On<PartyInviteRequest>([this](Player& player, const PartyInviteRequest& request) {
        // Taken before SendInvite checks anything, so refused invitations use up the allowance
        // too.
        player.inviteRate.Take();
        return SendInvite(player, request.playerId);
    });
    messages.On<PartyRespondRequest>([this](Player& player, const PartyRespondRequest& request) {
        Respond(player, request);
        return PartyRespondResponse{};
    });
    messages.On<PartyLeaveRequest>([this](Player& player, const PartyLeaveRequest&) {
        Remove(Of(player), player.id, PartyUpdateReason::Left);
        return PartyLeaveResponse{};
    });
    messages.On<PartyKickRequest>([this](Player& player, const PartyKickRequest& request) {
        Kick(player, request.playerId);
        return PartyKickResponse{};
    });
    messages.On<PartyStartRequest>([this](Player& player, const PartyStartRequest& request) {
        Start(player, request.mode);
        return PartyStartResponse{};
    });
    messages.On<PartyDecideRequest>([this](Player& player, const PartyDecideRequest& request) {
        Decide(player, request.choice);
        return PartyDecideResponse{};
    });

    _node.Greeting.SubscribeForever([this](Player& player, SessionHelloResponse& snapshot) {
        // Repeats the last rev without raising it. The Changed that Greet raises after the reply
        // then runs Update, which tells the party that the member is back.
        if (!player.partyId.empty()) snapshot.party = Describe(_parties[player.partyId]);
        for (const Invite& invite : _invites) {
            if (invite.to == player.id) snapshot.invites.push_back(Describe(invite));
        }
        snapshot.limits->partyMaxSize = _maxSize;
        snapshot.limits->inviteTtlMs = int64_t(inviteTime * 1000);
    });
    _node.Changed.SubscribeForever([this](int64_t id) {
        const Player* player = _node.Find(id);
        // The check for an empty id matters: looking it up with [] would create a party under that
        // id.
        if (player && !player->partyId.empty()) Update(_parties[player->partyId]);
    });
    _node.Gone.SubscribeForever([this](Player& player) {
        if (!player.partyId.empty()) Remove(Of(player), player.id, PartyUpdateReason::Disconnected);
    });
    _seats.Missed.SubscribeForever([this](int64_t id, const std::string& roomId) {
        const Player* player = _node.Find(id);
        if (!player || player->partyId.empty()) return;
        Party& party = _parties[player->partyId];
        // A miss counts only for the party's current room, so a late report about an earlier one
        // uses up no tries. At three the count stops, and so does BringToRange.
        if (party.roomId == roomId && party.failed.count(id) < triesToEnter) party.failed.insert(id);
        Update(party);
    });
    // When the whole line was broken, neither we nor the game server have heard of it.
    _seats.Left.SubscribeForever([this](const Player& player) {
        if (player.partyId.empty()) return;
        // The mark keeps BringToRange from pulling back a member who went away. Play clears it
        // when the party starts into this room again.
        if (Room* room = _fleet.Find(Of(player).roomId)) room->left.insert(player.id);
    });
    _fleet.MatchEnded.SubscribeForever([this](const GsMatchEndedRequest& match) {
        for (auto& [id, party] : _parties) {
            // A range has no match id. Without the first check, a party there would match any
            // other empty id.
            if (party.matchId.empty() || party.matchId != match.matchId) continue;
            party.activity = PartyActivityKind::AfterMatch;
            party.decisionEndsAt = engine::Time::Real() + decisionTime;
            Update(party);
        }
    });
    _fleet.RoomGone.SubscribeForever([this](Room& room, SeatCancelReason reason) {
        for (auto& [id, party] : _parties) {
            const bool isPlaying = party.activity == PartyActivityKind::InMatch && party.roomId == room.id;
            if (!isPlaying || reason != SeatCancelReason::ServerLost) continue;
            // Set before Update, because FollowMatch leaves an idle party alone and so can't
            // derive InMatch from the lost room again.
            party.activity = PartyActivityKind::Idle;
            Update(party, PartyUpdateReason::MatchLost);
        }
    });
}

Party& Parties::Of(const Player& player) {
    if (player.partyId.empty()) throw Refusal(ErrorCodes::NotInParty);
    return _parties[player.partyId];
}

Party& Parties::LedBy(const Player& player) {
    Party& party = Of(player);
    if (party.leader != player.id) throw Refusal(ErrorCodes::NotLeader);
    return party;
}

PartyInviteResponse Parties::SendInvite(Player& player, int64_t target) {
    if (target == player.id) throw Refusal(ErrorCodes::SelfTarget);
    const Account guest = _accounts.Get(target);
    if (!_node.IsOnline(target)) throw Refusal(ErrorCodes::TargetOffline);
    if (guest.platform != _accounts.Get(player.id).platform) throw Refusal(ErrorCodes::IncompatiblePlatform);
    if (_node.Find(target)->compatKey != player.compatKey) throw Refusal(ErrorCodes::IncompatibleVersion);
    if (!_node.Find(target)->partyId.empty()) throw Refusal(ErrorCodes::TargetInParty);
    if (_presence.Of(target).status != PresenceStatus::Lobby) throw Refusal(ErrorCodes::NotInLobby);
    // Someone without a party may invite, as the party is founded when the first guest accepts.
    // Open invitations don't count towards the size, so Join checks it again.
    if (!player.partyId.empty() && int(Of(player).members.size()) >= _maxSize) throw Refusal(ErrorCodes::PartyFull);

    // Inviting the same player again while an invitation is open returns its id and the time left
    // on it. The target isn't told twice, and the end isn't moved.
    auto known = std::ranges::find_if(_invites, [&](auto& i) { return i.from == player.id && i.to == target; });
    if (known == _invites.end()) {
        _invites.push_back({engine::NewGuidDigits(), player.id, target, engine::Time::Real() + inviteTime});
        known = std::prev(_invites.end());
        _node.Send(target, Describe(*known));
    }
    const PartyInviteResponse response{known->id, MsUntil(known->endsAt)};
    // The party's state lists the open invitations of all members, so the others have to hear of
    // this one.
    if (!player.partyId.empty()) Update(Of(player));
    return response;
}

void Parties::Respond(Player& player, const PartyRespondRequest& answer) {
    auto place = std::ranges::find(_invites, answer.inviteId, &Invite::id);
    // An invitation to somebody else gets the same refusal as an unknown id.
    if (place == _invites.end() || place->to != player.id) throw Refusal(ErrorCodes::InviteNotFound);
    if (!answer.accept) throw Refusal(ErrorCodes::BadRequest, "accept");
    // A copy, because CloseInvite erases the original while its fields are still needed below.
    const Invite invite = *place;
    // Join throws if the player can't enter. The invitation then stays open, and can be accepted
    // later if there is still time.
    if (*answer.accept) Join(player, invite.from);
    CloseInvite(invite.id, *answer.accept ? InviteCloseReason::Accepted : InviteCloseReason::Declined);
    if (!*answer.accept) return;
    // Nobody in a party can accept another invitation. The host has refused none, though, and nobody one of a mate.
    for (const Invite& other : std::vector(_invites)) {
        // Say B has accepted A's invitation. One from C to B now ends as Declined and one from D
        // to A as Expired, but either ends as Accepted if its sender is in the party. The loop
        // runs over a copy, since CloseInvite erases from _invites.
        if (other.to != invite.to && other.to != invite.from) continue;
        const auto otherwise = other.to == invite.to ? InviteCloseReason::Declined : InviteCloseReason::Expired;
        CloseInvite(other.id, Of(player).Has(other.from) ? InviteCloseReason::Accepted : otherwise);
    }
}

void Parties::Join(Player& player, int64_t hostId) {
    if (!player.partyId.empty()) throw Refusal(ErrorCodes::AlreadyInParty);
    if (_presence.Of(player.id).status != PresenceStatus::Lobby) throw Refusal(ErrorCodes::NotInLobby);
    Player* host = _node.Find(hostId);
    if (!host) throw Refusal(ErrorCodes::InviteExpired);
    const bool isNew = host->partyId.empty();
    // The id has to be set before Found, which copies it from the host into the new party.
    if (isNew) host->partyId = engine::NewGuidDigits();
    Party& party = _parties[host->partyId];
    if (isNew) party = Found(*host);
    // Several invitations can be open for the last place, so the check in SendInvite is not
    // enough.
    if (int(party.members.size()) >= _maxSize) throw Refusal(ErrorCodes::PartyFull);
    party.members.push_back(player.id);
    // Misses from an earlier stay in this party must not count against a member who joins again.
    party.failed.erase(player.id);
    player.partyId = party.id;
    Update(party);
    // A host who has just founded the party is now in one too, which changes what others see of
    // them.
    if (isNew) _node.Changed.Raise(hostId);
    _node.Changed.Raise(player.id);
    // Apps follow their party into a match by themselves, but never into one that they have left.
    Room* room = party.activity == PartyActivityKind::Idle ? nullptr : _fleet.Find(party.roomId);
    // The erase both tests and clears the mark: it returns 1 for a player who had left this room,
    // and 0 for others, who get no seat here. The mark goes even if the room is already playing,
    // but then no seat is given.
    if (room && room->left.erase(player.id) && !room->isPlaying) _seats.GiveIn(*room, player.id);
}

/// The founder may have started a match since sending the invitation. The party takes it for its own.
Party Parties::Found(const Player& founder) {
    Party party{.id = founder.partyId, .leader = founder.id, .members = {founder.id}};
    // A room that expects the founder comes before the one they are in, so that a match they are
    // about to enter wins over the place they are leaving.
    const Room* room = _fleet.RoomThatExpects(founder.id);
    if (!room) room = _fleet.RoomOf(founder.id);
    if (!room) room = _fleet.RoomThatWaitsFor(founder.id);
    if (!room || room->mode == GameMode::Lobby) return party;
    party.activity = room->isFinished ? PartyActivityKind::AfterMatch : PartyActivityKind::InMatch;
    // The end of the match isn't known here, so the time for a decision runs from the founding. It
    // has no effect during a match, and MatchEnded sets it anew.
    party.decisionEndsAt = engine::Time::Real() + decisionTime;
    party.mode = room->mode;
    party.roomId = room->id;
    party.matchId = room->matchId;
    return party;
}

// The id must be that of an open invitation, as the result of the search is used unchecked. It
// must not refer into _invites either, because it is read again after the erase.
void Parties::CloseInvite(const std::string& id, InviteCloseReason reason) {
    auto place = std::ranges::find(_invites, id, &Invite::id);
    const Invite invite = *place;
    _invites.erase(place);
    for (int64_t player : {invite.from, invite.to}) _node.Send(player, PartyInviteClosedEvent{id, reason});
    // Through the Changed handler this reaches Update, which takes the invitation off the list
    // that the sender's party sees.
    _node.Changed.Raise(invite.from);
}

PartyInvitedEvent Parties::Describe(const Invite& invite) {
    const Account host = _accounts.Get(invite.from);
    const Player* player = _node.Find(invite.from);
    // A host without a party counts as a party of one, being its first member once the guest
    // accepts.
    const bool hasParty = player && !player->partyId.empty();
    return {.inviteId = invite.id,
            .from = {host.id, host.name, host.rating},
            .partySize = hasParty ? int32_t(Of(*player).members.size()) : 1,
            .expiresInMs = MsUntil(invite.endsAt)};
}

void Parties::Kick(Player& player, int64_t member) {
    Party& party = LedBy(player);
    if (member == player.id) throw Refusal(ErrorCodes::SelfTarget);
    // Remove takes membership for granted. Given a stranger's id, it would clear the partyId of a
    // player from another party.
    if (!party.Has(member)) throw Refusal(ErrorCodes::NotInParty);
    Remove(party, member, PartyUpdateReason::Kicked);
}

void Parties::Remove(Party& party, int64_t player, PartyUpdateReason reason) {
    auto release = [this](int64_t id, PartyUpdateReason why) {
        // Cleared before Changed is raised. Otherwise the handler would look up the party again,
        // and for one that is already erased, [] would create an empty one in its place.
        _node.Find(id)->partyId.clear();
        _node.Send(id, PartyUpdatedEvent{{}, why});
        _node.Changed.Raise(id);
    };
    std::erase(party.members, player);
    if (party.members.size() > 1) {
        // Members are kept in the order in which they joined, so the one who has been there
        // longest takes over.
        if (party.leader == player) party.leader = party.members.front();
        // Comes before Update, since SendToParty picks its recipients by partyId and would still
        // reach the player who is out.
        release(player, reason);
        return Update(party);
    }
    // One member alone is no party, so both are released. The last one's id is read first because
    // the erase destroys the party, and references to it held by callers end here too.
    const int64_t last = party.members.front();
    _parties.erase(std::string(party.id));
    release(player, reason);
    release(last, PartyUpdateReason::Disbanded);
}

void Parties::Start(Player& player, GameMode mode) {
    Party& party = LedBy(player);
    const int places = _fleet.SizeOf(mode);
    if (mode == GameMode::Lobby || places == 0) throw Refusal(ErrorCodes::ModeUnavailable);
    const bool fits = party.members.size() <= size_t(places);
    if (!fits && mode != GameMode::Polygon) throw Refusal(ErrorCodes::PartySizeNotAllowed);
    // In a range matchId is empty, so a party can go from there straight into a match, but not
    // from one running match into another.
    if (party.activity == PartyActivityKind::InMatch && !party.matchId.empty()) throw Refusal(ErrorCodes::Conflict);
    // Play takes the mode from the party, which is also how Decide continues with the same one.
    party.mode = mode;
    if (!Play(party, SeatReason::PartyStart)) throw Refusal(ErrorCodes::NoServers);
}

void Parties::Decide(Player& player, AfterMatchChoice choice) {
    Party& party = LedBy(player);
    if (party.activity != PartyActivityKind::AfterMatch) throw Refusal(ErrorCodes::Conflict);
    if (choice == AfterMatchChoice::Unknown) throw Refusal(ErrorCodes::BadRequest, "choice");
    if (choice == AfterMatchChoice::Lobby) return GoToLobby(party);
    // Any other known choice means going on in the same mode, with whoever is online now.
    if (Play(party, SeatReason::PartyContinue)) return;
    GoToLobby(party);
    Update(party, PartyUpdateReason::ContinueFailed);  // last, so that apps show it in the lobby
}

bool Parties::Play(Party& party, SeatReason reason) {
    // Members who are offline get no seats and don't count towards the size. With 2 places and 3
    // members online, Play gives up, unless the mode is Polygon, where GiveRanges seats them one
    // by one.
    const std::vector<int64_t> players = OnlineMembers(party);
    const bool fits = players.size() <= size_t(_fleet.SizeOf(party.mode));
    if (!fits && party.mode != GameMode::Polygon) return false;  // it has grown during a duel
    Room* room = fits ? _seats.Give(players, party.mode, reason) : GiveRanges(players, reason);
    if (!room) return false;
    // The room can be one that members left earlier. A new start overrides that, or BringToRange
    // would pass them over.
    for (int64_t member : party.members) room->left.erase(member);
    party.activity = PartyActivityKind::Starting;
    party.roomId = room->id;
    party.matchId = room->matchId;
    party.failed.clear();
    // The room and activity have to be set by now, as FollowMatch judges a starting party by its
    // roomId.
    Update(party);
    return true;
}

/// Where no range has places for all of them, they enter one by one. Returns the first one's range.
Room* Parties::GiveRanges(const std::vector<int64_t>& players, SeatReason reason) {
    Room* first = nullptr;
    for (int64_t player : players) {
        Room* room = _seats.Give({player}, GameMode::Polygon, reason);
        // The ranges may differ, and the party follows the first one found. A player who gets no
        // seat doesn't stop the rest, and the result is null only if nobody got one.
        if (!first) first = room;
    }
    return first;
}

void Parties::GoToLobby(Party& party) {
    party.activity = PartyActivityKind::Idle;
    std::vector<int64_t> away = OnlineMembers(party);
    std::erase_if(away, [this](int64_t id) { return _presence.Of(id).status == PresenceStatus::Lobby; });
    // Members already in a lobby stay where they are. The others are first asked into one lobby
    // together, and if that fails each gets a lobby seat of their own. With nobody away, the loop
    // does nothing.
    if (away.empty() || !_seats.Give(away, GameMode::Lobby, SeatReason::PartyLobby)) {
        for (int64_t member : away) _seats.GiveLobby(*_node.Find(member), SeatReason::PartyLobby);
    }
    Update(party);
}

/// An app can't follow there by itself: it asks by match, and the range has none.
void Parties::BringToRange(const Party& party) {
    if (party.activity != PartyActivityKind::InMatch || party.mode != GameMode::Polygon) return;
    Room* room = _fleet.Find(party.roomId);
    if (!room) return;
    for (int64_t member : OnlineMembers(party)) {
        // Those who left the range went by themselves, and are not brought back.
        const bool isMissing = !room->players.contains(member) && !room->left.contains(member);
        if (!isMissing || party.failed.count(member) >= triesToEnter) continue;
        const bool isInLobby = _presence.Of(member).status == PresenceStatus::Lobby;
        // Tick calls this again and again, so a member with a seat waiting somewhere must not be
        // given another. Requiring the lobby also leaves alone those whom GiveRanges put into a
        // different range.
        if (isInLobby && !_fleet.RoomThatExpects(member)) _seats.GiveIn(*room, member);
    }
}

std::vector<int64_t> Parties::OnlineMembers(const Party& party) {
    std::vector<int64_t> online;
    std::ranges::copy_if(party.members, std::back_inserter(online), [&](int64_t id) { return _node.IsOnline(id); });
    return online;
}

void Parties::Update(Party& party, std::optional<PartyUpdateReason> reason) {
    FollowMatch(party);
    PartyState state = Describe(party);
    PartyState known = state;
    // The copy for comparison has no revision and no running timers. An invitation with 29500 ms
    // left and later 28000 gives the same text, where otherwise nearly every call would send an
    // update.
    known.rev = 0;
    for (PartyOutgoingInvite& invite : known.invites) invite.expiresInMs = 0;
    // Set to 0 and not removed, so that a timer which appears or goes away still counts as a
    // change.
    if (known.activity->decisionInMs) known.activity->decisionInMs = 0;
    const std::string told = ContractJson::Serialize(known);
    if (!reason && told == party.told) return;
    party.told = told;
    // Rises by one with each update that is sent, and not for those skipped above.
    state.rev = ++party.revision;
    _node.SendToParty(party.id, PartyUpdatedEvent{state, reason});
}

/// A match runs from when its first member enters until its last one leaves.
void Parties::FollowMatch(Party& party) {
    // An idle party stays so until a start, and one after a match until the decision or its timer.
    // Their rooms no longer matter.
    if (party.activity != PartyActivityKind::Starting && party.activity != PartyActivityKind::InMatch) return;
    const Room* room = _fleet.Find(party.roomId);
    auto isInside = [&](int64_t id) { return room && (room->players.contains(id) || room->WaitsFor(id)); };
    auto isEntering = [&](int64_t id) { return room && room->expected.contains(id); };
    // Getting in wipes out all of a member's misses, so the tries begin anew if they drop out
    // later.
    std::erase_if(party.failed, isInside);
    // One member inside is enough for InMatch, even while others are still expected. With nobody
    // inside or expected, or with the room gone, the party is idle.
    party.activity = std::ranges::any_of(party.members, isInside)     ? PartyActivityKind::InMatch
                     : std::ranges::any_of(party.members, isEntering) ? PartyActivityKind::Starting
                                                                      : PartyActivityKind::Idle;
}

/// A leader who has gone, or has started the game anew, decides nothing. The others still get to read the results.
double Parties::DecisionEndOf(const Party& party) {
    // Used unchecked, because Gone takes members out of their party before the node forgets them.
    const Player& leader = *_node.Find(party.leader);
    if (leader.link && _presence.Of(leader.id).status != PresenceStatus::Lobby) return party.decisionEndsAt;
    const double matchEndedAt = party.decisionEndsAt - decisionTime;
    // For a match that ended at 100, the decision would end at 130. A leader lost at 115 makes
    // that 125, and one lost at 90, before the end, makes it 110. One lost at 128 changes nothing,
    // as 138 is past the limit. A leader online in the lobby is judged by an earlier loss, so the
    // wait ends at 110.
    return std::min(party.decisionEndsAt, std::max(matchEndedAt, leader.lostAt) + leaderAbsence);
}

/// The first member who is there, so that a founder who comes back leads again.
void Parties::ChooseLeader(Party& party) {
    const auto first = std::ranges::find_if(party.members, [&](int64_t id) {
        const Player& member = *_node.Find(id);
        // A short loss doesn't cost the lead: a leader lost at 100 counts as there until 110.
        return member.link || engine::Time::Real() < member.lostAt + leaderAbsence;
    });
    // With nobody there, the party keeps the leader it has.
    if (first == party.members.end() || *first == party.leader) return;
    party.leader = *first;
    Update(party);
}

PartyState Parties::Describe(const Party& party) {
    PartyState state{.partyId = party.id,
                     .rev = party.revision,
                     .leaderId = party.leader,
                     .region = localRegion,
                     .maxSize = _maxSize,
                     .activity = PartyActivity{.kind = party.activity}};
    for (int64_t member : party.members) state.members.push_back(DescribeMember(party, member));
    for (const Invite& invite : _invites) {
        // Invitations from any member are shown, not just the leader's.
        if (!party.Has(invite.from)) continue;
        state.invites.push_back({invite.id, invite.to, _accounts.Get(invite.to).name, MsUntil(invite.endsAt)});
    }
    if (party.activity != PartyActivityKind::Idle) {
        state.activity->mode = party.mode;
        // Seats go out once the room is open. A member who heard of the match before that would think they were late.
        const Room* room = _fleet.Find(party.roomId);
        if (!room || room->isOpen) state.activity->matchId = party.matchId;
    }
    // Taken from DecisionEndOf, as in Tick, so that apps count down to the moment at which the
    // party really goes to the lobby.
    if (party.activity == PartyActivityKind::AfterMatch) state.activity->decisionInMs = MsUntil(DecisionEndOf(party));
    return state;
}

PartyMember Parties::DescribeMember(const Party& party, int64_t player) {
    const Account account = _accounts.Get(player);
    const Room* room = _fleet.RoomOf(player);
    const Room* next = _fleet.RoomThatExpects(player);
    // A member in no room, or still in that of the match, counts as being after it. One who has
    // moved on to another room is shown by that room instead.
    const bool isAfterMatch = party.activity == PartyActivityKind::AfterMatch && (!room || room->id == party.roomId);
    PartyMember member{.playerId = player,
                       .name = account.name,
                       .rating = account.rating,
                       .state = PartyMemberState::Online,
                       .connection = _node.IsOnline(player) ? MemberConnection::Ok : MemberConnection::Lost};
    if (room) member.mode = room->mode;
    // The order decides where several cases hold. A miss hides a new try, and a seat in the
    // party's room hides the room they are still in, so a member who waits in the lobby with such
    // a seat shows as Entering. Online remains for those in no room.
    if (party.failed.contains(player)) {
        member.state = PartyMemberState::Failed;
    } else if (next && next->id == party.roomId) {
        member.state = PartyMemberState::Entering;
    } else if (isAfterMatch) {
        member.state = PartyMemberState::AfterMatch;
    } else if (room) {
        member.state = room->mode == GameMode::Lobby ? PartyMemberState::Lobby : PartyMemberState::InMatch;
    }
    return member;
}

void Parties::Tick() {
    // Ids are collected first, since CloseInvite erases from _invites and would break a loop over
    // it.
    std::vector<std::string> expired;
    for (const Invite& invite : _invites) {
        if (engine::Time::Real() > invite.endsAt) expired.push_back(invite.id);
    }
    for (const std::string& id : expired) CloseInvite(id, InviteCloseReason::Expired);
    for (auto& [id, party] : _parties) {
        const bool isDecided = party.activity != PartyActivityKind::AfterMatch;
        // Running out of time has the same effect as the leader choosing the lobby. Nothing called
        // in this loop may disband a party, because that would erase the entry being visited.
        if (!isDecided && engine::Time::Real() > DecisionEndOf(party)) GoToLobby(party);
        // The lead passes on here only while the party is idle, which includes the tick in which
        // GoToLobby has just made it so. A leader lost during a match keeps it until then.
        if (party.activity == PartyActivityKind::Idle) ChooseLeader(party);
        BringToRange(party);
    }
}

}  // namespace Project::Backend
