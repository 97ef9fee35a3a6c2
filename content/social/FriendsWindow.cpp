/*
 * Builds the friends window and the objects that keep its lists up to date. Four row templates
 * share the same player part and differ in their buttons. AddRows gives a list its template, its
 * container and the hint for when it is empty. The list managers sit on an object outside the
 * window, and the friends' manager, which is returned, also holds the dots that other buttons get
 * through ShowRequestsOn.
 */
#include "content/social/FriendsWindow.h"

#include "content/social/PartyPanels.h"
#include "content/social/SocialParts.h"
#include "game/menus/lobby/LobbyWindows.h"
#include "game/social/friends/FriendLists.h"

using namespace engine;
using namespace Content;

namespace {

constexpr float partyWidth = 460;
constexpr Placement action = Placement::At(Anchor::Right, {0, 0}, {72, 72});
// The slots of a friend's row and of a visitor's row both add up to 72 + 148 + 92 = 312. The
// removal slot is 20 wider than its button, which stands at the right, so the button keeps a
// distance from its neighbour and is harder to hit by mistake.
constexpr float inviteWidth = 148, actionWidth = 72, removalWidth = 92;

// Rows

PlayerStatusUI& AddStatus(SceneObject& area) {
    // The four lines are placed alike in one area and would cover each other, so PlayerStatusUI
    // has to show one at a time.
    const auto state = [&](const char* key, const Color& color) -> SceneObject& {
        SceneObject& line = AddArea(area, key);
        AddDot(line, "Dot", Placement::At(Anchor::Left, {0, 0}, {14, 14}), color);
        AddText(line, key, Placement::Fill({24, 0, 0, 0}), TextLook::Muted);
        return line;
    };
    return area.Add<PlayerStatusUI>([&](PlayerStatusUI& status) {
        status._offlineStateObject = state("Social.Status.Offline", Style::Muted.WithAlpha(0.5f));
        status._inLobbyStateObject = state("Social.Status.InLobby", Style::Good);
        status._inGameStateObject = state("Social.Status.InGame", Style::Warning);
        status._inPartyStateObject = state("Social.Status.InParty", Color::Rgb(0x8FD3FF));
    });
}

/// Returns the container for its buttons.
SceneObject& AddPlayer(SceneObject& root, PlayerElementUI& element) {
    // Fills the fields that PlayerElementUI has for every kind of row, so the templates add only
    // their own buttons. The element has to be on the root before this is called.
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 96));
    const PlayerRow row = AddPlayerRow(root, 340);
    Rectangle::Of(row.root).SetPlace(Placement::Fill());
    TextStyle style = row.name.Style();
    style.isRich = true;  // for the compatibility note; the name is escaped
    style.wraps = false;
    style.overflow = Overflow::Ellipsis;
    row.name.SetStyle(style);
    element._ratingImage = row.badge;
    element._playerNameText = row.name;
    // The status lines are put inside the detail label's object, and so take its place under the
    // name.
    element._playerStatusUI = AddStatus(row.detail.Object());
    return row.actions;
}

/// A button's own place, into which no other slides when it hides: the finger may still be there.
SceneObject& AddSlot(SceneObject& actions, const char* name, float width) {
    return AddArea(actions, name, Placement::Sized(width, actionWidth));
}

// The button and the clock share one slot and one size, so that one can replace the other without
// moving the rest of the row. PlayerElementUI gets both.
void AddInvite(SceneObject& actions, PlayerElementUI& element) {
    SceneObject& slot = AddSlot(actions, "Invite Slot", inviteWidth);
    element._inviteButton = AddButton(slot, "Social.Invite", Placement::Sized(inviteWidth, 64));
    LabelOf(*element._inviteButton).SetSizeRange(16, 26);
    element._invitePlaceholder = AddArea(slot, "Invited", Placement::Sized(inviteWidth, 64));
    AddSign(*element._invitePlaceholder, SpriteOf(SocialIcon::Clock), Placement::Sized(44, 44)).color = Style::Muted;
}

// The templates are constants of the whole file because the lists keep pointers to them. Each one
// adds its component first, as AddPlayer and AddInvite write into it.
const Template friendRow("Friend", [](SceneObject& root) {
    auto& row = root.Add<FriendElementUI>();
    SceneObject& actions = AddPlayer(root, row);
    row._chatButton =
        AddIconButton(AddSlot(actions, "Write Slot", actionWidth), "Write", SpriteOf(SocialIcon::Chat), action);
    AddInvite(actions, row);
    row._removeFriendsButton =
        AddIconButton(AddSlot(actions, "Remove Slot", removalWidth), "Remove Friend", Icon::Close, action);
});

const Template incomingRow("Request", [](SceneObject& root) {
    auto& row = root.Add<FriendIncomingElementUI>();
    SceneObject& actions = AddPlayer(root, row);
    row._addFriendsButton = AddIconButton(actions, "Accept Friend", Icon::Check, action);
    // This is the button's own plate, not its sign; the green sets accepting apart from declining.
    row._addFriendsButton->Object().Get<Picture>()->color = Style::Good.WithAlpha(0.7f);
    row._addFriendsButton->tints.hovered = Style::LightHovered;
    row._removeFriendsButton = AddIconButton(actions, "Decline Friend", Icon::Close, action);
});

const Template sentRow("Request", [](SceneObject& root) {
    auto& row = root.Add<FriendSendedElementUI>();
    row._removeFriendsButton = AddIconButton(AddPlayer(root, row), "Withdraw", Icon::Close, action);
});

const Template lobbyRow("Visitor", [](SceneObject& root) {
    auto& row = root.Add<LobbyElementUI>();
    SceneObject& actions = AddPlayer(root, row);
    AddInvite(actions, row);
    // One slot holds three things in the same place: the sign of a friend, the clock of a sent
    // request and the button to send one. They stand for states that exclude each other, so no
    // more than one should be active.
    SceneObject& friendship = AddSlot(actions, "Friend Slot", actionWidth);
    row._friendIndicator = AddArea(friendship, "Is Friend", action);
    AddSign(*row._friendIndicator, SpriteOf(SocialIcon::Friends), Placement::Sized(40, 40)).color = Style::Good;
    row._requestIndicator = AddArea(friendship, "Requested", action);
    AddSign(*row._requestIndicator, SpriteOf(SocialIcon::Clock), Placement::Sized(44, 44)).color = Style::Muted;
    row._addFriendsButton = AddIconButton(friendship, "Add Friend", SpriteOf(SocialIcon::AddFriend), action);
    row._removeFriendsButton =
        AddIconButton(AddSlot(actions, "Remove Slot", removalWidth), "Unfriend", Icon::Close, action);
});

// The window

template <class Row>
void AddRows(SceneObject& page, PlayerRows<Row>& rows, const Template& row, const char* emptyKey) {
    rows.rowTemplate = &row;
    // The hint is a sibling of the container, not a child, so it doesn't count as one of the rows.
    rows.emptyHint = AddText(page, emptyKey, Placement::Sized(0, 96), TextLook::Muted, Anchor::Center).Object();
    rows.container = ui.Column(page, "Rows", Placement::Sized(0, 0)).Object();
    // The column is made with a height of 0, and the fitter lets it follow its rows. The word
    // `template` is required here, because the container's type depends on Row.
    rows.container->template Add<ContentFitter>().fitsWidth = false;
}

FriendListManager& AddLists(SceneObject& area, UI::Window& window) {
    const TabStrip tabs = AddTabs(area);
    tabs.strip.Get<StackLayout>()->width = Sizing::Stretch;
    SceneObject& friends = tabs.AddPage("Social.Friends");
    SceneObject& requests = tabs.AddPage("Social.Requests");
    SceneObject& lobby = tabs.AddPage("Social.Lobby");

    // An object of its own, not a child of the window: the managers aren't switched off with the
    // window, and the dots on buttons elsewhere depend on them.
    SceneObject& lists = SceneObject::Create("Friend Lists");
    lists.Add<UserInLobbyListManager>(
        [&](auto& list) { AddRows(lobby, list._elements, lobbyRow, "Social.Lobby.None"); });
    return lists.Add<FriendListManager>([&](FriendListManager& manager) {
        manager._friendsWindow = window;
        AddRows(friends, manager._friendElements, friendRow, "Social.Friends.None");
        // This page holds two lists below each other, each with its heading, its hint and its
        // rows. The order of these calls is their order on the page.
        AddText(requests, "Social.Requests.Received", Placement::Sized(0, 40));
        AddRows(requests, manager._incomingElements, incomingRow, "Social.Requests.None");
        AddText(requests, "Social.Requests.Sent", Placement::Sized(0, 40));
        AddRows(requests, manager._sendedElements, sentRow, "Social.Requests.None");
        manager._incomingElements.newestFirst = manager._sendedElements.newestFirst = true;
        // The tab's button is found by the key that was passed to AddPage. If the two differ,
        // there is no button to dereference.
        ShowRequestsOn(*tabs.strip.Find("Social.Requests"), manager);
    });
}

void AddOnlineCount(SceneObject& area) {
    // The margin of 130 leaves room for the number, which is 118 wide, and a gap of 12.
    AddText(area, "Social.Online", Placement::Fill({0, 0, 130, 0}), TextLook::Muted, Anchor::Right);
    Label& count = AddValue(area, "Count", Placement::Side(Anchor::Right, 118), TextLook::Small);
    count.color = Style::Good;
    area.Add<TotalPlayerCountText>([&](TotalPlayerCountText& text) { text._countText = count; });
}

FindFriend& AddSearch() {
    const Dialog dialog = AddDialog("Find Friend", "Social.Find", "Social.Find.About");
    dialog.text.Rect().SetPlace(Placement::Side(Anchor::Top, 84));
    // Made without a text: FindFriend gets the label and writes the result into it.
    const Message result = AddMessage("Search Result", "Social.Find", nullptr);
    return dialog.Add<FindFriend>([&](FindFriend& search) {
        search._inputField =
            AddField(dialog.body, "Player Name", "Social.Name", Placement::Side(Anchor::Top, 84, {0, 100}), 32);
        search._buttonSend = dialog.AddAnswer("Social.Find.Send", ButtonLook::Accent);
        search._popUpResult = result.window;
        search._popUpResultDescriptionText = result.text;
    });
}

}  // namespace

// Can be called for several buttons, since each call adds another dot to the manager's list. The
// manager switches them; nothing else here keeps track of them.
void Content::ShowRequestsOn(SceneObject& button, FriendListManager& lists) {
    Picture& dot = AddDot(button, "Requests", Placement::At(Anchor::TopRight, {-6, -6}, {22, 22}), Style::Bad);
    lists._hasIncomingRequestIndicators.push_back(dot.Object());
}

FriendListManager& Content::AddFriendsWindow() {
    const WindowFrame frame = AddWindowFrame("Friends Window", "Social.Title", {1400, 940});
    auto& window = frame.Add<FriendsPartyWindow>([](auto& made) { made._state = ControlState::DontMoveAndRotate; });
    AddPartyPanel(AddArea(frame.body, "Party", Placement::Side(Anchor::Left, partyWidth)));

    SceneObject& right = AddArea(frame.body, "People", Placement::Fill({partyWidth + 40, 0, 0, 0}));
    AddOnlineCount(AddArea(right, "Online", Placement::Side(Anchor::Bottom, 84, {400, 0, 0, 0})));
    // Comes before the button, whose handler refers to it.
    FindFriend& search = AddSearch();
    AddButton(right, "Social.Find", Placement::At(Anchor::BottomLeft, {0, 0}, {380, 84}))
        .clicked.Subscribe(search, [&search] { search.Open(); });
    // The bottom margin of 108 is the 84 of the search button and the online count, plus a gap of
    // 24. Those two share the lowest strip: the button ends at 380, and the count starts at 400.
    return AddLists(AddArea(right, "Lists", Placement::Fill({0, 108, 0, 0})), window);
}
