/*
 * Builds the coin-drop game: a board of pegs above seven slots, with a prize under each. The
 * board's origin is the middle of the floor with y upwards, and both the pictures and the physics
 * bodies are placed from the constants below. BuildCoinDrop fills the cabinet's stage, hands the
 * coin, prizes and button to the game's controller, and calls Cabinet::Finish last. Pressing the
 * key calls TryDropCoin; from there the coin meets the bodies, and a trigger area in each slot
 * carries the slot's index.
 */
#include "content/minigames/Cabinet.h"
#include "content/minigames/Machines.h"
#include "content/pictures/Currencies.h"
#include "engine/ui/Mask.h"
#include "game/shop/minigames/CoinDrop.h"

using namespace engine;
using namespace Content;

namespace {

// From the middle of the slots' floor. Every gap between pegs, bumpers and walls is wider than the coin.
constexpr int slots = 7, pegRows = 6;
// 7 slots of 104 make the board 728 wide, from -364 to 364.
constexpr float pitch = 104, halfWidth = slots * pitch / 2, boardHeight = 822;
// The 58 wide coin needs every gap to stay larger: pegs in a row leave 104 - 18 = 86, and bumpers
// above each other 2 * 84 - 96 = 72. Check these again when changing a size or a spacing.
constexpr float coinSize = 58, pegSize = 18, bumperSize = 96;
constexpr float dividerHeight = 150, topRow = 670, rowHeight = 84;

// Symmetrical about 0: slot 0 is at -312, slot 3 at 0 and slot 6 at 312.
constexpr float SlotCenter(int slot) { return (float(slot) - float(slots - 1) / 2) * pitch; }

// The body has its own size, so an area of size zero can still be solid.
Body2D& AddBody(SceneObject& object, Vector2 size, bool isCircle = false) {
    Body2D& body = object.Add<Body2D>();
    body.size = size;
    body.isCircle = isCircle;
    return body;
}

void AddPeg(SceneObject& board, Vector2 center, float size, const Color& color) {
    Picture& peg = AddDisc(board, "Peg", center, size, color);
    peg.plate.bottomShade = {0.65f, 0.65f, 0.75f, 1};
    AddBody(peg.Object(), Vector2(size), true);
    AudioSource& ring = AddSound(peg.Object(), MiniGameSounds::Get().peg);
    // The top row rings at about 0.7 + 670 / 1200 = 1.26 in the middle, a divider's cap at 0.83.
    // The x term makes neighbours in a row differ slightly.
    ring.pitch = 0.7f + (center.y + center.x / 4) / 1200;  // lower pegs ring lower
    peg.Object().Add<DropGame::TouchAudio>()._audio = ring;
}

void AddPegs(SceneObject& board) {
    for (int row = 0; row < pegRows; ++row) {
        const float y = topRow - rowHeight * float(row);
        // Even rows have six pegs above the borders between slots, odd rows five above the slot
        // centres, so a coin falling between two pegs meets another one below.
        if (row % 2 == 0) {
            for (int i = 1; i < slots; ++i) AddPeg(board, {SlotCenter(i) - pitch / 2, y}, pegSize, Color::White);
            continue;
        }
        // The outer two slots get no peg: at 312 it would stick in the bumper, which reaches from
        // the wall at 364 in to 316.
        for (int i = 1; i < slots - 1; ++i) AddPeg(board, {SlotCenter(i), y}, pegSize, Color::White);
        for (const float x : {-halfWidth, halfWidth}) AddPeg(board, {x, y}, bumperSize, Color::Rgb(0xF062B0));
    }
}

void AddWalls(SceneObject& board) {
    // Each wall is 200 thick but lies outside the board, with its inner face exactly on the edge.
    // Centred at half height and twice as tall as the board, it also goes on above the top.
    for (const float x : {-halfWidth - 100, halfWidth + 100}) {
        AddBody(AddArea(board, "Wall", Centered({x, boardHeight / 2}, {0, 0})), {200, 2 * boardHeight});
    }
    AddBody(AddArea(board, "Floor", Centered({0, -100}, {0, 0})), {2 * halfWidth, 200});
    for (int i = 1; i < slots; ++i) {
        const Vector2 top(SlotCenter(i) - pitch / 2, dividerHeight), size(8, dividerHeight);
        AddBody(AddPlate(board, "Divider", Centered({top.x, top.y / 2}, size), Brass, 0).Object(), size);
        // The round cap keeps the coin from resting on the divider's flat end.
        AddPeg(board, top, pegSize, Brass);
    }
}

void AddSlot(SceneObject& board, int index) {
    // The hue depends on the distance from the middle slot, so the colours mirror: 0.12 at slot 3
    // and 0.6 at slots 0 and 6.
    const Color glow = Color::Hsv(0.12f + 0.16f * float(std::abs(index - slots / 2)), 0.7f, 1).WithAlpha(0.5f);
    Picture& light =
        AddPlate(board, "Slot", Centered({SlotCenter(index), dividerHeight / 2}, {pitch, dividerHeight}), glow, 0);
    light.plate.bottomShade = Color::White.WithAlpha(0);
    // The shade makes the plate's lower end transparent. Turned upside down, the light is
    // strongest at the floor and fades upwards.
    light.Object().SetLocalRotation(Euler(0, 0, 180));
    // Low and narrow: a coin that touches it can no longer reach a neighbour.
    SceneObject& area = AddArea(board, "Area", Centered({SlotCenter(index), 20}, {0, 0}));
    AddBody(area, {pitch / 2, 40}).isTrigger = true;
    area.Add<DropGame::Slot>().Index = index;
}

DropGame::RewardElement& AddElement(SceneObject& stage, int index) {
    // The prize belongs to the stage and not to the board, whose mask would cut it off. Only the
    // inner "Flier" moves; the animator stays on the place.
    SceneObject& place = AddArea(stage, "Prize", Placement::At(Anchor::Bottom, {SlotCenter(index), 8}, {pitch, 88}));
    DropGame::RewardElement& element = place.Add<DropGame::RewardElement>();
    SceneObject& flier = AddArea(place, "Flier");
    element._image = AddSign(flier, SpriteRef(), Centered({0, 21}, {40, 40}));
    element._text = AddReadout(flier, "Amount", Centered({0, -22}, {pitch, 44}), 34);
    element._animator = AddFlourish(place, {.trigger = "RewardFly",
                                            .child = "Flier",
                                            .seconds = 1.2f,
                                            .pose =
                                                [](Pose& pose, float phase) {
                                                    // Fast at first, then slowing: a quarter of the way
                                                    // through it has risen 165 * (1 - 0.75⁴) = 113. It
                                                    // ends 165 up and stays there until "Reset".
                                                    pose.Move(0, Up * 165.f * (1 - std::pow(1 - phase, 4.f)));
                                                    pose.Turn(0, {0, 0, 30 * Wobble(phase, 3)});
                                                },
                                            .resetTrigger = "Reset"});
    return element;
}

DropGame::CoinObject& AddCoin(SceneObject& board) {
    SceneObject& object =
        AddSign(board, SpriteOf(ResourceType::Obolin), Placement::Sized(coinSize + 4, coinSize + 4)).Object();
    object.name = "Coin";
    return object.Add<DropGame::CoinObject>([&](DropGame::CoinObject& coin) {
        coin._rigidbody2D = AddBody(object, Vector2(coinSize), true);
        coin._materialBounce = 0.45f;
    });
}

void BuildCoinDrop(SceneObject& root) {
    const Cabinet cabinet(root, "MiniGames.Drop");
    DropGame::GameController& game = cabinet.stage.Add<DropGame::GameController>();

    const Placement place = Placement::At(Anchor::Bottom, {0, 104}, {2 * halfWidth, boardHeight});
    // 6 lower and 12 larger than the board, which leaves a border of 6 on every side. It is added
    // first to lie behind.
    AddPlate(cabinet.stage, "Frame", Placement::At(Anchor::Bottom, {0, 98}, place.sizeDelta + 12.f), Brass, 8);
    Picture& back = AddPlate(cabinet.stage, "Back", place, Color::Rgb(0x2B3C9E), 0);
    back.plate.bottomShade = {0.5f, 0.4f, 0.5f, 1};
    back.Object().Add<Mask>();
    // An area of size zero at the middle of the lower edge, which gives the children the origin
    // that the constants assume.
    SceneObject& board = AddArea(back.Object(), "Board", Placement::At(Anchor::Bottom, {0, 0}, {0, 0}));
    for (int i = 0; i < slots; ++i) {
        AddSlot(board, i);
        // Slot and prize are made in the same pass, so a slot's Index is also its prize's position
        // in this list.
        game._rewardElements.push_back(AddElement(cabinet.stage, i));
    }
    AddWalls(board);
    AddPegs(board);

    game._coinObject = AddCoin(board);
    // At 300 from the middle, the coin with its radius of 29 is still 35 away from the wall.
    game._horizontalLimit = 300;
    game._audioSelectRewardElement = AddSound(cabinet.stage, MiniGameSounds::Get().coinLanded);
    game._dropButton = MakeControl(cabinet.AddStartKey("MiniGames.Release"), MiniGamePictures::StartKey());
    game._dropButton->OnDown.Subscribe(game, [&game] { game.TryDropCoin(); });  // on press, since timing matters

    DropGame::CoinDrop& window = root.Add<DropGame::CoinDrop>();
    window._gameController = game;
    cabinet.Finish(window, game);
}

}  // namespace

// A const object is normally local to its file. The extern declaration in Machines.h makes this
// one visible elsewhere, so that include must stay.
const Template Content::CoinDropWindow("Coin Drop", BuildCoinDrop);
