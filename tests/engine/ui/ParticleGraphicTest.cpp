/*
 * Plays a burst of four motionless particles through a canvas and checks the corners of the drawn
 * squares, then that nothing is left to draw once the burst is over.
 */
#include "engine/ui/ParticleGraphic.h"

#include "engine/ui/Canvas.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(ParticleGraphic, DrawsTheEffectInUnitsOfTheCanvas) {
    test::Frames frames;
    Canvas& canvas = Canvas::Create("Screen", {0, 0});
    // Created inactive, so that the burst starts only after the settings and the graphic are in
    // place.
    SceneObject& object = SceneObject::CreateInactive("Confetti", &canvas.Object());
    Rectangle::Of(object).SetPlace(Placement::At(Anchor::BottomLeft, {100, 200}, {0, 0}));
    ParticleSystem& effect = object.Add<ParticleSystem>([](ParticleSystem& system) {
        system.settings.bursts = {{0, 4}};
        system.settings.shape = EmitterShape::Point;
        system.settings.startSpeed = 0;
        system.settings.startSize = 10;
    });
    object.Add<ParticleGraphic>();
    object.SetActive(true);
    frames.Run(2);
    ASSERT_EQ(Canvas::Draw().size(), 1u);
    const DrawList& list = *Canvas::Draw()[0];
    // Four particles have four corners each. With a size of 10 around (100, 200), they reach from
    // (95, 195) to (105, 205).
    ASSERT_EQ(list.vertices.size(), 16u);
    EXPECT_TRUE(Same(list.vertices[0].position, {95, 195}));
    EXPECT_TRUE(Same(list.vertices[2].position, {105, 205}));
    EXPECT_FALSE(effect.Renderer().IsEnabled());

    frames.Run(60);
    // Either no list at all or one without vertices will do.
    EXPECT_TRUE(Canvas::Draw().empty() || Canvas::Draw()[0]->vertices.empty());
}

}  // namespace
}  // namespace engine
