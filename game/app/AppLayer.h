// Owns the app flow and the state it shares with the menus, and routes their events: retry requests, network recovery,
// server notices and rejected saves.
#pragma once

#include "game/app/flow/AppFlow.h"
#include "game/app/services/GameServerServices.h"
#include "game/app/services/RealtimeServices.h"

namespace Project::App {

class AppLayer final : public IAppCommands {
public:
    /// Without a policy, the default one counts. Analytics are optional, too.
    AppLayer(ConnectionStatusPresenter::PolicySource policy, std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
             std::shared_ptr<IAppGameHooks> game, std::shared_ptr<IAppAnalytics> analytics);
    ~AppLayer() override;

    const std::shared_ptr<AppCommandQueue> commands;
    const std::shared_ptr<Net::Services::TickScheduler> scheduler;
    const std::shared_ptr<ConnectionStatusPresenter> status;
    const std::shared_ptr<LoadingScreenPresenter> loading;

    void AttachServices(std::shared_ptr<ApiServices> api, std::shared_ptr<RealtimeServices> realtime,
                        std::shared_ptr<IAppSession> session);
    /// Replaces what reconnects to the node at once.
    void AttachRetry(std::function<void()> retryLinks) { _retryLinks = std::move(retryLinks); }
    /// Once in a process.
    void StartFlow(std::shared_ptr<GameServerServices> gameServer, StartIntent intent);
    /// Null until it is started.
    const std::shared_ptr<AppFlow>& Flow() const { return _flow; }
    /// Once per frame.
    void Tick();

    /// No match is running for the player any more.
    static engine::Event<>& MatchEnded();

    void Play(Contracts::GameMode mode, Contracts::PlaySource source, std::string uiSource) override;
    void GoToLobby(std::string source) override { commands->Post(AppCommand::GoToLobby(std::move(source))); }
    void LeaveMatch(std::string source) override { commands->Post(AppCommand::LeaveMatch(std::move(source))); }
    void RetryNow() override { status->Retry(); }
    void PlayHere() override { commands->Post(AppCommand::PlayHere()); }
    void PartyDecide(Contracts::AfterMatchChoice choice) override { commands->Post(AppCommand::PartyDecide(choice)); }
    void ReportMatchRewarded() override { commands->Post(AppCommand::MatchRewarded()); }

private:
    static engine::Task<> RunFlow(std::shared_ptr<AppFlow> flow, AppStatePtr first,
                                  std::shared_ptr<ConnectionStatusPresenter> status);
    void OnStateChanged(const AppStatePtr& state);

    void RetryAll();
    void RetryEntry();
    void RetrySaving();
    void OnSavingStopped(StorageOutcome outcome);
    void OnNotice(const Contracts::SessionNoticeEvent& notice);

    ConnectionStatusPresenter::PolicySource _policy;
    std::shared_ptr<IAppGameHooks> _game;
    std::shared_ptr<IAppAnalytics> _analytics;

    std::shared_ptr<ApiServices> _api;
    std::shared_ptr<RealtimeServices> _realtime;
    std::shared_ptr<IAppSession> _session;
    std::function<void()> _retryLinks;
    std::shared_ptr<AppFlow> _flow;
    AppStatePtr _previousState;
    Contracts::TextByLanguage _shownInfo;  ///< the server's last one
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
