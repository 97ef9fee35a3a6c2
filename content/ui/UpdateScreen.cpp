#include "content/ui/UpdateScreen.h"

#include "content/ui/MenuParts.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/config/AppUpdateGate.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/startup/update/UpdateNoticeLauncher.h"
#include "game/startup/update/UpdateNoticeWindow.h"
#include "game/startup/update/UpdateRequiredScreen.h"

using namespace engine;

namespace {

/// It may appear before the texts are loaded.
void Localise(SceneObject& label, std::string key) {
    label.Add<Tessaro::LocalisationText>([&](Tessaro::LocalisationText& text) { text._key = std::move(key); });
}

/// A panel over the darkened game, with the texts "AppUpdate.NAME.Title" and ".Body".
SceneObject& AddMessage(SceneObject& screen, float darkness, const std::string& name) {
    Content::AddBlocker(screen, "Cover", Color::Black.WithAlpha(darkness));
    SceneObject& panel = ui.Panel(screen, "Panel", Placement::At(Anchor::Center, {0, 0}, {900, 460})).Object();
    const auto add = [&](const char* part, const Placement& place, TextLook look) {
        Localise(ui.Text(panel, part, "", place, look, Anchor::Center).Object(), "AppUpdate." + name + "." + part);
    };
    add("Title", Placement::Side(Anchor::Top, 80, {48, 0, 48, 44}), TextLook::Title);
    add("Body", Placement::Fill({60, 150, 60, 130}), TextLook::Normal);
    return panel;
}

PushButton& AddButton(SceneObject& panel, const char* key, float position, ButtonLook look) {
    PushButton& button = ui.Button(panel, key, "", Placement::At(Anchor::Bottom, {position, 48}, {380, 84}), look);
    Localise(*button.Object().Find("Text"), key);
    return button;
}

void BuildRequiredScreen(SceneObject& root) {
    SceneObject& screen = ui.Screen("Screen", Style::Update, &root).Object();
    SceneObject& panel = AddMessage(screen, 0.8f, "Required");
    Rectangle::Of(panel).SetAnchoredPosition({0, -80});  // clear of the load screen's logo
    PushButton& update = AddButton(panel, "AppUpdate.Update", 0, ButtonLook::Accent);
    root.Add<UpdateRequiredScreen>([&](UpdateRequiredScreen& required) { required._updateButton = update; });
}

}  // namespace

void UpdateScreen::Register() {
    Assets::Register<Template>(AppUpdateGate::RequiredScreenResource, {}, [] {
        return std::make_shared<Template>("Update Required Screen", BuildRequiredScreen);
    });
}

void UpdateScreen::AddNotice() {
    SceneObject& screen = ui.Screen("Update Notice", Style::Popups).Object();
    SceneObject& panel = AddMessage(screen, 0.5f, "Notice");
    auto& window = screen.Add<UpdateNoticeWindow>([&](UpdateNoticeWindow& notice) {
        notice._laterButton = AddButton(panel, "AppUpdate.Later", -210, ButtonLook::Quiet);
        notice._updateButton = AddButton(panel, "AppUpdate.Update", 210, ButtonLook::Accent);
    });
    screen.SetActive(false);
    SceneObject::Create("Update Notice Launcher").Add<UpdateNoticeLauncher>([&](UpdateNoticeLauncher& launcher) {
        launcher._window = window;
    });
}
