// The base of components that serve the whole run: the first one outlives its scene, any later one goes at once.
#pragma once

#include "engine/Engine.h"

template <class T>
class LastingService : public engine::Component {
public:
    /// None before the first scene has made it.
    static engine::Ref<T> Instance() { return Current(); }

    void OnCreate() final {
        if (Current()) return Object().Destroy();
        Current() = static_cast<T*>(this);
        Object().KeepAcrossScenes();
        Begin();
    }

protected:
    /// Once, on the one that stays.
    virtual void Begin() {}

private:
    static engine::Ref<T>& Current() {
        static auto& current = *new engine::Ref<T>;
        return current;
    }
};
