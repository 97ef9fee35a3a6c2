// The game-wide load screen: what is loading, its progress, and what is delaying it. If it stalls for no known reason,
// the player is asked to retry.
#pragma once

#include "game/app/connection/ConnectionStatusPresenter.h"
#include "game/loading/Splashscreen.h"

namespace Project::App {

class ILoadingScreenView {
public:
    virtual ~ILoadingScreenView() = default;
    virtual void Show(SplashStage stage) = 0;
    virtual void SetStage(LoadStage step) = 0;
    /// The connection problem that delays it; empty when there is none.
    virtual void SetStatus(const std::string& text) = 0;
    virtual void Hide() = 0;
};

class LoadingScreenPresenter final : public ISplashscreenOwner {
public:
    /// Without a policy, the default one counts. Analytics are optional, too.
    LoadingScreenPresenter(ConnectionStatusPresenter::PolicySource policy,
                           std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                           std::shared_ptr<ConnectionStatusPresenter> status, std::shared_ptr<IAppAnalytics> analytics);

    void AttachView(std::unique_ptr<ILoadingScreenView> view);
    void SetAnalytics(std::shared_ptr<IAppAnalytics> analytics);
    /// Once per frame, after the status presenter.
    void Tick();

    void Show(SplashStage stage, LoadStage step) override;
    void SetStep(LoadStage step) override;
    void Progress() override;
    void Hide() override;

    // The scene of a room is being loaded
    void OnRoomSceneLoading();
    void OnRoomSceneStep(LoadStage step);
    void OnRoomSceneLoaded();
    void OnRoomSceneFailed();

    bool Visible() const { return _isVisible; }
    SplashStage Stage() const { return _stage; }
    LoadStage Step() const { return _step; }

    std::function<bool()> Blocked;            ///< an update is required: loading won't progress
    std::function<bool()> RetryLeadsToLobby;  ///< what trying again would do now

    engine::Event<> RoomSceneFailed;
    engine::Event<> Stalled;     ///< the player has been asked
    engine::Event<> StallRetry;  ///< the player tries again

private:
    bool IsWaitExplained() const;
    void ReportStall();

    ConnectionStatusPresenter::PolicySource _policy;
    std::shared_ptr<const Net::Realtime::IRealtimeClock> _clock;
    std::shared_ptr<ConnectionStatusPresenter> _status;
    std::shared_ptr<IAppAnalytics> _analytics;
    std::unique_ptr<ILoadingScreenView> _view;

    bool _isVisible = false;
    SplashStage _stage = SplashStage::Connection;
    LoadStage _step = LoadStage::None;
    std::string _statusShown;
    double _shownAt = 0;
    double _progressAt = 0;
    bool _isStalled = false;
    bool _isForRoomScene = false;  ///< opened by this presenter itself, and closed by it
};

}  // namespace Project::App
