/*
 * Checks what a picture hands to the canvas by looking at the resulting draw list: its triangles,
 * vertex colours and image. The fixture shows a red image of 100 by 100 on a canvas. The tests
 * change one property after another and draw again, without running frames in between, so each
 * change has to reach the very next draw.
 */
#include "engine/ui/Picture.h"

#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

// Adds up the triangles, each as half the absolute cross product of two sides, so their winding
// does not matter. Overlapping triangles would count twice, which makes the sum reveal them too.
float AreaOf(const DrawList& list) {
    float sum = 0;
    for (size_t i = 0; i < list.indices.size(); i += 3) {
        Vector2 corners[3];
        for (int j = 0; j < 3; ++j) corners[j] = list.vertices[list.indices[i + j]].position;
        Vector2 a = corners[1] - corners[0], b = corners[2] - corners[0];
        sum += std::abs(a.x * b.y - a.y * b.x) / 2;
    }
    return sum;
}

// Lifts whatever lies below the centre up to it, which flattens the lower half and so halves the
// area of a rectangle.
struct TopHalfOnly : Component, MeshEffect {
    void ChangeMesh(DrawList& mesh, const Area& area) override {
        for (DrawVertex& vertex : mesh.vertices) vertex.position.y = std::max(vertex.position.y, area.Center().y);
    }
};

class Pictures : public testing::Test {
protected:
    Pictures() {
        Screen::Set({800, 600});
        auto image = std::make_shared<Image>(Image{2, 2, std::vector<uint32_t>(4, 0xFF0000FF)});
        picture.SetImage(image);
    }
    // Needs at least one list; tests that expect nothing to be drawn ask Canvas::Draw() directly.
    const DrawList& Draw() { return *Canvas::Draw()[0]; }

    Canvas& canvas = Canvas::Create("canvas", {0, 0});
    Picture& picture =
        Rectangle::Create("picture", &canvas.Object(), Placement::Sized(100, 100)).Object().Add<Picture>();
};

TEST_F(Pictures, ShowAsMuchAsTheyAreFilled) {
    for (Fill fill :
         {Fill::Rightwards, Fill::Leftwards, Fill::Upwards, Fill::Downwards, Fill::Clockwise, Fill::Counterclockwise}) {
        picture.fill = fill;
        for (float amount : {0.25f, 0.5f, 0.625f, 1.f}) {
            picture.fillAmount = amount;
            // The direction moves the filled part but must not change its area: 0.625 of 100 by
            // 100 is 6250, whichever way it fills.
            EXPECT_NEAR(AreaOf(Draw()), amount * 10000, 1) << static_cast<int>(fill) << " " << amount;
        }
    }
    picture.fillAmount = 0;
    EXPECT_TRUE(Canvas::Draw().empty());
}

TEST_F(Pictures, FollowEveryChangeOfWhatTheyShow) {
    EXPECT_EQ(Draw().vertices[0].color, 0xFFFFFFFF);
    picture.color = Color::Rgb(0xFF0000, 0.5f);
    canvas.Object().Add<CanvasGroup>().alpha = 0.5f;
    // The two alphas multiply to 0.25, which is 0x40 in the highest byte; red sits in the lowest.
    EXPECT_EQ(Draw().vertices[0].color, 0x400000FFu);
    picture.Rect().SetWidth(50);
    EXPECT_NEAR(AreaOf(Draw()), 5000, 1);
    picture.Object().Add<TopHalfOnly>();
    picture.Redraw();
    EXPECT_NEAR(AreaOf(Draw()), 2500, 1);

    // Locked things are grey until the usual material is back.
    picture.material = std::make_shared<Material>();
    picture.material->SetFloat(ShaderProperty(Graphic::Saturation), 0);
    // Without saturation, the red becomes a grey of 0x4C, about 0.3 of full brightness. The change
    // is in the image of the command, not in the vertex colours.
    EXPECT_EQ(Draw().commands[0].image->pixels[0], 0xFF4C4C4Cu);
    picture.material = nullptr;
    EXPECT_EQ(Draw().commands[0].image->pixels[0], 0xFF0000FFu);
    picture.SetEnabled(false);
    EXPECT_TRUE(Canvas::Draw().empty());
}

}  // namespace
}  // namespace engine
