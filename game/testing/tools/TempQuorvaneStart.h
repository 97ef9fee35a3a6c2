// A developer's launcher for the bare network, as a server or a client, without backend and rooms. For buttons.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Label;
class SocketTransport;
}  // namespace engine

class TempQuorvaneStart : public engine::Component {
public:
    // Set by the scene
    engine::SocketTransport* _transport = nullptr;   ///< of the scene's NetworkManager
    int _targetFrameRate = 15;                       ///< of a server
    engine::Ref<engine::SceneObject> _splashscreen;  ///< shown while nothing runs
    engine::Ref<engine::Label> _statusText;

    /// Takes ADDRESS and PORT from QuorvaneFiles/settings.json, beside the data folder.
    void ChangeTransport();
    void StartServer();
    void StartClient();
    void StopClientFromServer(uint64_t playerID);
    void StopClient();
    void SetShooterMode();
    void SetLobbyMode();

private:
    void Show(bool isRunning, const std::string& status);
};
