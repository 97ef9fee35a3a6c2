// The layout editor under a finger, reached as a player reaches it, with the match's controls behind it.
#include "content/ui/SceneUi.h"
#include "content/ui/TouchControls.h"
#include "game/character/controls/ShooterStateController.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/ButtonUICustom.h"
#include "game/menus/controls/LayoutEditorStage.h"
#include "game/menus/controls/MobileControlsLayoutEditorWindow.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"

namespace {

using namespace engine;
using Service = MobileControlsLayoutService;

/// On a screen whose pixels are the stage's units.
struct LayoutEditor : testing::Test {
    // Builds the lobby and opens the editor by tapping through the menu. During these taps the
    // editor reference is still empty, so Press searches the whole scene; from then on it accepts
    // only what lies below the editor.
    LayoutEditor() {
        stage.Load([] {
            SceneObject::Create("Controls").Add<ShooterStateController>();
            Content::AddSceneUi();
            Content::AddLobbyTouchControls();
        });
        for (const char* button : {"Menu", "Menu.Settings", "Layout_Customize"}) Press(button);
        editor = Scenes::FindFirst<MobileControlsLayoutEditorWindow>();
    }

    /// The one of that name that the finger can reach, or of several the n-th.
    void Press(const std::string& name, int index = 0) {
        for (const auto& control : Scenes::FindAll<Selectable>()) {
            SceneObject& object = control->Object();
            // The order of the conditions matters: index is lowered only for a control that has
            // the name and the right place. With index 1 the first match is passed over and lowers
            // it to 0, and the second is tapped.
            if (object.name != name || (editor && !object.IsBelow(editor->Object())) || index-- > 0) continue;
            finger.Tap(object);
            // Gives the interface time to react before the next step, and returns so that the
            // failure below is not reached.
            return stage.frames.Run(25);
        }
        FAIL() << "There is no " << name;
    }
    void Pick(int index) {
        Press("Presets");
        Press("Pick", index);
    }
    /// Leaves the finger down.
    void Drag(const SceneObject& widget, const Vector2& way) {
        // The first 10 units only turn the press into a drag and don't carry the control. That is
        // why Move can pass the plain distance from the centre to the target.
        finger.Press(widget);
        finger.MoveBy({0, 10});  // only now it is a drag
        finger.MoveBy(way);
    }
    void Move(ControlId id, const Vector2& to) {
        Drag(View(id).Object(), to - View(id).Center());
        finger.Lift();
    }
    LayoutEditorControlView& View(ControlId id) const { return editor->_stage->View(id); }
    // Judged by the save button that the player sees, not by comparing layouts.
    bool IsDirty() const { return editor->_actionSlot->_saveButton->Object().IsActive(); }
    std::string Toast() const { return editor->_toast->_text->Text(); }

    // Has to stand before the finger, which is built on this stage's frames.
    test::Stage stage{DeviceKind::Phone};
    test::Finger finger{stage.frames};
    Ref<MobileControlsLayoutEditorWindow> editor;
};

TEST_F(LayoutEditor, DropsControlsOnTheGridOnLinesAndInsideTheArea) {
    const Vector2 stick = View(ControlId::Move).Center();
    const float half = View(ControlId::Jump).Rect().Width() / 2;
    struct Case {
        Vector2 to, lands;
        bool hasVerticalGuide, hasHorizontalGuide;
    };
    // The grid has steps of 10, so 1216 goes to 1220 and 787 to 790. A line nearby wins over it:
    // 1206 would round to 1210 but lands on 1200, and 13 units off the stick's height lands on
    // that height. The last case is held inside the area by its edges, so half the control's width
    // is added on the left and taken off at the top.
    for (const Case& drag : {Case{{1206, 783}, {1200, 780}, true, false},
                             {{1216, 787}, {1220, 790}, false, false},
                             {{803, stick.y + 13}, {800, stick.y}, false, true},
                             {{5, 1040}, {14 + half, 920 - half}, false, false}}) {
        Drag(View(ControlId::Jump).Object(), drag.to - View(ControlId::Jump).Center());
        EXPECT_LT(Length(View(ControlId::Jump).Center() - drag.lands), 0.01f) << drag.to.x;
        // Guides are checked while the finger is still down, since they belong to the drag.
        EXPECT_EQ(editor->_stage->_verticalGuide->Object().IsActive(), drag.hasVerticalGuide) << drag.to.x;
        EXPECT_EQ(editor->_stage->_horizontalGuide->Object().IsActive(), drag.hasHorizontalGuide) << drag.to.x;
        finger.Lift();
        // A drag moves a control without selecting it, so the inspector stays hidden.
        EXPECT_FALSE(editor->_stage->_inspector->IsShown());
    }
}

TEST_F(LayoutEditor, SavesAnEditedPresetAsANewOneWhichTheControlsFollowOnEveryScreen) {
    const ControlLayout builtIn = Service::Active();
    Move(ControlId::Crouch, {1900, 700});
    // A tap selects the control, and the inspector's buttons then act on it.
    finger.Tap(View(ControlId::Crouch).Object());
    Press("Plus");
    EXPECT_FLOAT_EQ(editor->_stage->GetScale(ControlId::Crouch), 0.9f);
    Drag(View(ControlId::Crouch)._handle->Object(), {300, 300});
    finger.Lift();
    Press("Layout_Inspector_Hold");
    Press("Save");
    EXPECT_EQ(Toast(), "Two fingers stays as it is. Your version is saved as My layout 1.");
    // A built-in preset is never overwritten: the edit goes into a new preset, which becomes the
    // active one.
    EXPECT_EQ(Service::Get(builtIn.id).items, builtIn.items);
    EXPECT_TRUE(Service::Active().Find(ControlId::Crouch)->hold);

    Press("Close");
    for (const float width : {2400.f, 1440.f}) {
        Screen::Set({width, 1080});
        stage.frames.Run(3);
        for (const auto& button : Scenes::FindAll<ButtonUICustom>(true)) {
            if (button->Object().name != "Crouch") continue;
            EXPECT_EQ(Rectangle::Of(button->Object()).Width(), 300);
            // The control keeps its distance from the right edge. It was dropped at 1900 of 2400,
            // which leaves 500, so on a screen 1440 wide its centre is at 940. Its size stays at
            // 300 on both.
            EXPECT_LT(Length(test::Finger::CenterOf(button->Object()) - Vector2(width - 500, 700)), 0.01f);
        }
    }
}

TEST_F(LayoutEditor, RearrangesOnlyAnUntouchedPresetForAutomaticFire) {
    // The place and icon of the attack button before the switch is touched. The first press
    // changes both, and the second brings the layout back to where nothing needs saving.
    const Vector2 automatic = View(ControlId::Attack).Center();
    const SpriteRef grenade = View(ControlId::Attack)._icon->sprite;
    Press("Layout_AutoShooting");
    EXPECT_NE(View(ControlId::Attack).Center(), automatic);
    EXPECT_NE(View(ControlId::Attack)._icon->sprite, grenade);
    Press("Layout_AutoShooting");
    EXPECT_FALSE(IsDirty());
    Press("Layout_AutoAim");
    Press("Save");
    // Switches alone are saved with the built-in preset and don't make a new one.
    EXPECT_EQ(Service::CustomCount(), 0u);
    EXPECT_FALSE(Service::Active().autoAim);

    Move(ControlId::Jump, {1700, 700});
    Press("Layout_AutoShooting");
    // Once a control was moved by hand, the switch leaves the player's arrangement alone.
    EXPECT_EQ(View(ControlId::Attack).Center(), automatic);
}

TEST_F(LayoutEditor, AsksBeforeItDropsChanges) {
    Move(ControlId::Jump, {1700, 700});
    Press("Close");
    // A tap beside the dialog only closes it: the editor stays open and the changes are still
    // there.
    finger.Tap({100, 100});
    EXPECT_TRUE(editor->IsActive() && IsDirty() && !editor->_dialog->IsOpen());
    Pick(1);
    // Left drops the changes and goes on to the picked preset, while Right, further down, saves
    // them first and then closes.
    Press("Left");
    EXPECT_EQ(Service::CustomCount(), 0u);
    Press("Layout_Select");
    EXPECT_EQ(Service::SelectedId(), "fingers3");

    Move(ControlId::Jump, {1700, 700});
    Press("Close");
    Press("Right");
    EXPECT_FALSE(editor->IsActive());
    EXPECT_EQ(Service::CustomCount(), 1u);
}

TEST_F(LayoutEditor, RenamesAndDeletesPresetsAndKeepsToTheirLimit) {
    // Four presets of the player's own fill the limit, after which the button for adding goes
    // dead.
    for (int i = 0; i < 4; ++i) {
        Press("Add");
        Press("Save");
    }
    EXPECT_FALSE(editor->_addButton->IsInteractable());
    // The three built-in presets come first in the list, so index 3 is the oldest of the player's
    // own.
    const std::string first = Service::GetAllIds()[3];
    // A name of nothing but spaces is refused, so the second round must still find the first
    // round's name.
    for (const char* name : {"Thumbs", "   "}) {
        Press("Presets");
        Press("Rename");
        editor->_dialog->_input->SetText(name);
        Press("Right");
        EXPECT_EQ(Service::GetName(first), "Thumbs");
    }

    Pick(0);
    Move(ControlId::Jump, {1700, 700});
    Press("Close");
    // Saving an edited built-in preset needs a free place. There is none, so the editor stays open
    // with the changes rather than losing them.
    Press("Right");
    EXPECT_TRUE(editor->IsActive());
    EXPECT_THAT(Toast(), testing::StartsWith("You have no room"));
    Pick(3);
    // Left answers the question about the unsaved changes, and Right below confirms the removal.
    // After it the preset before the removed one is current.
    Press("Left");
    Press("Remove");
    Press("Right");
    EXPECT_FALSE(Service::FindCustom(first));
    EXPECT_EQ(editor->_presetList->_currentName->Text(), "Four fingers");
}

}  // namespace
