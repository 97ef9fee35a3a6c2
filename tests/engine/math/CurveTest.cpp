#include "engine/math/Curve.h"

#include "engine/math/Random.h"
#include "engine/math/Rounding.h"
#include "tests/support/Frames.h"

#include <set>

using namespace engine;

namespace {

constexpr float infinite = std::numeric_limits<float>::infinity();

TEST(Curve, PassesItsKeysAndHoldsItsEnds) {
    Curve curve = Curve::Smooth({{1, 0}, {2, 10}, {4, 4}});
    for (auto& key : curve.keys) EXPECT_FLOAT_EQ(curve.Evaluate(key.time), key.value);
    EXPECT_EQ(curve.Evaluate(-5), 0);
    EXPECT_EQ(curve.Evaluate(5), 4);
    EXPECT_FLOAT_EQ(Curve::EaseInOut().Evaluate(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(Curve::EaseInOut().Evaluate(0.25f), 0.15625f);
    EXPECT_FLOAT_EQ(Curve::Linear(0, 1, 2, 5).Evaluate(0.5f), 2);
    EXPECT_EQ(Curve{}.Evaluate(1), 0);
    EXPECT_EQ((Curve{{{.time = 3, .value = 7}}}).Evaluate(1), 7);
}

TEST(Curve, StepsWhereATangentIsInfinite) {
    Curve curve{{{.time = 0, .value = 1, .outTangent = infinite}, {.time = 1, .value = 2}}};
    EXPECT_EQ(curve.Evaluate(0.999f), 1);
    EXPECT_EQ(curve.Evaluate(1), 2);
}

TEST(Curve, RepeatsOutsideItsKeys) {
    Curve curve = Curve::Linear(1, 0, 3, 2);
    curve.preWrapMode = WrapMode::PingPong;
    curve.postWrapMode = WrapMode::Loop;
    EXPECT_FLOAT_EQ(curve.Evaluate(3.5f), 0.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(8.5f), 1.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(-1.5f), 1.5f);
}

TEST(Curve, FollowsWeights) {
    Curve curve = Curve::EaseInOut();
    curve.keys[0].weightedMode = curve.keys[1].weightedMode = WeightedMode::Both;
    EXPECT_NEAR(curve.Evaluate(0.25f), 0.15625f, 1e-5f);
    curve.keys[0].outWeight = curve.keys[1].inWeight = 0.9f;
    EXPECT_NEAR(curve.Evaluate(0.5f), 0.5f, 1e-5f);
    EXPECT_LT(curve.Evaluate(0.25f), 0.05f);
}

TEST(Random, StaysWithinItsRange) {
    Random random(1), again(1);
    std::set<int> seen;
    for (int i = 0; i < 2000; ++i) {
        int whole = random.Range(-2, 3);
        EXPECT_EQ(whole, again.Range(-2, 3));
        seen.insert(whole);
        float part = random.Range(1.0f, 2.0f);
        EXPECT_EQ(part, again.Range(1.0f, 2.0f));
        EXPECT_TRUE(part >= 1 && part <= 2);
    }
    EXPECT_EQ(seen, (std::set{-2, -1, 0, 1, 2}));
    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_NO_FATAL_FAILURE(random.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    EXPECT_NEAR(Length(random.OnSphere()), 1, 1e-5);
}

TEST(Rounding, TakesHalvesWhereItSays) {
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(3.5), 4);
    EXPECT_EQ(RoundToInt(1e20), std::numeric_limits<int>::max());
    EXPECT_EQ(RoundToEven(0.125, 2), 0.12);
    EXPECT_EQ(ToWhole<int16_t>(-40000.7), -32768);
    EXPECT_EQ(ToWhole<int>(1234.9), 1234);
    EXPECT_EQ(ToWhole<int>(std::nan("")), 0);
    EXPECT_EQ(ToWhole<int64_t>(1e30), std::numeric_limits<int64_t>::max());
}

}  // namespace
