/*
 * Lays out the chat screen, from the bottom up: the input row, the lines and the tabs. The parts
 * are handed to ChatUi, which gets a collapsed and an open form for the same lines. ChatController
 * is added after the window, since it refers to it. The model sits on an object of its own and is
 * made by a separate call, so it isn't tied to a window.
 */
#include "content/social/ChatWindow.h"

#include "content/hud/HudParts.h"
#include "content/social/SocialParts.h"
#include "engine/device/DeviceProfile.h"
#include "engine/ui/Mask.h"
#include "game/social/chat/ChatController.h"
#include "game/social/chat/ChatModel.h"
#include "game/social/chat/ChatUi.h"
#include "game/ui/widgets/HorizontalScrollRect.h"

using namespace engine;
using namespace Content;

namespace {

constexpr float windowWidth = 900, barHeight = 96, inputHeight = 128, textHeight = 488, margin = 24;
constexpr size_t longestMessage = 200;

/// A row of the open window, `y` above the bottom of the screen.
constexpr Placement Band(float y, float height) {
    return Placement::At(Anchor::BottomLeft, {margin, y}, {windowWidth, height});
}

void BuildTab(SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(170, 68));
    root.Add<ChatTab>([&](ChatTab& tab) {
        tab._frameColorSelect = Style::Button;
        tab._frameColorUnselect = Color::White.WithAlpha(0.08f);
        tab._maxSizeInterval = {210, 280};
        tab._frame = AddPlate(root, "Frame", Placement::Fill(), tab._frameColorUnselect);
        tab._frame->catchesPointers = true;

        StackLayout& row = ui.Row(root, "Row", Placement::Fill({8, 0}));
        row.spacing = 4;
        row.width = Sizing::Stretch;
        tab._nameText = AddName(row.Object(), Placement::Sized(0, 60), TextLook::Small, Anchor::Center);
        tab._buttonClose = AddIconButton(row.Object(), "Close Tab", Icon::Close, Placement::Sized(52, 52));
        // The row stretches its children. A share of 0 and a fixed width keep this button at 52
        // and leave the rest of the tab to the name.
        auto& fixed = tab._buttonClose->Object().Add<LayoutElement>();
        fixed.share = 0;
        fixed.width = 52;
        tab._indicatroNew =
            AddDot(root, "Unread", Placement::At(Anchor::TopLeft, {4, -4}, {18, 18}), Style::Warning).Object();
    });
}

// Has to outlive the windows, because ChatUi is given a pointer to it, not a copy.
const Template tabTemplate("Tab", BuildTab);

void AddTabStrip(SceneObject& root, ChatUi& chat, float bottom) {
    Picture& bar = AddPlate(root, "Tabs", Band(bottom + inputHeight + textHeight, barHeight), Style::Panel);
    bar.catchesPointers = true;
    // The right margin of 96 keeps the tabs clear of the close button, which takes 14 + 68 = 82.
    // The mask cuts off what doesn't fit in between.
    SceneObject& space = AddArea(bar.Object(), "Space", Placement::Fill({14, 0, barHeight, 0}));
    space.Add<Mask>();
    StackLayout& tabs = ui.Row(space, "Row", Placement::Side(Anchor::Left, 0));
    tabs.spacing = 8;
    // The row is made with a width of 0. The fitter gives it the width of its tabs, so there is
    // something to scroll once they are wider than the space.
    tabs.Object().Add<ContentFitter>().fitsHeight = false;
    space.Add<HorizontalScrollRect>([&](ScrollView& scroll) {
        scroll.content = tabs.Rect();
        scroll.horizontal = true;
        scroll.vertical = false;
    });
    AddIconButton(bar.Object(), "Close", Icon::Close, Placement::At(Anchor::Right, {-14, 0}, {68, 68}))
        .clicked.Subscribe(chat, [&chat] { chat.Close(); });

    chat._chatTabTemplate = &tabTemplate;
    chat._tabsPanel = bar.Object();
    chat._tabsSpace = Rectangle::Of(space);
    chat._horizontalLayoutGroup = tabs;
}

void AddLines(SceneObject& root, ChatUi& chat) {
    SceneObject& area = AddArea(root, "Lines");
    chat._textViewport = area.Add<PushButton>();
    // The negative margin makes the sheet reach 96 beyond the lines at the top and bottom. That is
    // the full height of the tab bar and part of the 128 of the input row, both of which are added
    // later, so no gap shows between them.
    chat._textFieldBg = AddPlate(area, "Sheet", Placement::Fill({0, -barHeight}), Style::Panel.WithAlpha(0.94f));
    chat._textFieldBg->catchesPointers = true;

    SceneObject& view = AddArea(area, "View", Placement::Side(Anchor::Bottom, 0, {16, 0}));
    view.Add<Mask>();
    Label& text = ui.Text(view, "Text", "", Placement::Side(Anchor::Bottom, 0), TextLook::Small, Anchor::BottomLeft);
    // This is a copy, so the label doesn't change until SetStyle.
    TextStyle style = text.Style();
    style.face = FontFace::Bold;
    style.size = 24;
    style.outline = 2;
    style.outlineColor = Style::Panel;
    text.SetStyle(style);
    // The height follows the text. As the label is held at its bottom edge, it grows upwards, and
    // the last lines stay in view at the bottom.
    text.Object().Add<ContentFitter>().fitsWidth = false;
    chat._textChat = text;
    chat._scrollChat = area.Add<ScrollView>([&](ScrollView& scroll) {
        scroll.viewport = Rectangle::Of(view);
        scroll.content = text.Rect();
    });
}

struct InputRow {
    // The struct only passes references on; the scene objects own the parts.
    SceneObject& root;
    InputField& field;
    PushButton& send;
};

// Each call adds one entry to three lists of `input`, so the same index in each of them means the
// same row. A new list of this kind has to be filled here too, or the indices no longer match.
InputRow AddInputRow(SceneObject& root, const char* name, ChatInput& input, float bottom) {
    Picture& bar = AddPlate(root, name, Band(bottom, inputHeight), Style::Panel);
    bar.catchesPointers = true;
    // The bar is 900 wide: the reader's name takes 20 to 500, and the hint beside it 500 to 880.
    // Both end 40 below the top, above the field, which starts at 46.
    Label& reader = AddName(bar.Object(), Placement::Side(Anchor::Top, 32, {20, 0, 400, 8}), TextLook::Small);
    reader.color = Style::Selected;
    input._readerTexts.push_back(reader);
    AddText(bar.Object(), "Social.Chat.Close", Placement::Side(Anchor::Top, 32, {500, 0, 20, 8}), TextLook::Muted,
            Anchor::Right);
    InputField& field =
        AddField(bar.Object(), "Message", "Social.Chat.Type", Placement::Fill({14, 14, 124, 46}), longestMessage);
    PushButton& send = ui.Button(bar.Object(), "Send", "", Placement::At(Anchor::BottomRight, {-14, 17}, {96, 64}));
    const Placement middle = Placement::Sized(40, 40);
    input._buttonSendImages.push_back(AddSign(send.Object(), SpriteOf(SocialIcon::Send), middle));
    // Has the same place as the sign and is added after it, so it covers the sign as far as its
    // fill goes.
    Picture& cooldown = AddDot(send.Object(), "Cooldown", middle, Style::Muted);
    cooldown.fill = Fill::Counterclockwise;
    input._buttonSendCooldowns.push_back(cooldown);
    return {bar.Object(), field, send};
}

ChatInput& AddInput(SceneObject& root, float bottom) {
    return root.Add<ChatInput>([&](ChatInput& input) {
        // Both rows get the same place, and they differ in that the second carries
        // MobileKeyboardPosition. The main row is built first and so has index 0 in the lists, the
        // raised one index 1.
        const InputRow main = AddInputRow(root, "Input", input, bottom),
                       mobile = AddInputRow(root, "Raised Input", input, bottom);
        mobile.root.Add<MobileKeyboardPosition>();
        input._inputFieldSpace = main.root;
        input._inputField = main.field;
        input._buttobSendMessage = main.send;
        input._mobileInputFieldSpace = mobile.root;
        input._mobileInputField = mobile.field;
        input._mobileButtobSendMessage = mobile.send;
    });
}

// Called before the other parts are added, so that they lie over the shade. ChatBackground passes
// a press on to ChatUi through the subscription, while the button is handed over for ChatUi to use
// itself.
void AddBackground(SceneObject& root, ChatUi& chat) {
    Picture& shade = AddBlocker(root, "Backdrop", Color::Black.WithAlpha(0.25f));
    shade.Object().Add<ChatBackground>().Pressed.Subscribe(chat, [&chat] { chat.OnBackgroundPointerDown(); });
    chat._buttobClose = shade.Object().Add<PushButton>();
}

}  // namespace

void Content::AddChatModel() {
    SceneObject::Create("Chat Model").Add<ChatModel>([](ChatModel& model) {
        model._globalColors = {Color::Rgb(0xFFE9A8), Color::White};
        model._localColors = {Color::Rgb(0x8FD3FF), Color::White};
        model._groupColors = {Style::Good, Color::Rgb(0xD2F5D5)};
        model._privateColors = {Color::Rgb(0xFF8FD8), Color::Rgb(0xFFD9F1)};
    });
}

ChatUi& Content::AddChat(SceneObject& screen, bool hasGlobalChat) {
    PushButton& button = AddIconButton(screen, "Open Chat", SpriteOf(SocialIcon::Chat),
                                       Placement::At(Anchor::BottomLeft, {margin, 68}, {80, 80}));
    PlaceOverScene(button);
    button.Object().Add<ChatSwitchButton>();
    AddKeyPrompt(button, PreparedButton::Chat);

    const float bottom = hasGlobalChat ? margin : 204;  // in a match, above the health
    SceneObject& root = ui.Screen("Chat", Style::Hud + 1).Object();
    ChatUi& window = root.Add<ChatUi>([&](ChatUi& chat) {
        // Below the movement stick, and left of the widgets at the bottom centre.
        chat._collapsedForm = {Placement::Part({0, 0}, {0.5f, 0}, {100, 40, 304, -150}), Style::Hud + 1};
        // Each form carries its own level: the collapsed lines stay with the HUD, and the open
        // window rises above the menus. The collapsed form starts at 100 and its text 16 further
        // in, which clears the chat button's right edge at 104.
        chat._openForm = {Band(bottom + inputHeight, textHeight), Style::Menus + 3};
        chat._needsMainScreen = hasGlobalChat;
        chat._closesAfterMessage = !hasGlobalChat;
        AddBackground(root, chat);
        AddLines(root, chat);
        // A click on them opens the chat. On a phone and in a match, a touch there means to walk.
        chat._textChat->catchesPointers = hasGlobalChat && !DeviceProfile::Current().IsPhone();
        AddTabStrip(root, chat, bottom);
        chat._input = AddInput(root, bottom);
    });
    root.Add<ChatController>([&](ChatController& controller) {
        controller._hasGlobalChat = hasGlobalChat;
        controller._chatUI = window;
    });
    return window;
}
