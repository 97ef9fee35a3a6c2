/*
 * Turns delivered messages into lines of rich text, keeps them in one buffer per chat, and raises
 * events so that a window can redraw. Sending leaves the buffers alone unless it fails: then a
 * notice is appended, and the typed text is handed back a frame later. Private chats are keyed by
 * the partner's name, and two mirrored maps tie names to ids. Both maps have to change together,
 * and before an event is raised, because handlers read the model back.
 */
#include "game/social/chat/ChatModel.h"

#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/base/inhouse/NoParse.h"
#include "game/localisation/LocalizationManager.h"
#include "game/net/services/ChatService.h"
#include "game/net/services/FriendsService.h"
#include "game/social/SocialUi.h"
#include "game/social/chat/ChatFilter.h"

using namespace engine;
using namespace Project::Contracts;
using Project::App::ClientApp;

namespace {

// Example: at 2600 units the first 600 are skipped, and the erase runs on to the end of the next
// separator, so at most 2000 remain. The gap of 500 between the limits lets more lines arrive
// before the next trim. The limits count UTF-16 units, but cut is a byte offset, as find needs.
void TrimChat(std::string& chat) {
    const size_t length = Utf16Length(chat);
    if (length < ChatModel::trimThreshold) return;

    // Every line ends with the separator, so the search succeeds and never cuts inside a <noparse> block.
    const size_t cut = CutUtf16(chat, length - ChatModel::maxCharCount).size();
    chat.erase(0, chat.find(ChatModel::newline, cut) + ChatModel::newline.size());
}

void Append(std::string& chat, const std::string& line) {
    chat += line;
    chat += ChatModel::newline;
    TrimChat(chat);
}

// Controls go before the filter, so they cannot split a word that it knows. NoParse comes last, so
// the filter does not see what it adds. The text is filtered here, the name is not.
std::string Line(const ChatModel::Colors& colors, const std::string& from, const std::string& text) {
    return fmt::format("<color=#{}>{}:</color>  <color=#{}>{}</color>", colors.name.ToHex(), NoParse(from),
                       colors.message.ToHex(), NoParse(ChatFilter::Filter(WithoutControls(text))));
}

}  // namespace

// The enum shares its numbers with the channels, so a cast is enough once the range is checked;
// None and anything above Private become Unknown.
ChatChannel ChatModel::ChannelOf(TextMessageType type) {
    const bool isKnown = type >= TextMessageType::Global && type <= TextMessageType::Private;
    return isKnown ? ChatChannel(type) : ChatChannel::Unknown;
}

void ChatModel::OnStart() {
    _chat = ClientApp::Chat();
    if (_chat) {
        _chat->MessageReceived.Subscribe(*this, [this](const ChatMessageEvent& message) {
            ApplyMessage(message, _chat->IsOwn(message), _chat->PartnerOf(message));
        });
    }
    if (const auto friends = ClientApp::Friends()) {
        friends->CardChanged.Subscribe(*this, [this](const FriendCard* before, const FriendCard* after) {
            // Removed cards and cards whose name stayed the same are skipped. A new card goes on,
            // as its name may differ from the one a chat has.
            if (!after || (before && before->name == after->name)) return;
            UpdatePlayerName(std::to_string(after->playerId), after->name);
        });
    }
}

void ChatModel::ClearBaseChats() {
    _localChat.clear();
    OnUpdateLocalChat.Raise(true);
}

// Sending

void ChatModel::SendTextMessage(TextMessageType type, const std::string& message, const std::string& toLogin,
                                const std::string& toDatabaseID) {
    std::optional<int64_t> to;
    if (type == TextMessageType::Private) {
        std::string id = toDatabaseID;
        // The log gets the length of a private message, never its text.
        if (IsBlank(id) && IsBlank(toLogin)) {
            return Log::Error(
                "ChatModel.SendTextMessage Нельзя отправить приватное сообщение не указав ни логин, ни ID в базе\n"
                "({} bytes)",
                message.size());
        }
        if (IsBlank(id)) {
            const auto known = _friendsIdByLogin.find(toLogin);
            if (known == _friendsIdByLogin.end()) {
                return Log::Error("Не нашелся id для логина {}\n({} bytes)", toLogin, message.size());
            }
            id = known->second;
        }
        to = SocialUi::ParseId(id);
        if (_chat && !to) return Log::Error("ChatModel.SendTextMessage: bad private chat id {}", id);
    }
    if (_chat) SendAsync(type, message, to, toLogin).Forget();
}

// Takes its strings by value, because the task runs on after the caller's references may be gone.
Task<> ChatModel::SendAsync(TextMessageType type, std::string message, std::optional<int64_t> to,
                            std::string privateChat) {
    // The filtered text is sent, while message keeps the original for OnSendFailed.
    const auto result = co_await _chat->SendAsync(ChannelOf(type), ChatFilter::Filter(message), to, LifetimeToken());
    if (result.sent) co_return;

    const char* key = result.code == ErrorCodes::RateLimited ? "Social.Chat.TooOften" : "Social.Chat.NotSent";
    AddNotice(type, privateChat, LocalizationManager::GetText(key));
    // The window clears its field after sending, which would wipe a text that is restored synchronously.
    co_await NextFrame(LifetimeToken());
    OnSendFailed.Raise(message);
}

void ChatModel::AddNotice(TextMessageType type, const std::string& privateChat, const std::string& notice) {
    const std::string line = "<i>" + notice + "</i>";
    switch (type) {
        case TextMessageType::Global: Append(_globalChat, line); return OnUpdateGlobalChat.Raise(false);
        case TextMessageType::Local: Append(_localChat, line); return OnUpdateLocalChat.Raise(false);
        case TextMessageType::Group: Append(_groupChat, line); return OnUpdateGroupChat.Raise(false);
        default:
            // Indexing the map would create a buffer without a tab, so the notice is dropped if
            // the chat was closed meanwhile.
            if (!GetPrivateChat(privateChat)) return;
            Append(_privateChatsByLogin[privateChat], line);
            OnUpdatePrivateChat.Raise(false, privateChat);
    }
}

// Receiving

void ChatModel::ApplyMessage(const ChatMessageEvent& message, bool myMessage, std::optional<int64_t> partner) {
    if (message.text.empty()) return Log::Warning("ChatModel received an empty chat message");

    const std::string from = message.from ? message.from->name : "";
    switch (message.channel) {
        case ChatChannel::Global:
            Append(_globalChat, Line(_globalColors, from, message.text));
            return OnUpdateGlobalChat.Raise(myMessage);
        case ChatChannel::Room:
            Append(_localChat, Line(_localColors, from, message.text));
            return OnUpdateLocalChat.Raise(myMessage);
        case ChatChannel::Party: return ApplyGroupMessage(Line(_groupColors, from, message.text), myMessage);
        case ChatChannel::Dm:
            if (partner) ApplyPrivateMessage(std::to_string(*partner), from, message.text, myMessage);
            return;
        default: Log::Warning("ChatModel: chat channel {} is not shown", message.channel);
    }
}

/// Shows in every shared chat, so that nobody misses it.
void ChatModel::ApplyGroupMessage(const std::string& line, bool myMessage) {
    // All three buffers are complete before the first handler runs.
    for (std::string* chat : {&_globalChat, &_localChat, &_groupChat}) Append(*chat, line);
    for (auto* updated : {&OnUpdateGroupChat, &OnUpdateLocalChat, &OnUpdateGlobalChat}) updated->Raise(myMessage);
}

// An incoming message names its chat by the sender. For an own one, fromName is the local player,
// so the partner's name is looked up by id.
void ChatModel::ApplyPrivateMessage(const std::string& partnerId, const std::string& fromName, const std::string& text,
                                    bool myMessage) {
    std::string chatName;
    if (!myMessage) {
        // Renaming first keeps one chat per partner: if player 42 was "Ann" and now writes as
        // "Anna", the old chat moves to "Anna" and the line joins it.
        UpdatePlayerName(partnerId, fromName);
        chatName = fromName;
    } else if (const auto known = _friendsLoginById.find(partnerId); known != _friendsLoginById.end()) {
        chatName = known->second;
    }
    // Reached by an incoming message without a sender name, or by an own one whose chat was closed
    // before delivery.
    if (IsBlank(chatName)) return Log::Error("ChatModel could not resolve a private chat name");

    if (!GetPrivateChat(chatName)) AddPrivateChat(partnerId, chatName);
    const std::string line = Line(_privateColors, fromName, text);
    Append(_privateChatsByLogin[chatName], line);
    OnUpdatePrivateChat.Raise(myMessage, chatName);
    ApplyGroupMessage(line, myMessage);
}

// Private chats

const std::string* ChatModel::GetPrivateChat(const std::string& chatName) const {
    const auto found = _privateChatsByLogin.find(chatName);
    return found == _privateChatsByLogin.end() ? nullptr : &found->second;
}

std::vector<std::string> ChatModel::GetAllPrivateChatKeys() const {
    std::vector<std::string> names;
    for (const auto& [name, chat] : _privateChatsByLogin) names.push_back(name);
    return names;
}

// The name must not belong to another id, or the maps stop mirroring each other. Callers run
// UpdatePlayerName first or take the name from the map.
void ChatModel::AddPrivateChat(const std::string& id, const std::string& name) {
    _friendsIdByLogin[name] = id;
    _friendsLoginById[id] = name;
    _privateChatsByLogin[name];
    OnAddPrivateChat.Raise(name);
}

void ChatModel::ClickPrivateChatButton(const std::string& databaseID, const std::string& name) {
    // If the player has a chat under an older name, this renames it, and the next test then finds
    // it.
    UpdatePlayerName(databaseID, name);
    if (IsBlank(name) || GetPrivateChat(name)) return;
    AddPrivateChat(databaseID, name);
    OnClickPrivateChatButton.Raise(name);
}

void ChatModel::UpdatePlayerName(const std::string& id, const std::string& name) {
    if (IsBlank(name)) return;
    if (const auto holder = _friendsIdByLogin.find(name); holder != _friendsIdByLogin.end() && holder->second != id) {
        // A copy, because the nested call erases the entry that holder points to.
        const std::string other = holder->second;
        // Frees the name for its new owner: when player 9 takes "Ann" from player 7, the older
        // chat becomes "Ann (7)". This happens even if 9 has no chat yet, so AddPrivateChat finds
        // the name free.
        UpdatePlayerName(other, fmt::format("{} ({})", name, other));
    }
    const auto known = _friendsLoginById.find(id);
    if (known == _friendsLoginById.end() || known->second == name) return;

    const std::string old = std::exchange(known->second, name);
    _friendsIdByLogin.erase(old);
    _friendsIdByLogin[name] = id;
    // Moving the node keeps the text under its new key.
    auto chat = _privateChatsByLogin.extract(old);
    if (!chat) return;
    chat.key() = name;
    _privateChatsByLogin.insert(std::move(chat));
    OnRenamePrivateChat.Raise(old, name);
}

void ChatModel::ClosePrivateChat(const std::string& name) {
    // The text and both map entries go, so a later message from this player starts an empty chat.
    // An unknown name changes nothing and raises no event.
    if (!_privateChatsByLogin.erase(name)) return;
    if (const auto id = _friendsIdByLogin.extract(name)) _friendsLoginById.erase(id.mapped());
    OnClosePrivateChat.Raise(name);
}
