#include "content/ui/UpdateScreen.h"

#include "content/style/Style.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/ads/sdk/LocalisedComponents.h"
#include "game/startup/update/AppUpdateGate.h"
#include "game/startup/update/UpdateRequiredScreen.h"

using namespace engine;

namespace {

/// It may come before the texts are there.
void Localise(SceneObject& label, const char* key) {
    label.Add<Tessaro::LocalisationText>([key](Tessaro::LocalisationText& text) { text._key = key; });
}

void Build(SceneObject& root) {
    const WidgetKit& ui = Style::Widgets();
    SceneObject& screen = ui.Screen("Screen", Style::Update, &root).Object();
    Picture& cover = ui.Panel(screen, "Cover", Placement::Fill());
    cover.color = Color::Black.WithAlpha(0.8f);
    cover.plate = {};

    SceneObject& panel = ui.Panel(screen, "Panel", Placement::At(Anchor::Center, {0, 0}, {900, 460})).Object();
    Localise(
        ui.Text(panel, "Title", "", Placement::Side(Anchor::Top, 80, {48, 0, 48, 44}), TextLook::Title, Anchor::Center)
            .Object(),
        "AppUpdate.Required.Title");
    Localise(ui.Text(panel, "Body", "", Placement::Fill({60, 150, 60, 130}), TextLook::Normal, Anchor::Center).Object(),
             "AppUpdate.Required.Body");
    PushButton& button =
        ui.Button(panel, "Update", "", Placement::At(Anchor::Bottom, {0, 48}, {380, 84}), ButtonLook::Accent);
    Localise(*button.Object().Find("Text"), "AppUpdate.Update");
    root.Add<UpdateRequiredScreen>([&](UpdateRequiredScreen& required) { required._updateButton = button; });
}

}  // namespace

void UpdateScreen::Register() {
    Assets::Register<Template>(AppUpdateGate::RequiredScreenResource, {},
                               [] { return std::make_shared<Template>("Update Required Screen", Build); });
}
