/*
 * Registers two templates under the resource paths of the views that they carry: a window in the
 * middle of the screen and a small badge with a details panel. Both builders work alike. They put
 * a screen under the root, create the widgets with empty texts, and at the end add the view to the
 * root, handing it references to what they made. Layout and look are settled here, while wording
 * and behaviour are left to the views.
 */
#include "content/ui/ConnectionWidgets.h"

#include "content/ui/ConnectionIcons.h"
#include "content/ui/MenuParts.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/app/connection/ConnectionBadgeView.h"
#include "game/app/connection/ConnectionIconMotion.h"
#include "game/app/connection/ConnectionProblemView.h"
#include "game/input/ControlsBlocker.h"

using namespace engine;
using Content::AddArea;
using Content::LabelOf;
using Project::App::ConnectionBadgeView;
using Project::App::ConnectionIconMotion;
using Project::App::ConnectionProblemView;

namespace {

/// Grows with its text.
Label& AddCardText(SceneObject& parent, const char* name, TextLook look) {
    // The height of 40 is a starting value. Style() is copied into a local, so the wider line
    // spacing counts once SetStyle has put it back.
    Label& label = ui.Text(parent, name, "", Placement::Sized(0, 40), look);
    TextStyle style = label.Style();
    style.lineSpacing = 1.15f;
    label.SetStyle(style);
    return label;
}

void BuildProblemWindow(SceneObject& root) {
    SceneObject& screen = ui.Screen("Screen", Style::Connection, &root).Object();
    SceneObject& window = AddArea(screen, "Window");
    // Sits on the window, the same object that the view gets as its root, and not on the screen
    // around it.
    window.Add<ControlsBlocker>();
    Picture& dim = ui.Panel(window, "Dim", Placement::Fill());
    // Drops the panel's own plate look, since this one covers the whole screen.
    dim.plate = {};

    // Grows downwards, so that it stands still while its texts change. What the load screen says lies behind it.
    constexpr Placement belowTheName{.pivot = {0.5f, 1}, .position = {0, 130}, .sizeDelta = {1080, 400}};
    // The pivot at the upper edge is what holds the title in place: a longer body moves the lower
    // edge alone. The height of 400 is replaced by what the content needs.
    Picture& card = ui.Panel(window, "Card", belowTheName);
    card.plate = {.radius = 20, .frameWidth = 2, .frameColor = Color::White.WithAlpha(0.14f), .shadowBlur = 48};
    StackLayout& content = card.Object().Add<StackLayout>();
    content.isVertical = true;
    content.spacing = 26;
    content.padding = {56, 48};
    content.width = Sizing::Stretch;
    content.height = Sizing::Content;
    // Without this the fitter would also set the width, which is to stay at 1080 so that long
    // texts have a fixed line to wrap in.
    card.Object().Add<ContentFitter>([](ContentFitter& fitter) { fitter.fitsWidth = false; });

    SceneObject& head = AddArea(card.Object(), "Title Bar", Placement::Sized(0, 110));
    // As large as an icon, because the icons are placed around the middle of their parent.
    SceneObject& sign = AddArea(head, "Icon", Placement::At(Anchor::Left, {0, 0}, Vector2(ConnectionIcons::Size)));
    // The left margin of 132 is the icon's 96 and a gap of 36. Long titles shrink from 56 down to
    // 34.
    Label& title = ui.Text(head, "Title", "", Placement::Fill({132, 0, 0, 0}), TextLook::Title);
    title.SetSizeRange(34, 56);
    title.SetFitsSize(true);
    Label& body = AddCardText(card.Object(), "Body", TextLook::Normal);
    Label& details = AddCardText(card.Object(), "Details", TextLook::Muted);
    Label& code = AddCardText(card.Object(), "Code", TextLook::Muted);

    StackLayout& buttons = ui.Row(card.Object(), "Buttons", Placement::Sized(0, 92));
    buttons.alignment = Anchor::Center;
    buttons.spacing = 24;
    // Two buttons and the gap between them take 2 * 420 + 24 = 864 of the card's width of 1080.
    // Three would take 1308.
    const Placement size = Placement::Sized(420, 92);
    PushButton& retry = ui.Button(buttons.Object(), "Retry", "", size, ButtonLook::Accent);
    PushButton& playHere = ui.Button(buttons.Object(), "Play Here", "", size, ButtonLook::Accent);
    PushButton& close = ui.Button(buttons.Object(), "Close", "", size, ButtonLook::Quiet);

    // Added last, because by then the widgets that it refers to exist.
    root.Add<ConnectionProblemView>([&](ConnectionProblemView& view) {
        view._root = window;
        view._dim = dim;
        view._plates = {card};
        view._title = title;
        view._body = body;
        view._details = details;
        view._code = code;
        // The nine icons are built at once, on top of one another, so just one of them can be
        // readable at a time.
        view._icons = ConnectionIcons::BuildAll(sign);
        view._buttons = buttons.Object();
        view._retryButton = retry;
        view._retryLabel = LabelOf(retry);
        view._playHereButton = playHere;
        view._playHereLabel = LabelOf(playHere);
        view._closeButton = close;
        view._closeLabel = LabelOf(close);
    });
}

/// Bars of a signal, of which the last ones come and go.
void AddSignal(SceneObject& badge) {
    for (int i = 0; i < 3; ++i) {
        // The heights are 16, 29 and 42. Half the height less 21 as the middle puts the lower ends
        // at -21 for all three, so they stand on one line, and the tallest reaches up to 21.
        const float height = 16 + 13 * float(i);
        Picture& bar = Content::AddPlate(
            badge, "Bar", Placement::At(Anchor::Center, {-17 + 17 * float(i), height / 2 - 21}, {11, height}),
            Style::Warning, 3);
        bar.Object().Add<ConnectionIconMotion>([&](ConnectionIconMotion& motion) {
            motion._graphic = bar;
            motion._amount = 0.2f;
            // Delays of 0, 0.2 and 0.4 stagger the bars from left to right instead of moving them
            // together.
            motion._delay = 0.2f * float(i);
        });
    }
}

void BuildBadge(SceneObject& root) {
    SceneObject& screen = ui.Screen("Screen", Style::Notices, &root).Object();
    // Between the lobby's name and currencies.
    PushButton& badge =
        ui.Button(screen, "Badge", "", Placement::At(Anchor::TopRight, {-488, -36}, {92, 80}), ButtonLook::Normal);
    Content::PlaceOverScene(badge);
    AddSignal(badge.Object());

    // The badge ends 36 + 80 = 116 below the upper edge of the screen, so the panel starts 12
    // beneath it.
    SceneObject& details =
        ui.Panel(screen, "Details", Placement::At(Anchor::TopRight, {-36, -128}, {640, 250})).Object();
    // Insets run left, bottom, right, top. The reason takes 20 to 96 from the panel's top, the
    // status 98 to 134, and the button starts at 250 - 24 - 76 = 150. A change to one height has
    // to be carried through the others.
    Label& reason = ui.Text(details, "Reason", "", Placement::Side(Anchor::Top, 76, {36, 0, 36, 20}), TextLook::Normal,
                            Anchor::Center);
    Label& status = ui.Text(details, "Status", "", Placement::Side(Anchor::Top, 36, {36, 0, 36, 98}), TextLook::Muted,
                            Anchor::Center);
    PushButton& retry =
        ui.Button(details, "Retry", "", Placement::At(Anchor::Bottom, {0, 24}, {320, 76}), ButtonLook::Accent);
    root.Add<ConnectionBadgeView>([&](ConnectionBadgeView& view) {
        view._badge = badge.Object();
        view._badgeButton = badge;
        view._details = details;
        view._reasonText = reason;
        view._statusText = status;
        view._retryButton = retry;
        view._retryLabel = LabelOf(retry);
    });
}

}  // namespace

// The factories just wrap the builders in templates, so registering creates no widgets by itself.
void ConnectionWidgets::Register() {
    Assets::Register<Template>(ConnectionProblemView::ResourcePath, {}, [] {
        return std::make_shared<Template>("Connection Problem Window", BuildProblemWindow);
    });
    Assets::Register<Template>(ConnectionBadgeView::ResourcePath, {},
                               [] { return std::make_shared<Template>("Connection Badge", BuildBadge); });
}
