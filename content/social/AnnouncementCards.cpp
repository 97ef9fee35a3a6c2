#include "content/social/AnnouncementCards.h"

#include "content/hud/HudParts.h"
#include "game/menus/lobby/Announcements.h"
#include "game/ui/ScreenUI.h"

using namespace engine;
using namespace Content;
using namespace Quorvane::Announcements;

static const WidgetKit& ui = Style::Widgets();

template <class Kind>
static Kind& AddCard(SceneObject& column, const char* name, float headerMargin) {
    SceneObject& card = AddPlate(column, name, Placement::Sized(0, 148), Style::Unselected, 20).Object();
    card.SetActive(false);
    AddIconButton(card, "Close", Icon::Close, Placement::At(Anchor::TopRight, {-10, -10}, {52, 52}))
        .clicked.Subscribe(card, [&card] { card.SetActive(false); });
    return column.Parent()->Add<Kind>([&](Kind& announcement) {
        announcement._fileName = fmt::format("Announcements/{}.json", name);
        announcement._mainObject = card;
        announcement._header =
            AddReadout(card, "Header", Placement::Side(Anchor::Top, 48, {24, 0, headerMargin, 12}), 28, Anchor::Left);
        announcement._text =
            AddValue(card, "Text", Placement::Fill({24, 12, 24, 64}), TextLook::Small, Anchor::TopLeft);
        announcement._text->SetSizeRange(14, 24);
        announcement._text->catchesPointers = false;
    });
}

SceneObject& Content::AddAnnouncements() {
    SceneObject& canvas = ui.Screen("Announcements", Style::Hud + 1).Object();
    SceneObject& column = ui.Column(canvas, "Cards", Placement::At(Anchor::Top, {-20, -132}, {500, 308})).Object();
    column.Add<UI::ScreenSpaceUI>();
    auto& banner = AddCard<AnnouncementBanner>(column, "Banner", 72);
    auto& daily = AddCard<AnnouncementDaily>(column, "Daily", 172);
    daily._timerText =
        AddReadout(*daily._mainObject, "Countdown", Placement::At(Anchor::TopRight, {-70, -12}, {96, 48}), 28);
    canvas.Add<AnnouncementManager>([&](AnnouncementManager& manager) { manager._announcements = {banner, daily}; });
    return canvas;
}
