/*
 * Makes materials from 0xRRGGBB colours and keeps one shared set of them. Paint and Glowing build
 * plain materials; Tiled and Laid go through Covered, which lays a pattern over Paint's result at
 * a scale in metres. Colors builds the set on its first call and hands out the same one from then
 * on, so a change to one of its materials shows wherever that material is used.
 */
#include "content/places/Paints.h"

#include "engine/draw/Patterns.h"

using namespace engine;

MaterialRef Content::Paint(const char* name, uint32_t color, float alpha) {
    MaterialRef material = Material::Make(Color::Rgb(color, alpha));
    material->name = name;
    return material;
}

MaterialRef Content::Glowing(const char* name, uint32_t color, uint32_t glow) {
    MaterialRef material = Material::Make(Color::Rgb(color), Color::Rgb(glow));
    material->name = name;
    return material;
}

static MaterialRef Covered(const char* name, uint32_t color, std::shared_ptr<const Image> pattern,
                           const Vector2& perMetre) {
    MaterialRef material = Content::Paint(name, color);
    material->SetMainTexture(std::move(pattern));
    material->tilesByMetre = true;
    material->SetVector(SurfaceProperty::BaseMapWindow, {perMetre, 0, 0});
    return material;
}

MaterialRef Content::Tiled(const char* name, uint32_t color, float perMetre) {
    return Covered(name, color, Patterns::Tile(), Vector2(perMetre));
}

MaterialRef Content::Laid(const char* name, uint32_t color, const Vector2& piece) {
    // The picture holds several pieces, so one repeat is as large as all of them together: for
    // planks of 1.8 by 0.3 m it spans 1.8 times PiecesInCourse metres by 0.3 times CourseCount.
    return Covered(name, color, Patterns::Courses(),
                   1.f / (piece * Vector2(Patterns::PiecesInCourse, Patterns::CourseCount)));
}

static MaterialRef Backdrop() {
    MaterialRef material = Content::Paint("Backdrop", 0xFFFFFF);
    material->shader = Shader::Find("Vertex Lit");
    return material;
}

const Content::Paints& Content::Colors() {
    // Never freed, so that the materials stay valid while other statics are destroyed at exit. The
    // initialisers must follow the order of the fields in Paints.
    static const auto& paints = *new Paints{
        .paving = Tiled("Paving", 0xE9DFCB, 0.5f),
        .path = Laid("Path", 0xF3B684, {1, 0.5f}),
        .sand = Paint("Sand", 0xF6D9A8),
        .planks = Laid("Planks", 0xD9A066, {1.8f, 0.3f}),
        .grass = Paint("Grass", 0x7CC35A),
        .leaves = Paint("Leaves", 0x4FA64A),
        .blossom = Paint("Blossom", 0xF58FB4),
        .bark = Paint("Bark", 0x7C5638),
        .wood = Paint("Wood", 0xB9824F),
        .stone = Laid("Stone", 0xCFC8BC, {1, 0.4f}),
        .wall = Laid("Wall", 0xFBF3E4, {1.2f, 0.4f}),
        .white = Paint("White", 0xFFFFFF),
        .metal = Paint("Metal", 0x5A6478),
        .navy = Paint("Navy", 0x2C3E66),
        .teal = Paint("Teal", 0x24A79A),
        .orange = Paint("Orange", 0xF2803A),
        .yellow = Paint("Yellow", 0xFFB62A),
        .pink = Paint("Pink", 0xEE6A94),
        .lamp = Glowing("Lamp", 0xFFE9B0, 0xFFD98A),
        .crystal = Glowing("Crystal", 0x7DF3FF, 0x35C8E6),
        .water = Paint("Water", 0x3FC1E8, 0.62f),
        .glass = Paint("Glass", 0xA9E6FF, 0.35f),
        .backdrop = Backdrop(),
    };
    return paints;
}
