/*
 * Builds one toggle per map of the voting config and reports the player's choice through
 * OnSelectRoom. Setup has to run before vote counts arrive, because it creates the labels they are
 * written to. The button that opens the window gives way while it is open and comes back on
 * closing only if no map was chosen. The switcher at the end opens and closes the window by the
 * tab key.
 */
#include "game/hud/waiting/MapSelectorWindow.h"

#include "engine/assets/Assets.h"
#include "engine/ui/Picture.h"
#include "engine/ui/events/EventSystem.h"
#include "game/hud/MenuKeys.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/match/maps/MapVotingConfig.h"
#include "game/ui/widgets/ButtonPromptUI.h"

#include <ranges>

using namespace engine;

void MapSelectorWindow::Open() {
    Window::Open();
    _buttonSwitch->Object().SetActive(false);
}

void MapSelectorWindow::Close() {
    Window::Close();
    if (!_hasSelectedMap) _buttonSwitch->Object().SetActive(true);
}

void MapSelectorWindow::Setup(const MapVotingConfig* mapVotingConfig) {
    // The checks come before the clearing, so a failed one leaves the existing entries alone.
    if (!mapVotingConfig) throw std::invalid_argument("mapVotingConfig");
    if (!_toggleTemplate) throw std::logic_error("MapSelectorWindow: toggle template is not set.");
    if (!_toggleContainer) throw std::logic_error("MapSelectorWindow: toggle container is not set.");

    _votesCountTexts.clear();
    // Going from the back, an entry that leaves the container doesn't shift those still to be
    // visited.
    for (SceneObject* entry : _toggleContainer->Children() | std::views::reverse) {
        entry->SetActive(false);
        entry->Destroy();
    }
    _hasSelectedMap = false;
    // Lets the player take his choice back by switching it off. The group has to exist before
    // AddEntry, which looks it up for each toggle.
    Object().GetOrAdd<ToggleGroup>().mayAllBeOff = true;
    for (int index = 0; index < mapVotingConfig->Count(); ++index) AddEntry(index, *mapVotingConfig);
}

// The picture and the vote label are required and throw when missing, while the "Name" child is
// optional.
void MapSelectorWindow::AddEntry(int index, const MapVotingConfig& config) {
    SceneObject& entry = _toggleTemplate->Instantiate(_toggleContainer.Get());
    entry.name = fmt::format("Map Vote {}", index + 1);
    Toggle& toggle = *entry.Get<Toggle>();
    toggle.SetGroup(Object().Get<ToggleGroup>());

    const auto picture = toggle.targetGraphic.As<Picture>();
    if (!picture) {
        throw std::logic_error(fmt::format("MapSelectorWindow: toggle {} target graphic is not an image.", index));
    }
    picture->sprite = Assets::Find<const Sprite>(config.GetMapAt(index).icon.key);

    const auto votes = entry.GetInChildren<Label>(true);
    if (!votes) {
        throw std::logic_error(fmt::format("MapSelectorWindow: toggle {} does not contain a vote count text.", index));
    }
    votes->SetText("0");
    if (const auto name = entry.Find("Name")) {
        LocalizedTextBinding::SetText(name->Get<Label>(), "Map." + config.GetMapAt(index).scene.key);
    }
    // Entries are added in map order, so a label's position here is its map's index, which
    // SetVotesCount relies on.
    _votesCountTexts.push_back(votes);
    toggle.changed.Subscribe(*this, [this, index](bool on) { OnToggleChange(index, on); });
}

// Switching off is reported as well, so a listener learns which map lost the vote.
void MapSelectorWindow::OnToggleChange(int index, bool value) {
    if (value) _hasSelectedMap = true;
    OnSelectRoom.Raise(index, value);
    EventSystem::EndTaps();  // the next one would take it back
}

void MapSelectorWindow::SetVotesCount(int mapIndex, int votesCount) {
    // With three maps, 0 to 2 are valid. The negative case is caught before the cast to size_t
    // would turn it into a huge index.
    if (mapIndex < 0 || mapIndex >= std::ssize(_votesCountTexts)) {
        throw std::out_of_range(fmt::format("Votes count text is not created for map index {}. (mapIndex)", mapIndex));
    }
    _votesCountTexts[size_t(mapIndex)]->SetText(std::to_string(votesCount));
}

void MapSelectorWindowSwitcher::OnCreate() { _buttonPrompt->SetInput(PreparedButton::Tab); }

void MapSelectorWindowSwitcher::OnEnable() {
    _keys = MenuKeys::Listen([this](const InputMainControol& keys) {
        // Reacts to the press alone; holding the key doesn't switch the window again.
        if (keys.tab.pressDown) _mapSelectorWindow->SwitchByKey();
    });
}
