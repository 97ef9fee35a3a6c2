#include "content/ui/Toast.h"

#include "content/sounds/GameMixer.h"
#include "content/ui/MenuParts.h"
#include "engine/audio/Waves.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/ui/Notification.h"

using namespace engine;
using namespace Content;

namespace {

AudioClipPtr Sound() {
    using namespace waves;
    return AudioClip::Create("Toast", 0.6, Louder(Mix({Chime(659, 0.07f), Later(Chime(988, 0.07f), 0.08f)}), 0.5f));
}

SceneObject& AddToastPoint(SceneObject& canvas, const char* name, float y) {
    return AddArea(canvas, name, Placement::At(Anchor::Top, {0, y}, {0, 0}));
}

}  // namespace

void Content::AddToast() {
    Canvas& canvas = ui.Screen("Messages", Style::Notices + 1);
    canvas.receivesPointers = false;
    SceneObject& object = canvas.Object();
    Picture& strip = ui.Panel(object, "Strip", Placement::At(Anchor::Top, {0, -UsualToastTop}, {880, 84}));
    strip.plate.radius = 42;
    strip.color.a = 1;
    Label& text = ui.Text(strip.Object(), "Text", "", Placement::Fill({44, 10}), TextLook::Normal, Anchor::Center);
    text.SetSizeRange(20, ui.theme.textSize);
    text.SetFitsSize(true);
    SwitchWithin(strip.Object(), 0.25f);
    const Ref<FadePanel> fade = strip.Object().Add<FadePanel>();

    SwitchWithin(object, 0.35f);
    object.Add<Notification>([&](Notification& toast) {
        toast._text = text;
        toast._hidingTime = 3.5f;
        toast._audio = AddSource(object);
        toast._audio->clip = Sound();
        toast._fadePanel = fade;
        toast._startP = AddToastPoint(object, "Start", 60);
        toast._endP = AddToastPoint(object, "End", -UsualToastTop);
    });
}

void Content::SetToastTop(float distance) {
    if (const auto toast = Scenes::FindFirst<Notification>()) {
        Rectangle::Of(*toast->_endP).SetAnchoredPosition({0, -distance});
    }
}
