// Runs routines for plain objects, which have no scene object of their own to run them on.
#pragma once

#include "engine/scene/Component.h"
#include "game/base/inhouse/IInitializable.h"

class CoroutineHolder : public engine::Component, public IInitializable {
public:
    bool IsInitialized() const override;
    /// The first one stays the holder for as long as it lives.
    void Init() override;

    /// 0, with an error in the log, when there is no holder.
    static engine::RoutineId CoroutineStart(engine::Routine routine);
    static void CoroutineStop(engine::RoutineId routine);
};
