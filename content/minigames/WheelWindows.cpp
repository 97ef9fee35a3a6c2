// The fortune wheel and the knife wheel.
#include "content/minigames/Cabinet.h"
#include "content/minigames/Machines.h"
#include "game/shop/minigames/HitReward.h"
#include "game/shop/minigames/LuckyWheel.h"
#include "game/ui/widgets/UIButtonSound.h"

using namespace engine;
using namespace Content;
using MiniGames::PieceObject;

namespace {

// The measurements in which the two wheels differ. The pieces and the rims both take their sizes
// from here, so a changed radius moves them together.
struct WheelShape {
    int pieces;
    float radius;
    Color spokes;
};
// Twelve pieces make slices of 30 degrees, eight make slices of 45.
constexpr WheelShape fortuneWheel{12, 350, Color::Rgb(0xFFF3C8)}, knifeWheel{8, 250, Color::Rgb(0x4A2A14)};

// Builds one slice that points straight up, with the root at the wheel's centre. Turning the root
// is therefore enough to bring the slice to its place on the wheel.
void BuildPiece(SceneObject& root, const WheelShape& shape) {
    const float radius = shape.radius, half = 180.f / float(shape.pieces);
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 0));
    PieceObject& piece = root.Add<PieceObject>();
    Picture& slice = AddDisc(root, "Slice", {0, 0}, 2 * radius, Color::White);
    slice.fill = Fill::Clockwise;
    slice.fillAmount = 1.f / float(shape.pieces);
    // A clockwise fill starts at the top and would put the whole slice to the right of it. Turning
    // it back by half its angle centres it: with 12 pieces it runs from 15 degrees on the left to
    // 15 on the right.
    slice.Object().SetLocalRotation(Euler(0, 0, half));
    piece.backgroundImage = slice;
    // On both edges, since the next piece covers half of one.
    for (const float edge : {-half, half}) {
        Placement place = Centered({0, 0}, {5, radius});
        // With the pivot at its lower end, the bar reaches from the centre to the rim and turns
        // about the wheel's centre instead of its own middle.
        place.pivot.y = 0;
        AddPlate(root, "Spoke", place, shape.spokes, 0).Object().SetLocalRotation(Euler(0, 0, edge));
    }
    // Measured inwards from the rim, so both wheels keep the same margin: the amount stands at 288
    // on the fortune wheel and at 188 on the knife wheel.
    piece.rewardAmount = AddReadout(root, "Amount", Centered({0, radius - 62}, {124, 56}), 44);
    piece.rewardIcon = AddSign(root, SpriteRef(), Centered({0, radius - 122}, {58, 58}));
}

/// The pieces cycle through these colours.
void AddPieces(SceneObject& wheel, MiniGames::WheelController& game, const WheelShape& shape,
               std::vector<uint32_t> colors) {
    game._pieceContainer = AddArea(wheel, "Pieces", Placement::Sized(0, 0));
    for (int i = 0; i < shape.pieces; ++i) {
        // The colours start over when they run out. The number of pieces should stay a multiple of
        // the number of colours and the list should hold at least two, or equal colours can meet
        // where the circle closes.
        game._piecesOfWheel.push_back({Color::Rgb(colors[i % colors.size()]), MiniGamePictures::Disc()});
    }
}

// Draws a ring from radius to radius + width, as a clear disc of which only the frame shows.
void AddRim(SceneObject& wheel, float radius, float width, const Color& color) {
    PlateLook& rim = AddDisc(wheel, "Rim", {0, 0}, 2 * (radius + width), Color::Clear).plate;
    rim.frameWidth = width;
    rim.frameColor = color;
}

/// The opening animation: the wheel drops into place.
Animator& AddOpening(SceneObject& stage) {
    return AddFlourish(stage, {"Open", "Wheel", 0.6f, [](Pose& pose, float phase) {
                                   // Starts 160 above the resting place, passes it after about a
                                   // fifth of the time and swings on around it. The cubed factor
                                   // shrinks the swings and is 0 at phase 1, so the wheel ends
                                   // exactly in place.
                                   pose.Move(0, Up * 160.f * std::cos(phase * 8) * std::pow(1 - phase, 3.f));
                               }});
}

// The fortune wheel

const Template fortunePiece("Piece", [](SceneObject& root) { BuildPiece(root, fortuneWheel); });

FortuneWheel::Stopper& AddStopper(SceneObject& wheel) {
    SceneObject& stopper = AddArea(wheel, "Stopper", Centered({0, fortuneWheel.radius + 52}, {0, 0}));
    Placement place = Centered({0, 0}, {72, 120});
    // The swing below turns the sign about this point. Of its height of 120, about 85 hang below
    // the pin at 402, so the picture reaches down to 317, inside the wheel's radius of 350.
    place.pivot.y = 0.71f;  // its pin
    AddSign(stopper, MiniGamePictures::Pointer(), place);
    AddFlourish(stopper, {"isPlay", "Sign", 0.28f, [](Pose& pose, float phase) {
                              // Jumps to 28 degrees at once, swings back through 0 at about a
                              // quarter of the time and comes to rest at exactly 0.
                              pose.Turn(0, {0, 0, 28 * std::cos(phase * 6) * (1 - phase) * (1 - phase)});
                          }});
    return stopper.Add<FortuneWheel::Stopper>();
}

void BuildLuckyWheel(SceneObject& root) {
    const Cabinet cabinet(root, "MiniGames.Wheel");
    auto& game = cabinet.stage.Add<FortuneWheel::GameController>();

    SceneObject& wheel = AddArea(cabinet.stage, "Wheel", Centered({0, -20}, {0, 0}));
    AddPieces(wheel, game, fortuneWheel, {0xF0524A, 0x2FA8F0, 0xFF9F2E, 0x9B5DE5, 0x45C264, 0xF062B0});
    game._piecePrefab = &fortunePiece;
    // The order matters: the brass ring runs from 342 to 392, and the red one laid over it from
    // 348 to 386, which leaves 6 of brass showing along both edges.
    AddRim(wheel, fortuneWheel.radius - 8, 50, Brass);
    AddRim(wheel, fortuneWheel.radius - 2, 38, Color::Rgb(0x8E1C30));
    // Places 24 bulbs at 367 from the centre, halfway across the red ring.
    for (float angle = 0; angle < 360; angle += 15)
        AddBulb(wheel, Euler(0, 0, angle) * Up * (fortuneWheel.radius + 17));
    AddDisc(wheel, "Hub", {0, 0}, 120, Brass).plate.shadowBlur = 16;
    AddDisc(wheel, "Cap", {0, 0}, 84, Color::Rgb(0x8E1C30));
    // The stopper hangs beside the container of the pieces and not inside it, so turning the
    // container leaves the pointer, the rim and the hub where they are.
    game._stopper = AddStopper(wheel);
    game._audioTick = AddSound(wheel, MiniGameSounds::Get().wheelTick);

    SceneObject& header =
        AddPlate(cabinet.side, "Header", Centered({0, 10}, {420, 170}), Style::Unselected, 24).Object();
    game._rewardImageHeader = AddSign(header, SpriteRef(), Centered({-110, 0}, {110, 110}));
    game._rewardTextHeader = AddReadout(header, "Amount", Centered({70, 0}, {220, 120}), 88);

    Picture& key = cabinet.AddStartKey("MiniGames.Spin");
    key.Object().Add<UIButtonSound>();
    game._turnButton = key.Object().Add<PushButton>([&](PushButton& button) {
        button.targetGraphic = key;
        // White leaves the picture's own colours unchanged, so hovering does not alter the key.
        button.tints.hovered = Color::White;
        button.tints.disabled = {0.6f, 0.62f, 0.9f, 1};
    });
    game._turnButton->clicked.Subscribe(game, [&game] { game.TryTurnWheel(); });

    auto& window = root.Add<FortuneWheel::LuckyWheel>();
    window._gameController = game;
    window._animator = AddOpening(cabinet.stage);
    window._audioOpen = AddSound(cabinet.stage, MiniGameSounds::Get().wheelOpen);
    cabinet.Finish(window, game);
}

// The knife wheel

const Template knifePiece("Piece", [](SceneObject& root) {
    BuildPiece(root, knifeWheel);
    // As wide as the piece is at the rim, so that together they leave no gap.
    Body2D& edge = AddArea(root, "Edge", Centered({0, knifeWheel.radius - 70}, {0, 0})).Add<Body2D>();
    // A trigger reports the contact without pushing the knife away.
    edge.isTrigger = true;
    // A slice of 45 degrees is 2 * 250 * sin(22.5) = 191 wide at the rim. In depth the body spans
    // 130 to 230 from the centre.
    edge.size = {190, 100};
});

const Template knife("Knife", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 0));
    AddSign(root, MiniGamePictures::Knife(), Placement::Sized(50, 200));
    // Much narrower than the picture, so that near an edge the knife touches two pieces at once
    // less often.
    root.Add<Body2D>().size = {8, 200};
    root.Add<HitRewardSpace::Knife>();
});

void BuildHitReward(SceneObject& root) {
    const Cabinet cabinet(root, "MiniGames.Knife");
    auto& game = cabinet.stage.Add<HitRewardSpace::GameController>();

    // At this size and height, the handle stays within the stage while the wheel carries it round.
    SceneObject& board = AddArea(cabinet.stage, "Board", Centered({0, -40}, {0, 0}));
    board.SetLocalScale(Vector3(0.94f));
    // The knife moves in physics steps: at this range its tip ends up 80 deep in the wood.
    constexpr float hub = 170, range = 520;
    SceneObject& wheel = AddArea(board, "Wheel", Centered({0, hub}, {0, 0}));
    // The knife waits 520 below the hub. Half its length is 100, so its tip starts 420 from the
    // centre and has 170 to go before it meets the pieces at 250.
    game._knifeContainer = AddArea(board, "Knife", Centered({0, hub - range}, {0, 0}));
    // As the first sibling the knife is drawn beneath the wheel, so that its tip vanishes into the
    // wood.
    game._knifeContainer->SetSiblingIndex(0);
    // The hit animation moves the child called "Log", so whatever should shake with the wood
    // belongs in here and not directly under the wheel.
    SceneObject& log = AddArea(wheel, "Log", Placement::Sized(0, 0));
    AddPieces(log, game, knifeWheel, {0xE8B070, 0xC4803F});
    game._piecePrefab = &knifePiece;
    AddRim(log, knifeWheel.radius - 6, 20, Color::Rgb(0x5E3519));
    AddDisc(log, "Hub", {0, 0}, 110, knifeWheel.spokes);
    AddDisc(log, "Bull", {0, 0}, 64, Style::Bad);
    game._animaor =
        AddFlourish(wheel, {.trigger = "isKnifeHit",
                            .child = "Log",
                            .seconds = 0.4f,
                            .pose = [](Pose& pose, float phase) { pose.Move(0, Up * 22.f * Wobble(phase, 2.5f)); },
                            .isHeld = true});

    // These point to templates with the lifetime of the program, so they outlast each window built
    // from them.
    game._knifePrefabs = {&knife};
    game._audioKnife = AddSound(cabinet.stage);
    game._clipStartKnife = MiniGameSounds::Get().knifeThrow;
    game._clipEndKnife = MiniGameSounds::Get().knifeHit;
    game._hitButton = MakeControl(cabinet.AddStartKey("MiniGames.Throw"), MiniGamePictures::StartKey());
    game._hitButton->OnDown.Subscribe(game, [&game] { game.TryStartKnife(); });  // on press, since timing matters

    auto& window = root.Add<HitRewardSpace::HitReward>();
    window._gameController = game;
    // Goes on the board and not on the stage, because the animation moves a child called "Wheel"
    // and here that is a child of the board.
    window._animator = AddOpening(board);
    cabinet.Finish(window, game);
}

}  // namespace

const Template Content::LuckyWheelWindow("Lucky Wheel", BuildLuckyWheel);
const Template Content::HitRewardWindow("Hit Reward", BuildHitReward);
