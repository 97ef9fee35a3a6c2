// The rename window, in three panels: type it and see whether it is free, confirm it, done.
#pragma once

#include "engine/ui/controls/InputField.h"
#include "game/profile/identity/NicknameService.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"
#include "game/ui/widgets/NicknameWidgets.h"

// Only one of the three panels is active at a time. _inputState governs the first, while
// _pendingName and _isSaving belong to the confirmation.
class ChangeNameWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Pause after the last change of the text before the service is asked.
    static constexpr int AvailabilityCheckDelayMs = 500;
    // The number of alternatives requested; more buttons than this would stay hidden.
    static constexpr size_t SuggestionCount = 3;

    // Set by the scene
    engine::Ref<engine::SceneObject> _inputPanel, _confirmPanel, _donePanel;
    // Disabled while a save is running.
    std::vector<engine::Ref<engine::PushButton>> _closeButtons;
    // The input panel
    engine::Ref<engine::InputField> _inputField;
    engine::Ref<engine::Label> _currentNameText, _counterText, _rulesText, _statusText, _changesLeftText;
    // The field shows a warning as neutral, the status text shows it as it is.
    engine::Ref<UI::NicknameToneView> _fieldTone, _statusTone;
    engine::Ref<engine::SceneObject> _suggestionsRow;
    std::vector<engine::Ref<UI::NicknameSuggestionButton>> _suggestionButtons;
    engine::Ref<engine::PushButton> _saveButton;
    engine::Ref<engine::SceneObject> _freeSaveLabel;
    // The confirmation panel
    engine::Ref<engine::Label> _confirmNameText, _confirmMessageText, _confirmNoteText, _confirmButtonText;
    engine::Ref<UI::NicknameToneView> _confirmMessageTone;
    // They alternate: the spinner replaces the buttons during a save.
    engine::Ref<engine::SceneObject> _confirmButtons, _confirmSpinner;
    engine::Ref<engine::PushButton> _backButton, _confirmButton;
    // The done panel
    engine::Ref<engine::Label> _doneNameText, _doneMessageText;
    engine::Ref<engine::PushButton> _doneButton;

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    // Keeps the window open until the save has been answered, so that its result can be shown.
    bool CanCloseHotButton() const override { return !_isSaving; }
    /// Does nothing once all changes are spent.
    void Open() override;
    void Close() override;

    void OnCreate() override;
    // Stops a pending check, which would otherwise go on to update a disabled window.
    void OnDisable() override { _checkCancellation.Cancel(); }

private:
    // The standing of the typed name. Free and CheckFailed permit saving.
    enum class InputState { Invalid, Checking, Free, Taken, CheckFailed };

    /// Analytics data of one opening of the window.
    struct Visit {
        // Real time in seconds; the report turns the difference into milliseconds.
        double StartedAt = 0;
        int32_t ChangesLeftAtOpen = 0;
        bool SawTaken = false;
        // Empty if no save was answered during the visit.
        std::optional<NicknameChangeResult> LastSave = {};
        bool Reported = false;
    };

    void ShowPanel(const engine::SceneObject& panel);
    void ShowInputPanel();
    void OnInputChanged(const std::string& text);
    void OnInputEditEnded();
    void ShowIssue(const NicknameCheck& check);
    template <class... Status>
    void Present(InputState state, UI::NicknameTone tone, Status... status);
    engine::Task<> CheckAvailabilityAsync(std::string name, engine::CancellationToken cancellation);
    void ShowSuggestions(const std::vector<std::string>& names);
    void RefreshSaveButton();
    // Says nothing about the changes left, which OnSaveClicked checks separately.
    bool CanSave() const { return _inputState == InputState::Free || _inputState == InputState::CheckFailed; }

    void OnSaveClicked();
    void ShowConfirmPanel(const std::string& nickname);
    template <class... Tokens>
    void ShowConfirmMessage(UI::NicknameTone tone, const std::string& messageKey, const std::string& noteKey,
                            Tokens... tokens);
    // `retry` selects the button's text and has no visible effect when the button is hidden.
    void SetConfirmActions(bool showConfirm, bool retry);
    engine::Task<> SaveAsync();
    void SetSaving(bool saving);
    void ShowFailure(const std::string& reason, bool canRetry);
    void ShowDonePanel(const std::string& nickname);
    void ReportVisit();

    // Null until Open creates it, so the methods that use it must not run earlier.
    std::shared_ptr<NicknameService> _service;
    // Empty before the first opening. It outlives Close, with Reported set.
    std::optional<Visit> _visit;
    // Belongs to the latest check; each new valid text gets a fresh source.
    engine::CancellationSource _checkCancellation;
    InputState _inputState = InputState::Invalid;
    // A copy of the confirmed name, independent of later changes to the field.
    std::string _pendingName;
    bool _isSaving = false;
};
