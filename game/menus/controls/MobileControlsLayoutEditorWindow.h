// Where a player arranges the touch controls. Changes are made on a working copy of one preset, and reach the profile
// only when they are saved.
#pragma once

#include "game/menus/controls/LayoutEditorWidgets.h"
#include "game/profile/records/MobileControlsData.h"
#include "game/ui/Window.h"

class LayoutEditorStage;

class MobileControlsLayoutEditorWindow : public UI::Window {
public:
    // Set by the scene
    engine::Ref<LayoutEditorStage> _stage;
    engine::Ref<LayoutEditorPresetList> _presetList;
    engine::Ref<LayoutEditorActionSlot> _actionSlot;
    engine::Ref<LayoutEditorAutoCombatPanel> _autoCombatPanel;
    engine::Ref<LayoutEditorDialog> _dialog;
    engine::Ref<LayoutEditorToast> _toast;
    engine::Ref<engine::PushButton> _addButton;
    engine::Ref<engine::PushButton> _deleteButton;
    engine::Ref<engine::PushButton> _closeButton;
    engine::SpriteRef _attackIcon;
    engine::SpriteRef _grenadeIcon;  ///< on the attack button while guns fire by themselves

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    bool CloseOnScreenChange() const override { return false; }
    void Open() override;

    void OnCreate() override;

private:
    bool IsPending() const { return !_currentId; }
    bool IsBuiltIn() const;
    bool IsInUse() const;
    bool IsDirty() const;
    /// No control of a built-in preset was changed.
    bool IsBuiltInIntact() const;
    std::string NameOf(const PresetId& id) const;

    void Load(std::string id);
    void LoadAfterSave(std::string id);
    void RefreshTopBar();
    std::vector<LayoutEditorPresetEntry> BuildEntries() const;
    void Toast(const char* key, std::string name = {});

    /// Asks first when there are unsaved changes.
    void Guard(std::function<void()> action);
    void PickPreset(const PresetId& id);
    void AddPreset();
    /// Whether something was stored.
    bool Save();
    bool CreateCustom(const std::string& name, LocalizedTextBinding::Translate toast);
    void SelectCurrent();
    void DeletePreset();
    void RenamePreset(const PresetId& id);
    void SetAutoShooting(bool value);
    void SetAutoAim(bool value);

    PresetId _currentId;
    std::string _pendingName;
    ControlLayout _saved;
    ControlLayout _work;
    LocalizationSubscription _languageSubscription;
};
