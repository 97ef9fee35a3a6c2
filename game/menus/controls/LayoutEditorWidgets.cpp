/*
 * Fills the widgets around the layout editor's stage and passes presses on as events or stored
 * callbacks. The preset list keeps a pool of items and raises their picks and renames again as its
 * own. The action slot, the dialog and the toast hold a little state between calls: the time of
 * the pop, the open question and the moment of showing. The settings row takes no data from a
 * caller but reads the layout service itself, again after each change it reports.
 */
#include "game/menus/controls/LayoutEditorWidgets.h"

#include "engine/math/Curve.h"
#include "game/input/layouts/MobileControlsLayoutService.h"

using namespace engine;
using Service = MobileControlsLayoutService;

// The key is a stem: "Layout_AutoAim" becomes "Layout_AutoAim_On" or "Layout_AutoAim_Off", so a
// new stem needs both texts.
static std::string OnOrOff(const char* key, bool isOn) {
    return LocalizationManager::GetText(std::string(key) + (isOn ? "_On" : "_Off"));
}

// Presets

void LayoutEditorPresetItem::OnCreate() {
    // The handlers read _id when pressed, so one subscription serves whichever entry Set gave the
    // item last.
    _button->clicked.Subscribe(*this, [this] { OnPick.Raise(_id); });
    _renameButton->clicked.Subscribe(*this, [this] { OnRename.Raise(_id); });
}

void LayoutEditorPresetItem::Set(const LayoutEditorPresetEntry& entry, bool isViewed) {
    constexpr float flagOnAlpha = 0.9f, flagOffAlpha = 0.16f;
    _id = entry.Id;
    _name->SetText(entry.Name);
    _hint->SetText(entry.Hint);
    _hint->Object().SetActive(!entry.Hint.empty());
    _lock->SetActive(entry.IsBuiltIn);
    _activeMark->SetActive(entry.IsActive);
    _selectedFrame->SetActive(isViewed);
    _renameButton->Object().SetActive(!entry.IsBuiltIn);
    _autoShootingIcon->color.a = entry.AutoShooting ? flagOnAlpha : flagOffAlpha;
    _autoAimIcon->color.a = entry.AutoAim ? flagOnAlpha : flagOffAlpha;
}

void LayoutEditorPresetList::OnCreate() {
    _toggleButton->clicked.Subscribe(*this, [this] { SetOpen(!IsOpen()); });
}

void LayoutEditorPresetList::SetOpen(bool open) {
    _dropdown->SetActive(open);
    _caret->SetLocalRotation(Euler(0, 0, open ? 180 : 0));
}

void LayoutEditorPresetList::SetCurrent(const std::string& name, bool isBuiltIn, bool isDirty) {
    _currentName->SetText(name);
    _currentLock->SetActive(isBuiltIn);
    _dirtyDot->SetActive(isDirty);
}

void LayoutEditorPresetList::SetEntries(const std::vector<LayoutEditorPresetEntry>& entries, const PresetId& viewedId) {
    // Items are added but not removed, so each is subscribed to once. When five entries are
    // followed by three, the last two items stay in the pool, hidden.
    while (_items.size() < entries.size()) {
        auto& item = *_items.emplace_back(_itemTemplate->Instantiate(_dropdown.Get()).Get<LayoutEditorPresetItem>());
        item.OnPick.Subscribe(*this, [this](PresetId id) { OnPick.Raise(id); });
        item.OnRename.Subscribe(*this, [this](PresetId id) { OnRename.Raise(id); });
    }
    for (size_t i = 0; i < _items.size(); ++i) {
        _items[i]->Object().SetActive(i < entries.size());
        // Two empty ids compare equal, so the preset that is not stored yet gets the frame while
        // it is viewed.
        if (i < entries.size()) _items[i]->Set(entries[i], entries[i].Id == viewedId);
    }
}

// The action slot

constexpr float popSeconds = 0.4f;

// Unsaved changes win: the save button shows even on the preset in use. A running pop survives
// repeated calls as long as the tag stays visible.
void LayoutEditorActionSlot::Set(bool isDirty, bool isSelected) {
    _saveButton->Object().SetActive(isDirty);
    _selectButton->Object().SetActive(!isDirty && !isSelected);
    _selectedTag->SetActive(!isDirty && isSelected);
    if (!_selectedTag->IsActive()) StopPop();
}

void LayoutEditorActionSlot::PlayPop() {
    // The tag has to be shown by Set first, otherwise the pop is skipped.
    if (!_selectedTag->IsActiveInHierarchy()) return;
    _popTime = 0;
    ShowPop();
}

void LayoutEditorActionSlot::StopPop() {
    _popTime.reset();
    _selectedTag->SetLocalScale(One);
}

void LayoutEditorActionSlot::ShowPop() {
    // Time runs from 0 to 1 over popSeconds: the tag starts at half size, overshoots to 1.12 after
    // 0.24 s (0.6 of 0.4) and settles at 1.
    static const Curve pop{{{.time = 0, .value = 0.5f, .outTangent = 4}, {0.6f, 1.12f}, {1, 1}}};
    _selectedTag->SetLocalScale(One * pop.Evaluate(*_popTime / popSeconds));
}

void LayoutEditorActionSlot::OnUpdate() {
    if (!_popTime) return;
    *_popTime += Time::UnscaledDelta();
    *_popTime < popSeconds ? ShowPop() : StopPop();
}

void LayoutEditorAutoCombatPanel::Set(bool autoShooting, bool autoAim, bool rearranges) {
    // Set without notice, because the window answers a toggle's change by refreshing this panel
    // again.
    _autoShooting->SetIsOnWithoutNotify(autoShooting);
    _autoAim->SetIsOnWithoutNotify(autoAim);
    const std::string more = rearranges ? " — " + LocalizationManager::GetText("Layout_AutoShooting_Rebuild") : "";
    _autoShootingHint->SetText(OnOrOff("Layout_AutoShooting", autoShooting) + more);
    _autoAimHint->SetText(OnOrOff("Layout_AutoAim", autoAim));
}

// The dialog

void LayoutEditorDialog::OnCreate() {
    // Finish empties _question and hides the dialog before the action runs, so an action may
    // itself show a new question here.
    _leftButton->clicked.Subscribe(*this, [this] {
        if (const auto action = Finish().onLeft) action();
    });
    _rightButton->clicked.Subscribe(*this, [this] {
        const std::string input = _input->Text();
        if (const auto action = Finish().onRight) action(input);
    });
}

void LayoutEditorDialog::Show(Question question) {
    Object().SetActive(true);
    LocalizedTextBinding::SetText(_kicker, question.kicker);
    LocalizedTextBinding::SetText(_title, question.title);
    _text->Object().SetActive(!question.text.empty());
    if (!question.text.empty()) LocalizedTextBinding::SetText(_text, question.text, question.name);
    LocalizedTextBinding::SetText(_leftText, question.left);
    LocalizedTextBinding::SetText(_rightText, question.right);
    _rightImage->color = question.isDanger ? _red : _green;
    _input->Object().SetActive(question.input.has_value());
    _input->characterLimit = MobileControlsData::MaxNameLength;
    _input->SetTextWithoutNotify(question.input.value_or(""));
    if (question.input) _input->Activate();
    // Moved last, as the lines above still read the question.
    _question = std::move(question);
}

LayoutEditorDialog::Question LayoutEditorDialog::Finish() {
    Object().SetActive(false);
    return std::exchange(_question, {});
}

void LayoutEditorDialog::Close() { Finish(); }

// Neither callback runs in this case, since Close drops the question that Finish returns.
void LayoutEditorDialog::OnPointerClick(PointerEvent& event) {
    if (!Rectangle::Of(*_panel).Contains(event.position)) Close();
}

// The toast

void LayoutEditorToast::Show(LocalizedTextBinding::Translate message) {
    Object().SetActive(true);
    LocalizedTextBinding::SetText(_text, std::move(message));
    _shownAt = Time::Real();
    // Starts transparent, so that nothing flashes before the first OnUpdate fades it in.
    _group->alpha = 0;
}

void LayoutEditorToast::OnUpdate() {
    constexpr double showSeconds = 2.2, fadeSeconds = 0.2;
    // The smallest of the three times sets the alpha. At 0.1 s elapsed it is 0.5, in the middle 1,
    // and at 2.5 s, with 0.1 s left of 2.6, it is 0.5 again.
    const double elapsed = Time::Real() - _shownAt, left = showSeconds + 2 * fadeSeconds - elapsed;
    if (left <= 0) return Hide();
    _group->alpha = float(std::min({elapsed, left, fadeSeconds}) / fadeSeconds);
}

void MobileControlsSettingsRow::OnEnable() {
    const auto refresh = [this] {
        LocalizedTextBinding::SetText(_hint, [] {
            const auto [shooting, aim] = Service::GetAutoCombat(Service::SelectedId());
            return LocalizationManager::GetText("Layout_Customize_Hint", Service::GetName(Service::SelectedId()),
                                                OnOrOff("Layout_Customize_AutoShooting", shooting),
                                                OnOrOff("Layout_Customize_AutoAim", aim));
        });
    };
    _changed = Service::Changed().Subscribe(refresh);
    // The subscription ends in OnDisable, so changes made while the row was off are caught up with
    // here.
    refresh();
}
