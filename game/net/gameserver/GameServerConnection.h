// This client's connection to the game servers: enters the room of a seat, notices when the connection is lost, and
// leaves. Tick it once per frame.
#pragma once

#include "game/net/ConnectionPolicy.h"
#include "game/net/gameserver/GameServerDisconnect.h"
#include "game/net/gameserver/IRoomEnterer.h"
#include "game/net/services/TickScheduler.h"

namespace Project::Net::GameServer {

enum class GameServerConnectionState { Idle, Connecting, Online, Stopping };
BOOST_DESCRIBE_ENUM(GameServerConnectionState, Idle, Connecting, Online, Stopping)

/// What an entry has reached.
enum class EnterStep { Connecting, Admitted, RoomSpawned, RoomReady };
BOOST_DESCRIBE_ENUM(EnterStep, Connecting, Admitted, RoomSpawned, RoomReady)

/// Leave reasons as sent to the server.
struct LeaveReasons {
    static constexpr const char* ExitButton = "exit_button";
    static constexpr const char* MatchFinished = "match_finished";
    static constexpr const char* ToMatch = "to_match";
    static constexpr const char* SeatChange = "seat_change";
    static constexpr const char* SessionEnded = "session_ended";
};

class GameServerConnection final : public IRoomEnterer, public std::enable_shared_from_this<GameServerConnection> {
public:
    /// The profile is asked for at each entry; without one the player brings a default one. The random numbers are from
    /// 0 to 1.
    GameServerConnection(std::shared_ptr<IGameServerNetwork> network,
                         std::shared_ptr<Services::TickScheduler> scheduler,
                         App::ConnectionPolicy policy = App::ConnectionPolicy::Default(), RouteEnvironment routes = {},
                         std::function<RoomEntryProfile()> profile = nullptr, std::function<double()> random = nullptr);

    /// Leaves the room the player is in first. A newer call cancels this one. Every failure is in the result.
    engine::Task<EnterResult> EnterAsync(SeatOffer offer, engine::CancellationToken token = {}) override;
    /// By a seat that came just now.
    engine::Task<EnterResult> EnterAsync(Contracts::SeatAssignedEvent seat, engine::CancellationToken token = {}) {
        return EnterAsync(SeatOffer{std::move(seat), _scheduler->Now()}, std::move(token));
    }
    /// True when a room was left. Its scene may stay until the next room is entered.
    engine::Task<bool> LeaveAsync(std::string reason, bool keepScene = false);
    void Tick();
    /// Cancels everything in progress.
    void Dispose();

    GameServerConnectionState State() const { return _state; }
    /// The seat by which the player is in a room.
    const std::optional<SeatOffer>& Current() const { return _current; }
    Services::TickScheduler& Scheduler() const { return *_scheduler; }

    engine::Event<GameServerConnectionState> StateChanged;
    engine::Event<EnterStep> StepChanged;
    engine::Event<const GameServerDisconnect&> Disconnected;  ///< the connection was lost, not left

private:
    struct Entry;
    struct Fault {
        Contracts::SeatFailReason reason{};
        std::optional<std::string> code = {};
    };
    using EntryPtr = std::shared_ptr<Entry>;

    /// Since the last attempt began.
    struct Attempt {
        bool isOver = false;
        std::string reason;  ///< the server's disconnect reason
        bool isRoomSpawned = false;
        bool isRoomReady = false;
    };
    /// Since the room was entered.
    struct Link {
        double onlineSince = 0;
        bool isLost = false;
        std::string reason;  ///< the server's disconnect reason
        bool isSilent = false;
        bool hasTransportFailed = false;
        std::optional<LinkProperties> properties;  ///< as they were when the connection was lost
        std::string description;
    };

    engine::Task<std::optional<Fault>> Run(EntryPtr entry);
    engine::Task<std::optional<Fault>> Connect(EntryPtr entry);
    engine::Task<std::optional<Fault>> WaitForAdmission(EntryPtr entry, double deadline);
    engine::Task<std::optional<Fault>> EnterRoom(EntryPtr entry);
    engine::Task<std::optional<Fault>> FailAfterAdmission(EntryPtr entry, std::optional<std::string> timeoutCode);
    EnterResult Finish(const Entry& entry, std::optional<Fault> fault);

    engine::Task<> LeaveCurrentRoom(std::string reason, engine::CancellationToken token = {});
    engine::Task<> StopClient(engine::CancellationToken token);
    engine::Task<> WaitUntilStopped(engine::CancellationToken token = {});

    void OnDisconnected(const std::string& rawReason);
    void OnTransportFailed();
    void OnStopped();
    void OnSilent(const GameServerLivenessTimeoutInfo& info);
    void CaptureDisconnect(const GameServerLivenessTimeoutInfo* silence = nullptr);
    void HandleLostLink();

    void SetState(GameServerConnectionState state);
    int64_t MillisecondsSince(double moment) const;

    const std::shared_ptr<IGameServerNetwork> _network;
    const std::shared_ptr<Services::TickScheduler> _scheduler;
    const App::ConnectionPolicy _policy;
    const RouteEnvironment _routes;
    const std::function<RoomEntryProfile()> _profile;
    const std::function<double()> _random;
    std::vector<engine::Subscription> _subscriptions;

    GameServerConnectionState _state{};
    std::optional<SeatOffer> _current;
    engine::CancellationSource _lifetime;
    std::optional<engine::CancellationSource> _entering;
    int _generation = 0;  ///< the number of the latest entry
    Attempt _attempt;
    Link _link;
};

}  // namespace Project::Net::GameServer
