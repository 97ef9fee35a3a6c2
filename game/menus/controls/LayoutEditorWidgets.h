// The parts of the layout editor around its stage. They show what the window tells them, and report what is pressed.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/Toggle.h"
#include "game/localisation/LocalizedTextBinding.h"

/// nullopt means a new preset that is not stored yet.
using PresetId = std::optional<std::string>;

struct LayoutEditorPresetEntry {
    PresetId Id;
    std::string Name;
    std::string Hint;
    bool IsBuiltIn = false;
    bool IsActive = false;
    bool AutoShooting = false;
    bool AutoAim = false;
};

class LayoutEditorPresetItem : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _button;
    engine::Ref<engine::PushButton> _renameButton;
    engine::Ref<engine::Label> _name;
    engine::Ref<engine::Label> _hint;
    engine::Ref<engine::SceneObject> _lock;
    engine::Ref<engine::SceneObject> _activeMark;
    engine::Ref<engine::SceneObject> _selectedFrame;
    engine::Ref<engine::Picture> _autoShootingIcon;
    engine::Ref<engine::Picture> _autoAimIcon;

    engine::Event<PresetId> OnPick;
    engine::Event<PresetId> OnRename;

    void Set(const LayoutEditorPresetEntry& entry, bool isViewed);

    void OnCreate() override;

private:
    PresetId _id;
};

class LayoutEditorPresetList : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _toggleButton;
    engine::Ref<engine::Label> _currentName;
    engine::Ref<engine::SceneObject> _currentLock;
    engine::Ref<engine::SceneObject> _dirtyDot;
    engine::Ref<engine::SceneObject> _caret;
    engine::Ref<engine::SceneObject> _dropdown;  ///< stacks the items
    const engine::Template* _itemTemplate = nullptr;

    engine::Event<PresetId> OnPick;
    engine::Event<PresetId> OnRename;

    bool IsOpen() const { return _dropdown->IsActive(); }
    void SetOpen(bool open);
    void SetCurrent(const std::string& name, bool isBuiltIn, bool isDirty);
    void SetEntries(const std::vector<LayoutEditorPresetEntry>& entries, const PresetId& viewedId);

    void OnCreate() override;

private:
    std::vector<engine::Ref<LayoutEditorPresetItem>> _items;
};

/// Shows one of three: save, use this one, or that it is in use.
class LayoutEditorActionSlot : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _saveButton;
    engine::Ref<engine::PushButton> _selectButton;
    engine::Ref<engine::SceneObject> _selectedTag;

    void Set(bool isDirty, bool isSelected);
    void PlayPop();
    void StopPop();

    void OnUpdate() override;
    void OnDisable() override { StopPop(); }

private:
    void ShowPop();

    std::optional<float> _popTime;
};

class LayoutEditorAutoCombatPanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Toggle> _autoShooting;
    engine::Ref<engine::Toggle> _autoAim;
    engine::Ref<engine::Label> _autoShootingHint;
    engine::Ref<engine::Label> _autoAimHint;

    /// `rearranges`: switching the shooting moves the controls.
    void Set(bool autoShooting, bool autoAim, bool rearranges);
};

/// A tap beside its card closes it without an answer.
class LayoutEditorDialog : public engine::Component, public engine::PointerClickHandler {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _panel;
    engine::Ref<engine::Label> _kicker;
    engine::Ref<engine::Label> _title;
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::InputField> _input;
    engine::Ref<engine::PushButton> _leftButton;
    engine::Ref<engine::Label> _leftText;
    engine::Ref<engine::PushButton> _rightButton;
    engine::Ref<engine::Label> _rightText;
    engine::Ref<engine::Picture> _rightImage;
    engine::Color _green;
    engine::Color _red;

    /// Texts are given by their keys.
    struct Question {
        std::string kicker, title;
        std::string text;  ///< may be empty
        std::string name;  ///< the token of the text
        std::string left, right;
        bool isDanger = false;
        std::optional<std::string> input;
        std::function<void()> onLeft;
        std::function<void(const std::string& input)> onRight;
    };

    bool IsOpen() const { return Object().IsActive(); }
    void Show(Question question);
    void Close();

    void OnCreate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    /// Closes and returns the question.
    Question Finish();

    Question _question;
};

class LayoutEditorToast : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Label> _text;

    void Show(LocalizedTextBinding::Translate message);
    void Hide() { Object().SetActive(false); }

    void OnUpdate() override;

private:
    double _shownAt = 0;
};

/// In the settings: what is in use.
class MobileControlsSettingsRow : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _hint;

    void OnEnable() override;
    void OnDisable() override { _changed.End(); }

private:
    engine::Subscription _changed;
};
