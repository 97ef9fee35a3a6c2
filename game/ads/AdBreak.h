// Pauses the game for an interstitial ad, usually after an on-screen countdown. Each scene with ad breaks has one of
// these, and a controller that triggers it.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/input/ControlStateRequest.h"

class AdBreak : public engine::Component {
public:
    // Set by the scene
    float DelayToShow = 3;  ///< seconds that the countdown takes
    engine::Ref<engine::SceneObject> _content;
    engine::Ref<engine::Picture> _bg;
    engine::Ref<engine::Label> _timer;

    /// The newest one.
    static engine::Ref<AdBreak> Instance();

    /// When the last ad was asked for, on the game clock; DateTimeUts::Zero before the first.
    static engine::UtcTime& LastShowDate();
    /// Since the last ad, on the game clock. Timing starts at the first call.
    static double ElapsedSeconds();
    static void ResetTimer();

    /// Nothing happens while there is a break already, or no ad to show.
    void Play(const std::string& placement, bool useDelay);

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Task<> Launch(std::string placement);
    engine::Task<> CountDown();
    void Show(const std::string& placement);
    void OnFinished();

    ControlStateRequest _controls;
    bool _isRunning = false;
    float _colorStartBgA = 1;
};
