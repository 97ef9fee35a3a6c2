// The real tutorial, started as the app starts it, on a stepped clock and with a save storage in memory.
#pragma once

#include "content/scenes/LoadScreenWidgets.h"
#include "content/tutorial/Tutorial.h"
#include "engine/input/DeviceFeed.h"
#include "game/analytics/collector/AnalyticsEvent.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/tutorial/TutorialSession.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/game/support/Stage.h"
#include "tests/game/support/StuckStorage.h"
#include "tests/support/Finger.h"

#include <gmock/gmock.h>

namespace engine::test {

// The steps of the constructor depend on their order: web pages first, then the loader that reads
// them, then the save service. A test calls Launch, acts through the session's widgets and asks
// Exit how it ended.
class TutorialFixture : public testing::Test {
protected:
    explicit TutorialFixture(DeviceKind device = DeviceKind::Pc) : stage(device) {
        // The version is part of the configuration path below: 1.9.0 gives "Prodaction_1.9.0A".
        DeviceProfile::Current().appVersion = "1.9.0";
        web.pages["/v1/region"] = {R"({"country_code":"RU"})"};
        for (const char* file : {"PlayerSettings", "RoomSettings", "GameSettings", "LaunchConfig"}) {
            web.pages[fmt::format("/Kordel_Config/Prodaction_1.9.0A/{}.json", file)] = {"{}"};
        }
        SceneObject::Create("Config").Add<NetworkConfigLoader>();
        frames.RunUntil([] { return NetworkConfigLoader::Instance().loadComplete(); });
        Content::BuildLoadScreen();
        PlayerSaveService::Install(std::make_shared<PlayerSaveService>(storage));
        PlayerSaveService::Instance()->LoadAsync().Forget();
        RAnalytics::Observed().SubscribeForever([this](const AnalyticsEvent& event, bool) { Note(event); });
        // Drops what the setup logged, so that tests which count errors see the tutorial's own.
        log.lines.clear();
    }

    // May be called again within a test; the new run takes the place of the old one. Ten frames
    // let it get going.
    void Launch(TutorialLaunchMode mode = TutorialLaunchMode::Auto) {
        _run = FirstSessionTutorial::RunAsync(FirstSessionTutorial::Prepare(settings, mode, {}), {});
        frames.Run(10);
    }
    /// None while it still runs after that time.
    std::optional<TutorialExit> Exit(double seconds = 5) {
        if (!frames.RunUntil([&] { return _run->IsDone(); }, seconds)) return std::nullopt;
        return _run->Result();
    }

    // Valid only while a tutorial scene is up, since the active session is used without a check.
    static TutorialSession& Session() { return *TutorialSession::Active(); }
    static TutorialUi& Ui() { return *Session()._ui; }
    static PlayerProgress& Progress() { return DataBase::PlayerData().progress; }

    /// Down and up within one frame.
    void Hit(Button key) {
        DeviceFeed::Push(ButtonEvent{key, true});
        DeviceFeed::Push(ButtonEvent{key, false});
        frames.Run(3);
    }
    void Hold(Button key, double seconds) {
        DeviceFeed::Push(ButtonEvent{key, true});
        frames.Run(int(seconds / 0.02));
        DeviceFeed::Push(ButtonEvent{key, false});
        frames.Run(2);
    }
    void Tap(const Ref<Component>& widget) { Finger(frames).Tap(widget->Object()); }
    bool ResultOpens(double seconds = 10) {
        return frames.RunUntil([] { return Ui().Result()._window->IsActive(); }, seconds);
    }

    Stage stage;
    // A shorthand into the stage, which therefore has to be declared first.
    Frames& frames = stage.frames;
    FakeWeb web;
    LogRecorder log;
    const std::shared_ptr<StuckStorage> storage = std::make_shared<StuckStorage>();
    // A copy of the asset, so a test can change the scene or content key without touching the
    // settings of other tests.
    const std::shared_ptr<TutorialSettings> settings =
        std::make_shared<TutorialSettings>(*Assets::Find<TutorialSettings>(Tutorial::SettingsKey));
    std::vector<std::string> events;  ///< the tutorial's, as "name key=value ..."

private:
    // Keeps only events that start with "tutorial_" and cuts those 9 characters: "tutorial_exit"
    // with exit=battle becomes "exit exit=battle".
    void Note(const AnalyticsEvent& event) {
        if (!event.eventName.starts_with("tutorial_")) return;
        std::string& line = events.emplace_back(event.eventName.substr(9));
        for (const auto& [key, value] : event.properties) line += fmt::format(" {}={}", key, value);
    }

    std::optional<Task<TutorialExit>> _run;
};

}  // namespace engine::test
