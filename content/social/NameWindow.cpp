/*
 * Builds the window for changing a name, as three panels in one body: input, confirmation and
 * result. Each builder writes its labels and buttons into ChangeNameWindow and returns its panel,
 * which the window then gets too. The panels cover the same area, so just one should be active at
 * a time. Colours that depend on the outcome go through NicknameToneView, one for each tinted
 * part.
 */
#include "content/social/NameWindow.h"

#include "content/social/SocialParts.h"
#include "game/base/inhouse/Rotate.h"
#include "game/social/ChangeNameWindow.h"

using namespace engine;
using namespace Content;

namespace {

// Places a strip of the full width, with `y` counted down from the top of the panel.
constexpr Placement Line(float y, float height) { return Placement::Side(Anchor::Top, height, {0, y}); }
constexpr Placement buttonRow = Placement::Side(Anchor::Bottom, 88);

UI::NicknameToneView& AddTone(Graphic& tinted, const Color& neutral) {
    return tinted.Object().Add<UI::NicknameToneView>([&](UI::NicknameToneView& tone) {
        tone._tinted = {tinted};
        // The looks have no names here, so their order alone tells the tones apart; don't
        // rearrange them. Only the first differs between uses.
        tone._looks = {{{neutral, {}}, {Style::Muted, {}}, {Style::Good, {}}, {Style::Bad, {}}, {Style::Warning, {}}}};
    });
}

// The label is empty and the size is 0 because NicknameSuggestionButton gets the label to fill,
// and the row divides its width evenly.
UI::NicknameSuggestionButton& AddSuggestion(SceneObject& row) {
    PushButton& button = ui.Button(row, "Suggestion", "", Placement::Sized(0, 0), ButtonLook::Quiet);
    return button.Object().Add<UI::NicknameSuggestionButton>([&](UI::NicknameSuggestionButton& suggestion) {
        suggestion._button = button;
        suggestion._label = LabelOf(button);
    });
}

SceneObject& AddInputPanel(SceneObject& body, ChangeNameWindow& window) {
    SceneObject& panel = AddArea(body, "Input");
    window._currentNameText = AddName(panel, Line(0, 52), TextLook::Heading);
    window._currentNameText->color = Style::Muted;
    window._inputField = AddField(panel, "New Name", "Social.Name", Line(68, 88), 0);
    // Clear as its neutral colour, so the line is invisible until the tone changes. It lies just
    // below the field, which ends at 68 + 88 = 156.
    window._fieldTone = AddTone(AddPlate(panel, "Underline", Line(160, 6), Color::Clear, 3), Color::Clear);
    // Shares its strip with the counter: the margin of 110 leaves room for the counter's 100 and a
    // gap of 10.
    window._rulesText = AddValue(panel, "Rules", Placement::Side(Anchor::Top, 40, {0, 0, 110, 174}), TextLook::Muted);
    window._counterText = AddValue(panel, "Counter", Placement::At(Anchor::TopRight, {0, -174}, {100, 40}),
                                   TextLook::Muted, Anchor::Right);
    window._statusText = AddValue(panel, "Status", Line(226, 84));
    window._statusTone = AddTone(*window._statusText, ui.theme.text);

    window._suggestionsRow = AddEvenRow(panel, "Suggestions", Line(320, 72), 24);
    // The number of buttons comes from the window's own constant, so the window can rely on having
    // that many.
    for (size_t i = 0; i < ChangeNameWindow::SuggestionCount; ++i) {
        window._suggestionButtons.push_back(AddSuggestion(*window._suggestionsRow));
    }

    SceneObject& row = AddEvenRow(panel, "Buttons", buttonRow, 24);
    window._changesLeftText = AddValue(row, "Changes Left", Placement::Sized(0, 0), TextLook::Muted);
    window._saveButton = AddButton(row, "ChangeName.Save", Placement::Sized(0, 0), ButtonLook::Accent);
    // The label's object, not the label, so that it can be hidden while the button stays. It has
    // to follow the line that makes the button.
    window._freeSaveLabel = LabelOf(*window._saveButton).Object();
    return panel;
}

SceneObject& AddConfirmPanel(SceneObject& body, ChangeNameWindow& window) {
    SceneObject& panel = AddArea(body, "Confirmation");
    window._confirmNameText = AddName(panel, Line(50, 100), TextLook::Title, Anchor::Center);
    window._confirmMessageText = AddValue(panel, "Message", Line(180, 64), TextLook::Heading, Anchor::Center);
    window._confirmMessageTone = AddTone(*window._confirmMessageText, ui.theme.text);
    window._confirmNoteText = AddValue(panel, "Note", Line(256, 100), TextLook::Muted, Anchor::Top);

    SceneObject& row = AddEvenRow(panel, "Buttons", buttonRow, 24);
    window._confirmButtons = row;
    window._backButton = AddButton(row, "ChangeName.Back", Placement::Sized(0, 0));
    window._confirmButton = ui.Button(row, "Confirm Name", "", Placement::Sized(0, 0), ButtonLook::Accent);
    window._confirmButtonText = LabelOf(*window._confirmButton);

    // Has the same place as the buttons and starts hidden. ChangeNameWindow gets both the row and
    // the spinner, so it can swap them while the answer is awaited.
    SceneObject& spinner = AddArea(panel, "Spinner", buttonRow);
    spinner.SetActive(false);
    AddSign(spinner, SpriteOf(SocialIcon::Spinner), Placement::Sized(72, 72))
        .Object()
        .Add<Rotate>()
        .SetVelocity({0, 0, -360});
    window._confirmSpinner = spinner;
    return panel;
}

SceneObject& AddDonePanel(SceneObject& body, ChangeNameWindow& window) {
    SceneObject& panel = AddArea(body, "Done");
    AddSign(panel, Icon::Check, Line(30, 110)).color = Style::Good;
    window._doneNameText = AddName(panel, Line(160, 100), TextLook::Title, Anchor::Center);
    window._doneMessageText = AddValue(panel, "Message", Line(270, 64), TextLook::Normal, Anchor::Center);
    window._doneButton = AddButton(panel, "Menu.Ok", buttonRow, ButtonLook::Accent);
    return panel;
}

}  // namespace

UI::Window& Content::AddNameWindow() {
    const WindowFrame frame = AddWindowFrame("Name Window", "ChangeName.Title", {1040, 720});
    return frame.Add<ChangeNameWindow>([&](ChangeNameWindow& window) {
        // The backdrop closes the window as well as the cross does. It is looked up by name, so
        // the frame must have a child "Backdrop" with a PushButton.
        window._closeButtons = {frame.close, frame.root.Find("Backdrop")->Get<PushButton>()};
        window._inputPanel = AddInputPanel(frame.body, window);
        window._confirmPanel = AddConfirmPanel(frame.body, window);
        window._donePanel = AddDonePanel(frame.body, window);
    });
}
