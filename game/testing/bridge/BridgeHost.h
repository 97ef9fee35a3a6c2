// Starts and ends the agent bridge, through which scripts drive a running game over HTTP, and runs its commands on the
// main thread, once per frame.
#pragma once

#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>

class BridgeCall;
class BridgeServer;

class BridgeHost final : public engine::Component {
public:
    static constexpr const char* Version = "4";
    static constexpr int FirstPort = 7900;
    static constexpr int PortAttempts = 5;

    static constexpr const char* StartOnLaunchKey = "AgentBridge.StartOnLaunch";
    static constexpr const char* StartOnceKey = "AgentBridge.StartOnce";

    /// Before the first scene, after the launch settings are loaded.
    static void StartIfRequested();
    /// Whether it is running then.
    static bool Run(const std::string& reason, bool forAgent);
    static void Stop();
    static bool IsRunning();
    /// A browser has no sockets to listen on.
    static bool IsSupported() { return true; }
    static bool IsAgentSession();
    // While it runs
    static int Port();
    static const std::string& StartedBy();

    static bool StartOnLaunch();
    static void SetStartOnLaunch(bool start);
    static void StartOnceOnNextLaunch();

    // Safe from any thread.
    static void Enqueue(std::shared_ptr<BridgeCall> call);
    static engine::Json Ping();
    /// Lets an agent detect that sequence numbers have restarted.
    static const std::string& RunId();
    static double Uptime();
    static int Frame();
    static double SecondsSinceLastFrame();
    /// Smoothed, so one long frame barely affects it. Main thread only.
    static double FramesPerSecond();

    BridgeHost();
    ~BridgeHost() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void OnDestroy() override;

private:
    void Shutdown();

    std::unique_ptr<BridgeServer> _server;
    engine::Subscription _quitting;
};
