/*
 * Assembles the slot machine's window: a trimmed body with a marquee and three reels behind glass,
 * a pay table at the side, and a lever next to the start key. The GameController on the stage is
 * handed its reels, symbols, table rows and controls one by one. Releasing the lever or the key
 * calls the same TrySpin. The window component goes on the root, and Finish comes last, when both
 * it and the controller have been filled in.
 */
#include "content/minigames/Cabinet.h"
#include "content/minigames/Machines.h"
#include "engine/ui/Mask.h"
#include "game/shop/minigames/SlotMachine.h"

using namespace engine;
using namespace Content;

namespace {

constexpr Color lacquer = Color::Rgb(0xC8283C), recess = Color::Rgb(0x2A0E1C);

SceneObject& AddTrimmed(SceneObject& parent, const char* name, const Placement& place, const Color& color,
                        float radius) {
    Picture& plate = AddPlate(parent, name, place, color);
    plate.plate = {.radius = radius, .bottomShade = {0.7f, 0.66f, 0.72f, 1}, .frameWidth = 6, .frameColor = Brass};
    return plate.Object();
}

/// Shades the top and the bottom, so that the reel looks like a drum.
void AddCurvature(SceneObject& reel) {
    for (const float side : {1.f, -1.f}) {
        // Each shade spans 80 to 210 from the reel's middle. That covers the edge at 205 and
        // leaves the pay line, which reaches 73 either way, unshaded.
        Picture& shade = AddPlate(reel, "Shade", Centered({0, side * 145}, {190, 130}), recess.WithAlpha(0.75f), 0);
        shade.plate.bottomShade = Color::White.WithAlpha(0);
        // The plate fades out towards its bottom, so the lower one is turned over to keep its dark
        // side outwards.
        if (side < 0) shade.Object().SetLocalRotation(Euler(0, 0, 180));
    }
}

SlotMachineSpace::Column& AddColumn(SceneObject& glass, float x) {
    SceneObject& reel = AddPlate(glass, "Reel", Centered({x, 0}, {186, 410}), Color::Rgb(0xFFFBF0), 0).Object();
    // Cuts off the symbols that stand beyond the reel's edges.
    reel.Add<Mask>();
    SlotMachineSpace::Column& column = reel.Add<SlotMachineSpace::Column>();
    column._roller = AddArea(reel, "Roller", Centered({0, column._startY}, {0, 0}));
    // The rows subtract the _startY that the roller was placed at, so in the reel's own space they
    // stand at -_offset, 0, _offset and so on. The second row therefore starts on the pay line,
    // whatever _startY is.
    for (float y = -column._startY - column._offset; auto& row : column._rowImages) {
        row = AddSign(*column._roller, SpriteRef(), Centered({0, y}, {124, 124}));
        y += column._offset;
    }
    // Comes after the roller, so that the shades lie over the symbols.
    AddCurvature(reel);

    const MiniGameSounds& sounds = MiniGameSounds::Get();
    column._audio = AddSound(reel);
    column.pitchRange = {0.9f, 1.15f};
    column._clipSwitch = sounds.reelStep;
    column._clipsSelected = {sounds.reelStops[0], sounds.reelStops[1]};
    return column;
}

void AddMarquee(SceneObject& body) {
    SceneObject& marquee = AddTrimmed(body, "Marquee", Centered({0, 310}, {620, 180}), Color::Rgb(0x4A2AA0), 40);
    for (const float x : {-110.f, 0.f, 110.f}) {
        AddSign(marquee, MiniGamePictures::Symbols().back(), Centered({x, 0}, {100, 100}));
    }
    // Makes 11 pairs of bulbs, from -260 to 260. The steps are whole numbers, which a float holds
    // exactly, so the last pair is not lost to rounding.
    for (float x = -260; x <= 260; x += 52) {
        AddBulb(marquee, {x, 68});
        AddBulb(marquee, {x, -68});
    }
}

void AddPayTable(SceneObject& side, SlotMachineSpace::GameController& game) {
    game._frontTable = AddPlate(side, "Pay Table", Placement::Fill(), Color::White.WithAlpha(0.06f)).Object();
    // Must be set before the loop, which adds one row for each of these sprites.
    game._sprites = MiniGamePictures::Symbols();
    for (size_t i = 0; i < game._sprites.size(); ++i) {
        // Row 2 is the middle one, so the table is centred for five symbols, from -110 to 110. The
        // rarest symbol comes last and so stands at the top.
        SceneObject& row = AddArea(*game._frontTable, "Row", Centered({0, 55 * (float(i) - 2)}, {400, 52}));
        SlotMachineSpace::RewardElement& element = row.Add<SlotMachineSpace::RewardElement>();
        for (const float x : {-160.f, -106.f, -52.f}) {
            element._rewardIcons.push_back(AddSign(row, SpriteRef(), Centered({x, 0}, {46, 46})));
        }
        element._rewardText = AddReadout(row, "Amount", Centered({66, 0}, {130, 52}), 36, Anchor::Right);
        element._awardsIcon = AddSign(row, SpriteRef(), Centered({164, 0}, {40, 40}));
        game._rewardElements.push_back(element);
    }
}

void BuildSlotMachine(SceneObject& root) {
    const Cabinet cabinet(root, "MiniGames.Slots");
    SlotMachineSpace::GameController& game = cabinet.stage.Add<SlotMachineSpace::GameController>();

    SceneObject& body = AddTrimmed(cabinet.stage, "Body", Centered({-50, 0}, {700, 880}), lacquer, 56);
    AddMarquee(body);
    SceneObject& glass = AddTrimmed(body, "Glass", Centered({0, -35}, {620, 450}), recess, 24);
    for (int i = 0; i < 3; ++i) {
        // The reels stand at -197, 0 and 197. Being 186 wide, they leave gaps of 11 between them.
        game._wheels[i] = AddColumn(glass, 197 * float(i - 1));
        game._wheels[i]->timeInternal = 0.06f + 0.018f * float(i);  // out of step, or every spin would look like a win
    }
    // Added after the reels to lie over them; the clear fill lets the symbols show through and
    // leaves only the frame.
    AddPlate(glass, "Pay Line", Centered({0, 0}, {608, 146}), Color::Clear).plate = {
        .radius = 10, .frameWidth = 5, .frameColor = lacquer};
    AddTrimmed(body, "Tray", Centered({0, -345}, {380, 96}), recess, 30);
    AddPayTable(cabinet.side, game);

    Picture& lever = AddSign(cabinet.stage, SpriteRef(), Centered({358, 10}, {96, 480}));
    // AddSign takes no name, so the object is named here.
    lever.Object().name = "Lever";
    game._pullHandle = MakeControl(lever, MiniGamePictures::Lever());
    // Replaces the press sound of the lever only; the start key keeps the one it has.
    game._pullHandle->_downClip = MiniGameSounds::Get().lever;
    game._pullButton = MakeControl(cabinet.AddStartKey("MiniGames.Spin"), MiniGamePictures::StartKey());
    for (const auto& control : {game._pullHandle, game._pullButton})
        control->OnUp.Subscribe(game, [&game] { game.TrySpin(); });

    SlotMachineSpace::SlotMachine& window = root.Add<SlotMachineSpace::SlotMachine>();
    window._gameController = game;
    cabinet.Finish(window, game);
}

}  // namespace

const Template Content::SlotMachineWindow("Slot Machine", BuildSlotMachine);
