/*
 * Builds both forms of the request for an update from one common message panel. The required
 * screen is registered as a template and built under a root given later, while the notice goes
 * into the current scene at once, hidden, with a launcher that holds its window.
 */
#include "content/ui/UpdateScreen.h"

#include "content/ui/MenuParts.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/config/AppUpdateGate.h"
#include "game/startup/update/UpdateNoticeLauncher.h"
#include "game/startup/update/UpdateNoticeWindow.h"
#include "game/startup/update/UpdateRequiredScreen.h"

using namespace engine;
using namespace Content;

namespace {

/// A panel over the darkened game.
SceneObject& AddMessage(SceneObject& screen, float darkness, const char* titleKey, const char* textKey) {
    // Made before the panel, so it lies behind it, and keeps touches from the game below.
    AddBlocker(screen, "Cover", Color::Black.WithAlpha(darkness));
    SceneObject& panel = ui.Panel(screen, "Panel", Placement::Sized(900, 460)).Object();
    AddText(panel, titleKey, Placement::Side(Anchor::Top, 80, {48, 0, 48, 44}), TextLook::Title, Anchor::Center);
    AddText(panel, textKey, Placement::Fill({60, 150, 60, 130}), TextLook::Normal, Anchor::Center);
    return panel;
}

// The x counts from the panel's middle. At -210 and 210, buttons 380 wide leave 40 between them
// and end 50 from the edges of the 900 wide panel.
Placement ButtonPlace(float x) { return Placement::At(Anchor::Bottom, {x, 48}, {380, 84}); }

void BuildRequiredScreen(SceneObject& root) {
    // Created under the template's root, so that the screen belongs to what is built from it.
    SceneObject& screen = ui.Screen("Screen", Style::Update, &root).Object();
    SceneObject& panel = AddMessage(screen, 0.8f, "AppUpdate.Required.Title", "AppUpdate.Required.Body");
    Rectangle::Of(panel).SetAnchoredPosition({0, -80});  // clear of the load screen's logo
    PushButton& update = AddButton(panel, "AppUpdate.Update", ButtonPlace(0), ButtonLook::Accent);
    root.Add<UpdateRequiredScreen>([&](UpdateRequiredScreen& required) { required._updateButton = update; });
}

}  // namespace

void UpdateScreen::Register() {
    // Builds no screen yet: the lambda makes a template, which holds the function that fills a
    // root.
    Assets::Register<Template>(AppUpdateGate::RequiredScreenResource, {}, [] {
        return std::make_shared<Template>("Update Required Screen", BuildRequiredScreen);
    });
}

void UpdateScreen::AddNotice() {
    SceneObject& screen = ui.Screen("Update Notice", Style::Popups).Object();
    SceneObject& panel = AddMessage(screen, 0.5f, "AppUpdate.Notice.Title", "AppUpdate.Notice.Body");
    auto& window = screen.Add<UpdateNoticeWindow>([&](UpdateNoticeWindow& notice) {
        notice._laterButton = AddButton(panel, "AppUpdate.Later", ButtonPlace(-210), ButtonLook::Quiet);
        notice._updateButton = AddButton(panel, "AppUpdate.Update", ButtonPlace(210), ButtonLook::Accent);
    });
    screen.SetActive(false);
    // Stands on an object of its own, since the hidden screen's components are inactive along with
    // it.
    SceneObject::Create("Update Notice Launcher").Add<UpdateNoticeLauncher>([&](UpdateNoticeLauncher& launcher) {
        launcher._window = window;
    });
}
