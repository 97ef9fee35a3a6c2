// The hidden QA window. Ten quick taps in the bottom right corner show it; it asks for a password unless the device
// is a tester's.
#pragma once

#include "game/base/inhouse/LastingService.h"
#include "game/testing/qa/window/PasswordPrompt.h"
#include "game/testing/qa/window/TestWindowPage.h"

#include <boost/describe/enum.hpp>

enum class ResourceType : int32_t;

enum class WindowState { Closed, Password, Open };
BOOST_DESCRIBE_ENUM(WindowState, Closed, Password, Open)

class TestWindow final : public LastingService<TestWindow> {
public:
    static constexpr int TapsToOpen = 10;
    static constexpr const char* ZoomKey = "TestWindow.Zoom";

    /// After the first scene.
    static void Create();
    static bool IsOpen() { return StateForAgent() == WindowState::Open; }

    // For the agent bridge. Each returns false or nullopt while the window does not exist.
    /// Skips the password, unless opened as if by the gesture.
    static bool OpenForAgent(std::optional<float> scroll, bool asGesture);
    static void CloseForAgent();
    static std::optional<WindowState> StateForAgent();

    // Shared by the window's buttons and the bridge
    /// False in a build without the console.
    static bool SetLogConsoleOpen(bool open);
    static void AddResource(ResourceType type, int32_t amount);
    static void SetRewardAdsSkipped(bool skipped);

    void OnUpdate() override;

private:
    void Begin() override;

    void RegisterTap(const engine::Vector2& position);
    void Show(bool skipPassword);
    void AcceptPassword();
    void Open();
    void Close();
    void SetInputBlocked(bool blocked);
    void SetZoom(float zoom);

    void Draw(engine::Gui& gui);
    void DrawWindow(TestWindowGui& ui, const engine::Area& area);

    WindowState _state = WindowState::Closed;
    int _taps = 0;
    double _lastTapTime = 0;
    bool _wasCursorLocked = false;   ///< in the previous frame: a click may lock it before OnUpdate sees that click
    bool _passwordAccepted = false;  ///< for the rest of the process
    PasswordPrompt _prompt{[this] { AcceptPassword(); }, [this] { Close(); }};
    TestWindowPage _page;
    TestWindowGui::Action _pending;
    float _scroll = 0;
    float _zoom = 1;
    engine::Ref<engine::SceneObject> _inputBlocker;
};
