/*
 * Follows text from its source to the glyphs. The first tests parse tags into characters and
 * styles. The label tests lay text out at a given width and look at where lines end, how high they
 * are and what happens to text that does not fit. The font tests look at single drawn letters and
 * at how long their images live. Positions of line ends count characters, while the end of the
 * laid out text counts bytes of the source, tags included.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/text/GlyphAtlas.h"
#include "tests/support/Frames.h"

#include <numeric>

namespace engine {
namespace {

// Narrows each code to one byte, so it suits ASCII texts only.
std::string Plain(const RichText& text) {
    std::string plain;
    for (const RichText::Character& character : text.characters) plain += static_cast<char>(character.code);
    return plain;
}

TEST(RichText, ReadsTheTagsAndLeavesTheRest) {
    // Tags that are unknown, incomplete or have an unusable value stay in the text as they were
    // written. A carriage return before a line break disappears.
    const std::pair<const char*, const char*> cases[] = {
        {"<b>Play</b> now", "Play now"},
        {"a < b > c <unknown> <1/2>", "a < b > c <unknown> <1/2>"},
        {"<color=#12>x</color>", "<color=#12>x"},
        {"<noparse><b>x</b></noparse><b>y</b>", "<b>x</b>y"},
        {"<noparse><b>", "<b>"},
        {"line<br>two\r\nthree", "line\ntwo\nthree"},
        {"<color=", "<color="},
        {"<size=1e30>a<size=nan>b", "<size=1e30>a<size=nan>b"},
    };
    for (auto [source, plain] : cases) EXPECT_EQ(Plain(RichText::Parse(source, true)), plain) << source;
    EXPECT_EQ(Plain(RichText::Parse("<b>x</b>", false)), "<b>x</b>");
}

TEST(RichText, TagsNestAndOverlap) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = "Gem";
    TextSprites::Add(sprite);
    // The visible characters are a to f, the sprite and g, at the indices 0 to 7. The colour
    // closes before the size that was opened inside it, so c loses the colour but keeps the size.
    std::string source =
        "<color=red>a<size=150%>b</color>c</size><size=+4><alpha=#80>d</size><color=#11223344>e</color>"
        "<voffset=28>f</voffset><sprite name=Gem>g";
    RichText text = RichText::Parse(source, true);
    auto style = [&](size_t i) { return text.styles[text.characters[i].style]; };
    EXPECT_EQ(style(0).color->ToHex(), "FF0000FF");
    // Sizes are resolved against the one passed in: 150% of 20 is 30, and +4 makes 24.
    EXPECT_EQ(style(1).SizeIn(20), 30);
    EXPECT_FALSE(style(2).color);
    EXPECT_EQ(style(2).SizeIn(20), 30);
    EXPECT_EQ(style(3).SizeIn(20), 24);
    EXPECT_NEAR(style(3).alpha, 0.5, 0.01);
    EXPECT_EQ(style(4).color->ToHex(), "11223344");
    EXPECT_EQ(style(5).rise, 28);
    EXPECT_EQ(style(6).sprite, sprite);
    EXPECT_EQ(text.characters[6].code, RichText::SpriteCode);
    EXPECT_FALSE(style(7).sprite);
    // The end is an offset in the source, not a count of visible characters, so the last one ends
    // where the source does.
    EXPECT_EQ(text.characters[7].end, source.size());
}

class Labels : public testing::Test {
protected:
    // Creates a label without a parent, with a fixed size and style, so that the line breaks
    // depend only on the text and the width.
    Label& Add(std::string text, Vector2 size) {
        Screen::Set({800, 600});
        Label& label = Rectangle::Create("label", nullptr, Placement::Sized(size.x, size.y)).Object().Add<Label>();
        TextStyle style;
        style.size = 20;
        style.overflow = Overflow::Cut;
        style.alignment = Anchor::TopLeft;
        label.SetStyle(style);
        label.SetText(std::move(text));
        return label;
    }
    static std::vector<size_t> LineEnds(const Label& label) {
        std::vector<size_t> ends;
        for (const auto& line : label.Lines().lines) ends.push_back(line.end);
        return ends;
    }
};

TEST_F(Labels, LinesBreakAtSpacesAndNowhereElseIfThatWillDo) {
    Label& label = Add("Привет, мир и все остальные", {130, 200});
    // The space at a break belongs to the line before it: "Привет, мир " has 12 characters.
    EXPECT_THAT(LineEnds(label), testing::ElementsAre(12, 18, 27));
    EXPECT_FALSE(label.Overflows());
    // The text fits into its preferred width.
    label.Rect().SetWidth(label.PreferredWidth());
    EXPECT_EQ(label.LineCount(), 1);
    // Asks for another width without changing the label, which is still wide enough for one line.
    EXPECT_EQ(label.PreferredSize(130).y, 3 * label.PreferredSize().y);
    label.SetText("Нераздельноеслововдлинну");
    label.Rect().SetWidth(100);
    // A single word wider than the label has no space to break at, so it must be broken inside.
    EXPECT_GT(label.LineCount(), 1);
    label.SetText("one\n\n");
    // A break at the very end opens one more, empty line. Even an empty text has one line.
    EXPECT_EQ(label.LineCount(), 3);
    label.SetText("");
    EXPECT_EQ(label.LineCount(), 1);
    EXPECT_EQ(label.LaidOutEnd(), 0u);
}

TEST_F(Labels, LeaveNoWordAloneOnAParagraphsLastLine) {
    Label& label = Add("round by", {1000, 200});
    label.Rect().SetWidth(label.PreferredWidth());
    label.SetText("round by round\nround by round by round");
    // Filling each line as far as it goes would leave the last "round" of both paragraphs alone.
    // Instead "by" moves down to it: the first paragraph breaks at 6 rather than 9, the second at
    // 30 rather than 33.
    EXPECT_THAT(LineEnds(label), testing::ElementsAre(6, 15, 24, 30, 38));
}

TEST_F(Labels, SetJapaneseWithoutSpacesAndKeepItsMarksOffTheHeadOfALine) {
    EXPECT_TRUE(Font::Get(FontFace::Bold).Has(U'接'));
    // The literal ends with a zero character, which the loop visits too and has to let pass.
    for (char32_t emoji : U"😀😂🤣😍🤔👍🔥💀🎉") EXPECT_TRUE(!emoji || Font::Get(FontFace::Bold).Has(emoji));
    EXPECT_FALSE(Font::Get(FontFace::Bold).Has(char32_t{0xE000}));
    Label& label = Add("接続中です。接続中", {1000, 200});
    const float letter = label.PreferredWidth() / 9;
    label.Rect().SetWidth(letter * 5.5f);
    // Five letters fit, but then the full stop would begin the second line. The break moves one
    // letter forward, to 4, and the other five fill the second line.
    EXPECT_THAT(LineEnds(label), testing::ElementsAre(4, 9)) << "the full stop takes its letter along";
}

TEST(Fonts, LeaveOutTheMarksThatTheyLackButNotTheLetters) {
    Font& font = Font::Get(FontFace::Regular);
    constexpr char32_t rareMark = 0x941, acute = 0x301, rareLetter = 0xE000;
    // A missing mark takes no room and draws nothing, while a missing letter still leaves
    // something to be seen.
    EXPECT_EQ(font.Advance(rareMark), 0);
    EXPECT_EQ(font.Draw(rareMark, 24).width, 0);
    EXPECT_GT(font.Draw(acute, 24).width, 0);
    EXPECT_GT(font.Draw(rareLetter, 24).width, 0);
}

TEST(Fonts, KeepTheDotsOfSmallBoldLettersApart) {
    for (float pixels = 12; pixels < 24; ++pixels) {
        const GlyphPicture letter = Font::Get(FontFace::Bold).Draw(U'i', pixels);
        std::vector<int> rows;
        // Adds up the coverage of each row of pixels, so that the gap between dot and stem shows
        // as a small sum.
        for (auto row = letter.coverage.begin(); row != letter.coverage.end(); row += letter.width) {
            rows.push_back(std::accumulate(row, row + letter.width, 0));
        }
        // The search skips the top row, which may be faint itself, and stays in the upper half,
        // where the gap is. Its emptiest row must have less than half the coverage of the fullest
        // one.
        const int gap = *std::min_element(rows.begin() + 1, rows.begin() + letter.height / 2);
        EXPECT_LT(gap * 2, std::ranges::max(rows)) << pixels;
    }
}

TEST(Fonts, FreeTheGlyphsOfTextsThatAreGone) {
    // Weak pointers, since the list would otherwise keep alive the very images whose release is
    // checked.
    std::vector<std::weak_ptr<const Image>> pages;
    // A hundred large sizes of one letter need far more room than one page has.
    for (float pixels = 400; pixels < 500; ++pixels) {
        pages.push_back(GlyphAtlas::Find(FontFace::Regular, U'W', pixels).image);
    }
    EXPECT_FALSE(pages.front().expired()) << "the first page stays";
    EXPECT_TRUE(pages[10].expired());
}

TEST_F(Labels, SayWhereTheTextThatFoundNoRoomBegins) {
    std::string text;
    for (int i = 0; i < 10; ++i) text += "<color=#FFFFFF>строка</color>\r\n";
    Label& label = Add(text, {300, 24 * 3});
    // Ten entries make eleven lines, because the last line break opens an empty one.
    float line = label.PreferredSize().y / 11;
    label.Rect().SetHeight(line * 3);
    EXPECT_TRUE(label.Overflows());
    size_t entry = text.size() / 10;
    // Three lines fit, so the rest begins after three whole entries, counted with their tags and
    // line breaks.
    EXPECT_EQ(label.LaidOutEnd(), entry * 3);
    label.Rect().SetHeight(line * 11);
    EXPECT_FALSE(label.Overflows());
    EXPECT_EQ(label.LaidOutEnd(), text.size());
    // Not even one line fits into half a line, so nothing is laid out.
    label.Rect().SetHeight(line / 2);
    EXPECT_EQ(label.LaidOutEnd(), 0u);
}

TEST_F(Labels, FitTheirSizeOrEndInDots) {
    Label& label = Add("Сохранить изменения", {120, 30});
    TextStyle style = label.Style();
    style.wraps = false;
    style.overflow = Overflow::Ellipsis;
    label.SetStyle(style);
    EXPECT_TRUE(label.Lines().hasEllipsis);
    // The dots count towards the width and have to fit as well; the extra tenth allows for
    // rounding.
    EXPECT_LE(label.Lines().lines[0].width, 120.1f);

    label.SetSizeRange(8, 30);
    // From here the size is chosen between 8 and 30 to fit the label, so the shorter text gets a
    // larger one. Switched off again, the style's own 20 returns.
    label.SetFitsSize(true);
    EXPECT_FALSE(label.Overflows());
    float fitted = label.FontSize();
    EXPECT_GT(fitted, 8);
    label.SetText("Да");
    EXPECT_GT(label.FontSize(), fitted);
    label.SetFitsSize(false);
    EXPECT_EQ(label.FontSize(), 20);
}

}  // namespace
}  // namespace engine
