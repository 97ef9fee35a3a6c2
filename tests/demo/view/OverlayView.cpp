// The overlays that every scene has: the menu, a toast, connection problems and, on a phone, the stick under a finger.
#include "content/scenes/MainCamera.h"
#include "content/ui/SceneUi.h"
#include "content/ui/TouchControls.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/character/controls/ShooterStateController.h"
#include "game/localisation/LocalizationManager.h"
#include "game/ui/MainScreen.h"
#include "game/ui/Notification.h"
#include "game/ui/UiController.h"
#include "tests/demo/view/Viewer.h"

namespace engine::test {

static const View overlays("overlay", [](Viewer& viewer) {
    const auto save = [&](const char* name) {
        viewer.stage.frames.Run(40);
        if (viewer.Wants(name)) viewer.Save(name);
    };
    viewer.stage.Load([] {
        Content::AddMainCamera();
        SceneObject::Create("Controls").Add<ShooterStateController>();
        Content::AddSceneUi();
        Content::AddMatchTouchControls();
    });

    if (DeviceProfile::Current().kind == DeviceKind::Phone) {
        auto& fingers = *EventSystem::Current();
        fingers.Press(0, {500, 400});
        fingers.Move(0, {530, 430});
        fingers.Move(0, {650, 590});
        save("Stick");
        fingers.Release(0, {650, 590});
    }

    auto& menu = *UiController::Instance()->MainScreen()->_mainMenuWindow;
    Notification::Send(LocalizationManager::GetText("Connection.Notice.MatchEnterFailed"));
    menu.Open();
    save("Menu");
    menu.Close();

    // Each has a higher priority than the one before, and replaces it.
    auto& connection = *Project::App::ClientApp::InstallAppLayer()->status;
    connection.ShowStall({}, true);
    save("Stalled");
    connection.ShowSavingStopped("payload_too_large", "");
    save("SavingStopped");
    connection.ShowSession(Project::Net::Api::SessionEndReason::Replaced);
    save("Replaced");
});

}  // namespace engine::test
