/*
 * Builds the hidden countdown window for an ad break and hands its parts to the AdBreak component.
 */
#include "content/ui/AdBreakOverlay.h"

#include "content/ui/MenuParts.h"
#include "engine/ui/Canvas.h"
#include "game/input/MenuKeysBlocker.h"

using namespace engine;

AdBreak& Content::AddAdBreak() {
    // The component sits on this root, which stays active while the content beneath it is switched
    // on and off.
    SceneObject& root = SceneObject::Create("Ad Break");
    SceneObject& content = ui.Screen("Countdown", Style::Popups, &root).Object();
    Picture& cover = AddBlocker(content, "Cover", Color::Black.WithAlpha(0.75f));
    SceneObject& panel = ui.Panel(content, "Panel", Placement::At(Anchor::Center, {0, 0}, {760, 180})).Object();
    Label& timer = ui.Text(panel, "Timer", "", Placement::Fill({40, 20}), TextLook::Title, Anchor::Center);
    timer.SetSizeRange(ui.theme.textSize, ui.theme.titleSize);
    timer.SetFitsSize(true);
    content.SetActive(false);
    // Sits on the content, so it goes on and off with the window.
    content.Add<MenuKeysBlocker>();
    return root.Add<AdBreak>([&](AdBreak& made) {
        made._content = content;
        made._bg = cover;
        made._timer = timer;
    });
}
