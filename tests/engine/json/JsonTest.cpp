#include "engine/json/Json.h"

#include "engine/json/JsonWriter.h"
#include "tests/support/Frames.h"

#include <fmt/format.h>

#include <ctime>

using namespace engine;

namespace {

std::string Nested(int depth) { return std::string(depth, '[') + std::string(depth, ']'); }

TEST(Json, RefusesWhatIsNoJson) {
    for (std::string text :
         {"",   "  ", "{",     "[1,",      R"({"a")",     R"({"a":})", R"({"a":1,})", "[1 2]", R"("open)", "tru", "01",
          "1.", "-",  "1e999", "\"\xff\"", "\"\\ud800\"", "\"\n\"",    "{'a':1}",     "{} {}", "{} x",     "1 /*"}) {
        EXPECT_THROW(ParseJson(text), JsonSyntaxError) << text;
        EXPECT_FALSE(IsJson(text)) << text;
    }
    EXPECT_THROW(ParseJson(std::string("{}\0{}", 5)), JsonSyntaxError);
}

TEST(Json, NamesWhatFollowsTheValue) {
    EXPECT_EQ(ParseJson("/* head */ {\"a\":1} // tail\n /* more */"), Json({{"a", 1}}));
    try {
        ParseJson("{} {}");
        FAIL();
    } catch (const JsonSyntaxError& error) {
        EXPECT_STREQ(error.what(), "Additional text after JSON value");
    }
    EXPECT_THROW(ParseJson("{} // tail", {.comments = false}), JsonSyntaxError);
}

TEST(Json, TellsWhereATextIsBrokenButNotWhatItHolds) {
    try {
        ParseJson(R"({"token":"secret)");
        FAIL();
    } catch (const JsonSyntaxError& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("column 17"));
        EXPECT_THAT(error.what(), testing::Not(testing::HasSubstr("secret")));
    }
}

TEST(Json, IsHeldToItsDepth) {
    EXPECT_NO_THROW(ParseJson(Nested(64)));
    EXPECT_THROW(ParseJson(Nested(65)), JsonSyntaxError);
    EXPECT_THROW(ParseJson(std::string(1'000'000, '[')), JsonSyntaxError);
}

TEST(Json, KeepsOrderAndTheLastOfRepeatedMembers) {
    EXPECT_EQ(ToText(ParseJson(R"({"z":1,"a":{"b":1,"b":2},"z":{"c":[]},"m":3})")),
              R"({"z":{"c":[]},"a":{"b":2},"m":3})");
    EXPECT_THROW(ParseJson(R"([{"a":{"b":1,"c":2,"b":1}}])", {.uniqueMembers = true}), JsonSyntaxError);

    std::string many = "{";
    for (int i = 0; i < 50'000; ++i) many += "\"m" + std::to_string(i % 49'999) + "\":" + std::to_string(i) + ",";
    many.back() = '}';
    Json object = ParseJson(many);
    EXPECT_EQ(object.size(), 49'999u);
    EXPECT_EQ(object.front(), 49'999);
    EXPECT_THROW(ParseJson(many, {.uniqueMembers = true}), JsonSyntaxError);
}

/// These names share one std::hash: the second half of each takes back what the first has changed.
std::string CollidingName(uint64_t number) {
    constexpr uint64_t factor = 0xc6a4a7935bd1e995, inverse = 0x5f7a0ea7e59b19bd, seed = 0xc70f6907 ^ 16 * factor;
    const auto mix = [](uint64_t bits) { return bits ^ bits >> 47; };
    const uint64_t halves[] = {number, mix(seed ^ mix(number * factor) * factor) * inverse};
    return {reinterpret_cast<const char*>(halves), sizeof halves};
}

TEST(Json, TakesNoLongerForNamesThatCollide) {
    const auto processorTime = [](std::string (*name)(uint64_t)) {
        JsonTreeWriter tree;
        tree.StartObject();
        for (uint64_t i = 0; i < 20'000; ++i) {
            tree.Key(name(i % 10'000));
            tree.Null();
        }
        const std::clock_t start = std::clock();
        tree.EndObject();
        return std::clock() - start;
    };
    ASSERT_EQ(std::hash<std::string>()(CollidingName(1)), std::hash<std::string>()(CollidingName(2)));
    EXPECT_LT(processorTime(CollidingName), 10 * processorTime([](uint64_t i) { return fmt::format("{:016}", i); }));
}

TEST(Json, TellsWholeNumbersFromFractions) {
    Json numbers = ParseJson("[3,-3,3.0,3e0,9223372036854775807,18446744073709551616]");
    EXPECT_TRUE(numbers[0].is_number_integer() && numbers[1].is_number_integer() && numbers[4].is_number_integer());
    EXPECT_TRUE(numbers[2].is_number_float() && numbers[3].is_number_float() && numbers[5].is_number_float());
    EXPECT_EQ(ToText(numbers[2]), "3.0");
}

TEST(Json, WritesTheSameAsTextAndAsTree) {
    auto write = [](JsonWriter& out) {
        out.StartObject();
        out.Key("a\"\x02/ä");
        out.StartArray();
        for (double number : {1.0, -0.1, 1e22, 1e-7, 123456789.125, std::numeric_limits<double>::infinity()}) {
            out.Number(number);
        }
        out.Text("\x7f\t\xff€");
        out.StartObject();
        out.EndObject();
        out.EndArray();
        out.Key("b");
        out.Unsigned(~0ull);
        out.EndObject();
    };
    std::string text;
    JsonTextWriter textWriter(text);
    JsonTreeWriter treeWriter;
    write(textWriter);
    write(treeWriter);
    EXPECT_EQ(text, ToText(treeWriter.Take()));
    EXPECT_TRUE(IsJson(text));
}

TEST(Json, FindsMembers) {
    Json json = ParseJson(R"({"Name":1,"name":2,"Other":3})");
    EXPECT_EQ(*Find(json, "name"), 2);
    EXPECT_EQ(*FindIgnoringCase(json, "name"), 2);
    EXPECT_EQ(*FindIgnoringCase(json, "OTHER"), 3);
    EXPECT_EQ(Find(json, "OTHER"), nullptr);
    EXPECT_EQ(Find(Json("text"), "name"), nullptr);
}

}  // namespace
