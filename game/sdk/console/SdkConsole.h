// The SDK layer's own small log on the screen, which a few quick taps open and close. It keeps every line, so it is for
// short runs of developers.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Label;
class PushButton;
class Toggle;
}  // namespace engine

namespace Tessaro {

class ConsoleViewer : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _logPanel;
    engine::Ref<engine::Label> _logText;
    engine::Ref<engine::Toggle> _log;
    engine::Ref<engine::Toggle> _warning;
    engine::Ref<engine::Toggle> _error;
    engine::Ref<engine::PushButton> _closeButton;
    int _touchToSwitchCount = 4;

    // For the scene's controls
    void TouchToSwitch();
    void UpdateLogs();
    void SetTextSize(const std::string& text);

    void OnCreate() override;

private:
    struct Message {
        engine::LogType type;
        std::string text;  ///< in its colour
    };

    void LogCallback(const engine::LogLine& line);
    engine::Routine SwitchActivate();
    void SetActivate(bool enabled);

    std::vector<Message> _logsList;
    int _touchCount = 0;
    bool _isCountingTaps = false;
};

}  // namespace Tessaro
