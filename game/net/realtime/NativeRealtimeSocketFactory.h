// Makes the sockets of the running app. While testers block the node, they never connect.
#pragma once

#include "game/net/realtime/IRealtimeSocket.h"

namespace Project::Net::Realtime {

class NativeRealtimeSocketFactory final : public IRealtimeSocketFactory {
public:
    std::unique_ptr<IRealtimeSocket> Create(const std::string& url) override;
};

}  // namespace Project::Net::Realtime
