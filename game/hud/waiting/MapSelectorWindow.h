// The vote for the next map, in the waiting room. UI only; the room counts the votes.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/Toggle.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

class ButtonPromptUI;
struct MapVotingConfig;

class MapSelectorWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonSwitch;  ///< the scene lets it open the window; gone after a vote
    /// A toggle whose target graphic takes the map's picture, and whose first label counts the votes. A child
    /// "Name" takes the name of the map.
    const engine::Template* _toggleTemplate = nullptr;
    engine::Ref<engine::SceneObject> _toggleContainer;

    /// Replaces the entries with one per map.
    void Setup(const MapVotingConfig* mapVotingConfig);
    void SetVotesCount(int mapIndex, int votesCount);

    /// The index of a map, and whether the player chose it or took that back.
    engine::Event<int, bool> OnSelectRoom;

    ControlState State() const override { return ControlState::DontRotate; }
    void Open() override;
    void Close() override;

private:
    void AddEntry(int index, const MapVotingConfig& config);
    void OnToggleChange(int index, bool value);

    std::vector<engine::Ref<engine::Label>> _votesCountTexts;
    bool _hasSelectedMap = false;
};

/// Opens and closes the vote with the tab key.
class MapSelectorWindowSwitcher : public engine::Component {
public:
    // Set by the scene
    engine::Ref<MapSelectorWindow> _mapSelectorWindow;
    engine::Ref<ButtonPromptUI> _buttonPrompt;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _keys.End(); }

private:
    engine::Subscription _keys;
};
