// The rich text buffer of each chat, and the names and ids of private chat partners. The local player's own message is
// shown when the node delivers it, like any other.
#pragma once

#include "engine/draw/Color.h"
#include "game/base/inhouse/Singleton.h"
#include "game/net/contracts/messages/ChatMessages.h"

#include <map>

namespace Project::Net::Services {
class ChatService;
}

/// The numbers are those of the node's channels.
enum class TextMessageType { None = 0, Global = 1, Local = 2, Group = 3, Private = 4 };
BOOST_DESCRIBE_ENUM(TextMessageType, None, Global, Local, Group, Private)

class ChatModel : public Quorvane::Singleton<ChatModel> {
public:
    struct Colors {
        engine::Color name, message;
    };

    // Set by the scene
    Colors _globalColors, _localColors, _groupColors, _privateColors;

    // In UTF-16 units. A buffer that reaches trimThreshold keeps the whole lines among its last maxCharCount.
    static constexpr size_t maxCharCount = 2000;
    static constexpr size_t trimThreshold = 2500;
    static constexpr std::string_view newline = "<line-height=120%>\n</line-height>";

    const std::string& GetGlobalChat() const { return _globalChat; }
    const std::string& GetLocalChat() const { return _localChat; }
    const std::string& GetGroupChat() const { return _groupChat; }
    /// Null when there is none of that name.
    const std::string* GetPrivateChat(const std::string& chatName) const;
    std::vector<std::string> GetAllPrivateChatKeys() const;
    /// Clears the local chat, so that it does not carry over into the next room.
    void ClearBaseChats();

    /// A private message goes to `toDatabaseID`, or to the partner named `toLogin` if that is empty.
    void SendTextMessage(TextMessageType type, const std::string& message, const std::string& toLogin,
                         const std::string& toDatabaseID = {});
    /// Appends a delivered message. `partner` is the other player of a private one.
    void ApplyMessage(const Project::Contracts::ChatMessageEvent& message, bool myMessage,
                      std::optional<int64_t> partner = {});

    /// Creates the private chat with this player, unless it exists.
    void ClickPrivateChatButton(const std::string& databaseID, const std::string& name);
    /// Renames the private chat with this player.
    void UpdatePlayerName(const std::string& id, const std::string& name);
    void ClosePrivateChat(const std::string& name);

    static Project::Contracts::ChatChannel ChannelOf(TextMessageType type);

    using Name = const std::string&;
    engine::Event<Name> OnClickPrivateChatButton;
    engine::Event<Name> OnAddPrivateChat;
    engine::Event<Name> OnClosePrivateChat;
    engine::Event<Name, Name> OnRenamePrivateChat;  ///< from, to
    // The flag is true if the local player caused the update.
    engine::Event<bool> OnUpdateGlobalChat;
    engine::Event<bool> OnUpdateLocalChat;
    engine::Event<bool> OnUpdateGroupChat;
    engine::Event<bool, Name> OnUpdatePrivateChat;
    engine::Event<const std::string&> OnSendFailed;  ///< the message as it was typed

    void OnStart() override;

private:
    engine::Task<> SendAsync(TextMessageType type, std::string message, std::optional<int64_t> to,
                             std::string privateChat);
    void AddNotice(TextMessageType type, const std::string& privateChat, const std::string& notice);
    void ApplyGroupMessage(const std::string& line, bool myMessage);
    void ApplyPrivateMessage(const std::string& partnerId, const std::string& fromName, const std::string& text,
                             bool myMessage);
    void AddPrivateChat(const std::string& id, const std::string& name);

    std::shared_ptr<Project::Net::Services::ChatService> _chat;
    // Each is the inverse of the other.
    std::map<std::string, std::string> _friendsIdByLogin;
    std::map<std::string, std::string> _friendsLoginById;
    std::string _globalChat, _localChat, _groupChat;
    std::map<std::string, std::string> _privateChatsByLogin;
};
