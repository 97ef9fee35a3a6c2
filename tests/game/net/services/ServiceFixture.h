// Connects the services to a fake node.
#pragma once

#include "game/net/services/NodeRequester.h"
#include "tests/game/net/realtime/NodeFixture.h"

namespace Project::Net::Services {

using engine::Json;
using Realtime::Refusal;

inline Json Reply(Json body = Json::object()) { return {{"body", std::move(body)}}; }

struct ServiceFixture : Realtime::NodeFixture {
    ~ServiceFixture() override {
        lifetime.Cancel();
        connection->Stop();
        scheduler->WakeDelays();
        scheduler->Tick();
    }

    void Tick() override {
        connection->Tick();
        scheduler->Tick();
    }
    /// The node pushes an event, and the services process it.
    void Hear(std::string_view type, Json body) {
        node->PushEvent(type, std::move(body));
        Tick();
    }
    /// The link is lost, and comes back with this snapshot.
    void Reconnect(Json snapshot = Json::object()) {
        node->answers["session.hello"] = {Reply(std::move(snapshot))};
        connection->SimulateNetworkDrop();
        connection->RetryNow();
        Run(0.3);
    }
    template <class T>
    T Finish(engine::Task<T> task, double atMost = 0.2) {
        Run(atMost);
        return task.Result();
    }

    std::shared_ptr<TickScheduler> scheduler = std::make_shared<TickScheduler>(clock);
    std::shared_ptr<NodeRequester> requests =
        std::make_shared<NodeRequester>(connection, scheduler, App::ConnectionPolicy::Default(), [] { return 0.5; });
    engine::CancellationSource lifetime;  ///< for what the test leaves unfinished
};

}  // namespace Project::Net::Services
