// Base for one-per-scene components: found on first access, created if missing.
#pragma once

#include "engine/Engine.h"
#include "engine/scene/Scenes.h"

namespace Quorvane {

template <class T>
class Singleton : public engine::Component {
public:
    /// Destroyed with its scene; the next access finds or creates another.
    static T& Instance() {
        static auto& instance = *new engine::Ref<T>;
        if (instance) return *instance;
        auto found = engine::Scenes::FindAll<T>();
        if (found.size() > 1) {
            engine::Log::Error("На сцене больше одного инстанса для типа {}", engine::ShortTypeName<T>());
        }
        instance = found.empty() ? &engine::SceneObject::Create(engine::ShortTypeName<T>()).template Add<T>()
                                 : found.front().Get();
        return *instance;
    }
};

}  // namespace Quorvane
