// Every system reports here when it keeps the player waiting. Once the app layer exists, its loading screen decides
// what is shown; until then this does.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/loading/LoadStage.h"
#include "game/loading/SplashStage.h"

/// The app layer's interface for these reports.
class ISplashscreenOwner {
public:
    virtual ~ISplashscreenOwner() = default;
    virtual void Show(SplashStage stage, LoadStage step) = 0;
    virtual void SetStep(LoadStage step) = 0;
    virtual void Progress() = 0;
    virtual void Hide() = 0;
};

class Splashscreen : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _canvas;

    static constexpr const char* ConnectionTextKey = "Connection";
    static constexpr const char* ReconnectionTextKey = "Reconnection";

    static void Waiting(SplashStage stage);
    static void Stage(LoadStage stage);
    /// Reports progress, however small.
    static void Step();
    static void Hide();
    /// A startup step failed permanently.
    static void Failed(SplashStage stage, AnalyticsErrorCode errorCode);

    // For the app layer: from then on it receives every report, and shows and hides the picture itself.

    /// The owner lives as long as the process.
    static void Install(ISplashscreenOwner& owner);
    using FailedHandler = std::function<void(SplashStage, AnalyticsErrorCode)>;
    static void SetFailedHandler(FailedHandler handler);
    static void ShowView(SplashStage stage);
    static void HideView();

    /// Only a web page can be reloaded: here it is just logged.
    void ReloadPage() const;

    void OnCreate() override;

private:
    void BeginWait(SplashStage stage);
    void EndWait();

    bool _visualsShown = false;
};
