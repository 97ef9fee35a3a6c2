#include "engine/draw/Color.h"

#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(Color, IsReadFromItsWrittenForms) {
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

}  // namespace
}  // namespace engine
