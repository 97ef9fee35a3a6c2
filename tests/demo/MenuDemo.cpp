// Pictures of what every scene has over it, in a language with long words and in one with many signs: the menu, the
// settings, a message, trouble with the connection and, on a phone, the controls.
// Usage: demo_menus FOLDER phone|desktop
#include "content/Content.h"
#include "content/ui/SceneUi.h"
#include "content/ui/TouchControls.h"
#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/ui/events/EventSystem.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/character/controls/ShooterStateController.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/localisation/LocalizationManager.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"
#include "game/ui/MainScreen.h"
#include "game/ui/Notification.h"
#include "game/ui/UiController.h"

#include <fstream>
#include <iostream>

using namespace engine;
using Project::Net::Api::SessionEndReason;

namespace {

// Real time, unlike a count of frames: how many frames run depends on the machine. The end is
// fixed once, and the last frame may overrun it a little.
void Wait(double seconds) {
    for (const double end = Time::Real() + seconds; Time::Real() < end;) FrameLoop::RunFrame();
}

void Save(const std::string& path) {
    // Gives what was changed just before the call time to be laid out and drawn.
    for (int frame = 0; frame < 3; ++frame) FrameLoop::RunFrame();
    std::ofstream(path, std::ios::binary) << EncodePng(Graphics::Capture());
    std::cout << path << "\n";
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: demo_menus FOLDER phone|desktop\n";
        return 1;
    }
    const std::string folder = arguments[1], device = arguments[2];
    // Any other word means a desktop, though the word itself still goes into the file names.
    const bool isPhone = device == "phone";
    DeviceProfile::Current().kind = isPhone ? DeviceKind::Phone : DeviceKind::Pc;
    DeviceProfile::Current().appVersion = "1.0";
    // Set before any scene is built, so the widgets are made for this size from the start.
    Screen::Set(isPhone ? Vector2(2400, 1080) : Vector2(1280, 720));

    Content::Register();
    ProjectSdkLocalization::Initialize();
    SceneObject::Create("Events").Add<EventSystem>();
    SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>();
    SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
    Wait(0.2);
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    StaticData data;
    data.mobileControlsLayouts = Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults");
    DataBase::SetStaticData(data);

    SceneObject& eye = SceneObject::Create("Eye");
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    // Only stores how to build the scene under this name; loading it by the same name below runs
    // the function.
    Scenes::Register("Menus", [] {
        SceneObject::Create("Controls").Add<ShooterStateController>();
        Content::AddSceneUi();
        Content::AddMatchTouchControls();
    });
    Scenes::Load("Menus");
    Wait(0.5);

    // This and the menu are fetched once and used for both languages, so they must outlive the
    // loop. The menu comes from the scene, which is why the scene is loaded and given half a
    // second first.
    auto& connection = *Project::App::ClientApp::InstallAppLayer()->status;
    auto& menu = *UiController::Instance()->MainScreen()->_mainMenuWindow;
    // A phone gives ten pictures in each language, a desktop eight, as it has no touch controls to
    // show.
    for (auto [language, name] : {std::pair{Language::German, "de"}, std::pair{Language::Japanese, "ja"}}) {
        LocalizationManager::SetLanguage(language);
        const std::string path = folder + "/" + device + "-" + name + "-";
        if (isPhone) {
            Save(path + "resting.png");
            auto& fingers = *EventSystem::Current();
            // The finger goes down, moves a little, then ends 150 to the right and 190 up from
            // where it began. It stays down until the picture is taken, so the controls are seen
            // in use.
            fingers.Press(0, {500, 400});
            fingers.Move(0, {530, 430});
            fingers.Move(0, {650, 590});
            Wait(0.1);
            Save(path + "controls.png");
            // Otherwise the finger would still be down in the pictures of the menu.
            fingers.Release(0, {650, 590});
        }
        // Sent just before the menu opens, so that one picture shows both.
        Notification::Send(LocalizationManager::GetText("Connection.Notice.MatchEnterFailed"));
        menu.Open();
        Wait(0.8);
        Save(path + "menu.png");
        // The order counts: the first button opens the settings, where the others are. Each name
        // also becomes part of a file name, such as phone-de-Menu.Settings.png.
        for (const char* pressed : {"Menu.Settings", "Settings.Controls", "Settings.Sound", "Settings.Graphics"}) {
            for (const auto& button : Scenes::FindAll<PushButton>()) {
                // Goes by the name of the object and not by its text, which changes with the
                // language.
                if (button->Object().name == pressed) button->Click();
            }
            Wait(0.3);
            Save(path + pressed + ".png");
        }
        // Clears the view for the notices about the connection.
        for (const auto& window : Scenes::FindAll<UI::Window>()) window->Close();

        // Each is more important than the one before, and so takes its place.
        connection.ShowStall({}, true);
        Save(path + "stalled.png");
        connection.ShowSavingStopped("payload_too_large", "");
        Save(path + "saving.png");
        connection.ShowSession(SessionEndReason::Replaced);
        Save(path + "replaced.png");
        // The session and the stall are taken back, and frames run for a while, before the next
        // language begins.
        connection.ClearSession();
        connection.ClearStall();
        Wait(0.3);
    }
    return 0;
}
