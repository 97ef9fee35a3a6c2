/*
 * Runs the rename window from typing to the final answer. Each change of the text cancels the
 * running check, applies the local rules and, if they pass, asks the service after a pause whether
 * the name is free; Present records the outcome, which decides whether saving is allowed. Saving
 * first copies the name to _pendingName and shows the confirmation, and SaveAsync sends that copy.
 * Open must run before the other steps, as it creates the service and the visit they use.
 */
#include "game/social/ChangeNameWindow.h"

#include "engine/text/Unicode.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/app/ClientApp.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DataBase.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::LobbyAnalytics;
using enum UI::NicknameTone;

void ChangeNameWindow::OnCreate() {
    _inputField->characterLimit = NicknameRules::MaxLength;
    _inputField->selectsAllOnFocus = _inputField->restoresOnEscape = false;
    _inputField->changed.Subscribe(*this, [this](const std::string& text) { OnInputChanged(text); });
    // Submitting from the field takes the same path as the button, so OnSaveClicked checks for
    // itself whether saving is allowed.
    _inputField->submitted.Subscribe(*this, [this](auto&) { OnSaveClicked(); });
    _inputField->endedEdit.Subscribe(*this, [this](auto&) { OnInputEditEnded(); });

    _saveButton->clicked.Subscribe(*this, [this] { OnSaveClicked(); });
    _backButton->clicked.Subscribe(*this, [this] { ShowInputPanel(); });
    _confirmButton->clicked.Subscribe(*this, [this] { SaveAsync().Forget(); });
    _doneButton->clicked.Subscribe(*this, [this] { Close(); });
    for (const auto& suggestion : _suggestionButtons) {
        suggestion->Clicked.Subscribe(*this, [this](const std::string& nickname) { _inputField->SetText(nickname); });
    }
}

// Creates the service on the first opening that gets here and reuses it later. With no changes
// left it returns before showing a panel or starting a visit.
void ChangeNameWindow::Open() {
    if (!_service) {
        _service = std::make_shared<NicknameService>(Project::App::ClientApp::Session(),
                                                     AuthorizationManager::Instance(), DataBase::PlayerData().progress);
    }
    if (_service->ChangesLeft() <= 0) return;

    ShowPanel(*_inputPanel);  // first, so that its field gets the focus
    Window::Open();
    // Replaces the previous visit, so its flags and last result don't leak into this one.
    _visit = Visit{.StartedAt = Time::Real(), .ChangesLeftAtOpen = _service->ChangesLeft()};
    _currentNameText->SetText(_service->CurrentName());
    LocalizedTextBinding::SetText(_rulesText, "ChangeName.Rules", NicknameRules::MinLength, NicknameRules::MaxLength);
    RefreshSaveButton();
    // No notification is needed, since ShowInputPanel below handles the empty text itself.
    _inputField->SetTextWithoutNotify("");
    ShowInputPanel();
}

// Reports a visit that ended without a successful save; after a success the report has already
// gone out and this one does nothing.
void ChangeNameWindow::Close() {
    ReportVisit();
    Window::Close();
}

void ChangeNameWindow::ReportVisit() {
    // Tests and sets the flag in one step, so a visit is reported at most once.
    if (!_visit || std::exchange(_visit->Reported, true)) return;
    // The duration goes out in whole milliseconds: 2.5 seconds become 2500.
    LobbyAnalytics::NameChangeFinished(_visit->LastSave, _visit->SawTaken, _visit->ChangesLeftAtOpen,
                                       int64_t((Time::Real() - _visit->StartedAt) * 1000));
}

void ChangeNameWindow::ShowPanel(const SceneObject& panel) {
    // Compares addresses, so `panel` must be one of these three objects; with another one, all
    // three would be hidden.
    for (const auto& one : {_inputPanel, _confirmPanel, _donePanel}) one->SetActive(one.Get() == &panel);
}

// Typing

void ChangeNameWindow::ShowInputPanel() {
    // Also the way back from the confirmation. Handling the text again starts a new check, so an
    // old answer about the name isn't reused.
    ShowPanel(*_inputPanel);
    OnInputChanged(_inputField->Text());
}

void ChangeNameWindow::RefreshSaveButton() {
    _freeSaveLabel->SetActive(_service->ChangesLeft() > 0);
    LocalizedTextBinding::SetText(_changesLeftText, "ChangeName.ChangesLeft", _service->ChangesLeft());
}

/// `status` is passed on to LocalizedTextBinding::SetText.
template <class... Status>
void ChangeNameWindow::Present(InputState state, UI::NicknameTone tone, Status... status) {
    // Stored first, because CanSave on the next line reads it.
    _inputState = state;
    _saveButton->SetInteractable(CanSave());
    LocalizedTextBinding::SetText(_statusText, status...);
    _statusTone->Show(tone);
    // A warning colours only the status text; the field itself stays neutral.
    _fieldTone->Show(tone == Warning ? Neutral : tone);
}

// Cancels the earlier check before anything else, so that its answer can't be shown for the new
// text. A name that breaks a local rule is reported at once, without a request.
void ChangeNameWindow::OnInputChanged(const std::string& text) {
    _counterText->SetText(fmt::format("{0}/{1}", Utf16Length(text), NicknameRules::MaxLength));
    _checkCancellation.Cancel();
    ShowSuggestions({});
    if (const NicknameCheck check = _service->Check(text); !check.IsValid()) return ShowIssue(check);

    Present(InputState::Checking, Checking, "ChangeName.Status.Checking");
    // A new source, as the old one stays cancelled and its token would stop the next check
    // immediately.
    _checkCancellation = {};
    CheckAvailabilityAsync(text, _checkCancellation.Token()).Forget();
}

// Drops the selection if it is still on the field. While the selection is already changing, it is
// left alone.
void ChangeNameWindow::OnInputEditEnded() {
    const auto events = EventSystem::Current();
    if (events && !events->IsChangingSelection() && events->Selected() == &_inputField->Object())
        events->Select(nullptr);
}

// Input that is missing, too short or unchanged gets a neutral tone; forbidden words and
// characters get a negative one.
void ChangeNameWindow::ShowIssue(const NicknameCheck& check) {
    constexpr auto invalid = InputState::Invalid;
    switch (check.issue) {
        case NicknameIssue::None: return;
        case NicknameIssue::Empty: return Present(invalid, Neutral, "ChangeName.Status.Enter");
        case NicknameIssue::SameAsCurrent: return Present(invalid, Neutral, "ChangeName.Status.Same");
        case NicknameIssue::BadWord: return Present(invalid, Negative, "ChangeName.Status.BadWord");
        case NicknameIssue::TooShort:
            return Present(invalid, Neutral, "ChangeName.Status.TooShort", NicknameRules::MinLength,
                           NicknameRules::MinLength - _inputField->Text().size());
        case NicknameIssue::InvalidCharacter:
            return Present(invalid, Negative, [character = check.invalidCharacter] {
                // A space would be hard to see between the quotes, so a text names it instead.
                const std::string shown = character == ' ' ? LocalizationManager::GetText("ChangeName.Space")
                                                           : fmt::format("«{0}»", ToUtf8(std::u16string(1, character)));
                return LocalizationManager::GetText("ChangeName.Status.InvalidChar", shown);
            });
    }
}

// Takes the name by value, since the coroutine goes on after the caller's string may have changed.
Task<> ChangeNameWindow::CheckAvailabilityAsync(std::string name, CancellationToken cancellation) {
    // Another change within this half second cancels the check before a request is made. Dividing
    // by 1000.0 matters: integer division would give 0.
    co_await Delay(AvailabilityCheckDelayMs / 1000.0, cancellation);
    const NicknameAvailability availability = co_await _service->CheckAvailabilityAsync(name, cancellation);
    // The text may have changed while the answer was on its way, so this stops a stale one from
    // reaching the window.
    cancellation.ThrowIfCancelled();
    if (availability == NicknameAvailability::Free)
        co_return Present(InputState::Free, Positive, "ChangeName.Status.Free");
    // An unknown answer still permits saving, as CanSave accepts CheckFailed; the result of the
    // change itself then decides.
    if (availability == NicknameAvailability::Unknown) {
        co_return Present(InputState::CheckFailed, Warning, "ChangeName.Status.CheckFailed");
    }

    // Stays set for the rest of the visit, even if a free name follows.
    _visit->SawTaken = true;
    Present(InputState::Taken, Negative, "ChangeName.Status.Taken", name);
    // Requested after the status is shown, so the player needn't wait for suggestions to learn
    // that the name is taken.
    const auto free = co_await _service->FindFreeAlternativesAsync(name, SuggestionCount, cancellation);
    cancellation.ThrowIfCancelled();
    ShowSuggestions(free);
}

// Hides the buttons that have no name and ignores names beyond the buttons. An empty list hides
// the whole row, which is how OnInputChanged clears old suggestions.
void ChangeNameWindow::ShowSuggestions(const std::vector<std::string>& names) {
    for (size_t i = 0; i < _suggestionButtons.size(); ++i) {
        i < names.size() ? _suggestionButtons[i]->Show(names[i]) : _suggestionButtons[i]->Hide();
    }
    _suggestionsRow->SetActive(!names.empty());
}

// Confirming

void ChangeNameWindow::OnSaveClicked() {
    // The panel check keeps a repeated submit from restarting the confirmation once another panel
    // is showing.
    if (CanSave() && _inputPanel->IsActive() && _service->ChangesLeft() > 0) ShowConfirmPanel(_inputField->Text());
}

// The tokens fill only the message; the note takes none.
template <class... Tokens>
void ChangeNameWindow::ShowConfirmMessage(UI::NicknameTone tone, const std::string& messageKey,
                                          const std::string& noteKey, Tokens... tokens) {
    LocalizedTextBinding::SetText(_confirmMessageText, messageKey, tokens...);
    LocalizedTextBinding::SetText(_confirmNoteText, noteKey);
    _confirmMessageTone->Show(tone);
}

void ChangeNameWindow::ShowConfirmPanel(const std::string& nickname) {
    // Fixes the name that SaveAsync sends, also on a retry.
    _pendingName = nickname;
    _confirmNameText->SetText(nickname);
    // Counts what is left after this change: with 2 left the message says 1 remains, with 1 left
    // it announces the last change.
    if (const int32_t remaining = _service->ChangesLeft() - 1; remaining > 0) {
        ShowConfirmMessage(Neutral, "ChangeName.Confirm.Remaining", "ChangeName.Confirm.RemainingNote", remaining);
    } else {
        ShowConfirmMessage(Neutral, "ChangeName.Confirm.Last", "ChangeName.Confirm.LastNoteFinal");
    }
    // Brings back the confirm button and its normal text, which an earlier failure may have hidden
    // or changed.
    SetConfirmActions(true, false);
    ShowPanel(*_confirmPanel);
}

void ChangeNameWindow::SetConfirmActions(bool showConfirm, bool retry) {
    _confirmButton->Object().SetActive(showConfirm);
    LocalizedTextBinding::SetText(_confirmButtonText, retry ? "ChangeName.Retry" : "ChangeName.Change");
}

// Saving

void ChangeNameWindow::SetSaving(bool saving) {
    // While this is set CanCloseHotButton refuses, and the close buttons are disabled below, so
    // neither closes the window during a save.
    _isSaving = saving;
    _confirmButtons->SetActive(!saving);
    _confirmSpinner->SetActive(saving);
    for (const auto& button : _closeButtons) button->SetInteractable(!saving);
}

Task<> ChangeNameWindow::SaveAsync() {
    // Taken before the wait, because afterwards the window may be gone and its members must not be
    // touched.
    const CancellationToken lifetime = LifetimeToken();
    SetSaving(true);
    NicknameChangeResult result;
    try {
        result = co_await _service->ChangeAsync(_pendingName);
    } catch (...) {
        // Without this an exception would leave the spinner on and the close buttons disabled.
        if (!lifetime.IsCancelled()) SetSaving(false);
        throw;
    }
    lifetime.ThrowIfCancelled();
    SetSaving(false);

    // Must precede ReportVisit, which sends it. A later attempt in the same visit overwrites it.
    _visit->LastSave = result;
    switch (result) {
        // Reports now rather than on closing, so time spent on the done panel isn't counted.
        case NicknameChangeResult::Changed: ReportVisit(); co_return ShowDonePanel(_pendingName);
        // Taken and Rejected offer no retry, since a retry sends the same name again.
        case NicknameChangeResult::Taken: co_return ShowFailure("Taken", false);
        case NicknameChangeResult::Rejected: co_return ShowFailure("Rejected", false);
        case NicknameChangeResult::NetworkError: co_return ShowFailure("Network", true);
        default: ShowFailure("Server", true);
    }
}

void ChangeNameWindow::ShowFailure(const std::string& reason, bool canRetry) {
    // "Taken" gives the keys "ChangeName.Error.Taken" and "ChangeName.Error.TakenNote", so each
    // reason needs both texts.
    const std::string key = "ChangeName.Error." + reason;
    ShowConfirmMessage(Negative, key, key + "Note");
    SetConfirmActions(canRetry, canRetry);
}

void ChangeNameWindow::ShowDonePanel(const std::string& nickname) {
    _doneNameText->SetText(nickname);
    // Read from the service again after the change, as is the number of changes left.
    _currentNameText->SetText(_service->CurrentName());
    RefreshSaveButton();
    LocalizedTextBinding::SetText(_doneMessageText, "ChangeName.Done.Applied");
    ShowPanel(*_donePanel);
}
