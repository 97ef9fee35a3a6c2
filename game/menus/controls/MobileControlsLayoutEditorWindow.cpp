/*
 * Runs the editing of one preset at a time. Load copies a stored preset into both _work and
 * _saved; the stage and the toggles change _work, and comparing the two tells whether there is
 * something to save. An empty _currentId marks a new preset that exists only here, under
 * _pendingName, until it is stored. Handlers change this state first and then call RefreshTopBar,
 * which redraws the surrounding widgets from it. Actions that would lose unsaved work pass through
 * Guard, which can save before going on.
 */
#include "game/menus/controls/MobileControlsLayoutEditorWindow.h"

#include "game/analytics/ControlsAnalytics.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/menus/controls/LayoutEditorStage.h"

using Project::Scripts::Analytics::Facades::ControlsAnalytics;
using Editor = MobileControlsLayoutEditorWindow;
using Service = MobileControlsLayoutService;

// The order of the items does not count, only which items there are and how often.
static bool SameItems(const ControlLayout& a, const ControlLayout& b) {
    return std::ranges::is_permutation(a.items, b.items);
}

/// Its icon fades with it.
static void Offer(engine::PushButton& button, bool canBePressed) {
    button.SetInteractable(canBePressed);
    button.Object().GetOrAdd<engine::CanvasGroup>().alpha = canBePressed ? 1 : 0.35f;
}

void Editor::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &Editor::RefreshTopBar);
    // The stage keeps pointing at _work, so a preset is loaded by assigning to it in place.
    _stage->Edit(_work);
    _stage->Edited.Subscribe(*this, [this] { RefreshTopBar(); });
    _stage->Touched.Subscribe(*this, [this] { _presetList->SetOpen(false); });
    _presetList->OnPick.Subscribe(*this, [this](PresetId id) { PickPreset(id); });
    _presetList->OnRename.Subscribe(*this, [this](PresetId id) { RenamePreset(id); });
    _actionSlot->_saveButton->clicked.Subscribe(*this, [this] { Save(); });
    _actionSlot->_selectButton->clicked.Subscribe(*this, [this] { SelectCurrent(); });
    _autoCombatPanel->_autoShooting->changed.Subscribe(*this, [this](bool isOn) { SetAutoShooting(isOn); });
    _autoCombatPanel->_autoAim->changed.Subscribe(*this, [this](bool isOn) { SetAutoAim(isOn); });
    _addButton->clicked.Subscribe(*this, [this] { AddPreset(); });
    _deleteButton->clicked.Subscribe(*this, [this] { DeletePreset(); });
    _closeButton->clicked.Subscribe(*this, [this] { Guard([this] { Close(); }); });
}

void Editor::Open() {
    Window::Open();
    ControlsAnalytics::EditorOpened();
    _dialog->Close();
    _toast->Hide();
    // Starts from the preset in use each time, dropping whatever an earlier visit left in the
    // working copy.
    Load(Service::SelectedId());
}

bool Editor::IsBuiltIn() const { return _currentId && Service::IsBuiltIn(*_currentId); }
// An empty id equals no string, so a preset that is not stored yet is not in use.
bool Editor::IsInUse() const { return _currentId == Service::SelectedId(); }
std::string Editor::NameOf(const PresetId& id) const { return id ? Service::GetName(*id) : _pendingName; }

// A pending preset counts as changed even if untouched, so the save button is offered and leaving
// it asks first.
bool Editor::IsDirty() const {
    return IsPending() || !SameItems(_work, _saved) || _work.autoShooting != _saved.autoShooting ||
           _work.autoAim != _saved.autoAim;
}

bool Editor::IsBuiltInIntact() const {
    // Compared with the variant for the working copy's own auto shooting, not with _saved.
    // Flipping that switch on an untouched built-in swaps its items too, so it stays intact
    // although it is dirty.
    return IsBuiltIn() && SameItems(_work, Service::GetBuiltInVariant(*_currentId, _work.autoShooting));
}

// Showing

void Editor::Load(std::string id) {
    // The id is read here before it is moved on the next line. Filling both copies alike makes the
    // editor clean.
    _work = _saved = Service::Get(id);
    _currentId = std::move(id);
    _stage->Deselect();
    _stage->RefreshViews(false);
    RefreshTopBar();
}

void Editor::LoadAfterSave(std::string id) {
    Load(std::move(id));
    // Once loaded, the preset is clean, so if it is in use the save button has just given way to
    // the tag, and the tag may pop.
    if (IsInUse()) _actionSlot->PlayPop();
}

void Editor::RefreshTopBar() {
    _presetList->SetCurrent(NameOf(_currentId), IsBuiltIn(), IsDirty());
    _presetList->SetEntries(BuildEntries(), _currentId);
    _actionSlot->Set(IsDirty(), IsInUse());
    Offer(*_deleteButton, !IsBuiltIn());
    Offer(*_addButton, !IsPending() && Service::CanCreateCustom());
    // The hint about rearranging shows only while SetAutoShooting would really swap the items.
    _autoCombatPanel->Set(_work.autoShooting, _work.autoAim, IsBuiltInIntact());
    LayoutEditorControlView& attack = _stage->View(ControlId::Attack);
    attack._icon->sprite = _work.autoShooting ? _grenadeIcon : _attackIcon;
    attack.SetLabel(_work.autoShooting ? "Layout_Control_AttackGrenades" : "Layout_Control_Attack");
}

std::vector<LayoutEditorPresetEntry> Editor::BuildEntries() const {
    std::vector<LayoutEditorPresetEntry> entries;
    for (const std::string& id : Service::GetAllIds()) {
        // Stored presets are listed with their stored switches, so unsaved toggles do not show in
        // the list until Save.
        const auto [shooting, aim] = Service::GetAutoCombat(id);
        entries.push_back({id, Service::GetName(id), Service::GetHint(id), Service::IsBuiltIn(id),
                           id == Service::SelectedId(), shooting, aim});
    }
    // The pending preset comes last and keeps an empty Id, which is how SetEntries recognises it
    // as the one viewed.
    if (IsPending())
        entries.push_back({.Name = _pendingName, .AutoShooting = _work.autoShooting, .AutoAim = _work.autoAim});
    return entries;
}

void Editor::Toast(const char* key, std::string name) {
    // The text is made by a function that may run later, so it owns the name. The key is kept as a
    // bare pointer and should be a string literal.
    _toast->Show([key, name = std::move(name)] { return LocalizationManager::GetText(key, name); });
}

// What the player does

void Editor::Guard(std::function<void()> action) {
    // With nothing to lose, the action runs at once. Otherwise the dialog holds copies of it for
    // both answers, and a tap beside the card runs neither.
    if (!IsDirty()) return action();
    _dialog->Show({.kicker = IsPending() ? "Layout_Kicker_New" : "Layout_Kicker_Changes",
                   .title = "Layout_Dialog_SaveTitle",
                   .text = IsPending() ? "Layout_Dialog_NewText" : "Layout_Dialog_UnsavedText",
                   .name = NameOf(_currentId),
                   .left = "Layout_Dialog_DontSave",
                   .right = "Save",
                   .onLeft = action,
                   .onRight = [this, action](const std::string&) {
                       // If the preset could not be stored, the action is dropped and the editor
                       // stays on the unsaved work.
                       if (Save()) action();
                   }});
}

void Editor::PickPreset(const PresetId& id) {
    _presetList->SetOpen(false);
    // The pending entry has no id and the current one is already loaded, so picking either just
    // closes the list.
    if (id && id != _currentId) Guard([this, id] { Load(*id); });
}

void Editor::AddPreset() {
    if (IsPending()) return;
    if (!Service::CanCreateCustom()) return Toast("Layout_Toast_Limit");
    _pendingName = Service::NextCustomName();
    // The working copy is left as it is: the new preset starts from what is on the stage,
    // including unsaved edits. Nothing reaches the service before Save.
    _currentId.reset();
    RefreshTopBar();
    Toast("Layout_Toast_Created", _pendingName);
}

bool Editor::Save() {
    if (IsPending()) {
        return CreateCustom(_pendingName,
                            [name = _pendingName] { return LocalizationManager::GetText("Layout_Toast_Saved", name); });
    }
    const std::string id = *_currentId;
    // A built-in keeps its own arrangement. If a control was moved, the work becomes a new custom
    // preset; if only the switches differ, those alone are stored for the built-in below.
    if (IsBuiltIn() && !IsBuiltInIntact()) {
        const std::string name = Service::NextCustomName();
        return CreateCustom(name, [id, name] {
            return LocalizationManager::GetText("Layout_Toast_SavedAsNew", Service::GetName(id), name);
        });
    }
    if (IsBuiltIn()) {
        Service::SaveBuiltInAutoCombat(id, {_work.autoShooting, _work.autoAim});
        _toast->Show([id] { return LocalizationManager::GetText("Layout_Toast_BuiltInSaved", Service::GetName(id)); });
    } else {
        Service::SaveCustom(id, _work);
        Toast("Layout_Toast_Saved", NameOf(id));
    }
    LoadAfterSave(id);
    return true;
}

bool Editor::CreateCustom(const std::string& name, LocalizedTextBinding::Translate toast) {
    const auto id = Service::CreateCustom(name, _work);
    // At the limit no id comes back. The working copy stays untouched, so the player loses
    // nothing, and false tells Guard not to go on.
    if (!id) {
        Toast("Layout_Toast_Limit");
        return false;
    }
    ControlsAnalytics::LayoutCreated(int32_t(Service::CustomCount()));
    _toast->Show(std::move(toast));
    LoadAfterSave(*id);
    return true;
}

void Editor::SelectCurrent() {
    // Pending presets are dirty, so past this line _currentId holds a value.
    if (IsDirty() || IsInUse()) return;
    // Copied before Select changes it, as the analytics need both ids.
    const std::string previous = Service::SelectedId();
    Service::Select(*_currentId);
    ControlsAnalytics::LayoutSelected(previous, *_currentId);
    // The refresh has to come before the pop, because PlayPop does nothing until the tag is shown.
    RefreshTopBar();
    _actionSlot->PlayPop();
    Toast("Layout_Toast_Selected", NameOf(_currentId));
}

void Editor::DeletePreset() {
    _presetList->SetOpen(false);
    // A preset that was never stored is dropped without a question, and the one in use is loaded
    // instead.
    if (IsPending()) return Load(Service::SelectedId());
    if (IsBuiltIn()) return;
    const std::string id = *_currentId, name = NameOf(id);
    _dialog->Show({.kicker = "Layout_Kicker_Preset",
                   .title = "Layout_Dialog_DeleteTitle",
                   .text = "Layout_Dialog_DeleteText",
                   .name = name,
                   .left = "Cancel",
                   .right = "Delete",
                   .isDanger = true,
                   .onRight = [this, id, name](const std::string&) {
                       // The list is taken before the deletion to find the neighbour: with ids A,
                       // B and C, deleting C loads B.
                       const auto ids = Service::GetAllIds();
                       const auto place = std::ranges::find(ids, id);
                       Service::Delete(id);
                       Load(place == ids.begin() ? ids.front() : *std::prev(place));
                       Toast("Layout_Toast_Deleted", name);
                   }});
}

void Editor::RenamePreset(const PresetId& id) {
    _presetList->SetOpen(false);
    _dialog->Show({.kicker = "Layout_Kicker_Preset",
                   .title = "Layout_Dialog_NameTitle",
                   .left = "Cancel",
                   .right = "Layout_Dialog_Done",
                   .input = NameOf(id),
                   .onRight = [this, id](const std::string& input) {
                       // The dialog is already closed here, so a name that CleanName turns down
                       // leaves the old one in place.
                       const auto name = Service::CleanName(input);
                       if (!name) return;
                       // A stored preset is renamed in the service at once, without waiting for
                       // Save; a pending one just changes _pendingName. The working copy is not
                       // touched, so unsaved edits stay.
                       if (id) {
                           Service::Rename(*id, *name);
                       } else {
                           _pendingName = *name;
                       }
                       RefreshTopBar();
                   }});
}

void Editor::SetAutoShooting(bool value) {
    if (value == _work.autoShooting) return;
    // Asked before the switch changes, since the answer depends on it. Afterwards the old items
    // would be compared with the other variant.
    const bool wasIntact = IsBuiltInIntact();
    _work.autoShooting = value;
    if (wasIntact) {
        // Only the items are replaced, so an unsaved auto aim choice survives. A rearranged or
        // custom preset skips this and keeps its positions.
        _work.items = Service::GetBuiltInVariant(*_currentId, value).items;
        _stage->Deselect();
        _stage->RefreshViews(true);
    }
    RefreshTopBar();
}

void Editor::SetAutoAim(bool value) {
    _work.autoAim = value;
    RefreshTopBar();
}
