// Shows the particle effect on the same object among the widgets, in the canvas's units.
#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Graphic.h"

namespace engine {

class ParticleGraphic final : public Graphic {
public:
    ParticleGraphic() { catchesPointers = false; }
    void OnEnable() override;

protected:
    void Build(DrawList& mesh, const PixelGrid& grid) override;
    bool TakeChanges() override;

private:
    Ref<ParticleSystem> _effect;
    bool _wasAlive = false;
};

}  // namespace engine
