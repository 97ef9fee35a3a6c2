// One play of each mini-game, as a row of pictures.
#include "content/minigames/Machines.h"
#include "game/sdk/minigames/MiniGame.h"
#include "game/shop/minigames/GameControllerBase.h"
#include "tests/demo/view/Viewer.h"
#include "tests/support/Finger.h"
#include "tests/windows/WindowList.h"

namespace engine::test {

// Starts the game with a tap and takes one picture after each wait in framesBetween, then one with
// the popup open and one after the reward is claimed. Slots has four waits, so it yields Slots0 to
// Slots5, the first four at 12, 132, 182 and 242 frames after the tap.
static void DrawPlay(Viewer& viewer, const std::string& name, const Template& window, std::vector<int> framesBetween) {
    if (!viewer.Wants(name)) return;
    Frames& frames = viewer.stage.frames;
    SceneObject& root = WindowList::Show({name, [&](auto&) -> SceneObject& { return window.Instantiate(); },
                                          [](SceneObject& made, Frames&) { made.Get<MiniGames::MiniGame>()->Open(); }},
                                         viewer.stage);
    MiniGames::GameControllerBase& game = *root.GetInChildren<MiniGames::GameControllerBase>();
    game.SetPaidStart(0);
    Finger(frames).Tap(*root.Find("Window/Panel/Start"));
    int picture = 0;
    // The counter is shared by all calls, so the numbers run on from the play into the popup.
    const auto save = [&](int after) {
        frames.Run(after);
        viewer.Save(fmt::format("{}{}", name, picture++));
    };
    for (const int after : framesBetween) save(after);
    // If the popup does not open in time, the row simply ends with the pictures of the play.
    if (!frames.RunUntil([&] { return game._popupPanel->Object().IsActive(); }, 8)) return;
    save(20);
    game.ClaimReward();
    save(15);
}

static const View plays("minigame", [](Viewer& viewer) {
    DrawPlay(viewer, "Slots", Content::SlotMachineWindow, {12, 120, 50, 60});
    DrawPlay(viewer, "Wheel", Content::LuckyWheelWindow, {12, 120, 80, 55});
    DrawPlay(viewer, "Knife", Content::HitRewardWindow, {0, 3, 60, 105});
    DrawPlay(viewer, "Drop", Content::CoinDropWindow, {20, 35, 35, 80});
});

}  // namespace engine::test
