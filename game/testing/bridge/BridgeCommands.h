// The commands of the agent bridge by name, and how a request becomes a call of one of them.
#pragma once

#include "engine/tasks/Task.h"
#include "game/testing/bridge/BridgeArgs.h"

struct BridgeCommand {
    std::string name;
    std::string usage;  ///< for the agent, in "help"
    std::function<engine::Task<BridgeResponse>(BridgeArgs)> handler;
    /// Whether it runs at once on the connection's thread, and so answers while the game hangs.
    std::function<bool(const BridgeArgs&)> anyThread;
    /// How many seconds it is expected to take on the main thread.
    std::function<float(const BridgeArgs&)> duration;
};

class BridgeCommands {
public:
    using Handler = std::function<engine::Json(const BridgeArgs&)>;
    using AsyncHandler = std::function<engine::Task<engine::Json>(BridgeArgs)>;
    using RawHandler = std::function<engine::Task<BridgeResponse>(BridgeArgs)>;

    static float OneFrame(const BridgeArgs&) { return 0; }
    static bool Never(const BridgeArgs&) { return false; }
    static bool Always(const BridgeArgs&) { return true; }

    // All commands are added before the server starts. The last of a name counts.
    static void Add(std::string name, std::string usage, Handler handler, bool anyThread = false);
    static void AddAsync(std::string name, std::string usage, AsyncHandler handler,
                         std::function<float(const BridgeArgs&)> duration = OneFrame,
                         std::function<bool(const BridgeArgs&)> anyThread = Never);
    /// For non-JSON responses.
    static void AddRaw(std::string name, std::string usage, RawHandler handler);
    static bool IsEmpty();

    /// On the connection's thread. Every failure becomes an answer.
    static BridgeResponse Handle(const BridgeRequest& request);

    /// The commands about the bridge itself.
    static void Register();
};
