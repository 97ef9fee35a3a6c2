// Walks the lobby without a network. Not shipped.
//   demo_lobby                opens a window; W, A, S, D, Space, C and Shift move, the right mouse button looks around
//   demo_lobby FOLDER [STOP]  draws what a player sees there into files, and says what a picture costs
#include "content/Content.h"
#include "content/characters/LobbyCharacters.h"
#include "content/scenes/LobbyScene.h"
#include "content/sounds/GameMixer.h"
#include "engine/Engine.h"
#include "engine/device/DeviceProfile.h"
#include "engine/draw/ImageFile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/window/Window.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/InputListeneer.h"
#include "game/input/InputListenerInitializer.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/skins/CharacterSkinsStorage.h"

#include <fmt/format.h>

#include <chrono>
#include <ctime>
#include <fstream>

using namespace engine;

namespace {

// Null until main sets it for drawing into files. Run needs it; the mode with a window does not
// use it.
std::shared_ptr<SteppedClock> stepped;

// Simulated time in steps of a sixtieth of a second, as fast as the machine can go. Half a second
// takes about 30 frames.
void Run(double seconds) {
    for (double time = 0; time < seconds; time += 1 / 60.0) {
        stepped->Advance(1 / 60.0);
        FrameLoop::RunFrame();
    }
}

/// One player in each kind of clothes.
void AddCompany() {
    const char* skins[] = {"Flamingo", "Ninja",  "Astronaut", "GoldRush", "Champion",
                           "SwatBlue", "Bandit", "Commander", "DesertFox"};
    for (int i = 0; const char* skin : skins) {
        // Runs from -4 to 4 for the nine skins. They stand in a shallow arc: the middle one at z
        // -7, facing 180 degrees, the outer ones at x -4.4 and 4.4, z -8.2, turned to 204 and 156.
        const float aside = float(i++) - 4;
        auto& player =
            Content::LobbyRemoteCharacter.Instantiate({aside * 1.1f, 0, -7 - std::abs(aside) * 0.3f}, Identity);
        player.Get<RemoteLobbyController>()->ForceSetPosition(player.Position(), 180 - aside * 6);
        player.GetInChildren<CharacterSkinSetterTPS>()->SetSkin(skin);
        auto card = player.GetInChildren<NetworkPlayerInfo>();
        card->_name->SetText(skin);
        // The counter has already moved on, so the ratings go from 150 to 1350.
        card->_ratingText->SetText(std::to_string(i * 150));
    }
}

struct Cost {
    double spent, own, all;  ///< time; work of this thread; work of all

    // Readings of three clocks in milliseconds. Only the difference between two of them means
    // anything.
    static Cost Now() {
        auto read = [](clockid_t clock) {
            timespec time;
            clock_gettime(clock, &time);
            return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
        };
        return {read(CLOCK_MONOTONIC), read(CLOCK_THREAD_CPUTIME_ID), read(CLOCK_PROCESS_CPUTIME_ID)};
    }
};

/// Frames as a player sees them, where there is a display for them. Of many the best counts, since others work on the
/// same machine.
void Draw(const std::string& folder, const char* name) {
    // Opened at the first stop and kept for the rest. It does not wait for the display, or the
    // refresh rate would hide the real cost.
    if (std::getenv("DISPLAY") && !Window::IsOpen()) Window::Open({.title = "Lobby demo", .waitsForDisplay = false});
    Graphics::Capture();  // the first one takes its time
    Cost best{1e9, 1e9, 1e9};
    // The clock is not advanced here, so all 40 frames and the picture saved below show the moment
    // at which Run stopped.
    for (int i = 0; i < 40; ++i) {
        const Cost begin = Cost::Now();
        // Without a window a frame alone draws nothing to look at, so a capture stands for that
        // work.
        if (!Window::IsOpen()) Graphics::Capture();
        FrameLoop::RunFrame();
        const Cost end = Cost::Now();
        // Each column keeps its own minimum, so the three numbers may come from different frames.
        best = {std::min(best.spent, end.spent - begin.spent), std::min(best.own, end.own - begin.own),
                std::min(best.all, end.all - begin.all)};
    }
    fmt::print("{:10} {:5.1f} ms a picture, {:5.1f} ms of work on this thread, {:5.1f} on all\n", name, best.spent,
               best.own, best.all);
    // The folder has to exist: a stream does not create it, and a failed opening says nothing.
    std::ofstream(folder + "/" + name + ".png", std::ios::binary) << EncodePng(Graphics::Capture());
}

// An empty name visits every stop; a name that is not in the table draws nothing.
void Visit(const std::string& folder, const std::string& only) {
    struct Stop {
        const char* name;
        Vector3 feet;
        float yaw, pitch;
        InputMotion input = {};
        double seconds = 0.7;
    };
    constexpr InputButton held{.pressed = true};
    // The last two values are the input held and for how long, by default none and 0.7 s. The jump
    // lasts 0.35 s, about 21 frames, to be caught in the air.
    const Stop stops[] = {
        {"arrival", {0, 0, -13}, 0, 6},
        {"company", {0, 0, -9.6f}, 0, 6},
        {"walk", {-2, 0, -9}, 60, 8, {.move = {0, 1}}},
        {"run", {-6, 0, -4}, 90, 8, {.move = {0, 1}, .sprint = held}},
        {"jump", {3, 0, -9}, -30, 6, {.move = {0, 1}, .jump = held}, 0.35},
        {"crouch", {6, 0, 7}, 120, 10, {.move = {0, 1}, .crouch = held}, 0.5},
        {"climb", {6.6f, 0, 12.9f}, 0, -4, {.move = {0, 1}}, 1},
        {"terrace", {-2, 3.5f, 17}, 165, 12},
        {"club", {0, 0, 15.5f}, 10, 6},
        {"tower", {19.5f, 4, 3}, -120, 14},
        {"market", {-12, 0, 1.5f}, -80, 6},
        {"dance", {-10, 0, 6}, -50, 10},
        {"corner", {-6.8f, 0, 20}, 130, 4},
        {"tunnel", {14.3f, 0, 1.2f}, 0, 6, {.move = {0, 1}, .crouch = held}, 1.6},
        {"ramp", {-9.6f, 0, 10}, 0, 6, {.move = {0, 1}, .sprint = held}, 1.5},
        {"stairs", {9.6f, 0, 11.5f}, 0, 6, {.move = {0, 1}}, 1.5},
        {"front", {-14, 0, -2}, 200, 4, {.move = {0, -1}}, 0.8},
    };
    AddCompany();
    // Asks for the controller at each use, so no pointer is kept from one stop to the next.
    auto body = [] { return PlayerComponents::Instance()->_ownerController; };
    for (const Stop& stop : stops) {
        if (!only.empty() && only != stop.name) continue;
        // Released before the respawn, or the motion of the last stop would carry the player away
        // from the new one while things settle.
        InputListeneer::SetInputMotion({});
        body()->Respawn(stop.feet, stop.yaw, stop.pitch);
        Run(0.6);
        // Stays set while the picture is drawn, so the player is seen in the middle of the motion.
        InputListeneer::SetInputMotion(stop.input);
        Run(stop.seconds);
        Draw(folder, stop.name);
    }
}

}  // namespace

int main(int count, char** arguments) {
    Content::Register();
    DeviceProfile::Current().kind = DeviceKind::Pc;
    if (const char* level = std::getenv("QUALITY")) Quality::SetLevel(std::atoi(level));
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    Content::AddAudioController(SceneObject::Create("Volumes")).Init();
    // Writes into the player data set just above, so it cannot come earlier.
    if (const char* skin = std::getenv("SKIN")) DataBase::PlayerData().progress.characterSkins.selectSkinKey = skin;
    auto skins = Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
    DataBase::SetStaticData({.characterSkinsStorage = skins,
                             .ratingSpriteCollection = Assets::Find<RatingSpriteCollection>("RatingSpriteCollection")});
    skins->Init().Forget();
    Scenes::Load(Content::OfflineLobbySceneName);

    // Without a folder the lobby is played in real time, with the listener for keys and mouse;
    // with one, the stops set the input themselves.
    if (count < 2) {
        if (!Window::Open({.title = "Lobby demo"})) return 1;
        SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
        return FrameLoop::Run();
    }
    stepped = std::make_shared<SteppedClock>();
    // From here on time moves only when Run advances it.
    Time::UseClock(stepped);
    Run(0.5);
    // Counts processor time of all threads, not time passed. Two seconds are about 120 frames, so
    // 600 ms of work would print as 5 ms a frame.
    const std::clock_t begin = std::clock();
    Run(2);
    fmt::print("{:.2f} ms a frame that nobody sees\n", double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC / 120);
    Visit(arguments[1], count > 2 ? arguments[2] : "");
    return 0;
}
