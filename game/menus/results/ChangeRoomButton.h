// A button that leads into a match of its mode, or to the lobby.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/terms/GameModeType.h"

class ChangeRoomButton : public engine::Component {
public:
    // Set by the scene. A PushButton is on the same object.
    GameModeType _gameMode = GameModeType::None;
    bool _trackLobbyMatchSelection = false;

    GameModeType GameMode() const { return _gameMode; }
    void ChangeGameMode() { RequestMatch(_gameMode, "change_room_button", "button", _trackLobbyMatchSelection); }

    /// The sources identify the caller for analytics.
    static void RequestMatch(GameModeType gameMode, const std::string& rematchSource, const std::string& exitSource,
                             bool trackLobbyMatchSelection);

    void OnCreate() override;
};
