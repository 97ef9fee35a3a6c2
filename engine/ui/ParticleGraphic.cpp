/*
 * Draws the particles of the effect on the same object as rotated quads with a soft dot, one quad
 * per particle. Enabling finds the effect and switches off its own renderer; from then on a
 * rebuild is asked for while particles live.
 */
#include "engine/ui/ParticleGraphic.h"

#include "engine/draw/Patterns.h"
#include "engine/ui/FlatShapes.h"

#include <cmath>

namespace engine {

void ParticleGraphic::OnEnable() {
    _effect = Object().Get<ParticleSystem>();
    // Keeps it from being drawn in the world as well.
    if (_effect) _effect->Renderer().SetEnabled(false);
}

bool ParticleGraphic::TakeChanges() {
    bool isAlive = _effect && !_effect->Particles().empty();
    // True once more after the last particle is gone, so that its quad is cleared too.
    return std::exchange(_wasAlive, isAlive) || isAlive;
}

void ParticleGraphic::Build(DrawList& mesh, const PixelGrid&) {
    if (!_effect) return;
    MeshWriter writer(mesh, Patterns::SoftDot());
    for (const Particle& particle : _effect->Particles()) {
        Vector3 place = particle.position;
        // Particles simulated outside the local space are brought into it, as triangles are built
        // there.
        if (_effect->settings.space != ParticleSpace::Local) place = Object().PointToLocal(place);
        Vector2 half = _effect->SizeOf(particle) * 0.5f;
        float angle = glm::radians(particle.rotation);
        Vector2 x = Vector2(std::cos(angle), std::sin(angle)) * half.x;
        Vector2 y = Vector2(-std::sin(angle), std::cos(angle)) * half.y;
        uint32_t color = (_effect->ColorOf(particle) * Tint()).Packed();
        uint32_t a = writer.Vertex(Vector2(place) - x - y, color, {0, 1});
        uint32_t b = writer.Vertex(Vector2(place) - x + y, color, {0, 0});
        uint32_t c = writer.Vertex(Vector2(place) + x + y, color, {1, 0});
        uint32_t d = writer.Vertex(Vector2(place) + x - y, color, {1, 1});
        writer.Triangle(a, b, c);
        writer.Triangle(a, c, d);
    }
}

}  // namespace engine
