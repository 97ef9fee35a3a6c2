#include "engine/json/Records.h"

#include "engine/text/TimeText.h"
#include "tests/support/Frames.h"

#include <map>

using namespace engine;

namespace {

enum class Slot { Unknown, MainHand, OffHand };
BOOST_DESCRIBE_ENUM(Slot, Unknown, MainHand, OffHand)

/// A key type with its own string form.
struct SkinId {
    std::string weapon, skin;

    auto operator<=>(const SkinId&) const = default;
    std::string ToString() const { return weapon + " | " + skin; }
    static SkinId Parse(std::string_view text) {
        size_t bar = text.find(" | ");
        if (bar == std::string_view::npos) throw JsonValueError("Not a skin: " + std::string(text));
        return {std::string(text.substr(0, bar)), std::string(text.substr(bar + 3))};
    }
};

struct Item {
    int32_t count = 1;
    std::optional<double> price;
};
BOOST_DESCRIBE_STRUCT(Item, (), (count, price))

struct Bag {
    int64_t ownerId = 0;
    std::string name = "bag";
    float weight = 0.1f;
    bool isOpen = false;
    Slot slot = Slot::Unknown;
    std::optional<Slot> spareSlot;
    std::vector<Item> items{Item{}};
    std::map<SkinId, int16_t> skins;
    std::map<Slot, uint8_t> slots;
    std::optional<Item> extra;
    std::optional<RawJson> raw;
    UtcTime packedAt = EarliestTime;
};
BOOST_DESCRIBE_STRUCT(Bag, (),
                      (ownerId, name, weight, isOpen, slot, spareSlot, items, skins, slots, extra, raw, packedAt))

struct Ticket {
    int32_t price = 3;
    bool IsFree() const { return price == 0; }
};
BOOST_DESCRIBE_STRUCT(Ticket, (), (price, IsFree))

constexpr JsonDialect wire{.enumsAsSnakeCase = true, .writeNulls = false};
constexpr JsonDialect stored{.members = Naming::PascalCase, .writeNulls = false};
constexpr JsonDialect config{.nullKeepsDefault = false};

TEST(Records, AreWrittenInTheDialectOfTheirRoad) {
    Bag bag;
    bag.slot = Slot::MainHand;
    bag.slots = {{Slot::OffHand, 2}};
    bag.skins = {{{"Bow", "Gold"}, 3}};
    EXPECT_EQ(WriteRecord(bag, wire),
              R"({"ownerId":0,"name":"bag","weight":0.1,"isOpen":false,"slot":"main_hand","items":[{"count":1}],)"
              R"("skins":{"Bow | Gold":3},"slots":{"OffHand":2},"packedAt":"0001-01-01T00:00:00"})");
    EXPECT_EQ(WriteRecord(Item{}, stored), R"({"Count":1})");
    EXPECT_EQ(WriteRecord(Item{}, JsonDialect{.members = Naming::SnakeCase}), R"({"count":1,"price":null})");
    EXPECT_EQ(RecordToJson(bag, wire), ParseJson(WriteRecord(bag, wire)));
    bag.slot = Slot(77);
    EXPECT_EQ(RecordToJson(bag, wire)["slot"], "unknown");
    EXPECT_EQ(RecordToJson(bag, stored)["Slot"], 77);
}

TEST(Records, ReadBackWhatWasWritten) {
    Bag bag;
    bag.ownerId = std::numeric_limits<int64_t>::min();
    bag.name = "\"Сумка\" \x01\n\\ 🎒";
    bag.skins = {{{"Bow", "Gold"}, -3}};
    bag.slots = {{Slot::OffHand, 255}};
    bag.extra = Item{2, 0.1};
    bag.raw = RawJson{"{ \"a\" : [1.50,\r\n 2] }"};
    bag.packedAt = *ParseIsoTime("2026-01-31T08:05:09.25Z");
    for (auto& dialect : {wire, stored, config}) {
        std::string text = WriteRecord(bag, dialect);
        EXPECT_EQ(WriteRecord(ReadRecord<Bag>(text, dialect), dialect), text);
    }
}

TEST(Records, KeepDefaultsForWhatIsMissingAndReplaceWhatIsThere) {
    Bag bag =
        ReadRecord<Bag>(R"({"name":null,"items":[{"count":5},{"price":2}],"$type":1,"Weight":2,"more":{}})", wire);
    EXPECT_EQ(bag.name, "bag");
    ASSERT_EQ(bag.items.size(), 2u);
    EXPECT_EQ(bag.items[1].count, 1);
    EXPECT_EQ(bag.items[1].price, 2.0);
    EXPECT_EQ(bag.weight, 2);
    EXPECT_EQ(ReadRecord<Bag>("null", wire).items.size(), 1u);
    EXPECT_EQ(ReadRecord<Bag>(R"({"items":[null,{"count":5},null]})", wire).items.size(), 1u);
}

TEST(Records, WriteWhatMethodsComputeAndIgnoreItWhenReading) {
    EXPECT_EQ(WriteRecord(Ticket{}, stored), R"({"Price":3,"IsFree":false})");
    EXPECT_EQ(ReadRecord<Ticket>(R"({"IsFree":7,"Price":0})", stored).price, 0);
}

TEST(Records, ReadEnumerationsAsTheirDialectSays) {
    struct Case {
        const char* json;
        Slot expected;
    };
    for (auto [json, expected] : {Case{R"("off_hand")", Slot::OffHand}, Case{R"("OFF_HAND")", Slot::Unknown},
                                  Case{"2", Slot::Unknown}, Case{"true", Slot::Unknown}, Case{"null", Slot::Unknown}}) {
        EXPECT_EQ(ReadRecord<Bag>(fmt::format(R"({{"slot":{}}})", json), wire).slot, expected) << json;
    }
    EXPECT_FALSE(ReadRecord<Bag>(R"({"spareSlot":null})", wire).spareSlot);
    EXPECT_EQ(ReadRecord<Bag>(R"({"Slot":2})", stored).slot, Slot::OffHand);
    EXPECT_EQ(ReadRecord<Bag>(R"({"Slot":"OffHand"})", stored).slot, Slot::OffHand);
    using Slots = std::vector<Slot>;
    EXPECT_EQ(ReadRecord<Slots>(R"(["off_hand",null])", wire), (Slots{Slot::OffHand, Slot::Unknown}));
    try {
        ReadRecord<Bag>(R"({"slot":{}})", wire);
        FAIL();
    } catch (const JsonValueError& error) {
        EXPECT_STREQ(error.what(), "Enum Slot expects a string, got object");
    }
}

TEST(Records, ReadWholeNumbersHoweverTheyAreWritten) {
    EXPECT_EQ(ReadRecord<Bag>(R"({"ownerId":-3.6e6})", wire).ownerId, -3'600'000);
    EXPECT_EQ(ReadRecord<Bag>(R"({"slots":{"OffHand":7.0}})", wire).slots[Slot::OffHand], 7);
}

TEST(Records, RefuseValuesThatDoNotFit) {
    for (auto json : {R"({"ownerId":7.5})", R"({"ownerId":9223372036854775808})", R"({"ownerId":1e30})",
                      R"({"ownerId":"7"})", R"({"name":5})", R"({"isOpen":1})", R"({"items":{}})", R"({"items":[1]})",
                      R"({"skins":{"Bow":1}})", R"({"skins":{"Bow | Gold":40000}})", R"({"slots":{"OffHand":-1}})",
                      R"({"slots":{"OffHand":256}})", R"({"slots":{"Third":1}})", R"({"packedAt":"soon"})", R"([])"}) {
        EXPECT_THROW(ReadRecord<Bag>(json, wire), JsonValueError) << json;
    }
    EXPECT_THROW(ReadRecord<Bag>(R"({"weight":null})", config), JsonValueError);
    EXPECT_NO_THROW(ReadRecord<Bag>(R"({"extra":null,"name":null})", config));
}

TEST(Records, KeepTheExactTextOfRawParts) {
    std::string text = "{\"raw\": {\"b\":1.50,\r\n  \"a\": [ ] , \"b\":2}\t, \"extra\":{\"count\":2}} // end";
    Bag bag = ReadRecord<Bag>(text, wire);
    ASSERT_TRUE(bag.raw);
    EXPECT_EQ(bag.raw->text, "{\"b\":1.50,\r\n  \"a\": [ ] , \"b\":2}");
    EXPECT_NE(WriteRecord(bag, wire).find(bag.raw->text), std::string::npos);
    EXPECT_EQ(bag.extra->count, 2);

    EXPECT_EQ(ReadRecord<Bag>(R"({"raw": "a\"b"})", wire).raw->text, R"("a\"b")");
    EXPECT_EQ(RecordFromJson<Bag>(ParseJson(text), wire).raw->text, R"({"b":2,"a":[]})");
}

}  // namespace
