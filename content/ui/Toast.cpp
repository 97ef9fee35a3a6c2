/*
 * Builds the strip for messages and lets a scene lower it for a time. The strip hangs from an
 * anchor without size, and Notification gets its label, sound, fade and two marker points.
 * MoveToast puts a component on another object, which shifts that anchor when enabled and puts it
 * back when disabled.
 */
#include "content/ui/Toast.h"

#include "content/sounds/GameMixer.h"
#include "content/ui/MenuParts.h"
#include "engine/audio/Waves.h"
#include "engine/ui/Canvas.h"
#include "game/ui/Notification.h"

using namespace engine;
using namespace Content;

namespace {

AudioClipPtr Sound() {
    using namespace waves;
    // Two chimes, the second a fifth higher (988 / 659 is about 1.5) and starting 0.08 later.
    return AudioClip::Create("Toast", 0.6, Louder(Mix({Chime(659, 0.07f), Later(Chime(988, 0.07f), 0.08f)}), 0.5f));
}

class ToastShift : public Component {
public:
    // Set by the scene
    Ref<Rectangle> _toast;
    float _top = 0;

    void OnEnable() override {
        // Read anew at each enabling, so that the strip returns to where it stood just before.
        _usual = _toast->AnchoredPosition();
        // Up is positive and the anchor is the top edge, so a top of 120 becomes -120.
        _toast->SetAnchoredPosition({0, -_top});
    }
    void OnDisable() override {
        // The strip may be gone first when a scene is torn down.
        if (_toast) _toast->SetAnchoredPosition(_usual);
    }

private:
    Vector2 _usual{0};
};

}  // namespace

Rectangle& Content::AddToast() {
    Canvas& canvas = ui.Screen("Messages", Style::Notices + 1);
    canvas.receivesPointers = false;
    SceneObject& object = AddArea(canvas.Object(), "Toast", Placement::At(Anchor::Top, {0, -34}, {0, 0}));
    Picture& strip = ui.Panel(object, "Strip", Placement::At(Anchor::Top, {0, 0}, {880, 84}));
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
        // Start lies 94 above End. Both are children of the toast, so they follow when it is
        // lowered.
        toast._startP = AddArea(object, "Start", Placement::At(Anchor::Top, {0, 94}, {0, 0}));
        toast._endP = AddArea(object, "End", Placement::At(Anchor::Top, {0, 0}, {0, 0}));
    });
    return Rectangle::Of(object);
}

void Content::MoveToast(Rectangle& toast, SceneObject& shown, float top) {
    shown.Add<ToastShift>([&](ToastShift& shift) {
        shift._toast = toast;
        shift._top = top;
    });
}
