// Starts the store's immediate update, unasked, whenever there is one. Only the QA scene carries it; players are asked
// through the AppUpdateGate.
#pragma once

#include "engine/tasks/Task.h"
#include "game/base/inhouse/LastingService.h"

class AppUpdateService : public LastingService<AppUpdateService> {
public:
    void OnStart() override { Update().Forget(); }

private:
    static engine::Task<> Update();
};
