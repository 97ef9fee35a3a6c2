/*
 * Wires one chat window to the long-lived model. On start it hides the tabs that do not apply,
 * fills others from the model's buffers, and then subscribes both ways: model events redraw or
 * rename tabs, while window events close chats and send messages. A private chat is known to both
 * sides by its partner's name, the shared ones by fixed keys.
 */
#include "game/social/chat/ChatController.h"

#include "game/app/ClientApp.h"
#include "game/net/services/PartyService.h"
#include "game/social/chat/ChatModel.h"
#include "game/social/chat/ChatUi.h"

using Project::App::ClientApp;

static TextMessageType TypeOf(const std::string& chatKey) {
    if (!chatKey.starts_with('_')) return TextMessageType::Private;
    if (chatKey == "_Global") return TextMessageType::Global;
    if (chatKey == "_Local") return TextMessageType::Local;
    if (chatKey == "_Group") return TextMessageType::Group;
    engine::Log::Error("Ключ чата начинается с символа '_', но мы не распарсили его в свиче {}", chatKey);
    return TextMessageType::None;
}

void ChatController::OnStart() {
    using enum ChatGroupType;
    using Name = const std::string&;
    ChatUi& ui = *_chatUI;
    ChatModel& model = ChatModel::Instance();

    ui.Initialize();
    // Empties the local buffer before the window subscribes, which is why the local tab is not
    // filled below.
    model.ClearBaseChats();
    ui.SetActiveGroup(_hasGlobalChat ? _Local : _Global, false);
    const auto updateGroupChatTab = [&ui] { ui.SetActiveGroup(_Group, ClientApp::IsInParty()); };
    if (const auto party = ClientApp::Party()) party->Changed.Subscribe(ui, updateGroupChatTab);
    // Changed reports later changes, so the present state has to be applied once here.
    updateGroupChatTab();

    ui.SetText(_Global, model.GetGlobalChat());
    ui.SetText(_Group, model.GetGroupChat());
    // The player's own messages pass false here too, so old text is not treated as a new arrival.
    for (Name name : model.GetAllPrivateChatKeys()) ui.SetText(name, *model.GetPrivateChat(name), false);

    model.OnAddPrivateChat.Subscribe(ui, [&ui](Name name) { ui.CreateTab(name, name, true, 0); });
    model.OnClickPrivateChatButton.Subscribe(ui, ChatUi::TryOpenTab);
    model.OnRenamePrivateChat.Subscribe(ui, [&ui](Name from, Name to) { ui.UpdatePlayerName(from, to); });
    model.OnUpdateGlobalChat.Subscribe(ui, [&](bool) { ui.SetText(_Global, model.GetGlobalChat()); });
    model.OnUpdateLocalChat.Subscribe(ui, [&](bool) { ui.SetText(_Local, model.GetLocalChat()); });
    model.OnUpdateGroupChat.Subscribe(ui, [&](bool) { ui.SetText(_Group, model.GetGroupChat()); });
    model.OnUpdatePrivateChat.Subscribe(
        ui, [&](bool isMine, Name name) { ui.SetText(name, *model.GetPrivateChat(name), !isMine); });
    model.OnSendFailed.Subscribe(ui, [&ui](const std::string& message) { ui.RestoreMessage(message); });

    ui.OnCloseTab.Subscribe(model, [&model](Name key) { model.ClosePrivateChat(key); });
    // The key serves as the partner's name for a private message; for the three shared chats the
    // model does not look at it.
    ui.OnSendMessage.Subscribe(
        model, [&model](Name key, const std::string& message) { model.SendTextMessage(TypeOf(key), message, key); });
}
