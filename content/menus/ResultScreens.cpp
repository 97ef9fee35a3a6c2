/*
 * Builds the screens that end a deathmatch or a duel, and the questions asked before leaving. The
 * visible parts hang on a screen that starts switched off, while the components that give out
 * rewards go on the room object and receive references to those parts. AddReward is shared by both
 * modes: it fills the reward card, adds the buttons and links them to the FinishReward it is
 * given. The exit questions are dialogs of their own and do not depend on the result screens.
 */
#include "content/menus/ResultScreens.h"

#include "content/hud/DuelPanels.h"
#include "content/hud/HudParts.h"
#include "content/hud/RatingTable.h"
#include "content/pictures/Currencies.h"
#include "content/ui/WindowFrame.h"
#include "game/hud/status/DeathmatchRatingTable.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/menus/lobby/ModeLocks.h"
#include "game/menus/results/ChangeRoomButton.h"
#include "game/menus/results/ExitPopUps.h"
#include "game/menus/results/FinalScreens.h"
#include "game/menus/results/FinishReward.h"
#include "game/menus/results/NextMatch.h"

using namespace engine;
using namespace Content;

namespace {

SceneObject& AddScreen(const char* name) {
    SceneObject& screen = ui.Screen(name, Screens).Object();
    // Nothing here switches the screen on again; that is left to the components that get hold of
    // it.
    screen.SetActive(false);
    // Added first, so that the shade lies behind everything that callers put on the screen.
    AddBlocker(screen, "Shade", Color::Rgb(0x0E0A1C, 0.72f));
    return screen;
}

Label& AddAmount(SceneObject& card, ResourceType currency, float y) {
    SceneObject& row =
        AddPlate(card, "Amount", Placement::Side(Anchor::Top, 72, {36, y}), Style::OverScene, 36).Object();
    AddSign(row, SpriteOf(currency), Placement::At(Anchor::Left, {10, 0}, {54, 54}));
    // The text starts at 76, clear of the icon, which ends at 10 + 54 = 64.
    Label& amount =
        AddValue(row, EnumName(currency).c_str(), Placement::Fill({76, 4, 32, 4}), TextLook::Heading, Anchor::Right);
    // Stands in until the reward is known, so that the row does not show a wrong number.
    amount.SetText("…");
    return amount;
}

PushButton& AddRoomButton(SceneObject& row, const char* key, GameModeType mode, ButtonLook look) {
    PushButton& button = AddButton(row, key, Placement::Sized(400, 96), look);
    button.Object().Add<ChangeRoomButton>([&](ChangeRoomButton& change) { change._gameMode = mode; });
    return button;
}

SceneObject& AddButtons(SceneObject& screen, GameModeType mode) {
    // The width is that of two buttons and the gap, 2 * 400 + 24 = 824. A third button or a wider
    // gap needs a wider row.
    StackLayout& row = ui.Row(screen, "Buttons", Placement::At(Anchor::Bottom, {0, 40}, {824, 96}));
    row.spacing = 24;
    PushButton& toLobby = AddRoomButton(row.Object(), "Results.ToLobby", GameModeType::Lobby, ButtonLook::Normal);
    LabelOf(toLobby).Object().Add<ToLobbyText>();
    // Only this button is subject to the party lock; the way to the lobby has none.
    AddRoomButton(row.Object(), "Results.PlayAgain", mode, ButtonLook::Accent).Object().Add<LockButonIfInParty>();
    return row.Object();
}

/// The card with the reward, and the buttons to continue.
void AddReward(SceneObject& screen, const Placement& place, GameModeType mode, FinishReward& reward) {
    SceneObject& card = ui.Panel(screen, "Reward", place).Object();
    // Places a line by its distance from the top of the card, so the lines stay put whatever the
    // card's height. The last of them, the advert button, ends at 484 + 72 = 556, and the timer
    // takes the lowest 18 + 44 = 62. A card therefore needs at least 618; the duel's has 640.
    const auto line = [](float y, float height) { return Placement::Side(Anchor::Top, height, {28, y}); };
    reward._finishRewardInfo = card.Add<FinishRewardInfo>([&](FinishRewardInfo& info) {
        AddText(card, "Results.Rating", line(20, 36), TextLook::Muted, Anchor::Center);
        info._ratingStarImage = AddSign(card, SpriteOf(HudIcon::Burst), line(60, 110));
        info._ratingText = AddValue(card, "Rating", line(164, 96), TextLook::Title, Anchor::Center);
        AddText(card, "Results.Reward", line(272, 36), TextLook::Muted, Anchor::Center);
        info._cashText = AddAmount(card, ResourceType::Obolin, 316);
        info._hardCurrencyText = AddAmount(card, ResourceType::Gem, 398);
        // The buttons go on the screen and not on the card, as they sit at the bottom edge, yet
        // the card's info holds their row.
        info._buttonClose = AddButtons(screen, mode);
    });
    card.Add<RewardAdOffer>([&](RewardAdOffer& offer) {
        offer._reward = reward;
        offer._button = ui.Button(card, "Double Reward", "<sprite name=AD2>  <sprite name=Obolin> ×2",
                                  Placement::Side(Anchor::Top, 72, {36, 484}));
    });
    reward._nextGameTimer = card.Add<NextGameTimer>([&](NextGameTimer& timer) {
        // The timer leads to the same mode as the Play Again button.
        timer._nextRoom = mode;
        timer._timerText = AddValue(card, "Next Match", Placement::Side(Anchor::Bottom, 44, {28, 18}), TextLook::Normal,
                                    Anchor::Center);
    });
}

/// Lies over the buttons.
FinishDeathmatchPartyMode& AddPartyWait(SceneObject& screen) {
    // Covers 20 to 152 from the bottom and is 1200 wide, which takes in the whole row of buttons
    // at 40 to 136.
    Picture& plate = ui.Panel(screen, "Party Wait", Placement::At(Anchor::Bottom, {0, 20}, {1200, 132}));
    // Fully opaque, or the buttons underneath would show through.
    plate.color.a = 1;
    SceneObject& panel = plate.Object();
    panel.SetActive(false);
    // The wide inset on the right leaves room for the leave button, which takes up 360 + 28 = 388.
    AddText(panel, "Results.WaitingForLeader", Placement::Fill({40, 12, 420, 12}));
    // Sits on the screen and not on the panel, because the panel starts switched off and this is
    // what gets the reference to enable it.
    auto& party = screen.Add<FinishDeathmatchPartyMode>([&](auto& made) { made._windowObjectForEnable = panel; });
    AddButton(panel, "Results.LeaveGroup", Placement::At(Anchor::Right, {-28, 2}, {360, 84}), ButtonLook::Danger)
        .clicked.Subscribe(party, [&party] { party.Leave(); });
    return party;
}

}  // namespace

SceneObject& Content::AddDeathmatchResults(SceneObject& room) {
    SceneObject& screen = AddScreen("Final Screen");
    // The table is moved left and the reward card right, so that they stand side by side.
    DeathmatchRatingTable& table = AddRatingTable(screen, {-216, 0});
    // The table's own result line becomes a plain title. This has to be done before the field is
    // pointed at another label below, as the title could not be reached through it afterwards.
    LocalizedTextBinding::SetText(table._finshYourResultText, "Results.Title");
    table._finshYourResultText->color = ui.theme.text;
    // The player's place is the headline.
    table._finshYourResultText =
        AddValue(screen, "Your Place", Placement::Side(Anchor::Top, 96, {40, 44}), TextLook::Title, Anchor::Center);
    table._finshYourResultText->color = Style::Selected;
    const Ref final = screen.Add<FinalScreenDeathmatch>([&](auto& made) { made._ratingTable = table; });
    room.Add<DeathmatchFinish>([&](DeathmatchFinish& finish) { finish._finalScreenDeathmatch = final; });
    room.Add<FinishRewardDeathmatch>([&](FinishRewardDeathmatch& reward) {
        AddReward(screen, Placement::At(Anchor::Center, {482, 0}, {408, 736}), GameModeType::Deathmatch, reward);
        // Has to follow AddReward, which creates the buttons: the panel covers them by being added
        // later.
        reward._finishPartyMode = AddPartyWait(screen);
    });
    return screen;
}

SceneObject& Content::AddDuelResults(SceneObject& room) {
    SceneObject& screen = AddScreen("Final Screen");
    SceneObject& banners = AddArea(screen, "Banners", Placement::Fill({0, 0, 0, -100}));
    // All three banners are made in advance and handed over, since the outcome is not known while
    // the screen is being built.
    const Ref final = screen.Add<FinalScreen1x1>([&](FinalScreen1x1& made) {
        made._winBanner = AddBanner(banners, "Results.Win", Style::Good);
        made._loseBanner = AddBanner(banners, "Results.Lose", Style::Bad);
        made._drawBanner = AddBanner(banners, "Results.Draw", Style::Muted);
    });
    room.Add<FinishReward1x1>([&](FinishReward1x1& reward) {
        AddReward(screen, Placement::At(Anchor::Center, {0, -24}, {520, 640}), GameModeType::Game1vs1, reward);
        // In a duel the reward holds the final screen directly, where a deathmatch gives it to a
        // separate DeathmatchFinish.
        reward._finalScreen = final;
    });
    return screen;
}

UI::Window& Content::AddMatchExitQuestion() {
    // No key is given for the description, because its wording differs for a solo player and a
    // party. ExitPopUpText gets the label instead and has a key for each case.
    const Dialog dialog = AddDialog("Exit Question", "Hud.Leave", nullptr);
    auto& window = dialog.Add<UI::PopUpConfirmation>([&](UI::PopUpConfirmation& made) {
        made._buttonNo = dialog.AddAnswer("Hud.Stay");
        made._buttonYes = dialog.AddAnswer("Hud.Leave", ButtonLook::Danger);
        made._buttonYes->Object().name = "Confirm Exit";
    });
    dialog.root.Add<ExitPopUpText>([&](ExitPopUpText& text) { text._descriptionText = dialog.text; });
    // The component that asks the question lives on an object of its own, outside the window it
    // refers to.
    SceneObject::Create("Exit").Add<ExitPopUpDeathmatch>([&](ExitPopUpDeathmatch& exit) { exit._exitPopUp = window; });
    return window;
}

UI::Window& Content::AddRangeExitQuestion() {
    UI::Window& question = AddMatchExitQuestion();
    // Relies on the window sitting on the dialog's root, where AddMatchExitQuestion puts the
    // ExitPopUpText. Only the two keys change; the answers and the exit component remain those of
    // a match.
    const Ref text = question.Object().Get<ExitPopUpText>();
    text->_textKeySolo = "Hud.LeaveRange";
    text->_textKeyParty = "Hud.LeaveRangeParty";
    return question;
}
