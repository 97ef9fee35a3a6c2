// The game client.
#include "content/Content.h"
#include "content/testing/DeveloperScenes.h"
#include "engine/audio/Audio.h"
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/device/RunRecord.h"
#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/scene/Scenes.h"
#include "engine/sdk/MaxSdk.h"
#include "engine/storage/Files.h"
#include "engine/window/Window.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/startup/GameInitializer.h"
#include "game/startup/LaunchHooks.h"

// Everything that writes to the data folder comes after the folder is claimed, and the device
// profile and window are set up before the first scene loads. The frame loop's result becomes the
// exit code.
int main(int argc, char** argv) {
    engine::Options options("halvex", "the game", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where this player's files are kept");
    const std::string backend =
        options.Url("backend", "", "one server that stands in for all outside ones, such as halvex-backend");
    const bool isHeadless = options.Flag("headless", "runs without a window");
    const std::string kind =
        options.Choice("device", {"phone", "pc"}, "touch controls or keyboard; otherwise pc in a window");
    const bool hasAds = options.Flag("ads", "the ad network has ads, each of which passes in a second");
    const bool skipsAds = options.Flag("ads-end-early", "the same, but each is closed before its reward");
    const bool adsFail = options.Flag("ads-fail", "the same, but none can be displayed");
    const std::string scene =
        options.Choice("scene", Content::DeveloperScenes::Names(), "a scene for testers, in place of the lobby");
    const int width = options.Number("width", "PIXELS", 1280, "of the picture, also without a window", 1);
    const int height = options.Number("height", "PIXELS", 720, "of the picture", 1);
    const int shift =
        options.Number("shift", "PIXELS", 0, "from the middle of the display, so that no window hides another");
    // A value here means that the program is to end now with that exit code. No folder has been
    // chosen or claimed by this point.
    if (auto exitCode = options.Finish()) return *exitCode;

    try {
        engine::SetDataFolder(data);
    } catch (const std::exception& error) {
        engine::Log::Error("{}", error.what());
        return 1;
    }
    // One running copy per data folder: a second one stops here with exit code 1, before it begins
    // a run record among the first one's files.
    if (!engine::ClaimDataFolder()) {
        engine::Log::Error("Another halvex keeps its files in {}: end it, or name another folder with --data", data);
        return 1;
    }
    engine::RunRecord::Begin();
    engine::QuitOnSignals();
    engine::Android::ListenForCallToFront();
    // Without --backend the hosts stay as they are.
    if (!backend.empty()) URIAddresses::Hosts() = ServiceHosts::At(backend);
    // Any one of the three flags gives ads, so --ads-end-early works without --ads: it yields
    // hasAds true, failsToDisplay false and rewards 0. With --ads-fail alone, hasAds and
    // failsToDisplay are true and rewards stays 1.
    engine::MaxSdk::Answers() = {
        .hasAds = hasAds || skipsAds || adsFail, .failsToDisplay = adsFail, .rewards = skipsAds ? 0 : 1};
    Content::Register();
    if (!scene.empty()) {
        Content::DeveloperScenes::Register();
        GameInitializer::StartIn(scene);
    }

    auto& device = engine::DeviceProfile::Current();
    device.productName = "Halvex";
    device.packageId = "com.halvex.arena";
    device.appVersion = Content::Version;
    engine::Screen::Set({width, height});
    if (!isHeadless) {
        engine::Window::Open({.title = device.productName, .width = width, .height = height, .shift = shift});
    }
    // Must follow the opening of the window, because without --device the answer depends on it: a
    // window makes the device a pc, and --headless makes it a phone. An explicit --device wins in
    // both cases.
    const bool isPc = kind.empty() ? engine::Window::IsOpen() : kind == "pc";
    device.kind = isPc ? engine::DeviceKind::Pc : engine::DeviceKind::Phone;
    if (engine::Window::IsOpen()) engine::Audio::OpenDevice();
    engine::Log::Info("halvex runs {}", engine::Window::IsOpen() ? "in a window" : "without a window");

    LaunchHooks::BeforeFirstScene();
    engine::Scenes::Load(0);
    return engine::FrameLoop::Run();
}
