// Base for process-wide components: the first instance outlives its scene; later ones are destroyed immediately.
#pragma once

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Template.h"

template <class T>
class LastingService : public engine::Component {
public:
    /// Null until the first scene creates it.
    static engine::Ref<T> Instance() { return Current(); }

    void OnCreate() final {
        if (Current()) return Object().Destroy();
        Current() = static_cast<T*>(this);
        Object().KeepAcrossScenes();
        Begin();
    }

protected:
    /// Spawns it from the template unless it exists. If the template is missing, logs `lack` and continues.
    static void SpawnFrom(const char* resourcePath, std::string_view lack) {
        if (Instance()) return;
        if (const auto made = engine::Assets::Find<engine::Template>(resourcePath)) {
            made->Instantiate();
        } else {
            engine::Log::Error("[{}] There is no template \"{}\": {}.", engine::ShortTypeName<T>(), resourcePath, lack);
        }
    }

    /// Called once, on the surviving instance.
    virtual void Begin() {}

private:
    static engine::Ref<T>& Current() {
        static auto& current = *new engine::Ref<T>;
        return current;
    }
};
