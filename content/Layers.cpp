#include "content/Layers.h"

#include "engine/physics/Layers.h"

#include <vector>

void Content::NameLayers() {
    struct Layer {
        const char* name;
        std::vector<const char*> passes = {};  ///< of those above and itself
    };
    // Indices in this list map to layer numbers, starting after the engine's own.
    constexpr int first = 6;
    const Layer layers[] = {
        {"Player"},
        {"Ignore Player", {"Player", "Ignore Player"}},
        {"Hit Box", {"Player", "Ignore Player", "Hit Box"}},
        // The layer of trigger zones: shots and sight rays pass through it, but it detects bodies.
        {"Ignore Weapons And Player", {"Ignore Player"}},
        {"Player Border", {"Ignore Player", "Hit Box", "Ignore Weapons And Player", "Player Border"}},
        {"Player Projectile", {"Player", "Ignore Weapons And Player", "Player Border", "Player Projectile"}},
        {"Player Projectile BorderBlocked",
         {"Player", "Ignore Weapons And Player", "Player Projectile", "Player Projectile BorderBlocked"}},
        {"Player Screen Overlay",
         {"Default", "Player", "Ignore Player", "Hit Box", "Ignore Weapons And Player", "Player Border",
          "Player Projectile", "Player Projectile BorderBlocked", "Player Screen Overlay"}},
        {"All Units Detector", {"Player Border", "Player Projectile BorderBlocked", "Player Screen Overlay"}},
        {"Bullet Pass Through", {"Player Screen Overlay"}},
    };
    for (int number = first; const Layer& layer : layers) engine::Layers::SetName(number++, layer.name);
    for (int number = first; const Layer& layer : layers) {
        for (const char* other : layer.passes) engine::Layers::SetCollide(number, engine::Layers::Named(other), false);
        ++number;
    }
}
