/*
 * Renders a mesh into a sprite on the CPU. DrawMesh turns the vertices, measures their bounds,
 * fits them to a canvas that is several times larger than the picture, and has MeshCanvas fill
 * triangle after triangle with a depth test. Then it shrinks the canvas, and adjusts the colours
 * of the finished pixels. The bounds must be complete before any point is scaled, and all points
 * must be scaled before the first triangle is filled.
 */
#include "content/pictures/MeshPicture.h"

#include "engine/draw/ImageFile.h"

#include <algorithm>
#include <limits>

using namespace engine;

namespace {

constexpr float margin = 0.04f;  ///< of the picture, on each side
// Points towards the light, in the space of the view, as DrawMesh rotates the normals before
// shading. A smaller z is nearer, so the light comes from the upper left on the viewer's side.
const Vector3 light = Normalized({-0.35f, 0.75f, -0.6f});

/// A depth-buffered canvas.
class MeshCanvas {
public:
    // The depths take their count from the finished image, so `image` must stay declared before
    // `_depths`. Pixels start as 0, which is transparent, and depths at the maximum, so that the
    // first triangle on a pixel wins.
    MeshCanvas(int width, int height)
        : image{width, height, std::vector<uint32_t>(size_t(width) * height), 0},
          _depths(image.pixels.size(), std::numeric_limits<float>::max()) {}

    /// Corners in pixels from the bottom left, with their depth. Back faces are culled. `colorAt` gets the weights of
    /// the first two corners.
    template <class ColorAt>
    void Fill(const Vector3& a, const Vector3& b, const Vector3& c, ColorAt colorAt) {
        // Twice the signed area, negative when the corners run clockwise with y up, which is the
        // front. Leaving at zero as well keeps degenerate triangles out of the divisions below.
        const float area = Side(a, b, c);
        if (area >= 0) return;
        const Vector3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        // Clamped to the canvas, as are the rows below, so a triangle that sticks out can't write
        // outside the buffers.
        const int left = std::max(0, int(low.x)), right = std::min(image.width - 1, int(high.x));
        // The barycentric weights of two corners, and their steps along a row.
        const float stepA = (b.y - c.y) / area, stepB = (c.y - a.y) / area;
        for (int y = std::max(0, int(low.y)); y <= std::min(image.height - 1, int(high.y)); ++y) {
            const Vector3 start(left + 0.5f, y + 0.5f, 0);
            // For a point inside, both sides are negative like the area, so the quotients are
            // positive. The third corner's weight is what remains to 1.
            float ofA = Side(b, c, start) / area, ofB = Side(c, a, start) / area;
            // Rows are stored from the top, while y counts from the bottom: in an image of 4 rows,
            // y = 0 is row 3.
            size_t pixel = size_t(image.height - 1 - y) * image.width + left;
            for (int x = left; x <= right; ++x, ++pixel, ofA += stepA, ofB += stepB) {
                // The loop header advances the weights, so skipping a pixel doesn't upset them.
                if (ofA < 0 || ofB < 0 || ofA + ofB > 1) continue;
                // Plain linear interpolation is exact here, because the projection has no
                // perspective.
                float depth = c.z + ofA * (a.z - c.z) + ofB * (b.z - c.z);
                // At equal depth the triangle that was drawn first stays.
                if (depth >= _depths[pixel]) continue;
                _depths[pixel] = depth;
                image.pixels[pixel] = colorAt(ofA, ofB);
            }
        }
    }

    Image image;

private:
    static float Side(const Vector3& a, const Vector3& b, const Vector3& c) {
        return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    }

    std::vector<float> _depths;
};

Color Shade(const Color& color, const Vector3& normal) {
    // From 0.68 on sides turned away from the light up to 1.1 when facing it. Alpha is left alone.
    float brightness = 0.68f + 0.42f * std::max(0.f, glm::dot(normal, light));
    return {color.r * brightness, color.g * brightness, color.b * brightness, color.a};
}

/// Dark tones gain most, and bright ones keep their shading.
uint32_t Lighter(uint32_t pixel) {
    const Color color = Color::FromPacked(pixel);
    // The gain falls from 1.7 for black to 1 when a channel is full. A brightest channel of 0.5
    // gets 1.35 and becomes 0.675; it never passes 1. One gain for all three channels keeps the
    // hue.
    const float gain = 1.7f - 0.7f * std::max({color.r, color.g, color.b});
    return (color * Color{gain, gain, gain}).Packed();
}

/// The nearest one; the image repeats.
Color Texel(const Image& image, const Vector2& uv) {
    const Vector2 at = (uv - glm::floor(uv)) * Vector2(image.width, image.height);
    // Rounding can turn the fraction of a tiny negative uv into exactly 1, which would index one
    // past the end without the clamp.
    const int x = std::min(int(at.x), image.width - 1), y = std::min(int(at.y), image.height - 1);
    return Color::FromPacked(image.pixels[size_t(y) * image.width + x]);
}

}  // namespace

// `colors` must not be empty, as parts pick theirs modulo its size.
SpriteRef DrawMesh(std::string name, const Mesh& mesh, std::span<const Color> colors, const MeshView& view,
                   const Image* texture) {
    std::vector<Vector3> points;
    Vector3 low(std::numeric_limits<float>::max()), high(-low);
    for (const MeshVertex& vertex : mesh.vertices) {
        points.push_back(view.rotation * vertex.position);
        low = glm::min(low, points.back());
        high = glm::max(high, points.back());
    }
    // A silhouette has nothing but its edge, so it gets 16 samples per pixel instead of 4.
    const int samples = view.isShaded ? 2 : 4;  // along each side of a pixel
    MeshCanvas canvas(view.width * samples, view.height * samples);
    Vector2 room = Vector2(canvas.image.width, canvas.image.height) * (1 - 2 * margin);
    // The tighter direction decides, so proportions stay. A mesh that is flat in one direction
    // gives infinity there, and the other one is taken.
    float scale = std::min(room.x / (high.x - low.x), room.y / (high.y - low.y));
    // Brings the middle of the bounds to the middle of the canvas, and to depth 0.
    Vector3 shift = Vector3(canvas.image.width, canvas.image.height, 0) * 0.5f - (low + high) * 0.5f * scale;
    for (Vector3& point : points) point = point * scale + shift;

    for (size_t part = 0; part < mesh.PartCount(); ++part) {
        auto [first, count] = mesh.Part(part);
        for (uint32_t i = first; i < first + count; i += 3) {
            const uint32_t* corners = &mesh.indices[i];
            const MeshVertex& corner = mesh.vertices[corners[0]];
            Color color = colors[part % colors.size()];
            // Flat shading: the first corner's colour and normal count for the whole triangle. The
            // normal is rotated like the points, to match the light.
            if (view.isShaded) color = Shade(color * Color::FromPacked(corner.color), view.rotation * corner.normal);
            const uint32_t plain = color.Packed();
            const Vector2 a = corner.uv, b = mesh.vertices[corners[1]].uv, c = mesh.vertices[corners[2]].uv;
            canvas.Fill(points[corners[0]], points[corners[1]], points[corners[2]], [&](float ofA, float ofB) {
                if (!texture || part > 0) return plain;
                // Blends the uv of the corners with the weights from Fill, written as offsets from
                // the third corner.
                return (color * Texel(*texture, c + (a - c) * ofA + (b - c) * ofB)).Packed();
            });
        }
    }
    auto picture = std::make_shared<Image>(Scaled(canvas.image, view.width, view.height));
    for (uint32_t& pixel : picture->pixels) {
        // The top byte is alpha. It is doubled and capped, so 96 becomes 192, and 128 or more
        // becomes 255. The colour is white even where alpha is 0.
        if (!view.isShaded) {
            // So that thin parts can be seen, and no edge turns grey when the picture shrinks.
            pixel = std::min(2 * (pixel >> 24), 255u) << 24 | 0xFFFFFF;
        } else if (view.isForCard && pixel != 0) {
            pixel = Lighter(pixel);
        }
    }
    Area shown;
    if (view.isForCard) {
        const Vector2 middle = Vector2(view.width, view.height) * 0.5f;
        // The scale counts canvas pixels, so it is divided by the samples to get picture pixels,
        // and halved for the distance from the middle. If the width decides in a picture 192 wide,
        // the reach is 88.32, and the part runs from 7.68 to 184.32.
        const Vector2 reach = Vector2(high - low) * (scale / float(samples) * 0.5f);
        shown = {middle - reach, middle + reach};
    }
    return std::make_shared<Sprite>(Sprite{.name = std::move(name), .image = std::move(picture), .part = shown});
}
