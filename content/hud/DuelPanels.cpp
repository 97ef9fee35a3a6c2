/*
 * Lays out the screen for a duel: a header with a clock between two mirrored sides, the window
 * shown before a round, and the banners for a won or lost one. AddDuelPanels builds these and
 * stores them in the fields of MonoRoom1x1UI. The header and banners hang below the HUD, whereas
 * the round window has a root of its own. That window and the banners are built inactive, so
 * nothing of them shows until they are activated.
 */
#include "content/hud/DuelPanels.h"

#include "content/hud/HudParts.h"
#include "content/hud/KillPanels.h"
#include "game/hud/status/MonoRoom1x1UI.h"
#include "game/hud/waiting/WaitingStartRoundWindowTeam.h"

using namespace engine;
using namespace Content;

namespace {

/// The wins stand next to the clock, and the rest further out.
MonoRoom1x1UI::Side AddSide(SceneObject& header, const char* name, Anchor outer, const Color& color) {
    // One layout serves both sides: offsets are written as distances from the outer edge, and the
    // sign flips them. An x of 76 becomes -76 on the right.
    const float inwards = outer == Anchor::Left ? 1 : -1;
    const Anchor inner = outer == Anchor::Left ? Anchor::Right : Anchor::Left;
    // Two sides of 364 and the clock of 164 take 892 of the header's 900, which leaves a gap of 4
    // on either side of the clock. Change one width and the others must follow.
    SceneObject& side = AddPlate(header, name, Placement::Side(outer, 364)).Object();
    SceneObject& score = AddPlate(side, "Score", Placement::Side(inner, 72), color).Object();
    // Measured from the outer edge, the badge spans 10 to 68 and the name 76 to 284, short of the
    // score, which begins at 292. Rating and ping share the row below the name.
    const auto at = [&](float x, float y, const Vector2& size) { return Placement::At(outer, {x * inwards, y}, size); };
    const MonoRoom1x1UI::Side made{
        .wins = AddReadout(score, "Wins", Placement::Fill(), 54),
        .login = AddReadout(side, "Name", at(76, 15, {208, 40}), 28, outer),
        .rating = AddReadout(side, "Rating", at(76, -19, {70, 28}), 20, outer),
        .badge = AddSign(side, SpriteRef(), at(10, 0, {58, 58})),
        .ping = AddReadout(side, "Ping", at(152, -19, {130, 28}), 20, inner),
    };
    made.wins->SetText("0");
    made.rating->color = Style::Selected;
    ShowPlain(*made.login);
    return made;
}

// Carries both results out of AddRoundWindow, since the duel component keeps the window and the
// countdown label in separate fields.
struct RoundWindow {
    WaitingStartRoundWindowTeam& window;
    Label& countdown;
};

/// The countdown stands above the loadout, which may be open all the while.
RoundWindow AddRoundWindow() {
    SceneObject& root = SceneObject::Create("Round Start");
    // Switched off before anything is added, so the parts below are not enabled while they are
    // still being wired.
    root.SetActive(false);
    SceneObject& panels = ui.Screen("Round Panels", Panels, &root).Object();
    PushButton& change = AddButton(panels, "Hud.ChangeWeapons", Placement::At(Anchor::Bottom, {0, 216}, {300, 80}));
    AddKeyPrompt(change, PreparedButton::WeaponChangeWeapon);
    SceneObject& above = AddOverLoadout(root);
    AddReadout(above, "Caption", Placement::At(Anchor::Top, {0, -98}, {420, 58}), 44, Anchor::Center,
               "Hud.Round.Ready");
    Label& countdown = AddReadout(above, "Countdown", Placement::At(Anchor::Top, {0, -150}, {420, 120}), 100);
    return {root.Add<WaitingStartRoundWindowTeam>([&](auto& window) { window._buttonChangeWeapon = change; }),
            countdown};
}

}  // namespace

// The key is both the object's name and the text to look up. The caller keeps the returned object
// and activates it to show the banner.
SceneObject& Content::AddBanner(SceneObject& parent, const char* key, const Color& color) {
    Picture& plate =
        AddPlate(parent, key, Placement::At(Anchor::Top, {0, -170}, {680, 130}), color.WithAlpha(0.9f), 24);
    plate.plate.bottomShade = {0.7f, 0.7f, 0.7f, 1};
    plate.plate.shadowBlur = 24;
    AddReadout(plate.Object(), "Text", Placement::Fill({32, 8}), 72, Anchor::Center, key);
    plate.Object().SetActive(false);
    return plate.Object();
}

MonoRoom1x1UI& Content::AddDuelPanels(SceneObject& hud) {
    SceneObject& root = AddArea(hud, "Duel");
    SceneObject& header = AddArea(root, "Header", Placement::At(Anchor::Top, {0, -14}, {900, 80}));
    SceneObject& clock = AddPlate(header, "Clock", Placement::Sized(164, 80), Style::OverScene).Object();
    return root.Add<MonoRoom1x1UI>([&](MonoRoom1x1UI& duel) {
        duel._owner = AddSide(header, "Own Side", Anchor::Left, Color::Rgb(0x2E8BE6));
        duel._remote = AddSide(header, "Other Side", Anchor::Right, Style::Bad);
        duel._headerClock = clock;
        duel._headerTimerText = AddReadout(clock, "Time", Placement::Fill(), 46);
        // Must come before the two fields below, which take the window and its label from the same
        // build.
        const RoundWindow round = AddRoundWindow();
        duel._waitingStartWindow = round.window;
        duel._bigTimerText = round.countdown;
        // Both banners take the same place, so only one should be active at a time.
        duel._winBanner = AddBanner(root, "Hud.Round.Won", Style::Good);
        duel._loseBanner = AddBanner(root, "Hud.Round.Lost", Style::Bad);
    });
}
