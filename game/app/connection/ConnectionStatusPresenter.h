// Decides which connection problem the player sees. All sources report here, and the most important due problem gets
// the single window. Times are seconds on the connections' clock.
#pragma once

#include "game/app/IAppAnalytics.h"
#include "game/net/gameserver/RoomEntryFlow.h"
#include "game/net/realtime/RealtimeConnection.h"

namespace Project::App {

/// An error that ends what the player was doing.
struct ErrorToShow {
    std::string code;
    Net::Realtime::ConnectivityLink link{};
    std::string requestId = {};
    bool canRetry = true;    ///< otherwise its window stays for good
    bool isStartup = false;  ///< the app cannot start
};

class ConnectionStatusPresenter {
public:
    using PolicySource = std::function<const ConnectionPolicy&()>;

    /// Without a policy, the default one counts. Analytics are optional, too.
    ConnectionStatusPresenter(PolicySource policy, std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                              std::shared_ptr<IAppAnalytics> analytics);

    /// Sets the callbacks run when the player retries. Without analytics, the present ones stay.
    void Configure(std::function<void()> retryNow, std::function<void()> retrySaving,
                   std::shared_ptr<IAppAnalytics> analytics = nullptr);
    void AttachNode(std::shared_ptr<Net::Realtime::RealtimeConnection> node) { _node = std::move(node); }
    /// Once per frame.
    void Tick();

    // What the flow does
    void SetStage(AppStage stage, bool isNodeNeeded);
    AppStage Stage() const { return _stage; }
    void SetLoadingVisible(bool isVisible) { _isLoadingVisible = isVisible; }
    bool LoadingVisible() const { return _isLoadingVisible; }
    /// A recovery is given more time before it gets a window.
    void SetEntryProblem(const std::optional<Net::GameServer::RoomEntryProblem>& problem,
                         std::optional<double> recoverySince = {});
    /// Attempt 0 means not retrying.
    void SetEntryRetrying(int attempt, int attempts);
    void SetRejoinWindow(std::optional<double> endsAt);

    // Trouble elsewhere
    /// Ignored while an error is shown.
    void ReportApiFailure(std::optional<Net::Realtime::ConnectivityDiagnosis> diagnosis, std::string code,
                          std::string requestId);
    void ClearApi() { Clear(SlotId::Api); }
    /// Completes when the player retries; cancelled if the error clears some other way.
    engine::Task<> ShowErrorAsync(ErrorToShow error, engine::CancellationToken cancellation = {});
    void ClearError() { Clear(SlotId::Error); }
    void ShowSession(Net::Api::SessionEndReason reason);
    void ClearSession() { Clear(SlotId::Session); }
    /// Completes when the player chooses to reclaim the session.
    engine::Task<> WaitPlayHereAsync(engine::CancellationToken cancellation = {});
    void ShowSavingStopped(std::string code, std::string requestId);
    void SavingResumed() { Clear(SlotId::Saving); }
    void ShowStall(std::function<void()> retry, bool leadsToLobby);
    void ClearStall() { Clear(SlotId::Stall); }

    // Player actions
    /// False if the last retry was too recent.
    bool Retry();
    bool CanRetryNow() const;
    void PlayHere();
    /// Plays on although nothing is saved.
    void Close();

    // What the player sees
    const std::optional<ProblemWindow>& Window() const { return _window; }
    StatusLineKind StatusLine() const { return _statusLine; }
    bool HasExplainedProblem() const { return _window || _statusLine != StatusLineKind::None; }
    std::optional<double> NextAttemptIn() const;
    /// Without the player.
    bool RetriesItself() const;
    std::optional<double> RejoinLeft() const;
    int EntryAttempt() const { return _entryAttempt; }
    int EntryAttempts() const { return _entryAttempts; }
    double NoInternetRetryInterval() const { return _policy().noInternetRetryInterval; }

    engine::Event<> Changed;  ///< the window or its buttons; not the status line
    engine::Event<> PlayHereRequested;

private:
    /// Problem sources. On a tie, the earlier one gets the window.
    enum class SlotId { Session, OtherCopy, Node, Entry, Api, Error, Saving, Stall };

    struct Problem {
        ProblemKind kind{};
        Net::Realtime::ConnectivityLink link{};
        std::optional<Net::Realtime::ConnectivityDiagnosis> diagnosis = {};
        std::string code = {};
    };
    struct Slot : Problem {
        std::string requestId;
        double since = 0;
        double windowAt = 0;  ///< earliest time to show the window
        std::optional<double> nextAttemptAt;
        int attempts = 0;
        std::optional<ConnectionProblemReport> report;  ///< once the player has seen it
        bool isRetryPressed = false;
        bool canRetry = true;
        bool isStartup = false;
        bool leadsToLobby = false;
        std::function<void()> retry;
        std::vector<engine::CompletionSource<>> waiting;  ///< for the player to press retry
    };

    double Now() const { return _clock->Now(); }
    Slot& Put(SlotId id, Problem problem, double windowDelay = 0, std::optional<double> since = {});
    void Clear(SlotId id);
    void DropSaving();
    Slot* WindowSlot();

    void UpdateAll();
    void UpdateNode();
    std::optional<SlotId> ChooseWindow() const;
    std::optional<SlotId> ChooseStatus() const;
    /// The problem being shown, in the window or on the load screen.
    std::optional<SlotId> Told() const;
    ProblemWindow WindowOf(const Slot& slot) const;

    void Report(Slot& slot);
    void ReportResolved(const Slot& slot, const char* resolvedBy);

    PolicySource _policy;
    std::shared_ptr<const Net::Realtime::IRealtimeClock> _clock;
    std::shared_ptr<IAppAnalytics> _analytics;
    std::function<void()> _retryNow, _retrySaving;
    std::shared_ptr<Net::Realtime::RealtimeConnection> _node;  ///< null until there is one

    std::map<SlotId, Slot> _slots;
    std::optional<SlotId> _windowSlot;
    std::optional<ProblemWindow> _window;
    StatusLineKind _statusLine{};
    bool _isTicking = false;

    AppStage _stage{};
    bool _isNodeNeeded = false;
    bool _isLoadingVisible = false;
    int _entryAttempt = 0;
    int _entryAttempts = 0;
    std::optional<double> _rejoinEndsAt;
    bool _isSavingDismissed = false;  ///< the player continues without saving
    double _otherCopyUntil;           ///< when another copy was last seen holding the node link
    double _lastRetryAt;
    std::optional<engine::CompletionSource<>> _playHere;
};

}  // namespace Project::App
