/*
 * Builds the window shell for the mini-games and small parts for their stages. The constructor
 * lays out the frame and offers two areas, `stage` and `side`, which a game's builder fills before
 * it calls Finish. Finish adds the price and the overlays and stores them in the controller's
 * fields, which is how the controller reaches them during play. Clicks go the other way: the
 * buttons made here call methods of the controller or of the launch panel. The free functions
 * below Finish need no Cabinet and work on whatever object they are given.
 */
#include "content/minigames/Cabinet.h"

#include "content/sounds/GameMixer.h"
#include "content/ui/PlayerStrip.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ParticleGraphic.h"
#include "game/shop/minigames/MiniGamesHost.h"

using namespace engine;
using namespace MiniGames;

namespace Content {

namespace {

constexpr float sideWidth = 420, sideMargin = 36;

// `top` counts downwards from the panel's upper edge, hence the minus sign. The column is filled
// by hand: title 128 to 204, rules 208 to 340, side area 350 to 640. A taller entry has to push
// down the ones below it.
constexpr Placement InSide(float top, float height) {
    return Placement::At(Anchor::TopRight, {-sideMargin, -top}, {sideWidth, height});
}

SceneObject& AddStage(SceneObject& panel) {
    Picture& stage =
        AddPlate(panel, "Stage", Placement::At(Anchor::Left, {30, 0}, {860, 940}), Color::Rgb(0x120C28), 18);
    // Clips whatever a game puts on the stage to the plate.
    stage.Object().Add<Mask>();
    return stage.Object();
}

// The pieces leave from a single point 120 above the parent's centre. Nothing plays on enabling,
// so whoever holds the returned system has to start it; the whole count then comes out in one
// burst.
ParticleSystem& AddShower(SceneObject& parent, const char* name, int count, Spread size) {
    SceneObject& object = AddArea(parent, name, Centered({0, 120}, {0, 0}));
    ParticleSystem& shower = object.Add<ParticleSystem>();
    shower.settings = {.duration = 0.1f,
                       .playOnEnable = false,
                       .startLifetime = {1, 1.8f},
                       .startSpeed = {600, 1500},
                       .startSize = size,
                       .startRotation = {0, 360},
                       .bursts = {{0, count}},
                       .shape = EmitterShape::Point,
                       .gravity = 130,
                       .drag = 1.2f,
                       .spin = 240};
    // Opaque for the first 70% of a piece's life, then fading to nothing at its end.
    shower.settings.colorOverLife.alphas = {{0.7f, 1}, {1, 0}};
    auto material = std::make_shared<Material>();
    material->SetMainTexture(MiniGamePictures::Scrap()->image);
    object.Add<ParticleGraphic>().material = material;
    return shower;
}

}  // namespace

/// One particle system per colour. The others are children of the first, and play with it.
ParticleSystem& AddConfetti(SceneObject& parent) {
    const auto add = [](SceneObject& below, const Color& color) -> ParticleSystem& {
        ParticleSystem& shower = AddShower(below, "Confetti", 28, {18, 34});
        shower.settings.startColor = color;
        return shower;
    };
    ParticleSystem& first = add(parent, Brass);
    // AddShower lifts each system 120 above its parent. Below the first one that would add up to
    // 240, so the children go back to zero and all four colours burst from the same point.
    for (const uint32_t color : {0xFF4F8B, 0x4FC8FF, 0x6BEA6B})
        add(first.Object(), Color::Rgb(color)).Object().SetLocalPosition(Zero);
    return first;
}

namespace {

/// A modal overlay, hidden at first.
Picture& AddCover(SceneObject& window, const char* name) {
    Picture& cover = AddBlocker(window, name, Color::Black.WithAlpha(0.72f));
    cover.Object().SetActive(false);
    return cover;
}

/// The yellow one stands on the right.
std::pair<PushButton&, PushButton&> AddAnswers(SceneObject& card, const char* plainKey, const char* accentKey) {
    SceneObject& row = AddEvenRow(card, "Buttons", Placement::Side(Anchor::Bottom, 96, {48, 48, 48, 0}), 24);
    PushButton& plain = AddButton(row, plainKey, Placement::Sized(0, 0));
    return {plain, AddButton(row, accentKey, Placement::Sized(0, 0), ButtonLook::Accent)};
}

void ShowWhileAdIsLoaded(PushButton& button) {
    // The component sits on the button's parent and gets the button as its control, so the button
    // must already have a parent here.
    button.Object().Parent()->Add<RewardAdOffer>()._control = button.Object();
}

SceneObject& AddCard(Picture& cover, const char* titleKey, Vector2 size) {
    Picture& card = ui.Panel(cover.Object(), "Card", Centered({0, 0}, size));
    card.color.a = 1;
    AddText(card.Object(), titleKey, Placement::Side(Anchor::Top, 84, {48, 0, 48, 36}), TextLook::Title,
            Anchor::Center);
    return card.Object();
}

// The popup component sits on the cover, which starts hidden, and gets the cover and the card as
// separate fields. The image has no sprite yet; it is only a place for the reward's picture.
PopupPanel& AddRewardPopup(SceneObject& window, GameControllerBase& game) {
    Picture& cover = AddCover(window, "Reward");
    PopupPanel& popup = cover.Object().Add<PopupPanel>();
    SceneObject& card = AddCard(cover, "MiniGames.Won", {780, 680});
    // Added before the image and the amount, so that the rays lie behind them.
    AddRays(card, {0, 70}, 480, Brass.WithAlpha(0.7f));
    popup._background = cover;
    popup._content = card;
    popup._rewardImage = AddSign(card, SpriteRef(), Centered({0, 80}, {190, 190}));
    popup._rewardText = AddReadout(card, "Amount", Centered({0, -95}, {400, 120}), 96);
    popup._audioOpen = AddSound(cover.Object(), MiniGameSounds::Get().fanfare);
    popup._confetiEffect = AddConfetti(cover.Object());

    // AddAnswers returns the plain button first, so the names must stay in this order. The const
    // applies to the pair only; the buttons are references and can still be changed.
    const auto [twice, claim] = AddAnswers(card, "MiniGames.ClaimTwice", "MiniGames.Claim");
    ShowWhileAdIsLoaded(twice);
    claim.clicked.Subscribe(game, [&game] { game.ClaimReward(); });
    twice.clicked.Subscribe(game, [&game] { game.ClaimRewardAd(); });
    return popup;
}

PanelLaunchFromAd& AddLaunchPanel(SceneObject& window) {
    Picture& cover = AddCover(window, "Launch From Ad");
    PanelLaunchFromAd& panel = cover.Object().Add<PanelLaunchFromAd>();
    SceneObject& card = AddCard(cover, "MiniGames.TooFew", {860, 580});
    panel._iconCurrency = AddSign(card, SpriteRef(), Centered({0, 80}, {130, 130}));
    AddText(card, "MiniGames.TooFew.About", Centered({0, -55}, {760, 110}), TextLook::Normal, Anchor::Center);

    const auto [back, watch] = AddAnswers(card, "MiniGames.Back", "MiniGames.PlayForAd");
    ShowWhileAdIsLoaded(watch);
    back.clicked.Subscribe(panel, [&panel] { panel.Hide(); });
    watch.clicked.Subscribe(panel, [&panel] { panel.StartAD(); });
    return panel;
}

PaidStartElement& AddPrice(SceneObject& panel) {
    // Centred under the start key: 36 + 120 + 180 / 2 = 246 from the right edge, the same as the
    // key's 36 + 92 + 236 / 2 and the column's 36 + 420 / 2.
    const Placement place = Placement::At(Anchor::BottomRight, {-sideMargin - 120, 36}, {180, 64});
    SceneObject& plate = AddPlate(panel, "Price", place, Style::Unselected, 32).Object();
    return plate.Add<PaidStartElement>([&](PaidStartElement& price) {
        price._coinImage = AddSign(plate, SpriteRef(), Centered({-46, 0}, {48, 48}));
        price._paidStartText = AddReadout(plate, "Amount", Centered({28, 0}, {96, 56}), 40);
    });
}

}  // namespace

// `stage` and `side` are built inside `frame.panel`, so `frame` has to stay the first of the three
// in the class: members are initialized in the order of their declaration.
Cabinet::Cabinet(SceneObject& root, const std::string& name)
    : frame(AddWindowFrame("Window", name.c_str(), {1380, 1000}, Style::Menus + 2)),
      stage(AddStage(frame.panel)),
      side(AddArea(frame.panel, "Side", InSide(350, 290))) {
    frame.root.SetParent(&root, false);
    frame.panel.Get<Picture>()->color.a = 1;
    frame.title.Rect().SetPlace(InSide(128, 76));
    AddText(frame.panel, (name + ".About").c_str(), InSide(208, 132), TextLook::Normal, Anchor::TopLeft).color =
        Style::Muted;
    // The left edge of this balance is 294 + 162 = 456 from the panel's right edge, in line with
    // the column's at 36 + 420.
    AddBalance(frame.panel, ResourceType::Obolin, Placement::At(Anchor::TopRight, {-294, -42}, {162, 64}));
    AddBalance(frame.panel, ResourceType::Gem, Placement::At(Anchor::TopRight, {-124, -42}, {162, 64}));
}

// Comes after the stage is filled. The overlays are added to the window's root rather than the
// panel, so they cover the whole game, and the shower comes last to fall over them too.
void Cabinet::Finish(MiniGame& game, GameControllerBase& controller) const {
    controller._paidStartElement = AddPrice(frame.panel);
    controller._panelLaunchFromAd = AddLaunchPanel(frame.root);
    controller._popupPanel = AddRewardPopup(frame.root, controller);
    controller._confetiEffect = AddShower(frame.root, "Shower", 36, {48, 84});
    SaveEachPlay(controller);
    game._miniGameObj = frame.root;
    game._exitButton = frame.close;
    // The button's disabled tint doesn't reach its icon.
    CanvasGroup& exit = frame.close.Object().Add<CanvasGroup>();
    // The group fades the button together with its icon while a round runs. This changes the look
    // only.
    controller.OnStartingGame.Subscribe(exit, [&exit] { exit.alpha = 0.35f; });
    controller.OnEndinggGame.Subscribe(exit, [&exit] { exit.alpha = 1; });
    frame.Add<HostedWindow>([&](HostedWindow& window) { window._game = game; });
}

Picture& Cabinet::AddStartKey(const char* textKey) const {
    const Placement place = Placement::At(Anchor::BottomRight, {-sideMargin - 92, 110}, {236, 236});
    Picture& key = AddSign(frame.panel, MiniGamePictures::StartKey().rest, place);
    key.Object().name = "Start";
    // Lets the key receive presses. It is still a plain picture; the caller passes it to
    // MakeControl to get a button.
    key.catchesPointers = true;
    Label& text = AddText(key.Object(), textKey, Centered({0, 2}, {160, 60}), TextLook::Heading, Anchor::Center);
    text.color = Style::SelectedText;
    return key;
}

CustomButton& MakeControl(Picture& picture, const MiniGamePictures::Control& looks) {
    picture.sprite = looks.rest;
    picture.catchesPointers = true;
    return picture.Object().Add<CustomButton>([&](CustomButton& button) {
        button._pressedSprite = looks.pressed;
        button._disabledSprite = looks.disabled;
        // The source gets no clip, because the button has one for going down and another for
        // coming up.
        button._audio = AddSound(picture.Object());
        button._downClip = MiniGameSounds::Get().keyDown;
        button._upClip = MiniGameSounds::Get().keyUp;
    });
}

Picture& AddDisc(SceneObject& parent, const char* name, Vector2 center, float diameter, const Color& color) {
    // A square plate whose corner radius is half its side is a circle: a diameter of 18 gives a
    // radius of 9.
    return AddPlate(parent, name, Centered(center, Vector2(diameter)), color, diameter / 2);
}

void AddBulb(SceneObject& parent, Vector2 center) {
    PlateLook& glow = AddDisc(parent, "Bulb", center, 16, Color::Rgb(0xFFF8D8)).plate;
    glow.shadowBlur = 10;
    glow.shadowColor = Brass;
    // Without an offset the blurred shadow spreads evenly and looks like a halo.
    glow.shadowOffset = {0, 0};
}

void AddRays(SceneObject& parent, Vector2 center, float diameter, const Color& color) {
    Picture& rays = AddSign(parent, MiniGamePictures::Rays(), Centered(center, Vector2(diameter)));
    rays.color = color;
    rays.Object().Add<MiniGames::Rotate>().speed = {0, 0, -14};
}

// The clip may be null, for a source whose owner chooses the sound itself.
AudioSource& AddSound(SceneObject& object, AudioClipPtr clip) {
    AudioSource& source = AddSource(object);
    source.clip = std::move(clip);
    return source;
}

// Builds an animator with two states, Rest and Move. The transitions keep the `trigger` pointer
// and not a copy of its text, so it must outlive the animator; a string literal does. The Flourish
// itself may be a temporary.
Animator& AddFlourish(SceneObject& object, const Flourish& flourish) {
    using enum AnimationParameterType;
    const char* trigger = flourish.trigger;
    AnimationState rest{"Rest", MakeClip({.name = "Rest", .pose = [](Pose& pose, auto&&...) { pose.Move(0, Zero); }})};
    AnimationState move{"Move",
                        MakeClip({trigger, flourish.seconds, false,
                                  [pose = flourish.pose](Pose& bones, float phase, auto&) { pose(bones, phase); }})};
    // The child is the only bone, so index 0 in any pose means that child.
    AnimationController controller{.bones = {flourish.child},
                                   .parameters = {{trigger, flourish.isHeld ? Bool : Trigger}}};
    std::vector<AnimationTransition> fromAnyState;
    // A held flourish follows its bool both ways. A triggered one has no way back by itself: it
    // stays in the last pose of Move, so a pose that doesn't end at rest needs a `resetTrigger`.
    if (flourish.isHeld) {
        rest.transitions = {
            {.to = "Move", .when = [trigger](const Animator& own) { return own.GetBool(trigger); }, .seconds = 0}};
        move.transitions = {{.to = "Rest", .when = [trigger](const Animator& own) { return !own.GetBool(trigger); }}};
    } else {
        fromAnyState.push_back({.to = "Move", .trigger = trigger, .seconds = 0});
    }
    if (flourish.resetTrigger) {
        controller.parameters.push_back({flourish.resetTrigger, Trigger});
        fromAnyState.push_back({.to = "Rest", .trigger = flourish.resetTrigger, .seconds = 0});
    }
    controller.layers = {{"Base", {rest, move}, fromAnyState}};
    return object.Add<Animator>(
        [&](Animator& made) { made.controller = std::make_shared<AnimationController>(controller); });
}

float Wobble(float phase, float swings) {
    // The squared factor damps the swing and forces 0 at phase 1, even for a fractional `swings`.
    // With 3 swings the first peak is at phase 1/12: 1 * (11/12)² = 0.84.
    return std::sin(phase * swings * 2 * glm::pi<float>()) * (1 - phase) * (1 - phase);
}

}  // namespace Content
