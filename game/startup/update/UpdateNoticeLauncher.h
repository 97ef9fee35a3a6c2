// Opens the notice of a newer version once the player idles on the main screen: at most once a day, and once in a run.
#pragma once

#include "game/ui/Window.h"

class UpdateNoticeLauncher : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::Window> _window;

    static constexpr const char* LastShownDayKey = "AppUpdateNotice.LastShownDay";
    static constexpr double LobbySettleSeconds = 1;
    static constexpr double QueueWaitSeconds = 30;  ///< for an idle moment; later is another day

    void OnStart() override { Run().Forget(); }

private:
    engine::Task<> Run();
};
