// The base of components that serve the whole run: the first one outlives its scene, any later one goes at once.
#pragma once

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Template.h"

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
    /// Makes it from this template, unless it is there. Without one the game goes on, and the log says what it lacks.
    static void SpawnFrom(const char* resourcePath, std::string_view lack) {
        if (Instance()) return;
        if (const auto made = engine::Assets::Find<engine::Template>(resourcePath)) {
            made->Instantiate();
        } else {
            engine::Log::Error("[{}] There is no template \"{}\": {}.", engine::ShortTypeName<T>(), resourcePath, lack);
        }
    }

    /// Once, on the one that stays.
    virtual void Begin() {}

private:
    static engine::Ref<T>& Current() {
        static auto& current = *new engine::Ref<T>;
        return current;
    }
};
