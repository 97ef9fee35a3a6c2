// Every message of the realtime links.
#pragma once

#include "game/net/contracts/ContractLinks.h"
#include "game/net/contracts/messages/Envelope.h"

#include <span>
#include <typeinfo>

namespace Project::Contracts {

enum class MessageKind { Unknown, Request, Event };
BOOST_DESCRIBE_ENUM(MessageKind, Unknown, Request, Event)

enum class MessageSender { Unknown, Client, Node, GameServer };
BOOST_DESCRIBE_ENUM(MessageSender, Unknown, Client, Node, GameServer)

enum class NodeModule { Unknown, Sessions, Regions, Matchmaking, Parties, Friends, Chat, Fleet };
BOOST_DESCRIBE_ENUM(NodeModule, Unknown, Sessions, Regions, Matchmaking, Parties, Friends, Chat, Fleet)

struct MessageDescriptor {
    std::string_view typeName;
    ContractLink link;
    MessageKind kind;
    MessageSender sender;
    NodeModule module;
    const std::type_info* bodyType;
    const std::type_info* responseType;  ///< null for events

    /// The record in the body of such an envelope; null when this message has no envelope of that kind.
    const std::type_info* BodyTypeFor(EnvelopeKind kind) const;
};

struct MessageRegistry {
    static std::span<const MessageDescriptor> All();
    /// Null if the link has no such message.
    static const MessageDescriptor* Find(ContractLink link, std::string_view type);
    /// By the prefix before the first dot.
    static NodeModule ModuleByPrefix(std::string_view type);
};

}  // namespace Project::Contracts
