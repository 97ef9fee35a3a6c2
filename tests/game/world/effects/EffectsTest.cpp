#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"
#include "game/world/audio/WavUtility.h"
#include "game/world/effects/PathCurve.h"
#include "game/world/effects/SceneEffects.h"
#include "game/world/effects/SceneLighting.h"
#include "tests/support/Frames.h"

namespace engine::test {

static PathCurve& PathThrough(std::initializer_list<float> xs) {
    auto& path = SceneObject::Create("Path").Add<PathCurve>();
    for (float x : xs) path.AddPoint(Right * x, Up);
    return path;
}

TEST(PathCurve, SharesItsRangeEvenlyAmongTheSegmentsOfItsMode) {
    using enum PathCurve::Mode;
    struct Case {
        PathCurve::Mode mode;
        bool before, after;
        float t, x;
    };
    const Case cases[] = {
        {Normal, true, true, -1, 0},   {Normal, false, false, 0.25f, 1},    {Normal, false, false, 0.75f, 6},
        {Normal, true, true, 2, 10},   {Loop, false, false, 5 / 6.f, 5},    {Loop, false, false, 1, 0},
        {Connect, true, false, 0, -4}, {Connect, true, false, 1 / 6.f, -2}, {Connect, true, false, 1, 10},
        {Connect, false, true, 0, 0},  {Connect, true, true, 0.5f, 2},      {Connect, true, true, 1, 20},
    };
    for (const Case& c : cases) {
        PathCurve& path = PathThrough({0, 2, 10});
        path._mode = c.mode;
        if (c.before) path._connectBefore = PathThrough({-9, -4});
        if (c.after) path._connectAfter = PathThrough({20, 30});
        EXPECT_NEAR(path.GetPoint(c.t).x, c.x, 1e-4) << &c - cases;
    }
    EXPECT_TRUE(Same(PathThrough({0, 2}).GetFirstDerivative(1), Up * 3.f));

    LogRecorder log;
    EXPECT_EQ(PathThrough({5}).GetPoint(0.5f), Zero);
    EXPECT_TRUE(log.Contains("The path cannot consist of less than 2 points"));
}

TEST(PathCurve, AHandleTakesTheOtherAlongAsFarAsThePointBindsThem) {
    using enum PathPoint::GuidePointState;
    for (auto [direction, distance, expected] :
         {std::tuple(Fixed, Fixed, Right * -3.f), {Fixed, Free, -Right}, {Free, Fixed, Up * -3.f}, {Free, Free, -Up}}) {
        PathPoint& point = *PathThrough({0})._points[0];
        point._direction = direction;
        point._distance = distance;
        point._forwardGuide->MoveTo(Right * 3.f);
        EXPECT_TRUE(Same(point.BackGuidePosition(), expected));
    }
}

TEST(SceneEffects, ScalingGoesThereAndBack) {
    Frames frames;
    SceneObject& object = SceneObject::Create("Pulse");
    object.Add<Scaling>()._otherScale = {2, 1, 1};
    frames.Run(5, 0.25 / 4);  // the first frame only turns it
    EXPECT_NEAR(object.LocalScale().x, 1.25f, 1e-4);
    frames.Run(12 + 4, 0.25 / 4);
    EXPECT_NEAR(object.LocalScale().x, 1.75f, 1e-4);
}

TEST(SceneEffects, ASecondBlinkBeginsAnewAndTheEndIsDark) {
    Frames frames;
    SceneObject& object = SceneObject::Create("Body");
    auto& mesh = object.Add<MeshRenderer>();
    auto& blink = object.Add<Blink>();
    const auto glow = [&] { return mesh.Properties().GetColor(SurfaceProperty::EmissionColor); };
    blink.StartBlink();
    frames.Run(20);
    EXPECT_LT(glow().r, 0.3f);
    blink.StartBlink();
    frames.Run(10);
    EXPECT_GT(glow().r, 0.5f);
    frames.Run(20);
    EXPECT_EQ(glow(), Color::Clear);
}

TEST(SceneEffects, FlatLightingLeavesTheSkysIntensityAlone) {
    auto& lighting = SceneObject::Create("Sun").Add<SceneLighting>();
    lighting.Apply({.intensityMultiplier = 2});
    lighting.Apply({.ambientMode = SceneLightingSettings::AmbientType::Color, .intensityMultiplier = 3});
    EXPECT_EQ(Environment::Current().ambientMode, AmbientMode::Flat);
    EXPECT_EQ(Environment::Current().ambientIntensity, 2);
}

TEST(WavUtility, WritesHeaderAndTruncatedSamples) {
    const std::string file = WavUtility::FromAudioClip(*AudioClip::Create("Flat", 1, [](double) { return -0.5f; }));
    ASSERT_EQ(file.size(), 88244);
    using namespace std::string_literals;
    EXPECT_EQ(file.substr(0, 44),
              "RIFF\xAC\x58\1\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xAC\0\0\x88\x58\1\0\2\0\x10\0data\x88\x58\1\0"s);
    EXPECT_EQ(file.substr(40000, 2), "\x01\xC0");  // -16383
}

}  // namespace engine::test
