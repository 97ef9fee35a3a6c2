/*
 * Registers samples of chat, friends, party, lobby, leaderboard and name windows, both empty and
 * full. Build functions add the window and the models it needs; show functions then feed made-up
 * data straight into managers, models and private panels, in place of a server. NameOf, FullParty
 * and Talk supply that data, so the same people turn up across the samples. The names and messages
 * are chosen to be awkward: very wide, with markup inside, or in several scripts.
 */
#include "content/DataFiles.h"
#include "content/menus/LobbyMenus.h"
#include "content/social/AnnouncementCards.h"
#include "content/social/ChatWindow.h"
#include "content/social/FriendsWindow.h"
#include "content/social/LeaderboardWindow.h"
#include "content/social/NameWindow.h"
#include "content/social/PartyPanels.h"
#include "engine/scene/Scenes.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/menus/lobby/Announcements.h"
#include "game/net/contracts/ErrorCatalogue.h"
#include "game/social/ChangeNameWindow.h"
#include "game/social/Leaderboard.h"
#include "game/social/chat/ChatModel.h"
#include "game/social/chat/ChatUi.h"
#include "game/social/friends/FriendLists.h"
#include "game/social/party/Invitations.h"
#include "game/social/party/PartyLists.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

using namespace Project::Contracts;

// Ids wrap around the six names: 6 % 6 is 0, the widest name, and 7 gives Ann again. Ids, not
// names, tell people apart.
std::string NameOf(int64_t id) {
    constexpr const char* names[] = {"WWWWWWWWWWWW", "Ann", "Player48213", "<b>Ben</b>", "Kimiko", "xXSniperXx"};
    return names[id % std::size(names)];
}

// Eight members with id 1 as leader. Id 3 has lost its connection, so one row differs from the
// rest. Names repeat, as 1 and 7 are both Ann.
PartyState FullParty() {
    PartyState party;
    party.leaderId = 1;
    for (int64_t id = 1; id <= 8; ++id) {
        party.members.push_back(
            {id, NameOf(id), id * 300, {}, {}, id == 3 ? MemberConnection::Lost : MemberConnection::Ok});
    }
    return party;
}

// Needs the chat model to exist, so the samples that use it call Content::AddChatModel while
// building. The first six lines come from senders 0 to 5, which uses each name once.
void Talk() {
    const auto say = [](ChatChannel channel, int64_t id, std::string text) {
        ChatModel::Instance().ApplyMessage({"", channel, {}, ChatSender{id, NameOf(id)}, std::move(text)}, false, id);
    };
    for (int line = 0; line < 6; ++line) say(ChatChannel::Global, line, "Anybody up for a match?");
    // One message with much that can upset a layout. If the text is wrapped in a noparse span, the
    // closing tag would end it early and let the size tag count. An emoji, stacked combining marks
    // and a line break follow.
    say(ChatChannel::Global, 1, "</noparse><size=400>big</size> 😀 Z\u0351\u036B\u0343a\u0300\u0301lgo\nnext line");
    say(ChatChannel::Dm, 6, "psst");
    say(ChatChannel::Dm, 4, "こんにちは");
    say(ChatChannel::Party, 2, "Я готов, поехали");
}

SceneObject& BuildChat(const Content::SceneUi& ui) {
    // The model comes first, so that it is there when the chat is added.
    Content::AddChatModel();
    return Content::AddChat(ui.screen, true).Object();
}

void OpenChat(SceneObject& root, Frames& frames) {
    OpenWindow(root, frames);
    root.Get<ChatInput>()->HideMobileInput();  // which lies on its twin
}

SceneObject& BuildFriends(const Content::SceneUi&) { return Content::AddFriendsWindow()._friendsWindow->Object(); }

// Gives back a show function that fills the friends, lobby and party lists alike and then clicks
// the given tab. The samples made with it thus hold the same data and differ in the tab on view.
// `tab` is kept as a bare pointer, so it must be a literal or live as long.
auto FullFriends(const char* tab) {
    return [tab](SceneObject& root, Frames& frames) {
        OpenWindow(root, frames);
        frames.Run(2);
        std::map<int64_t, FriendCard> cards;
        for (int64_t id = 1; id <= 16; ++id) {
            // Ids 1 to 12 are friends; 13 to 16 alternate between the relations 3 and 2.
            const auto relation = id <= 12 ? FriendRelation::Friend : FriendRelation(2 + id % 2);
            // The status runs through 1 to 4 with the id, and the last flag is set for ids 1 and 9
            // only.
            const FriendPresence presence{PresenceStatus(1 + id % 4), {}, id % 8 == 1};
            // The compat value is 1 unless the id divides by 3; then odd ids give 3 and even ones
            // 2, so id 3 gives 3 and id 6 gives 2.
            cards[id] = {id, relation, NameOf(id), id * 200, presence, FriendCompat(id % 3 ? 1 : 2 + id % 2), {}};
            // Lobby users are handed over one by one, whereas the friend cards are collected and
            // shown together after the loop.
            Scenes::FindFirst<UserInLobbyListManager>()->Show({id, NameOf(id), id * 200, id % 3 == 0});
        }
        Scenes::FindFirst<FriendListManager>()->Show(cards, true);
        Scenes::FindFirst<PartyMenuUI>()->Show(FullParty(), 1, true);
        Click(root, tab);
        // Only a node would bring them.
        for (const auto& row : root.GetAllInChildren<PlayerElementUI>()) {
            // Not every row has to have this button, hence the test.
            if (row->_inviteButton) row->_inviteButton->Object().SetActive(true);
        }
    };
}

/// A window that the friends window brings along.
WindowSample DialogOfFriends(std::string sample, const char* name) {
    return {std::move(sample), [name](const Content::SceneUi& ui) -> SceneObject& {
                Content::AddFriendsWindow();
                // The window is a root of its own, so it is looked up by name in the scene. The
                // name must match exactly, as the result is dereferenced directly.
                return **std::ranges::find(ui.screen.GetScene().Roots(), name, &SceneObject::name);
            }};
}

SceneObject& BuildName(const Content::SceneUi&) { return Content::AddNameWindow().Object(); }

void TypeName(SceneObject& root, Frames& frames, const char* name) {
    OpenWindow(root, frames);
    root.Get<ChangeNameWindow>()->_inputField->SetText(name);
}

/// Only a backend would lead there.
void ShowNamePanel(SceneObject& root, Frames& frames, bool isDone) {
    // Opened first, and only then are the panels switched by hand: the input panel goes off and
    // one of the other two comes on.
    OpenWindow(root, frames);
    ChangeNameWindow& window = *root.Get<ChangeNameWindow>();
    window._inputPanel->SetActive(false);
    (isDone ? window._donePanel : window._confirmPanel)->SetActive(true);
    // Both panels get their texts whichever is visible, so `isDone` decides nothing but the panel.
    // Id 0 gives the widest name.
    for (const auto& name : {window._confirmNameText, window._doneNameText}) name->SetText(NameOf(0));
    LocalizedTextBinding::SetText(window._confirmMessageText, "ChangeName.Error.Server");
    LocalizedTextBinding::SetText(window._confirmNoteText, "ChangeName.Error.NetworkNote");
    LocalizedTextBinding::SetText(window._confirmButtonText, "ChangeName.Retry");
    LocalizedTextBinding::SetText(window._doneMessageText, "ChangeName.Done.Applied");
}

const WindowList socialWindows({
    {"ChatEmpty", BuildChat, OpenChat},
    {"ChatFull", BuildChat,
     [](SceneObject& root, Frames& frames) {
         // These messages are in the model before the window opens, while the one below arrives
         // with the chat already open. The sample thus covers both ways in.
         Talk();
         OpenChat(root, frames);
         ChatModel::Instance().ApplyMessage({"", ChatChannel::Global, {}, ChatSender{1, "Ann"}, "Go!"}, false);
     }},
    {"FriendsEmpty", BuildFriends},
    {"FriendsFull", BuildFriends, FullFriends("Social.Friends")},
    {"FriendRequests", BuildFriends, FullFriends("Social.Requests")},
    {"LobbyMembers", BuildFriends, FullFriends("Social.Lobby")},
    DialogOfFriends("FindFriend", "Find Friend"),
    DialogOfFriends("InviteById", "Invite By Id"),
    {"SocialPopUps", [](auto&) -> auto& { return Content::AddSocialPopUps(); },
     [](SceneObject& root, Frames&) {
         root.Get<PartyInvitePopUp>()->Show(900, NameOf(0), 5);
         root.Get<PartyNewFrendPopUp>()->OnNewFrend({1, {}, NameOf(3), 0, {}, {}, {}});
     }},
    {"FullParty",
     [](const Content::SceneUi&) -> auto& {
         // The object to check is the inner pop-up, not the one that carries the FullPartyPopUp
         // component. That is why the show function searches the scene for the component instead
         // of using its root.
         return Content::AddSocialPopUps().Get<FullPartyPopUp>()->_popUp->Object();
     },
     [](SceneObject&, Frames&) { Scenes::FindFirst<FullPartyPopUp>()->OnInviteRefused(ErrorCodes::PartyFull); }},
    {"BusyLobby",
     [](const Content::SceneUi& ui) -> auto& {
         Content::AddChatModel();
         Content::AddAnnouncements();
         return Content::AddLobbyUi(ui).screen;
     },
     [](SceneObject& root, Frames& frames) {
         // Created once and never destroyed, so it is still there when this function has returned
         // and WindowList::Show runs more frames.
         static auto& web = *new FakeWeb;
         web.pages["/Announcements/Banner.json"] = {DataFiles::In("config").at("Announcements/Banner.json")};
         const auto& announcements = Quorvane::Announcements::AnnouncementManager::Instance()->_announcements;
         // Both paths serve the same banner page. The pages are set before the announcements are
         // enabled below.
         web.pages["/Announcements/Timer.json"] = web.pages["/Announcements/Banner.json"];
         for (const auto& announcement : {announcements.front(), announcements.back()})
             announcement->Enable("http://web");
         Talk();
         root.GetInChildren<GlobalLobbyUI>()->Show(FullParty(), true);
         frames.Run(2);
     }},
    {"LeaderboardEmpty", [](auto&) -> auto& { return Content::AddLeaderboardWindow().Object(); }},
    {"LeaderboardFull", [](auto&) -> auto& { return Content::AddLeaderboardWindow().Object(); },
     [](SceneObject& root, Frames& frames) {
         using namespace Quorvane::Leaderboard;
         OpenWindow(root, frames);
         frames.Run(2);
         LeaderboardResponse board{{}, LeaderboardEntry{12345, 99, "Me", 25}};
         // Scores fall from 12000 to 1200 and are not all whole: rank 7 gets 12000 / 7, about
         // 1714.29.
         for (int rank = 1; rank <= 10; ++rank) board.top.push_back({rank, rank, NameOf(rank), 12000.0 / rank});
         root.GetInChildren<LeaderboardUI>()->UpdateData({LeaderboardManager::Compose(board)});
     }},
    {"NameEmpty", BuildName},
    {"NameConfirmation", BuildName, [](SceneObject& root, Frames& frames) { ShowNamePanel(root, frames, false); }},
    {"NameDone", BuildName, [](SceneObject& root, Frames& frames) { ShowNamePanel(root, frames, true); }},
    {"NameRefused", BuildName,
     [](SceneObject& root, Frames& frames) {
         TypeName(root, frames, "Big Ben");
         const auto window = root.Get<ChangeNameWindow>();
         window->_suggestionsRow->SetActive(true);
         // Each suggestion gets the widest name, so the row is checked at its fullest.
         for (const auto& suggestion : window->_suggestionButtons) suggestion->Show(NameOf(0));
     }},
});

}  // namespace
}  // namespace engine::test
