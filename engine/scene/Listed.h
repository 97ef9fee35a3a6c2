// The base of a component whose instances are looked up without walking the scene, such as lights and cameras.
#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

namespace engine {

template <class T>
class Listed : public Component {
public:
    /// All that are active and enabled, in the order in which they were enabled.
    static const std::vector<T*>& Running() { return List(); }

    void OnEnable() override { List().push_back(static_cast<T*>(this)); }
    void OnDisable() override { std::erase(List(), this); }

private:
    static std::vector<T*>& List() {
        static auto& list = *new std::vector<T*>;
        return list;
    }
};

}  // namespace engine
