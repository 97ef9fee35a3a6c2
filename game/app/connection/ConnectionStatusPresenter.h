// Decides what the player is told of trouble with the connections. Whoever has some reports it here; of all that are
// due, the most important gets the one window. Time is in seconds of the connections' clock.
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

    ConnectionStatusPresenter(PolicySource policy, std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                              std::shared_ptr<IAppAnalytics> analytics);

    /// What the player's wish to try again sets in motion.
    void Configure(std::function<void()> retryNow, std::function<void()> retrySaving);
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
    /// An attempt of 0: it is not being repeated.
    void SetEntryRetrying(int attempt, int attempts);
    void SetRejoinWindow(std::optional<double> endsAt);

    // Trouble elsewhere
    void ReportApiFailure(std::optional<Net::Realtime::ConnectivityDiagnosis> diagnosis, std::string code,
                          std::string requestId);
    void ClearApi() { Clear(SlotId::Api); }
    /// Ends when the player wants to try again; cancelled when the error has gone otherwise.
    engine::Task<> ShowErrorAsync(ErrorToShow error, engine::CancellationToken cancellation = {});
    void ShowSession(Net::Api::SessionEndReason reason);
    void ClearSession() { Clear(SlotId::Session); }
    /// Ends when the player wants to take the session back.
    engine::Task<> WaitPlayHereAsync(engine::CancellationToken cancellation = {});
    void ShowSavingStopped(std::string code, std::string requestId);
    void SavingResumed() { Clear(SlotId::Saving); }
    void ShowStall(std::function<void()> retry, bool leadsToLobby);
    void ClearStall() { Clear(SlotId::Stall); }

    // What the player answers
    /// False when the last time was only just now.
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
    /// Where trouble can come from. Of two equal problems, the earlier gets the window.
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
        double windowAt = 0;  ///< from then on it may have the window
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
    /// That the player is told of, in the window or on the load screen.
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
    bool _isSavingDismissed = false;  ///< the player plays on without
    double _otherCopyUntil;           ///< the node was last seen in the hands of another copy then
    double _lastRetryAt;
    std::optional<engine::CompletionSource<>> _playHere;
};

}  // namespace Project::App
