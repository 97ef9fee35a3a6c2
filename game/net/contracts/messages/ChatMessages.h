// Chat.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace Project::Contracts {

// Defines chat on the realtime link: ChatSendRequest asks to send a text, ChatSendResponse answers
// with the message's id, and ChatMessageEvent delivers a message with its sender. Reply ties the
// request to its response at compile time.
enum class ChatChannel { Unknown, Global, Room, Party, Dm };
BOOST_DESCRIBE_ENUM(ChatChannel, Unknown, Global, Room, Party, Dm)

struct ChatSender {
    int64_t playerId = 0;
    std::string name;
};
BOOST_DESCRIBE_STRUCT(ChatSender, (), (playerId, name))

struct ChatMessageEvent {
    static constexpr const char* MessageType = "chat.message";

    std::string messageId;
    ChatChannel channel{};
    std::optional<int64_t> to;  ///< of a direct message
    // Empty when no sender is given, which a default ChatSender with player 0 could not express.
    std::optional<ChatSender> from;
    std::string text;
};
BOOST_DESCRIBE_STRUCT(ChatMessageEvent, (), (messageId, channel, to, from, text))

struct ChatSendResponse {
    // The same string as the request's; the envelope's id and replyTo tell them apart.
    static constexpr const char* MessageType = "chat.send";

    std::string messageId;
};
BOOST_DESCRIBE_STRUCT(ChatSendResponse, (), (messageId))

struct ChatSendRequest {
    static constexpr const char* MessageType = "chat.send";
    using Reply = ChatSendResponse;

    ChatChannel channel{};
    std::optional<int64_t> to;  ///< of a direct message
    std::string text;
};
BOOST_DESCRIBE_STRUCT(ChatSendRequest, (), (channel, to, text))

}  // namespace Project::Contracts
