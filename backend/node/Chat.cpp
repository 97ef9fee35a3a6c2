/*
 * Checks a chat message, gives it an id and sends it to those whom its channel reaches. The text
 * and the sender's own rate are checked for every channel; the switch then applies the channel's
 * conditions and picks the recipients. Messages are passed on and not kept here.
 */
#include "backend/node/Chat.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/text/Unicode.h"

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr int32_t maxLength = 200;
constexpr size_t mostBytes = 32 * maxLength;  ///< one letter can carry any number of accents

}  // namespace

Chat::Chat(Node& node, Fleet& fleet, Accounts& accounts, Friends& friends)
    : _node(node), _fleet(fleet), _accounts(accounts), _friends(friends) {
    _node.messages.On<ChatSendRequest>(std::bind_front(&Chat::Send, this));
    // Tells apps the same limit that Send enforces. The limits must already be present in the
    // snapshot, as they are dereferenced.
    _node.Greeting.SubscribeForever(
        [](Player&, SessionHelloResponse& snapshot) { snapshot.limits->chatMaxLength = maxLength; });
}

ChatSendResponse Chat::Send(Player& player, const ChatSendRequest& request) {
    // A cheap check of the raw text, at most 6400 bytes, before the costlier cleaning and
    // counting.
    if (request.text.size() > mostBytes) throw Refusal(ErrorCodes::ChatTooLong);
    // Controls go first, so that spaces hidden behind them are trimmed as well.
    const std::string text(engine::Trim(engine::WithoutControls(request.text)));
    if (text.empty()) throw Refusal(ErrorCodes::ChatEmpty);
    if (engine::CountTextElements(text) > maxLength) throw Refusal(ErrorCodes::ChatTooLong);
    // Text refused above costs the sender nothing, but a refusal by the channel below comes after
    // this was taken.
    player.chatRate.Take();
    ChatMessageEvent message{.messageId = engine::NewGuidDigits(),
                             .channel = request.channel,
                             .from = ChatSender{player.id, _accounts.Get(player.id).name},
                             .text = text};

    switch (request.channel) {
        case ChatChannel::Global:
            // Shared by all senders, on top of each player's own rate.
            _globalRate.Take();
            _node.SendToAll(message);
            break;
        case ChatChannel::Room: {
            const Room* room = _fleet.RoomOf(player.id);
            if (!room) throw Refusal(ErrorCodes::ChannelForbidden);
            for (int64_t other : room->players) _node.Send(other, message);
            break;
        }
        case ChatChannel::Party:
            if (player.partyId.empty()) throw Refusal(ErrorCodes::ChannelForbidden);
            _node.SendToParty(player.partyId, message);
            break;
        case ChatChannel::Dm:
            if (!request.to) throw Refusal(ErrorCodes::ChannelForbidden);
            if (*request.to == player.id) throw Refusal(ErrorCodes::SelfTarget);
            if (!_node.IsOnline(*request.to)) throw Refusal(ErrorCodes::TargetOffline);
            // Messages from anyone but friends draw on the recipient's rate, which bounds what
            // many senders together can send to one player. Find is dereferenced, so the online
            // check has to come before.
            if (_friends.Between(player.id, *request.to) != FriendRelation::Friend) {
                _node.Find(*request.to)->incomingChatRate.Take();
            }
            message.to = request.to;
            _node.Send(*request.to, message);
            // The sender gets the same event, with the recipient in it.
            _node.Send(player.id, message);
            break;
        case ChatChannel::Unknown: throw Refusal(ErrorCodes::ChannelForbidden);
    }
    // The same id as in the event, by which the two can be matched.
    return {message.messageId};
}

}  // namespace Project::Backend
