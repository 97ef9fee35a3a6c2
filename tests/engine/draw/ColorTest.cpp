/*
 * Checks reading, packing and mixing of colours, with hues and gradient positions given from 0 to
 * 1.
 */
#include "engine/draw/Color.h"

#include "engine/draw/Gradient.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(Color, IsReadFromItsWrittenForms) {
    // In the short form each digit is doubled, so f80 becomes FF8800. Without an alpha the colour
    // is opaque.
    const std::pair<const char*, const char*> cases[] = {
        {"#FF8000", "FF8000FF"}, {"#12345678", "12345678"}, {"#f80", "FF8800FF"}, {"red", "FF0000FF"}};
    for (auto [text, hex] : cases) {
        auto color = Color::Parse(text);
        ASSERT_TRUE(color) << text;
        EXPECT_EQ(color->ToHex(), hex);
        EXPECT_TRUE(Same(Color::FromPacked(color->Packed()), *color));
    }
    for (const char* text : {"", "#", "#12", "#GG0000", "#-12345", "rouge"}) EXPECT_FALSE(Color::Parse(text)) << text;
}

TEST(Color, HuesGoRoundTheCircle) {
    EXPECT_TRUE(Same(Color::Hsv(0, 1, 1), {1, 0, 0}));
    EXPECT_TRUE(Same(Color::Hsv(1 / 3.f, 1, 1), {0, 1, 0}));
    EXPECT_TRUE(Same(Color::Hsv(0.5f, 1, 0.5f), {0, 0.5f, 0.5f}));
    // Without saturation the hue has no effect.
    EXPECT_TRUE(Same(Color::Hsv(0.9f, 0, 1), Color::White));
}

TEST(Gradient, GoesStraightBetweenKeysAndHoldsItsEnds) {
    // Colour and alpha have keys of their own. At 0.4 the colour is halfway from 0.2 to 0.6, while
    // alpha has gone from 1 to 0.6.
    Gradient gradient({{0.2f, {1, 0, 0}}, {0.6f, {0, 0, 1}}}, {{0, 1}, {1, 0}});
    EXPECT_TRUE(Same(gradient.Evaluate(0), {1, 0, 0, 1}));
    EXPECT_TRUE(Same(gradient.Evaluate(0.4f), {0.5f, 0, 0.5f, 0.6f}));
    EXPECT_TRUE(Same(gradient.Evaluate(2), {0, 0, 1, 0}));
}

}  // namespace
}  // namespace engine
