/*
 * Turns a word into one mesh with one material. Every character is looked up in a table of
 * strokes, and each stroke becomes a box stretched between its two ends. The word is measured
 * first, so that it can be centred, and then laid out from left to right in units of the letter
 * height.
 */
#include "content/places/Letters.h"

#include "content/Meshes.h"
#include "engine/render/meshes/Shapes.h"

#include <map>
#include <vector>

using namespace engine;

namespace {

struct Stroke {
    Vector2 from, to;  ///< as fractions of the letter's width and height
};

struct Letter {
    float width;  ///< to its height
    std::vector<Stroke> strokes;
};

// Digits are made of these, as on a display.
constexpr Stroke top{{0, 1}, {1, 1}}, middle{{0, 0.5f}, {1, 0.5f}}, bottom{{0, 0}, {1, 0}};
constexpr Stroke upperLeft{{0, 0.5f}, {0, 1}}, lowerLeft{{0, 0}, {0, 0.5f}};
constexpr Stroke upperRight{{1, 0.5f}, {1, 1}}, lowerRight{{1, 0}, {1, 0.5f}};

// Only these characters can be written: `at` throws std::out_of_range for others, small letters
// and spaces included. A new one needs just an entry here.
const std::map<char, Letter> letters = {
    {'0', {0.45f, {top, bottom, upperLeft, lowerLeft, upperRight, lowerRight}}},
    {'1', {0.25f, {upperRight, lowerRight, {{0, 0.75f}, {0.7f, 0.93f}}}}},
    {'2', {0.45f, {top, upperRight, middle, lowerLeft, bottom}}},
    {'3', {0.45f, {top, middle, bottom, upperRight, lowerRight}}},
    {'4', {0.45f, {upperLeft, middle, upperRight, lowerRight}}},
    {'5', {0.45f, {top, upperLeft, middle, lowerRight, bottom}}},
    {'H', {0.6f, {{{0, 0}, {0, 1}}, {{1, 0}, {1, 1}}, {{0, 0.5f}, {1, 0.5f}}}}},
    {'A', {0.75f, {{{0, 0}, {0.5f, 1}}, {{1, 0}, {0.5f, 1}}, {{0.2f, 0.35f}, {0.8f, 0.35f}}}}},
    {'L', {0.5f, {{{0, 0}, {0, 1}}, {{0, 0}, {1, 0}}}}},
    {'V', {0.7f, {{{0, 1}, {0.5f, 0}}, {{1, 1}, {0.5f, 0}}}}},
    {'E', {0.5f, {{{0, 0}, {0, 1}}, {{0, 0}, {1, 0}}, {{0, 0.5f}, {0.8f, 0.5f}}, {{0, 1}, {1, 1}}}}},
    {'X', {0.7f, {{{0, 0}, {1, 1}}, {{0, 1}, {1, 0}}}}},
    {'C', {0.5f, {{{0, 0}, {0, 1}}, {{0, 0}, {1, 0}}, {{0, 1}, {1, 1}}}}},
    {'U', {0.55f, {{{0, 0}, {0, 1}}, {{0, 0}, {1, 0}}, {{1, 0}, {1, 1}}}}},
    {'B',
     {0.55f,
      {{{0, 0}, {0, 1}},
       {{0, 0}, {1, 0}},
       {{0, 0.5f}, {1, 0.5f}},
       {{0, 1}, {0.9f, 1}},
       {{1, 0}, {1, 0.5f}},
       {{0.9f, 0.5f}, {0.9f, 1}}}}},
};

constexpr float thickness = 0.17f, gap = 0.42f;  ///< to the height of a letter

}  // namespace

SceneObject& Content::AddLetters(SceneObject& place, std::string_view word, const MaterialRef& material,
                                 const Vector3& base, float height) {
    // Starts one gap short, as the loop adds a gap for every letter though they lie only between
    // them. "HEX" gives 0.6 + 0.5 + 0.7 + 2 * 0.42 = 2.64 heights, so `left` starts at -1.32.
    float width = -gap;
    for (char letter : word) width += letters.at(letter).width + gap;

    MeshBuilder mesh("Letters");
    const float line = thickness * height;
    float left = -width / 2;
    for (char name : word) {
        const Letter& letter = letters.at(name);
        for (const Stroke& stroke : letter.strokes) {
            auto place = [&](const Vector2& point) {
                // Centre lines run from 0.085 to 0.915 of the height, so that level strokes, with
                // half their thickness added, end exactly at 0 and 1. Sideways nothing is
                // squeezed: upright strokes stick out by 0.085, which leaves 0.25 of the gap
                // visible.
                return Vector3(left + point.x * letter.width, thickness / 2 + point.y * (1 - thickness), 0) * height;
            };
            const Vector3 from = place(stroke.from), way = place(stroke.to) - from;
            // Longer by one thickness, half of it at each end, to fill the corners where strokes
            // meet. The box is long in y, which FromTo turns into the stroke's direction.
            mesh.Add(*Shapes::Box(), from + way * 0.5f, {line, Length(way) + line, line}, Color::White,
                     FromTo(Up, way));
        }
        left += letter.width + gap;
    }
    SceneObject& object = SceneObject::Create(std::string(word), &place);
    object.SetLocalPosition(base);
    AddRenderer(object, mesh.Build(), {material});
    return object;
}
