/*
 * Builds the kill feed, the notices of the player's own kill and death, and the screen with the
 * respawn timer and buttons. The functions only lay out objects and hand them to the game's
 * components through their fields; showing, filling and hiding them is left to those components.
 * Feed lines are not laid out in advance: KillFeed gets a template for them. AddKillPanels and
 * AddDeathScreen each make a root of their own, so the two can be used apart.
 */
#include "content/hud/KillPanels.h"

#include "content/hud/HudParts.h"
#include "engine/device/DeviceProfile.h"
#include "game/hud/kills/DieScreenDefmatch.h"
#include "game/hud/kills/KillFeed.h"
#include "game/hud/kills/KillMessages.h"
#include "game/match/modes/GameSettings.h"

using namespace engine;
using namespace Content;

namespace {

// The fitter takes the width, 0 at first, from the text. The font must therefore not shrink to the
// width as other readouts do, or each would depend on the other.
Label& AddName(SceneObject& line, const char* name) {
    Label& label = AddReadout(line, name, Placement::Sized(0, 40), 24);
    label.SetFitsSize(false);
    label.Object().Add<ContentFitter>().fitsHeight = false;
    ShowPlain(label);
    return label;
}

/// As wide as its content.
void BuildFeedLine(SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 40));
    Picture& frame = root.Add<Picture>();
    frame.plate.radius = 10;
    root.Add<StackLayout>([](StackLayout& row) {
        row.spacing = 10;
        row.padding = {14, 0};
        row.alignment = Anchor::Center;
    });
    // Only the width follows the content. The height stays at 40, on which the size of the feed's
    // box relies.
    root.Add<ContentFitter>().fitsHeight = false;
    root.Add<KillFeedMesage>([&](KillFeedMesage& line) {
        line._killerText = AddName(root, "Killer");
        line._weapon = AddSign(root, SpriteRef(), Placement::Sized(80, 36));
        line._type = AddSign(root, SpriteRef(), Placement::Sized(28, 28));
        line._deadText = AddName(root, "Victim");
        line._frame = frame;
        line._frameDefault = Style::Unselected;
        line._frameYouKill = Color::Rgb(0x2E8B3E, 0.85f);
        line._frameYouDie = Color::Rgb(0xB02E28, 0.85f);
    });
}

// It lives as long as the program, because every KillFeed is given its address.
const Template feedLine("Kill", BuildFeedLine);

/// It grows downwards. A phone has buttons there, so the fourth line pushes the oldest off the screen.
void AddFeed(SceneObject& canvas, float top) {
    const bool isPhone = DeviceProfile::Current().IsPhone();
    // Three lines take 3 * 40 + 2 * 6 = 132 of the 138. A fourth makes it 178, and since a phone's
    // stack is aligned to the bottom of a box that starts at the screen's edge, the top line then
    // lies from 138 to 178, just outside. The minus is there because `top` counts downwards and
    // places count upwards.
    StackLayout& stack =
        ui.Column(canvas, "Kill Feed", Placement::At(Anchor::TopRight, {-36, isPhone ? 0 : -top}, {600, 138}));
    stack.alignment = isPhone ? Anchor::BottomRight : Anchor::TopRight;
    stack.spacing = 6;
    stack.width = stack.height = Sizing::Keep;
    stack.Object().Add<KillFeed>([&](KillFeed& feed) {
        feed._messageContainerLayoutGroup = stack;
        feed._killFeedMesageTemplate = &feedLine;
        feed._damageTypeIcons = {{DamageType::Crit, SpriteOf(HudIcon::HeadShot)},
                                 {DamageType::Die, SpriteOf(HudIcon::Skull)}};
    });
}

// It has no size and draws nothing; only its position matters, to a component that needs a place
// to start from or move to.
SceneObject& AddPoint(SceneObject& parent, const char* name, Anchor anchor, float y) {
    return AddArea(parent, name, Placement::At(anchor, {0, y}, {0, 0}));
}

void AddKillMessage(SceneObject& canvas) {
    SceneObject& root = AddArea(canvas, "Kill Message");
    SceneObject& panel = AddArea(root, "Panel", Placement::Sized(500, 90));
    AddReadout(panel, "Caption", Placement::Side(Anchor::Top, 34), 26, Anchor::Center, "Hud.Eliminated").color =
        Style::Selected;
    Label& name = AddReadout(panel, "Name", Placement::Side(Anchor::Bottom, 56), 44);
    ShowPlain(name);
    SwitchWithin(panel, 0.15f);
    SwitchWithin(root, 0.25f);
    root.Add<KillMessage>([&](KillMessage& message) {
        message._name = name;
        message._fadePanel = panel.Add<FadePanel>();
        // Both points belong to the root and not to the panel, so that moving the panel doesn't
        // move them too. They lie 240 and 190 below the middle, which makes a rise of 50.
        message._startP = AddPoint(root, "Start", Anchor::Center, -240);
        message._endP = AddPoint(root, "End", Anchor::Center, -190);
    });
}

void AddDieMessage(SceneObject& parent, float top, int layer) {
    SceneObject& root = ui.Screen("Death Message", layer, &parent).Object();
    // By default this canvas lies above the loadout window, whose cards and buttons must still get
    // their presses.
    root.Get<Canvas>()->receivesPointers = false;
    SceneObject& slide = AddArea(root, "Slide");
    Placement place = Placement::At(Anchor::Top, {0, 0}, {720, 96});
    place.anchorMin = place.anchorMax = {0, 1};  // so that it stays out when the window becomes wider
    Picture& plate = ui.Panel(slide, "Panel", place);
    plate.color = Color::Rgb(0xA8383C);
    SceneObject& panel = plate.Object();
    SwitchWithin(slide, 0.2f);
    root.Add<DieMessage>([&](DieMessage& message) {
        message._caption =
            AddValue(panel, "Caption", Placement::At(Anchor::TopLeft, {100, -6}, {280, 32}), TextLook::Small);
        // Across the 720 of the panel, this sign takes 18 to 86, the names 100 to 380, the weapon
        // 394 to 548, and the health 556 to 696. Widening one means moving its neighbours.
        message._rang = AddSign(panel, SpriteRef(), Placement::At(Anchor::Left, {18, 0}, {68, 68}));
        message._killerName =
            AddValue(panel, "Killer", Placement::At(Anchor::BottomLeft, {100, 8}, {280, 52}), TextLook::Heading);
        ShowPlain(*message._killerName);
        const Placement weapon = Placement::At(Anchor::Left, {394, 0}, {154, 80});
        // The weapon and the skull share one place, so they would overlap if both were shown.
        message._weapon = AddSign(panel, SpriteRef(), weapon);
        message._skuul = AddSign(panel, SpriteOf(HudIcon::Skull), weapon);
        message._TextHealth = AddReadout(panel, "Health", Placement::At(Anchor::TopRight, {-24, -12}, {140, 44}), 34);
        message._barHealth =
            AddBar(panel, "Bar", Placement::At(Anchor::BottomRight, {-24, 22}, {140, 14}), Style::Good);
        message._showingTime = 3;
        // Both points are at the same height, so the panel moves sideways only. Centred on -400,
        // it reaches 360 further to the right and ends at -40, outside the screen.
        message._switchingPanel = slide.Add<SwitchingPanel>([&](SwitchingPanel& switching) {
            switching._panel = panel;
            // From the side, so that it crosses nothing that stands above it.
            switching._hidePoint = AddArea(slide, "Out", Placement::At(Anchor::TopLeft, {-400, -top}, {0, 0}));
            switching._showPoint = AddPoint(slide, "In", Anchor::Top, -top);
        });
    });
}

}  // namespace

SceneObject& Content::AddOverLoadout(SceneObject& parent) {
    Canvas& canvas = ui.Screen("Over Loadout", OverLoadout, &parent);
    canvas.receivesPointers = false;
    return canvas.Object();
}

SceneObject& Content::AddKillPanels(float feedTop, float deathMessageTop, int deathMessageLayer) {
    SceneObject& root = SceneObject::Create("Kills");
    Canvas& canvas = ui.Screen("Kill Panels", Overlays, &root);
    canvas.receivesPointers = false;
    AddFeed(canvas.Object(), feedTop);
    AddKillMessage(canvas.Object());
    AddDieMessage(root, deathMessageTop, deathMessageLayer);
    return root;
}

DieScreenDefmatch& Content::AddDeathScreen() {
    SceneObject& root = SceneObject::Create("Death Screen");
    // Switched off before it gets any content, so that the scene doesn't begin with it.
    root.SetActive(false);
    SceneObject& buttons = ui.Screen("Buttons", Screens, &root).Object();
    return root.Add<DieScreenDefmatch>([&](DieScreenDefmatch& screen) {
        // Without a deathmatch config the component keeps its own respawn time.
        if (const auto& config = GameSettings::deathmatchConfig()) screen._respawnTime = config->respawnTime;
        // The timer is only read and goes above the loadout, on a canvas that lets presses
        // through. The buttons need presses and stay on a lower one. Both canvases hang from the
        // root, so they come and go together.
        screen._textTimer =
            AddReadout(AddOverLoadout(root), "Timer", Placement::At(Anchor::Top, {0, -116}, {240, 130}), 110);
        // The centres at -212 and 212 leave 24 between the two buttons, each 400 wide.
        screen._buttonChangeWeapon =
            AddButton(buttons, "Hud.ChangeWeapons", Placement::At(Anchor::Bottom, {-212, 140}, {400, 100}));
        screen._buttonRespawn = AddButton(buttons, "Hud.Respawn", Placement::At(Anchor::Bottom, {212, 140}, {400, 100}),
                                          ButtonLook::Accent);
        AddKeyPrompt(*screen._buttonChangeWeapon, PreparedButton::WeaponChangeWeapon);
        AddKeyPrompt(*screen._buttonRespawn, PreparedButton::Respawn);
    });
}
