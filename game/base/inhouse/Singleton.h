// The base of components of which a scene holds one: found when it is first asked for, made when there is none.
#pragma once

#include "engine/Engine.h"
#include "engine/scene/Scenes.h"

namespace Quorvane {

template <class T>
class Singleton : public engine::Component {
public:
    /// Goes with its scene; the next access then finds or makes another.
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
