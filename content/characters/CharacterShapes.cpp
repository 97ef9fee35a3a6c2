/*
 * Describes the look of a character as tables of simple solids and joins them into one mesh and
 * material for each body part. Positions are relative to the bone that carries the part, with y up
 * and z to the front. Nothing is joined until a part is first asked for; from then on each caller
 * gets a reference to the same Part, which is kept until the program ends. Jacket, limbs and face
 * each keep their own, while heads, boots and shafts go through Get, which looks them up by type.
 */
#include "content/characters/CharacterShapes.h"

#include "engine/render/meshes/Shapes.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

// Indexes the solids in Join, so both lists must keep the same order.
enum Form { Box, Ball, Rod, Cone };

// The position is the middle of the piece and the size its full extent. Tables fill the fields by
// order, so a turn can only be given after a colour.
struct Piece {
    Form form;
    Vector3 position;
    Vector3 size;
    // White takes on the skin's colour unchanged.
    Color color = Color::White;
    Vector3 degrees = Zero;
};
using Pieces = std::vector<Piece>;

/// Greys are shades of the skin's colour. Any other colour is the piece's own.
bool IsShade(const Piece& piece) { return piece.color.r == piece.color.g && piece.color.g == piece.color.b; }

// Takes the pieces by value because it reorders them: shades first, then those with their own
// colour. The partition does not keep the order within either group, so no piece may rely on its
// place in the table. The colour goes to the material, not into the mesh.
CharacterShapes::Part Join(Pieces pieces, const Color& color = Color::White) {
    static const MeshRef solids[] = {Shapes::Box(), Shapes::Sphere(), Shapes::Cylinder(), Shapes::Cone()};
    MeshBuilder mesh("Character");
    // A skin sets the first part's material only.
    const auto own = std::ranges::partition(pieces, IsShade).begin();
    for (auto piece = pieces.begin(); piece != pieces.end(); ++piece) {
        // The break comes only between two groups that both have pieces. The hood has white boxes
        // in its first part and the red band and tails in its second. The quiff is all hair, so it
        // gets no break, and its hair is the first part.
        if (piece == own && piece != pieces.begin()) mesh.NextPart();
        const Mesh& solid = *solids[piece->form];
        const Quaternion turn = Euler(piece->degrees);
        // Measured along the diagonal, so only pieces that are small in every direction get the
        // rough solid. A ball of 0.05 has a diagonal of 0.087 and is rough; one of 0.055 has 0.095
        // and keeps its full shape.
        if (Length(piece->size) < 0.09f) {
            mesh.AddDetail(*solid.rough, piece->position, piece->size, piece->color, turn);
        } else {
            mesh.Add(solid, piece->position, piece->size, piece->color, turn);
        }
    }
    return {mesh.Build(), Material::Make(color)};
}

// Three equal channels are what IsShade looks for. A near grey such as 0xF1F1EC, whose blue
// differs, counts as a colour of its own.
constexpr Color Shade(float light) { return {light, light, light, 1}; }
constexpr Color light = Shade(0.85f), dim = Shade(0.62f), dark = Shade(0.3f);
constexpr Color skin = Color::Rgb(0xE8AF86), hair = Color::Rgb(0x5A3A26), eyes = Color::Rgb(0x1D1A26);
constexpr Color ruddy = Color::Rgb(0xDB9C73), lips = Color::Rgb(0x8E4A3C), gleam = Color::Rgb(0xF8F8FF);
constexpr Color canvas = Color::Rgb(0xA67C54), saddle = Color::Rgb(0x6B4A33);
constexpr Color leather = Color::Rgb(0x3A302B), glass = Color::Rgb(0x24344F), gold = Color::Rgb(0xFFC93C);

// Shared by the heads that leave the lower back of the hair bare.
constexpr Piece nape{Box, {0, 0.14f, -0.155f}, {0.29f, 0.12f, 0.07f}, hair};

// clang-format off
const std::map<CharacterPartHeadType, std::pair<Color, Pieces>> heads = {
    {CharacterPartHeadType::Standard, {Color::White, {  // a quiff
        {Box, {0, 0.35f, -0.02f}, {0.38f, 0.1f, 0.37f}, hair}, {Box, {0, 0.26f, -0.16f}, {0.37f, 0.18f, 0.09f}, hair}, nape,
        {Box, {0.03f, 0.37f, 0.13f}, {0.31f, 0.13f, 0.12f}, hair, {-12, 0, 6}},
        {Box, {0.175f, 0.27f, 0}, {0.04f, 0.14f, 0.2f}, hair}, {Box, {-0.175f, 0.27f, 0}, {0.04f, 0.14f, 0.2f}, hair}}}},
    {CharacterPartHeadType::VersionA, {Color::Rgb(0x2A2C36), {  // a hood that leaves the eyes free
        {Box, {0, 0.32f, 0}, {0.39f, 0.12f, 0.38f}}, {Box, {0, 0.17f, -0.13f}, {0.39f, 0.3f, 0.13f}},
        {Box, {0, 0.07f, 0.02f}, {0.39f, 0.16f, 0.39f}}, {Box, {0.185f, 0.18f, -0.04f}, {0.04f, 0.2f, 0.28f}},
        {Box, {-0.185f, 0.18f, -0.04f}, {0.04f, 0.2f, 0.28f}}, {Box, {0, 0.275f, 0}, {0.42f, 0.06f, 0.42f}, Color::Rgb(0xE0453A)},
        {Box, {0.06f, 0.18f, -0.26f}, {0.06f, 0.24f, 0.03f}, Color::Rgb(0xE0453A), {-24, 0, 10}},
        {Box, {-0.04f, 0.19f, -0.25f}, {0.06f, 0.2f, 0.03f}, Color::Rgb(0xB83229), {-18, 0, -12}}}}},
    {CharacterPartHeadType::VersionB, {Color::Rgb(0xF2F5F9), {  // a space helmet
        {Ball, {0, 0.18f, 0}, {0.56f, 0.54f, 0.54f}}, {Ball, {0, 0.19f, 0.08f}, {0.44f, 0.34f, 0.46f}, glass},
        {Rod, {0, -0.03f, 0}, {0.42f, 0.08f, 0.42f}, dim}, {Box, {0.27f, 0.16f, 0}, {0.07f, 0.16f, 0.16f}, dim},
        {Box, {-0.27f, 0.16f, 0}, {0.07f, 0.16f, 0.16f}, dim}, {Rod, {0.27f, 0.32f, 0}, {0.02f, 0.2f, 0.02f}, dim},
        {Ball, {0.27f, 0.43f, 0}, Vector3(0.05f), Color::Rgb(0xFF5A4D)}}}},
    {CharacterPartHeadType::VersionC, {Color::White, {  // a hat with a wide brim
        {Rod, {0, 0.33f, 0}, {0.62f, 0.045f, 0.58f}, gold, {-4, 0, 0}}, {Rod, {0, 0.41f, -0.01f}, {0.36f, 0.2f, 0.34f}, gold},
        {Rod, {0, 0.345f, -0.005f}, {0.375f, 0.05f, 0.355f}, leather}, {Box, {0, 0.25f, -0.16f}, {0.36f, 0.14f, 0.08f}, hair}, nape,
        {Box, {0.06f, 0.095f, 0.175f}, {0.12f, 0.045f, 0.04f}, hair, {0, 0, -14}},
        {Box, {-0.06f, 0.095f, 0.175f}, {0.12f, 0.045f, 0.04f}, hair, {0, 0, 14}}}}},
    {CharacterPartHeadType::VersionD, {Color::White, {  // a crown
        {Box, {0, 0.33f, -0.02f}, {0.37f, 0.07f, 0.36f}, hair}, {Box, {0, 0.25f, -0.16f}, {0.37f, 0.16f, 0.09f}, hair}, nape,
        {Box, {0, 0.385f, 0.17f}, {0.36f, 0.08f, 0.03f}, gold}, {Box, {0, 0.385f, -0.17f}, {0.36f, 0.08f, 0.03f}, gold},
        {Box, {0.17f, 0.385f, 0}, {0.03f, 0.08f, 0.36f}, gold}, {Box, {-0.17f, 0.385f, 0}, {0.03f, 0.08f, 0.36f}, gold},
        {Cone, {0, 0.47f, 0.17f}, {0.09f, 0.13f, 0.04f}, gold}, {Cone, {0.15f, 0.46f, 0.16f}, {0.08f, 0.1f, 0.06f}, gold},
        {Cone, {-0.15f, 0.46f, 0.16f}, {0.08f, 0.1f, 0.06f}, gold}, {Cone, {0.15f, 0.46f, -0.16f}, {0.08f, 0.1f, 0.06f}, gold},
        {Cone, {-0.15f, 0.46f, -0.16f}, {0.08f, 0.1f, 0.06f}, gold}, {Ball, {0, 0.39f, 0.19f}, Vector3(0.055f), Color::Rgb(0xE8344E)}}}},
    {CharacterPartHeadType::VersionF, {Color::Rgb(0x2C3442), {  // a helmet with goggles, and a mask
        {Box, {0, 0.32f, -0.01f}, {0.42f, 0.17f, 0.43f}}, {Box, {0, 0.2f, -0.15f}, {0.41f, 0.2f, 0.12f}},
        {Box, {0.2f, 0.18f, -0.02f}, {0.07f, 0.17f, 0.17f}, dim}, {Box, {-0.2f, 0.18f, -0.02f}, {0.07f, 0.17f, 0.17f}, dim},
        {Box, {0, 0.2f, 0.17f}, {0.31f, 0.11f, 0.06f}, Shade(0.4f)}, {Box, {0, 0.2f, 0.195f}, {0.26f, 0.07f, 0.03f}, Color::Rgb(0x7FD6FF)},
        {Box, {0, 0.06f, 0.01f}, {0.355f, 0.14f, 0.37f}, dim}}}},
    {CharacterPartHeadType::VersionG, {Color::Rgb(0xA8402F), {  // a cap of wool, and a scarf before the mouth
        {Box, {0, 0.33f, 0}, {0.38f, 0.14f, 0.37f}}, {Box, {0, 0.275f, 0}, {0.4f, 0.07f, 0.39f}, dim},
        {Ball, {0, 0.42f, -0.01f}, Vector3(0.1f), light}, {Box, {0, 0.07f, 0.01f}, {0.41f, 0.15f, 0.37f}, light},
        {Cone, {0, -0.03f, 0.17f}, {0.24f, 0.16f, 0.05f}, light, {180, 0, 0}}, {Box, {0.04f, 0.05f, -0.2f}, {0.09f, 0.16f, 0.05f}, dim, {-20, 0, 14}},
        {Box, {0, 0.2f, -0.15f}, {0.36f, 0.16f, 0.08f}, hair}}}},
    {CharacterPartHeadType::VersionH, {Color::Rgb(0x6E3B33), {  // a beret
        {Rod, {0.03f, 0.37f, 0}, {0.46f, 0.09f, 0.44f}, Color::White, {0, 0, -13}}, {Box, {0, 0.325f, 0}, {0.36f, 0.06f, 0.35f}, hair},
        {Box, {-0.09f, 0.375f, 0.17f}, {0.06f, 0.06f, 0.03f}, gold}, {Box, {0, 0.25f, -0.16f}, {0.37f, 0.16f, 0.09f}, hair}, nape}}},
    {CharacterPartHeadType::VersionI, {Color::Rgb(0x5E6B45), {  // a round helmet, its goggles up
        {Ball, {0, 0.355f, -0.01f}, {0.5f, 0.28f, 0.52f}}, {Rod, {0, 0.28f, -0.005f}, {0.49f, 0.06f, 0.52f}, dim},
        {Box, {0, 0.4f, 0.22f}, {0.28f, 0.09f, 0.07f}, Shade(0.35f), {-20, 0, 0}}, {Box, {0, 0.405f, 0.255f}, {0.22f, 0.055f, 0.02f}, gold, {-20, 0, 0}},
        {Box, {0, 0.18f, -0.16f}, {0.36f, 0.18f, 0.08f}, hair},
        {Box, {0.172f, 0.13f, 0.02f}, {0.02f, 0.24f, 0.04f}, dark}, {Box, {-0.172f, 0.13f, 0.02f}, {0.02f, 0.24f, 0.04f}, dark}}}},
};

// Seen from the ankle. The soles end about as deep for each kind: trainers at -0.085 - 0.035 / 2 =
// -0.1025, high boots at -0.103, heavy ones at -0.105. Strides put the ankle at the fixed height
// Sole whatever the boots, so a thicker sole would sink into the ground.
const std::map<CharacterPartBootsType, std::pair<Color, Pieces>> boots = {
    {CharacterPartBootsType::Standard, {Color::White, {  // trainers
        {Box, {0, -0.035f, 0.035f}, {0.19f, 0.1f, 0.3f}, Color::Rgb(0x4A4E5C)}, {Box, {0, -0.085f, 0.04f}, {0.2f, 0.035f, 0.33f}, Color::Rgb(0xF1F1EC)},
        {Box, {0, 0.01f, 0.07f}, {0.1f, 0.03f, 0.14f}, Color::Rgb(0xF1F1EC)}}}},
    {CharacterPartBootsType::VersionA, {leather, {  // high boots
        {Box, {0, -0.03f, 0.035f}, {0.2f, 0.12f, 0.31f}}, {Box, {0, -0.088f, 0.04f}, {0.21f, 0.03f, 0.34f}, dark}}}},
    {CharacterPartBootsType::VersionB, {Color::Rgb(0x6C7280), {  // heavy ones, with plates
        {Box, {0, -0.035f, 0.045f}, {0.23f, 0.13f, 0.35f}}, {Box, {0, -0.085f, 0.045f}, {0.24f, 0.04f, 0.37f}, dark}}}},
};

// Seen from the knee, unlike the boots above. A shaft must be wider than the lower leg of 0.175 by
// 0.2 to hide it; these are 0.21 by 0.23 and 0.22 by 0.24. Types without an entry have no shaft.
const std::map<CharacterPartBootsType, std::pair<Color, Pieces>> bootShafts = {
    {CharacterPartBootsType::VersionA, {leather, {
        {Box, {0, -0.27f, -0.01f}, {0.21f, 0.16f, 0.23f}}, {Box, {0, -0.2f, -0.01f}, {0.225f, 0.04f, 0.245f}, dim}}}},
    {CharacterPartBootsType::VersionB, {Color::Rgb(0x6C7280), {
        {Box, {0, -0.26f, 0}, {0.22f, 0.14f, 0.24f}, dim}, {Box, {0, -0.25f, 0.11f}, {0.14f, 0.16f, 0.05f}}}}},
};
// clang-format on

template <class Type>
const CharacterShapes::Part& Get(const std::map<Type, std::pair<Color, Pieces>>& kinds, Type type) {
    // Keyed by the address of the pieces, not by the type: boots and shafts have the same type and
    // so share this map, where VersionA would otherwise stand for both. The addresses last because
    // the tables are constant, and references to parts stay valid while others are added.
    static auto& parts = *new std::map<const Pieces*, CharacterShapes::Part>;
    const auto& [color, pieces] = kinds.at(type);
    auto& part = parts[&pieces];
    // An entry just made by the lookup has no mesh yet, so each part is joined once.
    if (!part.mesh) part = Join(pieces, color);
    return part;
}

}  // namespace

namespace CharacterShapes {

// Layers differ slightly in depth, since faces in the same plane would flicker. At the front the
// chest ends at 0.27 / 2 = 0.135, the stripe at 0.138, the zip at 0.141 and the straps at 0.144.
// Keep such steps when resizing a piece.
const Part& Jacket() {
    static const auto& part = *new Part(Join({
        {Box, {0, 0.28f, 0}, {0.46f, 0.34f, 0.27f}},
        {Box, {0, 0.06f, 0}, {0.4f, 0.2f, 0.24f}, light},
        {Box, {0, -0.03f, 0}, {0.42f, 0.07f, 0.26f}, dark},       // a belt
        {Box, {0, -0.03f, 0.13f}, {0.08f, 0.05f, 0.02f}, light},  // and its buckle
        {Box, {0, 0.455f, 0}, {0.27f, 0.08f, 0.25f}, dim},        // a collar
        {Box, {0, 0.24f, 0.135f}, {0.025f, 0.4f, 0.012f}, dark},  // a zip
        {Box, {0, 0.33f, 0}, {0.465f, 0.05f, 0.276f}, dim},       // a stripe around
        // A backpack with a flap and a pocket. Its straps run all around the chest.
        {Box, {0, 0.25f, -0.19f}, {0.32f, 0.32f, 0.15f}, canvas},
        {Box, {0, 0.395f, -0.195f}, {0.33f, 0.11f, 0.17f}, saddle},
        {Box, {0, 0.18f, -0.275f}, {0.2f, 0.14f, 0.05f}, saddle},
        {Box, {0.155f, 0.286f, 0}, {0.055f, 0.342f, 0.288f}, canvas},
        {Box, {-0.155f, 0.286f, 0}, {0.055f, 0.342f, 0.288f}, canvas},
    }));
    return part;
}

// Reaches 0.08 above the shoulder joint, and the wider light box is centred on the joint, so it
// covers the gap when the arm turns.
const Part& Arm() {
    static const auto& part = *new Part(
        Join({{Box, {0, -0.1f, 0}, {0.16f, 0.36f, 0.18f}}, {Box, {0, 0, 0}, {0.175f, 0.12f, 0.195f}, light}}));
    return part;
}

const Part& Forearm() {
    static const auto& part = *new Part(Join({
        {Box, {0, -0.09f, 0}, {0.14f, 0.22f, 0.155f}, light},
        {Box, {0, -0.17f, 0}, {0.16f, 0.05f, 0.175f}, dim},          // a cuff
        {Box, {0, -0.225f, 0.005f}, {0.135f, 0.08f, 0.155f}, dark},  // a glove
        {Box, {0, -0.28f, 0.01f}, {0.12f, 0.08f, 0.135f}, skin},     // that leaves the fingers free
    }));
    return part;
}

// The dim box is wider than the thigh (0.205 against 0.19) but less deep (0.15 against 0.22), so
// it shows at the two sides only.
const Part& Leg() {
    static const auto& part = *new Part(
        Join({{Box, {0, -0.19f, 0}, {0.19f, 0.4f, 0.22f}}, {Box, {0.0f, -0.14f, 0.0f}, {0.205f, 0.12f, 0.15f}, dim}}));
    return part;
}

// The dark box lies before the knee, from 0.055 above the joint to 0.075 below it, and turns with
// the shin.
const Part& LowerLeg() {
    static const auto& part = *new Part(Join(
        {{Box, {0, -0.15f, 0}, {0.175f, 0.34f, 0.2f}, light}, {Box, {0, -0.01f, 0.1f}, {0.15f, 0.13f, 0.05f}, dark}}));
    return part;
}

const Part& Face() {
    static const auto& part = *new Part(Join({
        {Box, {0, 0.17f, 0}, {0.34f, 0.34f, 0.33f}, skin},
        {Box, {0, -0.01f, 0}, {0.17f, 0.08f, 0.17f}, skin},
        {Box, {0.078f, 0.18f, 0.163f}, {0.055f, 0.08f, 0.02f}, eyes},
        {Box, {-0.078f, 0.18f, 0.163f}, {0.055f, 0.08f, 0.02f}, eyes},
        {Box, {0.088f, 0.203f, 0.17f}, {0.02f, 0.024f, 0.014f}, gleam},
        {Box, {-0.068f, 0.203f, 0.17f}, {0.02f, 0.024f, 0.014f}, gleam},
        {Box, {0.08f, 0.247f, 0.168f}, {0.1f, 0.028f, 0.022f}, hair, {0, 0, 12}},
        {Box, {-0.08f, 0.247f, 0.168f}, {0.1f, 0.028f, 0.022f}, hair, {0, 0, -12}},
        {Box, {-0.005f, 0.072f, 0.163f}, {0.08f, 0.022f, 0.012f}, lips},
        {Box, {0.045f, 0.083f, 0.163f}, {0.045f, 0.022f, 0.012f}, lips, {0, 0, 32}},
        {Box, {0, 0.135f, 0.172f}, {0.05f, 0.05f, 0.03f}, ruddy},
        {Box, {0, 0.16f, -0.02f}, {0.39f, 0.09f, 0.065f}, ruddy},  // both ears
    }));
    return part;
}

// Throws for a type that its table lacks, as does Boots.
const Part& Head(CharacterPartHeadType type) { return Get(heads, type); }
const Part& Boots(CharacterPartBootsType type) { return Get(boots, type); }
const Part* BootShaft(CharacterPartBootsType type) {
    // Checked first because Get would throw; null tells the caller that these boots end at the
    // foot.
    return bootShafts.contains(type) ? &Get(bootShafts, type) : nullptr;
}

}  // namespace CharacterShapes
