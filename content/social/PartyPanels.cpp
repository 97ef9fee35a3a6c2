/*
 * Builds what the player sees of a party: the bar in the lobby, the panel in the friends window,
 * and the pop-ups for invitations and friend requests. The bar and the panel each give their list
 * a member template and a container, and share the dots that show readiness. The pop-ups are cards
 * that slide between two points, and the components that drive them sit on the canvas, not on the
 * cards.
 */
#include "content/social/PartyPanels.h"

#include "content/social/SocialParts.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/app/ClientApp.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/net/api/Session.h"
#include "game/social/party/Invitations.h"
#include "game/social/party/PartyLists.h"

using namespace engine;
using namespace Content;

namespace {

// Two of these and the grid's gap of 12 make 436, exactly the width of the party bar. A change
// here needs a change there.
constexpr Vector2 chipSize{212, 60};

// Members

template <class Element>
void AddChip(SceneObject& root, Element& element) {
    // A radius of half the height gives the plate round ends. `Element` can be any component with
    // these two fields, which lets the card for a player who is alone look like a member's.
    AddPlate(root, "Plate", Placement::Fill(), Style::OverScene, chipSize.y / 2);
    element._ratingImage = AddSign(root, SpriteRef(), Placement::At(Anchor::Left, {8, 0}, {44, 44}));
    element._nameText = AddName(root, Placement::Fill({60, 4, 14, 4}), TextLook::Small);
    element._nameText->SetSizeRange(10, 26);
}

/// A dot on the badge. The red one is larger and has a cross, for who can't tell it from the green one.
void AddReadiness(PartyElementUI& member) {
    // The dots become children of the badge, so `_ratingImage` has to be set before this is
    // called.
    SceneObject& badge = member._ratingImage->Object();
    const auto corner = [](float size) {
        // Moves the dot out of the corner by an eighth of its size: 2 for the dot of 16, and 3 for
        // the one of 24.
        return Placement::At(Anchor::BottomRight, {size / 8, -size / 8}, Vector2(size));
    };
    member._readyIndicatorTrueGO = AddDot(badge, "Ready", corner(16), Style::Good).Object();
    SceneObject& notReady = AddDot(badge, "Not Ready", corner(24), Style::Bad).Object();
    AddSign(notReady, Icon::Close, Placement::Fill());
    member._readyIndicatorFalseGO = notReady;
}

const Template barMember("Member", [](SceneObject& root) {
    // No place is set, because the grid decides the size of its cells.
    Rectangle::Of(root);
    auto& member = root.Add<PartyElementUI>();
    AddChip(root, member);
    AddReadiness(member);
});

const Template panelMember("Member", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 96));
    auto& member = root.Add<YouPartyElementUI>();
    member._casualColor = Color::White.WithAlpha(0.05f);
    member._leaderColor = Style::Selected.WithAlpha(0.16f);
    member._backgroundImage = AddPlate(root, "Plate", Placement::Fill());
    member._ratingImage = AddSign(root, SpriteRef(), Placement::At(Anchor::Left, {14, -4}, {52, 52}));
    member._nameText = AddName(root, Placement::Fill({80, 8, 164, 8}), TextLook::Small);
    AddReadiness(member);

    // The crown sits centred above the badge: both have their middle at 40 from the left, and the
    // crown ends 26 below the top, where the badge begins.
    Picture& crown = AddSign(root, SpriteOf(SocialIcon::Crown), Placement::At(Anchor::TopLeft, {28, -2}, {24, 24}));
    crown.color = Style::Selected;
    member._leaderIndicatorGO = crown.Object();
    // Made without a text. YouPartyElementUI gets the label too, since the same button can mean
    // different things in different rows.
    member._exitButton =
        ui.Button(root, "Exit Party", "", Placement::At(Anchor::Right, {-12, 0}, {144, 72}), ButtonLook::Quiet);
    member._exitText = LabelOf(*member._exitButton);
    member._exitText->SetSizeRange(14, 24);
});

PushButton& AddBarButton(SceneObject& grid, const char* name, const char* key, Icon icon) {
    PushButton& button = AddButton(grid, key, Placement::Sized(0, 0), ButtonLook::Quiet);
    // Renamed because the key says what the button shows, while the name tells what it is for in
    // the scene.
    button.Object().name = name;
    PlaceOverScene(button).plate.radius = chipSize.y / 2;
    AddSign(button.Object(), icon, Placement::At(Anchor::Left, {18, 0}, {28, 28}));
    // The sign ends at 18 + 28 = 46, so the label starts at 52, and its letters shrink to 14 where
    // a translation is long.
    LabelOf(button).Rect().SetPlace(Placement::Fill({52, 4, 18, 4}));
    LabelOf(button).SetSizeRange(14, 24);
    return button;
}

UI::Window& AddInviteById() {
    const Dialog dialog = AddDialog("Invite By Id", "Social.Invite.ById", nullptr);
    dialog.text.Rect().SetPlace(Placement::Side(Anchor::Top, 84));
    InputField& field = AddField(dialog.body, "Player Id", "Social.Id", Placement::Side(Anchor::Top, 84, {0, 100}), 19);
    // Added before the answer, so it comes first among the buttons.
    Label& ownId = AddValue(dialog.buttons, "Own Id", Placement::Sized(0, 0), TextLook::Muted);
    PushButton& send = dialog.AddAnswer("Social.Invite", ButtonLook::Accent);

    auto& screen = dialog.body.Add<SendInviteScreen>([&](SendInviteScreen& made) {
        made._headerText = dialog.text;
        // The field and the buttons are handed over as one group, which SendInviteScreen can
        // switch together.
        made._uiElements = {field.Object(), dialog.buttons};
    });
    // The screen learns of every change as it is typed, so the button only has to send what the
    // screen already holds.
    field.changed.Subscribe(screen, [&screen](const std::string& text) { screen.SetInviteID(text); });
    // Nobody waits for the result here, so the task is explicitly let go.
    send.clicked.Subscribe(screen, [&screen] { screen.SendInvite().Forget(); });

    auto& window =
        dialog.Add<UI::StandardWindowHotClose>([](auto& made) { made._state = ControlState::DontMoveAndRotate; });
    // Set at each opening and not once while building, because the session can be missing then, or
    // be another one later. That is also why it is checked before use.
    window.OnOpen.Subscribe(ownId, [&ownId] {
        const auto session = Project::App::ClientApp::Session();
        LocalizedTextBinding::SetText(ownId, "Social.OwnId", session ? session->PlayerIdText() : "");
    });
    return window;
}

// Pop-ups

struct Card {
    // References to parts that the scene owns, for the component that will drive the card.
    SwitchingPanel& slide;
    SceneObject& panel;
    Picture& badge;
    Label& name;
};

/// A card about a player. It slides in from the right, and rests at this offset from the middle of that edge.
Card AddRequest(SceneObject& canvas, const char* name, const char* key, float y, float height) {
    constexpr float width = 560;
    SceneObject& root = AddArea(canvas, name);
    // Hidden until the card is first shown, which is why its driver must sit elsewhere.
    root.SetActive(false);
    Picture& plate = ui.Panel(root, "Panel", Placement::At(Anchor::Right, {0, 0}, {width, height}));
    plate.color.a = 1;
    SceneObject& panel = plate.Object();
    Picture& badge = AddSign(panel, SpriteRef(), Placement::At(Anchor::TopLeft, {24, -24}, {80, 80}));
    Label& player = AddName(panel, Placement::Side(Anchor::Top, 52, {124, 0, 24, 16}), TextLook::Heading);
    AddText(panel, key, Placement::Side(Anchor::Top, 40, {124, 0, 24, 68}), TextLook::Muted);

    SwitchWithin(root, 0.25f);
    auto& slide = root.Add<SwitchingPanel>([&](SwitchingPanel& made) {
        made._panel = panel;
        // Both points have the same `y`, so the card moves only sideways. Hidden, its right edge
        // is 600 beyond the screen's edge, which puts its left edge 40 outside; shown, it rests 36
        // inside.
        made._hidePoint = AddArea(root, "Out", Placement::At(Anchor::Right, {width + 40, y}, {0, 0}));
        made._showPoint = AddArea(root, "In", Placement::At(Anchor::Right, {-36, y}, {0, 0}));
    });
    return {slide, panel, badge, player};
}

PartyInvitePopUp& AddInvitation(SceneObject& canvas) {
    const Card card = AddRequest(canvas, "Invitation", "Social.Invite.Received", 40, 264);
    SceneObject& answers = AddEvenRow(card.panel, "Answers", Placement::Side(Anchor::Bottom, 80, {24, 28}), 20);
    // On the canvas, which stays active while the card itself is hidden, so that it can react to
    // an invitation.
    return canvas.Add<PartyInvitePopUp>([&](PartyInvitePopUp& popUp) {
        popUp._switchingPanel = card.slide;
        popUp._nameText = card.name;
        popUp._ratingImage = card.badge;
        // The bar lies between the text, which ends at 108, and the answers, which begin at 264 -
        // 28 - 80 = 156.
        popUp._timerImage =
            AddPlate(card.panel, "Time", Placement::Side(Anchor::Top, 8, {24, 126}), Style::Selected, 4);
        popUp._buttonDecline = AddButton(answers, "Social.Decline", Placement::Sized(0, 0));
        popUp._buttonAccept = AddButton(answers, "Social.Accept", Placement::Sized(0, 0), ButtonLook::Accent);
    });
}

}  // namespace

SceneObject& Content::AddPartyBar(SceneObject& screen, UI::Window& friendsWindow) {
    SceneObject& root = AddArea(screen, "Party Bar", Placement::At(Anchor::TopRight, {-36, -124}, {436, 380}));
    // The 40 at the top are for the header, which is 34 high. The remaining 340 hold five rows, as
    // 5 * 60 + 4 * 8 = 332.
    SceneObject& grid = AddArea(root, "Members", Placement::Fill({0, 0, 0, 40}));
    grid.Add<GridLayout>([](GridLayout& made) {
        made.cellSize = chipSize;
        made.spacing = {12, 8};
        made.columns = 2;
    });
    // A cell of the same grid as the members and the two buttons, so it takes up a place like any
    // of them while it is active.
    SceneObject& alone = AddArea(grid, "Alone");
    alone.Add<EmptyPatryElement>([&](EmptyPatryElement& card) { AddChip(alone, card); });

    root.Add<GlobalLobbyUI>([&](GlobalLobbyUI& bar) {
        bar._mainHeaderText = AddReadout(root, "Header", Placement::Side(Anchor::Top, 34, {16, 0}), 24, Anchor::Left);
        bar._partyElementsUI.rowTemplate = &barMember;
        bar._partyElementsUI.container = grid;
        bar._emptyElementObject = alone;
        bar._openMenuButton = AddBarButton(grid, "Find Company", "Social.Invite", Icon::Plus);
        bar._exitMenuButton = AddBarButton(grid, "Leave Party", "Leave", Icon::Exit);
        // The view of the party is just the button to leave it; the members are shown by the list.
        bar._partyView = bar._exitMenuButton->Object();
        bar._menuWindow = friendsWindow;
    });
    return root;
}

void Content::AddPartyPanel(SceneObject& area) {
    area.Add<PartyMenuUI>([&](PartyMenuUI& menu) {
        menu._mainHeaderText = AddValue(area, "Header", Placement::Side(Anchor::Top, 64), TextLook::Heading);
        menu._partyElementsUI.rowTemplate = &panelMember;
        // The members are added to the list's scrolled content, not to the list itself. The margin
        // of 108 at the bottom clears the button below, which is 84 high.
        menu._partyElementsUI.container =
            ui.List(area, "Members", Placement::Fill({0, 108, -18, 92})).content->Object();
        menu._partyElementsUI.emptyHint =
            AddText(area, "Social.Party.None", Placement::Side(Anchor::Top, 160, {0, 100}), TextLook::Muted,
                    Anchor::TopLeft)
                .Object();
    });
    // Made here, before the button whose handler opens it.
    UI::Window& byId = AddInviteById();
    AddButton(area, "Social.Invite.ById", Placement::Side(Anchor::Bottom, 84), ButtonLook::Quiet)
        .clicked.Subscribe(byId, [&byId] { byId.Open(); });
}

SceneObject& Content::AddSocialPopUps() {
    SceneObject& canvas = ui.Screen("Social Pop-ups", Style::Popups + 2).Object();
    PartyInvitePopUp& invitation = AddInvitation(canvas);
    canvas.Add<PartyInviteUI>([&](PartyInviteUI& invites) { invites._invitePopup = invitation; });

    // Lies below the invitation, so both can show at once: that one reaches from 172 down to -92,
    // and this one from -108 to -236.
    const Card request = AddRequest(canvas, "Friend Request", "Social.Request.Received", -172, 128);
    // This card has nothing to press, so pointers go through it to whatever lies below.
    request.panel.Add<CanvasGroup>().receivesPointers = false;
    canvas.Add<PartyNewFrendPopUp>([&](PartyNewFrendPopUp& toast) {
        toast._switchingPanel = request.slide;
        toast._nameText = request.name;
        toast._ratingImage = request.badge;
    });

    // The text is fixed, so only the window is handed on, and not the label.
    const Message full = AddMessage("Full Party", "Social.Invite", "Social.Party.AcceptFailed.party_full");
    canvas.Add<FullPartyPopUp>([&](FullPartyPopUp& popUp) { popUp._popUp = full.window; });
    return canvas;
}
