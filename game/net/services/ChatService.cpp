/*
 * Checks and sends the player's chat messages and passes on those that arrive. The snapshot
 * supplies the player's id and the length limit, which SendAsync, IsOwn and PartnerOf then rely
 * on. A send ends in a result with an error code, whether it was stopped here or by the node.
 */
#include "game/net/services/ChatService.h"

#include "engine/text/Unicode.h"

namespace Project::Net::Services {

using namespace engine;
using namespace Contracts;

ChatService::ChatService(std::shared_ptr<Realtime::RealtimeConnection> connection)
    : _connection(std::move(connection)) {
    if (!_connection) throw std::invalid_argument("connection");
    _snapshot = _connection->SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); });
    _message = _connection->On<ChatMessageEvent>([this](auto& message) { OnMessage(message); });
}

void ChatService::OnSnapshot(const SessionHelloResponse& snapshot) {
    if (snapshot.you) _selfId = snapshot.you->playerId;
    // A missing or non-positive limit keeps the previous one, which is 200 at the start.
    if (snapshot.limits && snapshot.limits->chatMaxLength > 0) _maxLength = snapshot.limits->chatMaxLength;
}

void ChatService::OnMessage(const ChatMessageEvent& message) {
    if (message.from && !message.text.empty()) MessageReceived.Raise(message);
}

Task<ChatSendResult> ChatService::SendAsync(ChatChannel channel, std::string text, std::optional<int64_t> to,
                                            CancellationToken cancellation) {
    const std::string plain = WithoutControls(text);
    // A view into plain, so plain has to outlive it. The request below gets its own string.
    const std::string_view clean = Trim(plain);
    const bool isDirect = channel == ChatChannel::Dm;
    if (clean.empty()) co_return ChatSendResult::NotSent(ErrorCodes::ChatEmpty);
    // Counts text elements, not bytes, so a letter of several bytes uses up one place.
    if (int(CountTextElements(clean)) > _maxLength) co_return ChatSendResult::NotSent(ErrorCodes::ChatTooLong);
    if (isDirect && !to) co_return ChatSendResult::NotSent(ErrorCodes::ChannelForbidden);

    ChatSendRequest request{channel, isDirect ? to : std::nullopt, std::string(clean)};
    auto result = co_await _connection->RequestAsync(std::move(request), cancellation);
    if (result.IsOk()) co_return ChatSendResult::Ok(result.value.messageId);
    // Turns a cancelled request into an exception. If the caller's token is not cancelled, the
    // empty code becomes Unavailable below.
    if (result.failure == Realtime::RealtimeFailure::Cancelled) cancellation.ThrowIfCancelled();
    Log::Warning("[ChatService] {}: {}", channel, result.ToString());
    const std::string code = result.Code();
    co_return ChatSendResult::NotSent(code.empty() ? ErrorCodes::Unavailable : code,
                                      result.error ? result.error->retryAfterMs : std::nullopt);
}

bool ChatService::IsOwn(const ChatMessageEvent& message) const {
    // Without the check for 0, a sender id of 0 would pass as the player before the first snapshot
    // with an id.
    return _selfId != 0 && message.from && message.from->playerId == _selfId;
}

std::optional<int64_t> ChatService::PartnerOf(const ChatMessageEvent& message) const {
    if (message.channel != ChatChannel::Dm || !message.from) return {};
    // For the player's own message the partner is the recipient, otherwise the sender.
    return IsOwn(message) ? message.to : message.from->playerId;
}

}  // namespace Project::Net::Services
