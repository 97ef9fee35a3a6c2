// Checks rendered images, drawn offscreen.
#include "engine/draw/Color.h"
#include "engine/draw/Screen.h"
#include "engine/render/Environment.h"
#include "engine/render/FlatRenderers.h"
#include "engine/render/Graphics.h"
#include "engine/render/HollowBody.h"
#include "engine/render/Occluder.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/meshes/Shapes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

// The stage for these tests: a camera at z = -5 looks along z at a black background, on a screen
// of 160 by 120. The middle is pixel (80, 60), and a point at x = 1, z = 0 falls near column 101,
// which many checks use.
class Picture : public testing::Test {
protected:
    Picture() {
        Screen::Set({160, 120});
        // The environment is shared, and fog would tint the colours that At has to tell apart.
        Environment::Current().hasFog = false;
        SceneObject& eye = SceneObject::Create("Eye");
        eye.tag = Camera::MainTag;
        eye.SetPosition({0, 0, -5});
        camera = eye.Add<Camera>([](Camera& added) {
            added.clear = CameraClear::Color;
            added.backgroundColor = Color::Black;
        });
    }

    /// An unlit solid, so that colours are exact.
    MeshRenderer& Add(const MeshRef& mesh, const Color& color, const Vector3& position) {
        SceneObject& object = SceneObject::Create("Solid");
        object.SetPosition(position);
        return object.Add<MeshRenderer>([&](MeshRenderer& renderer) {
            renderer.mesh = mesh;
            // Each solid gets a material of its own, so a test can change one solid's shader
            // without touching the others.
            renderer.sharedMaterials = {Material::MakeUnlit(color)};
        });
    }

    /// From the lower left corner. The strongest channel tells the colour: 'r', 'g', 'b', or ' ' for black.
    static char At(const Image& image, int x, int y) {
        // Rows are stored from the top, so y = 0 reads row 119 of 120. An x beyond the width would
        // silently read from a neighbouring row.
        Color color = Color::FromPacked(image.pixels.at(size_t(image.height - 1 - y) * image.width + x));
        if (std::max({color.r, color.g, color.b}) < 0.2f) return ' ';
        // Red must beat both others to count, and a tie between green and blue gives 'b', so white
        // reads as 'b' too.
        return color.r > color.g && color.r > color.b ? 'r' : color.g > color.b ? 'g' : 'b';
    }

    Ref<Camera> camera;
};

const Color red{0.9f, 0, 0}, green{0, 0.9f, 0}, blue{0, 0, 0.9f};

TEST_F(Picture, ShowsWhatIsInFrontAndOnlyFromOutside) {
    Add(Shapes::Box(), red, {0, 0, 0});
    Add(Shapes::Sphere(), green, {1.5f, 0.5f, 1});
    Add(Shapes::Box(), blue, {0, 0, 3});   // hidden behind the red one
    Add(Shapes::Box(), blue, {0, 0, -5});  // around the camera
    Image image = Graphics::Capture();
    ASSERT_EQ(image.width, 160);
    EXPECT_EQ(At(image, 80, 60), 'r');
    EXPECT_EQ(At(image, 105, 68), 'g') << "to the right and above";
    // The box around the camera covers this corner. Black shows that its faces are not drawn from
    // within.
    EXPECT_EQ(At(image, 5, 5), ' ');
}

TEST_F(Picture, AnOccluderHidesOnlyWhatLiesWhollyWithinOrBehindIt) {
    // Without a mesh of its own, so that the culling can be seen.
    SceneObject::Create("Occluder").Add<Occluder>().radius = 2;
    const struct {
        Vector3 position;
        // The first box lies inside the sphere and the second behind it, while the third sticks
        // out in front. The fourth has its centre within the hidden cone, but its corner at x =
        // 4.3, 9.5 from the eye, lies outside the cone's 4.15 there, so the whole box is drawn.
        bool isDrawn;
    } cases[] = {{{0, 0, 0}, false}, {{1, 0, 8}, false}, {{0, 0, -2}, true}, {{3.8f, 0, 5}, true}};
    for (const auto& [position, isDrawn] : cases) {
        MeshRenderer& box = Add(Shapes::Box(), red, position);
        const Vector3 pixel = camera->WorldToScreen(position);
        EXPECT_EQ(At(Graphics::Capture(), int(pixel.x), int(pixel.y)), isDrawn ? 'r' : ' ') << position.x << position.z;
        // Otherwise this box could cover the pixel of a later case.
        box.SetEnabled(false);
    }
}

TEST_F(Picture, NothingOfABodyIsDrawnForAnEyeWithinIt) {
    // The near face is at z = -4.7, 0.3 before the eye at -5. At -4.6 it is at -5.1, and the eye
    // is inside.
    MeshRenderer& torso = Add(Shapes::Box(), red, {0, 0, -4.2f});
    MeshRenderer& weapon = Add(Shapes::Box(), green, {0, 0, -2});
    weapon.Object().SetParent(&torso.Object());
    // The weapon is not listed among the parts but is a child of the torso. It has to vanish as
    // well, or the last check would see green.
    torso.Object().Add<HollowBody>().parts = {torso};
    EXPECT_EQ(At(Graphics::Capture(), 80, 60), 'r') << "a hand's breadth before it";
    torso.Object().SetPosition({0, 0, -4.6f});
    EXPECT_EQ(At(Graphics::Capture(), 80, 60), ' ');
}

TEST_F(Picture, PropertiesOfARendererLieOverItsSharedMaterial) {
    MeshRenderer& plain = Add(Shapes::Box(), red, {-1, 0, 0});
    MeshRenderer& own = Add(Shapes::Box(), red, {1, 0, 0});
    // Both boxes now use one material, so the green must come from the renderer's own properties,
    // and the red at column 59 shows that the material itself was not written to.
    own.SetSharedMaterial(plain.SharedMaterial());
    own.Properties().SetColor(SurfaceProperty::BaseColor, green);
    Image image = Graphics::Capture();
    EXPECT_EQ(At(image, 59, 60), 'r');
    EXPECT_EQ(At(image, 101, 60), 'g');

    // Properties for a single material slot lie over those for the whole renderer. Clearing them
    // brings the green back instead of the material's red.
    own.Properties(0).SetColor(SurfaceProperty::BlinkColor, blue);
    EXPECT_EQ(At(Graphics::Capture(), 101, 60), 'b');
    own.Properties(0).Clear();
    EXPECT_EQ(At(Graphics::Capture(), 101, 60), 'g');
}

TEST_F(Picture, OpaqueSolidsFadeByTheirPropertiesAndEachKeepsItsOwn) {
    Add(Shapes::Box(), blue, {0, 0, 4}).Object().SetLocalScale({9, 9, 1});
    // The materials are opaque, and the alpha comes from the properties alone. At 0.1 the blue
    // wall outweighs the red, at 0.9 the green outweighs the wall, so each box must have kept its
    // own value.
    Add(Shapes::Box(), red, {-1, 0, 0}).Properties().SetColor(SurfaceProperty::BaseColor, red.WithAlpha(0.1f));
    Add(Shapes::Box(), red, {1, 0, 0}).Properties().SetColor(SurfaceProperty::BaseColor, green.WithAlpha(0.9f));
    Image image = Graphics::Capture();
    EXPECT_EQ(At(image, 59, 60), 'b');
    EXPECT_EQ(At(image, 101, 60), 'g');
}

TEST_F(Picture, ParticlesAreStretchedTintedAndDrawnNearer) {
    Screen::Set({640, 480});  // a spark is thin
    // The wall's front is at z = -0.2, which buries the spark at z = 0 until the depth bias of 0.5
    // brings it forward.
    Add(Shapes::Box(), blue, {0, 0, 0.3f}).Object().SetLocalScale({9, 9, 1});
    auto& sparks = SceneObject::Create("Sparks").Add<ParticleSystem>();
    sparks.Renderer().Properties().SetColor(SurfaceProperty::BaseColor, red);
    const Particle spark{.velocity = Right * 20.f, .startSize = Vector3(0.5f), .startColor = Color::White};
    sparks.SetParticles({&spark, 1});
    sparks.settings.stretch = 1;
    EXPECT_EQ(At(Graphics::Capture(), 320, 240), 'b') << "inside the wall";

    sparks.settings.depthBias = 0.5f;
    Image image = Graphics::Capture();
    // Stretched along its velocity the spark reaches 60 columns to the side, yet leaves the wall
    // visible 10 rows above the middle. The white particle takes its red from the renderer's base
    // colour.
    EXPECT_EQ(At(image, 380, 240), 'r');
    EXPECT_EQ(At(image, 320, 250), 'b');
}

TEST_F(Picture, EveryQualityLevelShowsTheSame) {
    Add(Shapes::Box(), red, {0, 0, 0});
    ASSERT_GE(Quality::LevelCount(), 6);
    for (int level = 0; level < Quality::LevelCount(); ++level) {
        Quality::SetLevel(level);
        Image image = Graphics::Capture();
        // A level may draw at a lower resolution inside, but the captured picture keeps the size
        // of the screen.
        EXPECT_EQ(image.width, 160);
        EXPECT_EQ(At(image, 80, 60), 'r') << level;
        EXPECT_EQ(At(image, 50, 60), ' ') << level;
    }
}

TEST_F(Picture, SunlightAndShadowFallOnTheGround) {
    // With no ambient light and black shadows, shaded ground reads as ' ' and sunlit ground as
    // 'g'.
    Environment::Current().ambientMode = AmbientMode::Flat;
    Environment::Current().ambientColor = Color::Black;
    Environment::Current().shadowColor = Color::Black;
    camera->Object().SetPose({0, 10, 0}, Euler(90, 0, 0));
    SceneObject::Create("Sun").Add<Light>([](Light& light) { light.kind = LightKind::Sun; });
    // Takes the first running light, so the sun has to be the only one in the scene. It shines
    // down at 45 degrees towards positive x.
    Light::Running()[0]->Object().SetRotation(Euler(45, 90, 0));  // from the left

    MeshRenderer& ground = Add(Shapes::Plane(), green, {0, 0, 0});
    ground.Object().SetLocalScale(Vector3(30));
    // The ground alone is lit. The box keeps its unlit red whatever the sun does.
    ground.SharedMaterial()->shader = Shader::Find("Lit");
    Add(Shapes::Box(), red, {0, 2, 0}).Object().SetLocalScale(Vector3(0.7f));
    Image image = Graphics::Capture();
    EXPECT_EQ(At(image, 80, 60), 'r');
    EXPECT_EQ(At(image, 40, 60), 'g');
    // From a height of 2 the shadow lands 2 to the right. Seen from 10 above, that is again near
    // column 101.
    EXPECT_EQ(At(image, 101, 60), ' ') << "the box stands between this place and the sun";

    SceneObject& smoke = SceneObject::Create("Smoke");
    smoke.SetPosition({0, 5, 0});
    // The occluder stands between the camera and the box and hides the box alone: the wide ground
    // reaches beyond it and is still drawn.
    smoke.Add<Occluder>().radius = 0.7f;
    EXPECT_EQ(At(Graphics::Capture(), 101, 60), 'g') << "the shadow would betray the hidden box";

    smoke.SetActive(false);
    test::Frames frames;
    // The picture is captured after each frame, and the second one has to show the shadow again.
    for (int i = 0; i < 2; ++i) {
        frames.Run(1);
        image = Graphics::Capture();
    }
    EXPECT_EQ(At(image, 101, 60), ' ') << "a shadow is one frame late at most";
}

TEST_F(Picture, ALedgesShadowOnAGrazedWallHasAStraightEdge) {
    Environment::Current().ambientMode = AmbientMode::Flat;
    Environment::Current().ambientColor = Color::Black;
    Environment::Current().shadowColor = Color::Black;
    camera->Object().SetPosition({0, 0, 0});
    SceneObject::Create("Sun").Add<Light>([](Light& light) { light.kind = LightKind::Sun; });
    // The light runs mostly along the wall, with x, y and z near 0.84, -0.5 and 0.22.
    Light::Running()[0]->Object().SetRotation(Euler(30, 75, 0));

    MeshRenderer& wall = Add(Shapes::Box(), green, {0, 0, 3});
    wall.Object().SetLocalScale({20, 20, 1});
    wall.SharedMaterial()->shader = Shader::Find("Lit");
    // The ledge reaches from z = 1.5 to the wall's face at 2.5. Light passing its lower front edge
    // at y = 1.9 falls 0.5 / 0.22, about 2.2, before it meets the wall, so the shadow ends near y
    // = -0.3, a little below the middle.
    Add(Shapes::Box(), red, {0, 2, 2}).Object().SetLocalScale({20, 0.2f, 1});

    const Image image = Graphics::Capture();
    // Counts the green rows from the bottom up to the shadow, and gives the full height if there
    // is none.
    const auto edge = [&](int x) {
        int y = 0;
        while (y < image.height && At(image, x, y) == 'g') ++y;
        return y;
    };
    // Rules out a missing shadow and a dark wall, for which all columns would agree as well.
    ASSERT_THAT(edge(0), testing::AllOf(testing::Gt(20), testing::Lt(100)));
    for (int x = 1; x < image.width; ++x) EXPECT_EQ(edge(x), edge(0)) << x;
}

TEST_F(Picture, WidgetsLieAboveTheSceneAndOverlayCamerasToo) {
    Add(Shapes::Box(), red, {0, 0, 0});
    MeshRenderer& weapon = Add(Shapes::Box(), blue, {1, 0, 5});
    weapon.Object().SetLayer(3);
    // The main camera leaves out layer 3 and the second one draws nothing else, so the weapon can
    // come only from the overlay.
    camera->layers = ~(1u << 3);
    SceneObject& second = SceneObject::Create("Weapon camera");
    second.SetPosition({0, 0, 0});
    camera->stack = {second.Add<Camera>([](Camera& overlay) {
        overlay.isOverlay = true;
        overlay.layers = 1u << 3;
    })};
    // Nearer than the weapon, and still behind it.
    Add(Shapes::Box(), red, {1, 0, -1});
    // This translucent box also falls on column 101: 0.4 to the side at a distance of 2 is the
    // same ratio as 1 at 5. The overlay must come after translucent things too.
    Add(Shapes::Box(), green.WithAlpha(0.9f), {0.4f, 0, -3}).Object().SetLocalScale(Vector3(0.3f));

    DrawList list;
    uint32_t color = green.Packed();
    list.vertices = {
        {{0, 0}, {0, 0}, color}, {{0, 60}, {0, 0}, color}, {{160, 60}, {0, 0}, color}, {{160, 0}, {0, 0}, color}};
    list.indices = {0, 1, 2, 0, 2, 3};
    // The quad is 160 by 60, but the command's clip rectangle keeps just its lower left 20 by 50.
    list.commands = {{nullptr, {0, 0, 20, 50}, 0, 6}};
    // The callback hands out the address of the list, which therefore has to live until the
    // capture is done.
    Graphics::AddOverlay(0, [&](std::vector<Graphics::FlatList>& lists) { lists.push_back({&list}); });

    Image image = Graphics::Capture();
    EXPECT_EQ(At(image, 10, 10), 'g');
    EXPECT_EQ(At(image, 10, 55), ' ') << "cut off above";
    EXPECT_EQ(At(image, 25, 10), ' ') << "cut off to the right";
    EXPECT_EQ(At(image, 80, 60), 'r');
    EXPECT_EQ(At(image, 101, 60), 'b') << "seen from the other camera, in front of everything";
}

TEST_F(Picture, ACamerasCanvasLiesBetweenItAndItsStack) {
    Add(Shapes::Box(), red, {-2, 0, 0});
    Add(Shapes::Box(), blue, {0, 0, 0}).Object().SetLayer(3);
    camera->stack = {camera->Object().Add<Camera>([](Camera& overlay) {
        overlay.isOverlay = true;
        overlay.layers = 1u << 3;
    })};
    Canvas& canvas = Canvas::Create("Backdrop", {0, 0});
    canvas.mode = CanvasMode::Camera;
    canvas.camera = camera;
    // The qualified name is needed because the fixture is called Picture too and would be found
    // first.
    Rectangle::Create("Green", &canvas.Object()).Object().Add<engine::Picture>().color = green;

    const Image image = Graphics::Capture();
    // The canvas covers the red box of its own camera, but the blue box is drawn once more by the
    // stacked camera, on top of the canvas.
    EXPECT_EQ(At(image, 38, 60), 'g');
    EXPECT_EQ(At(image, 80, 60), 'b');
}

TEST_F(Picture, WidgetsAmongSolidsAreHiddenByWhatStandsBeforeThem) {
    Add(Shapes::Box(), red, {0, 0, 0});
    Add(Shapes::Box(), blue, {1, 0, 2});
    SceneObject& card = SceneObject::Create("Card");
    card.SetPosition({0, 0, 1});
    card.Add<Canvas>([](Canvas& canvas) { canvas.mode = CanvasMode::World; });
    Rectangle::Create("Green", &card, Placement::Sized(4, 0.5f)).Object().Add<engine::Picture>().color = green;
    for (int level : {0, 1}) {  // drawn smaller and stretched, or directly
        Quality::SetLevel(level);
        Image image = Graphics::Capture();
        // The card at z = 1 stands between the two boxes: red hides it in the middle, and it
        // covers the blue one around column 97. Column 50 shows the card with no box near.
        EXPECT_EQ(At(image, 80, 60), 'r') << level;
        EXPECT_EQ(At(image, 50, 60), 'g') << level;
        EXPECT_EQ(At(image, 97, 60), 'g') << level;
    }
    // From here on the card ignores depth and lies over the red box that hid it.
    card.Get<Canvas>()->isBeforeSolids = true;
    EXPECT_EQ(At(Graphics::Capture(), 80, 60), 'g');
}

TEST_F(Picture, ACameraDrawsIntoATextureThatAnotherShows) {
    auto texture = std::make_shared<Image>(Image{40, 40, {}, 0});
    Add(Shapes::Box(), red, {0, 0, 0});
    camera->targetTexture = texture;
    camera->Render();
    // The image began without pixels, and even this early call must fill all 40 * 40 of them.
    EXPECT_EQ(texture->pixels.size(), 1600u) << "a plain picture, since nobody has looked at anything yet";
    camera->targetTexture = nullptr;
    // With no target texture the camera draws to the screen. After this first capture, Render
    // gives a true picture.
    Graphics::Capture();

    camera->targetTexture = texture;
    camera->Render();
    camera->targetTexture = nullptr;
    EXPECT_EQ(At(*texture, 20, 20), 'r');
    EXPECT_EQ(At(*texture, 2, 20), ' ');

    Image copy{20, 20, {}, 0};
    Material blur(Shader::Find("Custom/StochasticBlur"));
    blur.SetFloat(ShaderProperty("_BlurSize"), 1.5f);
    blur.SetInt(ShaderProperty("_SampleCount"), 20);
    Graphics::Copy(texture, copy, blur);
    EXPECT_EQ(At(copy, 10, 10), 'r');
    // Row 10, column 7 of the copy lies just outside the box's left edge. A sharp copy would be
    // black there and the box's inside 0.9, so a value in between shows the blur.
    float edge = Color::FromPacked(copy.pixels[10 * 20 + 7]).r;
    EXPECT_GT(edge, 0.02f);
    EXPECT_LT(edge, 0.8f);

    SceneObject& panel = SceneObject::Create("Panel");
    panel.SetPosition({10, 0, -4});
    // The camera moves 10 to the side, away from the red box, so the red in the middle can come
    // only from the texture on the panel.
    camera->Object().SetPosition({10, 0, -5});
    panel.Add<SpriteRenderer>([&](SpriteRenderer& renderer) {
        renderer.sprite = std::make_shared<Sprite>(Sprite{"Mirror", texture, {}, {}});
    });
    EXPECT_EQ(At(Graphics::Capture(), 80, 60), 'r');
}

}  // namespace
}  // namespace engine
