/*
 * Draws the mini-games' pictures in code, each once, when it is first asked for. Flat shapes go
 * through Painting, which computes every pixel's cover from a signed distance and blends the
 * shapes in the order they are added. The slot symbols other than the seven are small meshes
 * rendered to a sprite, and the die is drawn with IconPen. The public functions hand out
 * references to results stored by Keep, so callers share the same sprites and may hold on to them.
 */
#include "content/minigames/MiniGamePictures.h"

#include "content/pictures/IconPen.h"
#include "content/pictures/MeshPicture.h"
#include "engine/render/meshes/Shapes.h"

using namespace engine;

namespace {

// `gold` has the same value as Brass in Cabinet.h, but the two are not linked.
constexpr Color red = Color::Rgb(0xE8352E), green = Color::Rgb(0x4FA83D), gold = Color::Rgb(0xFFC933);
constexpr Color steel = Color::Rgb(0xDDE3EE), iron = Color::Rgb(0x3A3550);

/// Paints anti-aliased shapes over each other. In pixels from the lower left corner.
class Painting {
public:
    Painting(int width, int height) : _image{width, height, std::vector<uint32_t>(width * height, 0), 0} {}

    /// For a point, `inside` returns the signed distance into the shape and `shade` the colour.
    template <class Inside, class Shade>
    Painting& Add(Inside inside, Shade shade) {
        for (int y = 0; y < _image.height; ++y) {
            for (int x = 0; x < _image.width; ++x) {
                // Samples the pixel's centre and turns y around, since row 0 of the image is the
                // top: in a height of 128, row 0 is y = 127.5.
                const Vector2 point(float(x) + 0.5f, float(_image.height - y) - 0.5f);
                // An edge running exactly through the pixel's centre gives a cover of 0.5. Half a
                // pixel further in it is full, half a pixel further out it is nothing, which makes
                // the smooth edge.
                const float cover = std::min(inside(point) + 0.5f, 1.f);
                if (cover > 0) Blend(_image.pixels[y * _image.width + x], shade(point), cover);
            }
        }
        return *this;
    }

    /// A line with round ends, lit from above.
    Painting& Rod(Vector2 from, Vector2 to, float radius, Color color) {
        // The vector from the nearest point of the line to `point`. Ball passes the same point
        // twice; the minimum of 1 avoids a division by zero there, and the nearest point is then
        // the centre itself.
        const auto offset = [=](Vector2 point) {
            const Vector2 way = to - from;
            return point - Lerp(from, to, glm::dot(point - from, way) / std::max(SqrLength(way), 1.f));
        };
        const Color dark = color * Color{0.7f, 0.66f, 0.72f, 1};
        return Add([=](Vector2 point) { return radius - Length(offset(point)); },
                   [=](Vector2 point) {
                       // The brightest spot is up and to the left of the middle, at (-0.2, 0.4)
                       // radii. The top edge is 0.2 of the way to the dark colour, the bottom
                       // edge, with (0.2² + 1.4²) / 2 = 1, all the way.
                       return Lerp(color, dark, SqrLength(offset(point) / radius - Vector2(-0.2f, 0.4f)) / 2);
                   });
    }
    Painting& Ball(Vector2 center, float radius, Color color) { return Rod(center, center, radius, color); }

    /// Convex, with its corners counterclockwise.
    Painting& Polygon(std::vector<Vector2> corners, Color color) {
        // The distance to the nearest edge line, positive on the left of each edge. That is why
        // the corners must run counterclockwise: the other way round, the inside counts as outside
        // and nothing is painted. For an edge from (0, 0) to (10, 0), the point (5, 3) gives 10 *
        // 3 / 10 = 3.
        const auto inside = [&](Vector2 point) {
            float depth = INFINITY;
            // Stops early once the point is a whole pixel outside, since the cover is then zero
            // whatever the other edges say.
            for (size_t i = 0; i < corners.size() && depth > -1; ++i) {
                const Vector2 edge = corners[(i + 1) % corners.size()] - corners[i], way = point - corners[i];
                depth = std::min(depth, (edge.x * way.y - edge.y * way.x) / Length(edge));
            }
            return depth;
        };
        return Add(inside, [=](Vector2) { return color; });
    }

    // Copies the image, so the sprite doesn't depend on the Painting, which is often a temporary.
    SpriteRef Finish() const { return std::make_shared<Sprite>(Sprite{.image = std::make_shared<Image>(_image)}); }

private:
    static void Blend(uint32_t& pixel, const Color& color, float cover) {
        const Color below = Color::FromPacked(pixel);
        // Colours are not premultiplied, so the new one is weighted by its share of the resulting
        // alpha. Half cover on an empty pixel gives 0.5 / 0.5 = 1: the pure colour at half alpha,
        // with no dark fringe. The check avoids dividing by zero when both are transparent.
        const float own = color.a * cover, alpha = own + below.a * (1 - own);
        pixel = Lerp(below, color, alpha > 0 ? own / alpha : 1).WithAlpha(alpha).Packed();
    }

    Image _image;
};

// `colors` has one entry for each part of the mesh, in order; NextPart begins the next one.
SpriteRef DrawSymbol(const char* name, MeshBuilder& mesh, std::vector<Color> colors) {
    return DrawMesh(name, *mesh.Build(), colors, {128, 128});
}

void AddBar(MeshBuilder& mesh, Vector2 center, Vector2 size, float degrees) {
    mesh.Add(*Shapes::Box(), Vector3(center, 0), Vector3(size, 0.1f), Color::White, Euler(0, 0, degrees));
}

SpriteRef DrawCherries() {
    MeshBuilder mesh("Cherries");
    mesh.Add(*Shapes::Sphere(), {-0.27f, -0.2f, 0}, Vector3(0.5f))
        .Add(*Shapes::Sphere(), {0.25f, -0.28f, 0}, Vector3(0.5f));
    // The stems lean towards each other and meet under the leaf. Turned by -30 degrees, the first
    // ends at -0.1 + 0.15 = 0.05 and 0.22 + 0.26 = 0.48; the second ends at almost the same point.
    AddBar(mesh.NextPart(), {-0.1f, 0.22f}, {0.05f, 0.6f}, -30);
    AddBar(mesh, {0.14f, 0.2f}, {0.05f, 0.6f}, 17);
    mesh.Add(*Shapes::Sphere(), {0.24f, 0.46f, 0}, {0.4f, 0.17f, 0.1f});
    return DrawSymbol("Cherries", mesh, {red, green});
}

SpriteRef DrawLemon() {
    MeshBuilder mesh("Lemon");
    const Quaternion tilt = Euler(0, 0, 30);
    mesh.Add(*Shapes::Sphere(), Zero, {0.95f, 0.72f, 0.72f}, Color::White, tilt);
    // Longer and thinner than the body, so only its two ends stick out, as the lemon's tips.
    mesh.Add(*Shapes::Sphere(), Zero, {1.14f, 0.34f, 0.34f}, Color::White, tilt);
    return DrawSymbol("Lemon", mesh, {Color::Rgb(0xFFE81F)});
}

SpriteRef DrawGrapes() {
    MeshBuilder mesh("Grapes");
    // Row 0 is the single grape at the bottom. Each row above has one more, centred by subtracting
    // half the row number: -0.3, 0 and 0.3 in the top row.
    for (int row = 0; row < 3; ++row) {
        for (int i = 0; i <= row; ++i) {
            mesh.Add(*Shapes::Sphere(), {0.3f * (float(i) - float(row) / 2), 0.26f * float(row), 0}, Vector3(0.36f));
        }
    }
    AddBar(mesh.NextPart(), {0.02f, 0.76f}, {0.06f, 0.24f}, -12);
    mesh.Add(*Shapes::Sphere(), {0.2f, 0.78f, 0}, {0.34f, 0.15f, 0.1f});
    return DrawSymbol("Grapes", mesh, {Color::Rgb(0x9B4DE0), green});
}

SpriteRef DrawBell() {
    MeshBuilder mesh("Bell");
    mesh.Add(*Shapes::Capsule(0.3f, 0.8f), {0, 0.08f, 0}, One).Add(*Shapes::Cone(), {0, 0.04f, 0}, {1, 0.72f, 1});
    mesh.NextPart()
        .Add(*Shapes::Sphere(), {0, -0.37f, 0}, Vector3(0.24f))
        .Add(*Shapes::Sphere(), {0, 0.52f, 0}, Vector3(0.16f));
    return DrawSymbol("Bell", mesh, {Color::Rgb(0xFFAE1F), Color::Rgb(0xB36A12)});
}

SpriteRef DrawSeven() {
    constexpr Color shadow = Color::Rgb(0x7A1414);
    Painting seven(128, 128);
    // The whole figure twice: first the shadow, moved right and down, then the red one over it.
    for (const auto& [shift, color] : {std::pair{Vector2(5, -5), shadow}, {Vector2(0), red}}) {
        const auto at = [shift](float x, float y) { return Vector2(x, y) + shift; };
        seven.Polygon({at(16, 92), at(108, 92), at(108, 122), at(16, 122)}, color);
        // Polygon takes convex shapes only, so the seven is a bar and a leg. The leg reaches 1
        // pixel into the bar, so no seam shows between them.
        seven.Polygon({at(32, 10), at(66, 10), at(108, 93), at(76, 93)}, color);
    }
    return seven.Finish();
}

// `height` is how far the cap stands above its darker side. At 12 the cap's lower edge is at 26
// and shows 13 pixels of the side, which ends at 13; at 2 only 3 pixels remain, and the key looks
// pushed in.
SpriteRef DrawKey(float height, Color color) {
    return Painting(192, 192)
        .Ball({96, 92}, 91, iron)
        .Ball({96, 90}, 77, color * Color{0.72f, 0.55f, 0.3f, 1})
        .Ball({96, 90 + height}, 76, color)
        .Finish();
}

// The rod starts at the middle of the slot, at 170, and ends at `knob`. With the knob's radius of
// 36, `knob` must stay between 36 and 364 to fit the picture.
SpriteRef DrawLever(float knob) {
    return Painting(80, 400)
        .Rod({40, 130}, {40, 210}, 26, iron)
        .Rod({40, 170}, {40, knob}, 9, steel)
        .Ball({40, knob}, 36, red)
        .Finish();
}

template <class T>
const T& Keep(T made) {
    // Never deleted, on purpose: the references stay valid even while other static objects are
    // destroyed at exit.
    return *new T(std::move(made));
}

}  // namespace

namespace MiniGamePictures {

const SpriteRef& Die() {
    const auto pip = [](float x, float y) { return IconPen::Arc({x, y}, 3); };
    // The first corner is repeated to close the outline. The pips show a five.
    static const auto& sprite = Keep(IconPen::Draw({{{12, 12}, {88, 12}, {88, 88}, {12, 88}, {12, 12}},
                                                    pip(32, 32),
                                                    pip(50, 50),
                                                    pip(68, 68),
                                                    pip(32, 68),
                                                    pip(68, 32)}));
    return sprite;
}

const std::vector<SpriteRef>& Symbols() {
    static const auto& symbols = Keep(std::vector{DrawCherries(), DrawLemon(), DrawGrapes(), DrawBell(), DrawSeven()});
    return symbols;
}

const SpriteRef& Knife() {
    // The tip points up. The second polygon darkens the right half of the blade, and the guard,
    // painted later, hides where blade and handle meet.
    static const auto& sprite = Keep(Painting(56, 224)
                                         .Polygon({{14, 80}, {42, 80}, {44, 170}, {28, 223}, {12, 170}}, steel)
                                         .Polygon({{28, 80}, {42, 80}, {44, 170}, {28, 223}}, Color::Rgb(0xA3ADC4))
                                         .Rod({28, 14}, {28, 72}, 11, Color::Rgb(0xC2452F))
                                         .Rod({8, 80}, {48, 80}, 6, gold)
                                         .Ball({28, 13}, 12, gold)
                                         .Finish());
    return sprite;
}

const SpriteRef& Pointer() {
    // The same shape twice, white and then a smaller red one, which leaves a white rim: 34 - 29 =
    // 5 pixels around the round part. The tip is at the bottom.
    static const auto& sprite = Keep(Painting(72, 120)
                                         .Polygon({{36, 0}, {68, 74}, {4, 74}}, Color::White)
                                         .Ball({36, 85}, 34, Color::White)
                                         .Polygon({{36, 13}, {63, 75}, {9, 75}}, red)
                                         .Ball({36, 85}, 29, red)
                                         .Ball({36, 85}, 11, gold)
                                         .Finish());
    return sprite;
}

const SpriteRef& Disc() {
    const auto depth = [](Vector2 point) { return 63.5f - Length(point - 64.f); };
    // The depth is 0 at the rim and 63.5 in the middle, so the disc is white at its edge and
    // darkens inwards.
    const auto shade = [=](Vector2 point) { return Lerp(Color::White, Color::Rgb(0x8880A0), depth(point) / 64); };
    static const auto& sprite = Keep(Painting(128, 128).Add(depth, shade).Finish());
    return sprite;
}

const SpriteRef& Rays() {
    const auto shade = [](Vector2 point) {
        const Vector2 way = point / 96.f - 1.f;
        // The sine has 12 periods around the circle, one for each ray. Doubling and clamping it
        // gives full strength from a sine of 0.25 and none below -0.25, so the rays have fairly
        // crisp sides.
        const float ray = std::clamp(0.5f + 2 * std::sin(12 * std::atan2(way.y, way.x)), 0.f, 1.f);
        return Color::White.WithAlpha(ray * std::max(1 - Length(way), 0.f));
    };
    // Every pixel is fully covered, so the shape comes from the shade's alpha alone.
    static const auto& sprite = Keep(Painting(192, 192).Add([](Vector2) { return 1.f; }, shade).Finish());
    return sprite;
}

const SpriteRef& Scrap() {
    // White, so that a particle system's start colour can tint it.
    static const auto& sprite =
        Keep(Painting(16, 16).Polygon({{1, 4}, {15, 4}, {15, 12}, {1, 12}}, Color::White).Finish());
    return sprite;
}

const Control& StartKey() {
    constexpr Color yellow = Color::Rgb(0xFFDE4A);
    // The disabled key is pushed in like the pressed one, but grey.
    static const auto& key = Keep(Control{DrawKey(12, yellow), DrawKey(2, yellow), DrawKey(2, Color::Rgb(0x9A9078))});
    return key;
}

const Control& Lever() {
    // Up at rest, right down when pulled, and hanging a little below the slot's middle when
    // disabled.
    static const auto& lever = Keep(Control{DrawLever(360), DrawLever(40), DrawLever(110)});
    return lever;
}

}  // namespace MiniGamePictures
