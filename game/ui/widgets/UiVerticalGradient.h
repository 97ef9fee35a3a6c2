// Colours a graphic from top to bottom.
#pragma once

#include "engine/ui/Graphic.h"

namespace Project::App {

class UiVerticalGradient : public engine::Component, public engine::MeshEffect {
public:
    // Set by the scene
    engine::Color _top = engine::Color::White;
    engine::Color _bottom = engine::Color::Black;

    void SetColors(const engine::Color& top, const engine::Color& bottom);

    void ChangeMesh(engine::DrawList& mesh, const engine::Area& area) override;
};

}  // namespace Project::App
