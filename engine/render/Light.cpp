/*
 * Keeps a process-wide list of the enabled lights, in the order in which they were enabled.
 */
#include "engine/render/Light.h"

namespace engine {

namespace {

std::vector<Light*>& All() {
    static auto& all = *new std::vector<Light*>;
    return all;
}

}  // namespace

const std::vector<Light*>& Light::Running() { return All(); }
void Light::OnEnable() { All().push_back(this); }
void Light::OnDisable() { std::erase(All(), this); }

}  // namespace engine
