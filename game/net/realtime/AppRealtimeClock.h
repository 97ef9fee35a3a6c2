// The clock of the running app. A jump between two frames means the app was in the background.
#pragma once

#include "engine/frame/Time.h"
#include "game/net/realtime/IRealtimeClock.h"

namespace Project::Net::Realtime {

class AppRealtimeClock final : public IRealtimeClock {
public:
    double Now() const override { return engine::Time::Real(); }
};

}  // namespace Project::Net::Realtime
