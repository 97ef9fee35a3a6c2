// Carries the player's chat over the node. Keeps no messages.
#pragma once

#include "game/net/contracts/messages/ChatMessages.h"
#include "game/net/realtime/RealtimeConnection.h"

namespace Project::Net::Services {

struct ChatSendResult {
    bool sent = false;
    std::string messageId;
    std::string code;                     ///< why it was not sent
    std::optional<int64_t> retryAfterMs;  ///< when the node said so

    static ChatSendResult Ok(std::string messageId) { return {true, std::move(messageId), {}, {}}; }
    static ChatSendResult NotSent(std::string code, std::optional<int64_t> retryAfterMs = {}) {
        return {false, {}, std::move(code), retryAfterMs};
    }
    std::string ToString() const { return sent ? "sent " + messageId : "not sent: " + code; }
};

class ChatService : public std::enable_shared_from_this<ChatService> {
public:
    explicit ChatService(std::shared_ptr<Realtime::RealtimeConnection> connection);

    bool CanSend() const { return _connection->IsOnline(); }
    /// Sent now or not at all. `to` counts for direct messages only. Only a cancelled call throws.
    engine::Task<ChatSendResult> SendAsync(Contracts::ChatChannel channel, std::string text,
                                           std::optional<int64_t> to = {}, engine::CancellationToken cancellation = {});

    int64_t SelfId() const { return _selfId; }
    /// The maximum message length, in user-perceived characters.
    int MaxLength() const { return _maxLength; }

    bool IsOwn(const Contracts::ChatMessageEvent& message) const;
    /// With whom a direct message is exchanged.
    std::optional<int64_t> PartnerOf(const Contracts::ChatMessageEvent& message) const;

    engine::Event<const Contracts::ChatMessageEvent&> MessageReceived;

private:
    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void OnMessage(const Contracts::ChatMessageEvent& message);

    std::shared_ptr<Realtime::RealtimeConnection> _connection;
    int64_t _selfId = 0;  ///< 0 until the node sends it
    int _maxLength = 200;
    engine::Subscription _snapshot, _message;
};

}  // namespace Project::Net::Services
