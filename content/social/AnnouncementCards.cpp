/*
 * Builds a screen with three announcement cards in one column and the components that fill them.
 * Each card starts hidden, and its announcement component sits on the canvas rather than on the
 * card, so hiding a card doesn't switch that component off. Two cards have a header and a body
 * that can make them taller; the third has a single line. The manager is added last, because it
 * refers to the three finished announcements.
 */
#include "content/social/AnnouncementCards.h"

#include "content/hud/HudParts.h"
#include "game/menus/lobby/Announcements.h"
#include "game/ui/ScreenUI.h"

using namespace engine;
using namespace Content;
using namespace Quorvane::Announcements;

namespace {

constexpr float textCardHeight = 148;  ///< or more
constexpr float smallestLetters = 14;
constexpr Margins aroundText{24, 12, 24, 64};

/// Grows where even the smallest letters don't fit.
class TextCard final : public Component, public LayoutSource {
public:
    // Set by the scene
    Ref<Label> _text;

    // Takes the text's height at the label's present width and adds the margins. They come to 12 +
    // 64 = 76, so the card grows once the text is higher than 72: a text of 100 gives 176. The
    // axis is ignored, which works because the fitter leaves the width alone.
    float Measure(Axis) const override {
        const float text = _text->PreferredSize(_text->Rect().Width()).y;
        return std::max(textCardHeight, text + aroundText.bottom + aroundText.top);
    }
};

}  // namespace

/// Loads "Announcements/<name>.json" into a closable card, which is hidden until then.
template <class Kind>
static Kind& AddCard(SceneObject& column, const char* name, float height) {
    SceneObject& card = AddPlate(column, name, Placement::Sized(0, height), Style::OverScene, 20).Object();
    card.SetActive(false);
    AddIconButton(card, "Close", Icon::Close, Placement::At(Anchor::TopRight, {-10, -10}, {52, 52}))
        .clicked.Subscribe(card, [&card] { card.SetActive(false); });
    return column.Parent()->Add<Kind>([&](Kind& announcement) {
        announcement._fileName = fmt::format("Announcements/{}.json", name);
        announcement._mainObject = card;
    });
}

static Label& AddHeader(SceneObject& card, float rightMargin) {
    return AddReadout(card, "Header", Placement::Side(Anchor::Top, 48, {24, 0, rightMargin, 12}), 28, Anchor::Left);
}

static Label& AddBody(SceneObject& card) {
    Label& text = AddValue(card, "Text", Placement::Fill(aroundText), TextLook::Small, Anchor::TopLeft);
    text.SetFontSize(smallestLetters);  // by which the card is measured
    text.SetSizeRange(smallestLetters, 24);
    text.catchesPointers = false;
    card.Add<TextCard>()._text = text;
    card.Add<ContentFitter>().fitsWidth = false;
    return text;
}

SceneObject& Content::AddAnnouncements() {
    SceneObject& canvas = ui.Screen("Announcements", Style::Hud + 1).Object();
    SceneObject& column = ui.Column(canvas, "Cards", Placement::At(Anchor::Top, {-20, -132}, {500, 392})).Object();
    column.Add<UI::ScreenSpaceUI>();

    auto& banner = AddCard<AnnouncementBanner>(column, "Banner", textCardHeight);
    banner._header = AddHeader(*banner._mainObject, 72);
    banner._text = AddBody(*banner._mainObject);

    auto& daily = AddCard<AnnouncementDaily>(column, "Daily", textCardHeight);
    // The countdown ends 70 + 96 = 166 from the right edge, so this header stops at 172. The other
    // two need only clear the close button, which ends at 62, and stop at 72.
    daily._header = AddHeader(*daily._mainObject, 172);
    daily._text = AddBody(*daily._mainObject);
    daily._timerText =
        AddReadout(*daily._mainObject, "Countdown", Placement::At(Anchor::TopRight, {-70, -12}, {96, 48}), 28);

    auto& timer = AddCard<AnnouncementTimer>(column, "Timer", 72);
    timer._text = AddHeader(*timer._mainObject, 72);

    canvas.Add<AnnouncementManager>(
        [&](AnnouncementManager& manager) { manager._announcements = {banner, daily, timer}; });
    return canvas;
}
