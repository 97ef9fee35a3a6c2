/*
 * Keeps one table for the whole process: a name for each layer and a row of collision bits for
 * each layer. Masks are built by looking up names. A pair of layers is stored in both rows, so
 * either one can be asked about the other.
 */
#include "engine/physics/Layers.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

struct State {
    std::array<std::string, Layers::Count> names;
    std::array<LayerMask, Layers::Count> colliding;

    State() {
        names[0] = "Default";
        names[Layers::IgnoreRaycast] = "Ignore Raycast";
        colliding.fill(Layers::All);
    }
};

// Never destroyed, so it stays usable while other static objects are torn down.
State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

void Layers::SetName(int layer, std::string name) { Get().names.at(layer) = std::move(name); }
const std::string& Layers::Name(int layer) { return Get().names.at(layer); }

int Layers::Named(std::string_view name) {
    // Unnamed layers hold empty strings, so the search would otherwise return the first of them.
    if (name.empty()) return -1;
    const auto& names = Get().names;
    auto place = std::ranges::find(names, name);
    return place == names.end() ? -1 : static_cast<int>(place - names.begin());
}

LayerMask Layers::Mask(std::initializer_list<std::string_view> names) {
    LayerMask mask = 0;
    for (std::string_view name : names) {
        int layer = Named(name);
        if (layer >= 0) mask |= LayerMask{1} << layer;
    }
    return mask;
}

void Layers::SetCollide(int a, int b, bool collide) {
    auto set = [collide](LayerMask& row, int layer) {
        LayerMask bit = LayerMask{1} << layer;
        row = collide ? row | bit : row & ~bit;
    };
    set(Get().colliding.at(a), b);
    set(Get().colliding.at(b), a);
}

bool Layers::Collide(int a, int b) { return CollidingWith(a) >> b & 1; }
LayerMask Layers::CollidingWith(int layer) { return Get().colliding.at(layer); }

}  // namespace engine
