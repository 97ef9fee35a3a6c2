/*
 * Checks where rectangles lie on the screen, how their places convert between pixels, canvas units
 * and the world, and what a change of screen, parent or camera does to them. The tests change one
 * side of such a relation and read the other, mostly without running a frame, so a result must be
 * up to date as soon as it is asked for. The last test also ties the geometry to drawing and to
 * raycasts, for a canvas seen through a camera.
 */
#include "engine/draw/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(Rectangle, KeepsItsPlaceWhileTheScreenChanges) {
    struct Case {
        const char* name;
        Placement place;
        Area atFirst;  // in pixels, on a screen of 800 by 600
        Area later;    // on one of 1000 by 500
    };
    // The expected corners follow from the margins. The first one ends 10 left of the right edge
    // and 20 below the top, so it spans 690 to 790 and 530 to 580 on 800 by 600. The strip's top
    // is at 600 - 7 = 593, and 60 below that is 533.
    const Case cases[] = {
        {"corner",
         Placement::At(Anchor::TopRight, {-10, -20}, {100, 50}),
         {{690, 530}, {790, 580}},
         {{890, 430}, {990, 480}}},
        {"fill", Placement::Fill({10, 20, 30, 40}), {{10, 20}, {770, 560}}, {{10, 20}, {970, 460}}},
        {"half", Placement::Part({0.5f, 0}, {1, 1}), {{400, 0}, {800, 600}}, {{500, 0}, {1000, 500}}},
        {"strip", Placement::Side(Anchor::Top, 60, {5, 0, 5, 7}), {{5, 533}, {795, 593}}, {{5, 433}, {995, 493}}},
    };
    Screen::Set({800, 600});
    Canvas& canvas = Canvas::Create("canvas", {0, 0});
    std::vector<Ref<Rectangle>> rectangles;
    for (const Case& c : cases) rectangles.push_back(Rectangle::Create(c.name, &canvas.Object(), c.place));
    // The pointer to a member lets the same check read either column of the table.
    auto check = [&](Area Case::* expected) {
        for (size_t i = 0; i < rectangles.size(); ++i) {
            // Corner 0 is the lower left and corner 2 the upper right, which together fix the
            // whole rectangle.
            auto corners = rectangles[i]->WorldCorners();
            EXPECT_TRUE(Same(Vector2(corners[0]), (cases[i].*expected).min)) << cases[i].name;
            EXPECT_TRUE(Same(Vector2(corners[2]), (cases[i].*expected).max)) << cases[i].name;
        }
    };
    check(&Case::atFirst);
    Screen::Set({1000, 500});
    check(&Case::later);
}

TEST(Canvas, KeepsThreeQuartersOfItsWidthOnNarrowScreens) {
    const Canvas& canvas = Canvas::Create("canvas", {1600, 900});
    const std::pair<Vector2, Vector2> cases[] = {
        {{1000, 450}, {2000, 900}}, {{600, 450}, {1200, 900}}, {{600, 500}, {1200, 1000}}};
    // Usually the height stays at 900 and the width follows the screen: 1000 by 450 gives 2000. At
    // 600 by 500 that would make it only 1080 wide, less than three quarters of 1600, so the width
    // is held at 1200 and the height grows to 1000.
    for (const auto& [screen, size] : cases) {
        Screen::Set(screen);
        EXPECT_TRUE(Same(canvas.Rect().Size(), size)) << screen.x << " x " << screen.y;
    }
}

TEST(Rectangle, MovesOfTheObjectAndOfTheRectangleAreOne) {
    Screen::Set({800, 600});
    Canvas& canvas = Canvas::Create("canvas", {400, 300});
    // The screen is twice as large as the canvas in both directions, so positions in pixels are
    // double the anchored ones below.
    EXPECT_EQ(canvas.ScaleFactor(), 2);
    Rectangle& panel =
        Rectangle::Create("panel", &canvas.Object(), Placement::At(Anchor::BottomLeft, {10, 10}, {100, 50}));
    panel.Object().SetPosition({200, 300, 0});
    EXPECT_TRUE(Same(panel.AnchoredPosition(), Vector2(100, 150)));
    panel.SetAnchoredPosition({20, 30});
    EXPECT_TRUE(Same(panel.Object().Position(), Vector3(40, 60, 0)));
    // The point is 20 pixels from the panel's corner in both directions, which makes 10 units.
    EXPECT_TRUE(Same(*panel.ScreenToLocal({60, 80}), Vector2(10, 10)));

    // Another parent: it stays where it is on the screen, or keeps its place in the parent.
    Rectangle& other = Rectangle::Create("other", &canvas.Object(), Placement::At(Anchor::TopRight, {0, 0}, {80, 80}));
    // By default the position on the screen is kept, so the anchored one has to change.
    panel.Object().SetParent(&other.Object());
    EXPECT_TRUE(Same(panel.Object().Position(), Vector3(40, 60, 0)));
    panel.SetAnchoredPosition({1, 2});
    // With false it is the other way round: the anchored position survives and the panel moves on
    // the screen.
    panel.Object().SetParent(&canvas.Object(), false);
    EXPECT_TRUE(Same(panel.AnchoredPosition(), Vector2(1, 2)));
}

TEST(Rectangle, IsFoundOnTheScreenThroughACamera) {
    Screen::Set({800, 600});
    Camera& camera = SceneObject::Create("camera").Add<Camera>();
    camera.Object().SetPosition({0, 0, -10});
    // Mode and camera are set while the component is being added, so the canvas has them from the
    // start.
    Canvas& canvas = SceneObject::Create("sign").Add<Canvas>([&](Canvas& added) {
        added.mode = CanvasMode::World;
        added.camera = camera;
    });
    canvas.Rect().SetSize({2, 1});
    EXPECT_TRUE(canvas.Rect().Contains({400, 300}, &camera));
    EXPECT_FALSE(canvas.Rect().Contains({700, 300}, &camera));
    Vector2 corner = Rectangle::WorldToScreen(canvas.Rect().WorldCorners()[2], &camera);
    // There and back again: the upper right corner of a sign of 2 by 1 lies at (1, 0.5) from its
    // centre.
    Vector2 local = *canvas.Rect().ScreenToLocal(corner, &camera);
    EXPECT_NEAR(local.x, 1, 1e-3);
    EXPECT_NEAR(local.y, 0.5, 1e-3);

    auto isHit = [] {
        std::vector<PointerHit> hits;
        Canvas::RaycastAll({400, 300}, hits);
        return !hits.empty();
    };
    canvas.Object().Add<Picture>();
    EXPECT_EQ(Canvas::Draw().size(), 1u);
    EXPECT_TRUE(isHit());
    // The camera now looks away. Without a check for what is behind it, the sign could still be
    // projected to the middle of the screen and be hit there.
    camera.Object().SetRotation(Euler(0, 180, 0));
    EXPECT_FALSE(canvas.Rect().ScreenToLocal({400, 300}, &camera));
    EXPECT_TRUE(Canvas::Draw().empty());
    EXPECT_FALSE(isHit());
    // One that belongs to the camera turns with it.
    canvas.mode = CanvasMode::Camera;
    // Places the canvas for its new mode right away; no frame runs before the checks.
    canvas.Fit();
    EXPECT_EQ(Canvas::Draw().size(), 1u);
    EXPECT_TRUE(isHit());
    // The canvas must now fill the 800 by 600 pixels exactly, hence one point just inside the
    // right edge and one just outside.
    EXPECT_TRUE(canvas.Rect().Contains({799, 599}, &camera));
    EXPECT_FALSE(canvas.Rect().Contains({801, 599}, &camera));
}

}  // namespace
}  // namespace engine
