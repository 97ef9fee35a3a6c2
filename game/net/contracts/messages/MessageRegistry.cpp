/*
 * Keeps one static table describing the messages of the realtime links: name, link, sender, module
 * and the C++ types of body and reply. The Request and Event templates read the name, and for
 * requests the reply type, from the body struct, and Describe derives module and link from the
 * name's prefix. All hands out the table, Find searches it by link and name, and BodyTypeFor then
 * tells which record an envelope of a given kind should hold.
 */
#include "game/net/contracts/messages/MessageRegistry.h"

#include "game/net/contracts/messages/ChatMessages.h"
#include "game/net/contracts/messages/GameServerMessages.h"
#include "game/net/contracts/messages/SessionMessages.h"

#include <algorithm>

namespace Project::Contracts {

namespace {

// Two prefixes, "friends" and "presence", share the Friends module. A new prefix needs a row here,
// or its messages get the module Unknown and, through Describe, the client link.
constexpr std::pair<std::string_view, NodeModule> modules[] = {
    {"session", NodeModule::Sessions}, {"region", NodeModule::Regions},  {"seat", NodeModule::Matchmaking},
    {"party", NodeModule::Parties},    {"friends", NodeModule::Friends}, {"presence", NodeModule::Friends},
    {"chat", NodeModule::Chat},        {"gs", NodeModule::Fleet}};

// The link is not passed in but follows from the module: "party.kick" gives Parties and so
// ClientNode, and only the Fleet prefix gives GsNode. The name is kept as a view, so it must
// outlive the descriptor, as the literals in MessageType do.
MessageDescriptor Describe(std::string_view type, MessageKind kind, MessageSender sender, const std::type_info* body,
                           const std::type_info* response) {
    NodeModule module = MessageRegistry::ModuleByPrefix(type);
    ContractLink link = module == NodeModule::Fleet ? ContractLink::GsNode : ContractLink::ClientNode;
    return {type, link, kind, sender, module, body, response};
}

// Body must have both MessageType and Reply, or the table does not compile. The typeid objects
// live as long as the program, so keeping their addresses is fine.
template <class Body>
MessageDescriptor Request(MessageSender sender) {
    return Describe(Body::MessageType, MessageKind::Request, sender, &typeid(Body), &typeid(typename Body::Reply));
}

// The null reply type is what makes BodyTypeFor return null when asked for the response to an
// event.
template <class Body>
MessageDescriptor Event(MessageSender sender) {
    return Describe(Body::MessageType, MessageKind::Event, sender, &typeid(Body), nullptr);
}

}  // namespace

// For "party.kick" a Request envelope gives PartyKickRequest, a Response gives PartyKickResponse
// and an Event gives null. Response needs no check of the kind because events already hold null
// there.
const std::type_info* MessageDescriptor::BodyTypeFor(EnvelopeKind envelope) const {
    switch (envelope) {
        case EnvelopeKind::Response: return responseType;
        case EnvelopeKind::Request: return kind == MessageKind::Request ? bodyType : nullptr;
        case EnvelopeKind::Event: return kind == MessageKind::Event ? bodyType : nullptr;
        case EnvelopeKind::Unknown: break;
    }
    return nullptr;
}

std::span<const MessageDescriptor> MessageRegistry::All() {
    using enum MessageSender;
    // Built on the first call and kept until the program ends, so spans and pointers into it stay
    // valid. The sender is stated per entry because it does not follow from the link: on the game
    // server link both sides send requests.
    static const MessageDescriptor items[] = {
        Request<SessionHelloRequest>(Client),
        Request<SessionPingRequest>(Client),
        Request<SessionTokenRequest>(Client),
        Request<RegionReportRequest>(Client),
        Request<SeatLobbyRequest>(Client),
        Request<SeatPlayRequest>(Client),
        Request<SeatRejoinRequest>(Client),
        Request<SeatFailedRequest>(Client),
        Request<PartyInviteRequest>(Client),
        Request<PartyRespondRequest>(Client),
        Request<PartyLeaveRequest>(Client),
        Request<PartyKickRequest>(Client),
        Request<PartyStartRequest>(Client),
        Request<PartyDecideRequest>(Client),
        Request<FriendsRequestRequest>(Client),
        Request<FriendsAcceptRequest>(Client),
        Request<FriendsDeclineRequest>(Client),
        Request<FriendsCancelRequest>(Client),
        Request<FriendsRemoveRequest>(Client),
        Request<ChatSendRequest>(Client),
        Event<SessionClosedEvent>(Node),
        Event<SessionProfileEvent>(Node),
        Event<SessionNoticeEvent>(Node),
        Event<SeatAssignedEvent>(Node),
        Event<SeatCancelledEvent>(Node),
        Event<PartyInvitedEvent>(Node),
        Event<PartyInviteClosedEvent>(Node),
        Event<PartyUpdatedEvent>(Node),
        Event<FriendsChangedEvent>(Node),
        Event<FriendsListEvent>(Node),
        Event<ChatMessageEvent>(Node),
        Event<PresenceLobbyEvent>(Node),
        Event<PresenceLobbyMemberEvent>(Node),
        Event<PresenceLobbyLeftEvent>(Node),
        Event<PresenceOnlineEvent>(Node),
        Request<GsHelloRequest>(GameServer),
        Request<GsMatchEndedRequest>(GameServer),
        Request<GsCreateRoomRequest>(Node),
        Request<GsKickPlayerRequest>(Node),
        Request<GsDrainRequest>(Node),
        Request<GsRequestSnapshotRequest>(Node),
        Event<GsSnapshotEvent>(GameServer),
        Event<GsPlayerJoinedEvent>(GameServer),
        Event<GsPlayerLeftEvent>(GameServer),
        Event<GsRoomStateEvent>(GameServer),
        Event<GsRoomClosedEvent>(GameServer),
        Event<GsStatusEvent>(GameServer),
        Event<GsClosingEvent>(Node),
    };
    return items;
}

// A linear search in which both link and name must match exactly, so "party.kick" looked up on
// GsNode gives null.
const MessageDescriptor* MessageRegistry::Find(ContractLink link, std::string_view type) {
    auto all = All();
    auto found = std::find_if(all.begin(), all.end(), [&](auto& m) { return m.link == link && m.typeName == type; });
    return found == all.end() ? nullptr : &*found;
}

NodeModule MessageRegistry::ModuleByPrefix(std::string_view type) {
    // In "party.inviteClosed" the dot is at 5, so the first 5 characters, "party", are compared. A
    // name without a dot is Unknown even if it equals a prefix.
    size_t stop = type.find('.');
    if (stop == std::string_view::npos) return NodeModule::Unknown;
    for (auto& [prefix, module] : modules) {
        if (type.substr(0, stop) == prefix) return module;
    }
    return NodeModule::Unknown;
}

}  // namespace Project::Contracts
