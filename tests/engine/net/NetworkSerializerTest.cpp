// The binary formats, and that malformed input does no harm.
#include "tests/engine/net/Room.h"

#include <random>

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;

namespace {

// Checks the byte formats of plain values and of call arguments, and then what a server does with
// clients that send broken or forbidden messages. The helpers at the top turn values into bytes
// and back; the later tests use the same writer to build messages by hand. Those tests run a
// server with one honest client, let a recording client send raw bytes, and check both that the
// server reacts as it should and that the honest client is still served.
template <class... T>
Bytes Written(const T&... values) {
    Bytes bytes;
    NetworkSerializer::Writing(bytes).Write(values...);
    return bytes;
}

// Reads exactly one value and then expects the end, so a reader that stops too early is noticed as
// well.
template <class T>
T ReadBack(const Bytes& bytes) {
    T value{};
    auto wire = NetworkSerializer::Reading(bytes);
    wire.Fields(value);
    wire.ExpectEnd();
    return value;
}

// The arguments of calls have a format of their own, with packed integers. Each use also reads the
// value back and compares it, so a test has to state only the bytes.
template <class T>
Bytes Argument(T value) {
    Bytes bytes;
    NetworkSerializer::Writing(bytes).Argument(value);
    T back{};
    auto wire = NetworkSerializer::Reading(bytes);
    wire.Argument(back);
    wire.ExpectEnd();
    EXPECT_EQ(back, value);
    return bytes;
}

// Its four bytes all differ, so their order shows.
enum class Weapon : int32_t { Sling = 0x01020304 };

TEST(NetworkSerializer, WritesLittleEndianWithoutGaps) {
    // One byte for the bool, two for -2 as 0xFFFE with the low byte first, and four for the enum.
    EXPECT_THAT(Written(true, int16_t{-2}, Weapon::Sling), ElementsAre(1, 0xFE, 0xFF, 4, 3, 2, 1));
    // A string is a count of UTF-16 units in four bytes, then two bytes a unit: я is U+044F and
    // gives 4F 04.
    EXPECT_THAT(Written(std::string("aя")), ElementsAre(2, 0, 0, 0, 'a', 0, 0x4F, 0x04));
    // Outside the basic plane a character takes two units, here D83C and DF88, so the count is 2
    // for one balloon.
    EXPECT_THAT(Written(std::string("🎈")), ElementsAre(2, 0, 0, 0, 0x3C, 0xD8, 0x88, 0xDF));
    EXPECT_THAT(Written(std::vector<uint8_t>{7, 8}), ElementsAre(2, 0, 0, 0, 7, 8));
    EXPECT_THAT(Written(std::optional<Card>()), ElementsAre(0));
    EXPECT_EQ(Written(Vector3(1, 2, 3)).size(), 12u);
    EXPECT_EQ(ReadBack<Card>(Written(Card{"Анна 🎈", -3})), (Card{"Анна 🎈", -3}));
    // Reading takes a byte other than 0 as true, although writing gives 1.
    EXPECT_TRUE(ReadBack<bool>({17}));
    EXPECT_TRUE(ReadBack<std::vector<Vector3>>({255, 255, 255, 255}).empty()) << "a negative count is none";
}

TEST(NetworkSerializer, PacksTheIntegersOfCalls) {
    EXPECT_THAT(Argument(uint32_t{5}), ElementsAre(5));
    // Signed integers are mapped so that small negative ones stay short: 0, -1, 1 become 0, 1, 2.
    EXPECT_THAT(Argument(int32_t{-1}), ElementsAre(1));
    // Seven bits a byte, the lowest first, with the high bit set while more follow: 300 is 2 * 128
    // + 44, which gives 0x2C | 0x80 and then 2.
    EXPECT_THAT(Argument(uint64_t{300}), ElementsAre(0xAC, 2));
    // 64 bits in groups of seven need ten bytes, and 32 bits need five.
    EXPECT_EQ(Argument(std::numeric_limits<uint64_t>::max()).size(), 10u);
    EXPECT_EQ(Argument(std::numeric_limits<int64_t>::min()).size(), 10u);
    EXPECT_EQ(Argument(std::numeric_limits<int32_t>::min()).size(), 5u);
    // Enums are not packed and keep their four bytes.
    EXPECT_THAT(Argument(Weapon::Sling), ElementsAre(4, 3, 2, 1));
    // Strings and lists as arguments start with a byte that says whether there is a value. An
    // empty string is 1 and a count of 0, while a missing one is the single 0 further below.
    EXPECT_THAT(Argument(std::string()), ElementsAre(1, 0, 0, 0, 0));
    EXPECT_EQ(Argument(std::vector<Vector3>{One}).size(), 1u + 4 + 12);
    EXPECT_THAT(Argument(std::optional<std::string>()), ElementsAre(0));
}

TEST(NetworkSerializer, RefusesWhatCannotBe) {
    // Counts of 0x80000000 and 0x7FFFFFFF with next to nothing behind them. Doubled to a size in
    // bytes, the first would wrap to 0 in 32 bits.
    const Bytes huge{0, 0, 0, 0x80, 1, 2, 3, 4}, most{255, 255, 255, 127, 1};
    EXPECT_THROW(ReadBack<std::string>(huge), NetworkOverflow);
    // A count of -1 is refused for a string, though for a list it reads as empty.
    EXPECT_THROW(ReadBack<std::string>({255, 255, 255, 255, 1}), NetworkOverflow);
    // Must fail as an overflow of the input and not as an attempt to get memory for two billion
    // elements.
    EXPECT_THROW(ReadBack<std::vector<Vector3>>(most), NetworkOverflow);
    EXPECT_THROW(ReadBack<std::vector<Card>>(most), NetworkOverflow);
    // One byte short of the twelve that a vector needs.
    EXPECT_THROW(ReadBack<Vector3>(Bytes(11)), NetworkOverflow);
    EXPECT_THROW(ReadBack<FixedText>({126, 0}), NetworkOverflow);
    uint16_t small;
    // Three bytes carry 21 bits, here 2097151, which does not fit into 16.
    EXPECT_THROW(NetworkSerializer::Reading(Bytes{0xFF, 0xFF, 0x7F}).Packed(small), NetworkOverflow);
    // Each byte says that another follows, so the reader has to stop by itself.
    EXPECT_THROW(NetworkSerializer::Reading(Bytes(20, 0xFF)).Packed(small), NetworkOverflow);
    EXPECT_THROW(FixedText(std::string(126, 'x')), std::length_error);
}

// Gives the honest client id 1 and a room that only it is shown. The other clients of these tests
// join later and get higher ids.
class HostileClient : public testing::Test {
protected:
    HostileClient() {
        server.manager.StartServer();
        honest.manager.StartClient();
        frames.Run(3);
        room = roomTemplate.Instantiate().Get<Room>();
        server.manager.Spawn(*room);
        room->Show(1);
    }

    // Returns a client that is through with the handshake, so what a test sends next is judged as
    // a message of a connected client.
    RecordingClient Join() {
        RecordingClient client(wire, server.manager.config);
        frames.Run(2);
        client.Update();
        return client;
    }

    bool IsThere(ClientId id) { return std::ranges::count(server.manager.ConnectedClients(), id) == 1; }

    Frames frames;
    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    Peer server{wire}, honest{wire};
    Ref<Room> room;
};

TEST_F(HostileClient, CannotTouchWhatItDoesNotSeeOrOwn) {
    RecordingClient client = Join();
    // The log keeps its one "spawn 0": the call is ignored, but the sender stays.
    client.Call(*room, 3683849172, int32_t{1}, std::string("unseen"));
    frames.Run(1);
    EXPECT_EQ(room->log.size(), 1u);
    EXPECT_TRUE(IsThere(client.id)) << "the object may have been hidden while the call was on its way";

    Ref<Room> own = roomTemplate.Instantiate().Get<Room>();
    server.manager.Spawn(*own);
    own->Show(client.id);
    // Created only now, so that the count below covers the refused calls and nothing before them.
    LogRecorder log;
    for (int i = 0; i < 100; ++i) client.Call(*own, 12);  // for its owner only
    // Refers to a room that this client was not shown, which the server turns into null instead of
    // handing it over.
    client.Call(*own, 11, Ref<Room>(room));
    frames.Run(1);
    EXPECT_EQ(own->log.back(), "pointed at nothing");
    EXPECT_EQ(own->log.size(), 2u);
    EXPECT_EQ(log.Errors().size(), 1u) << "the rest would fill the disk";

    // Field 4 is written by the owner, and field 0 by the server.
    own->ChangeOwner(1);
    client.Send(Written(MessageKind::Changes, own, uint8_t{4}, One));
    frames.Run(1);
    EXPECT_EQ(own->position.Value(), Zero) << "it is another player's";
    EXPECT_TRUE(IsThere(client.id));
    // Now the client owns the object, so only the rule of the field itself can stand against the
    // next write.
    own->ChangeOwner(client.id);
    own->players.Changed().SubscribeForever([](int32_t, int32_t) { ADD_FAILURE(); });
    // No client may write this field whoever owns the object, so the sender cannot merely be late,
    // and it is dropped.
    client.Send(Written(MessageKind::Changes, own, uint8_t{0}, 9));
    frames.Run(1);
    EXPECT_FALSE(IsThere(client.id));
}

TEST_F(HostileClient, IsDroppedForWhatCannotBeReadAndTheRestPlayOn) {
    // A call that is well formed up to its string, which claims the given count of characters and
    // brings none.
    auto text = [&](uint32_t count) { return Written(MessageKind::Call, room, 3683849172u, uint8_t{0}, true, count); };
    const std::vector<Bytes> messages = {
        {200},                                  // no such kind
        {uint8_t(MessageKind::Welcome), 1, 2},  // only a server's
        {uint8_t(MessageKind::Hello)},          // twice, and cut short
        {uint8_t(MessageKind::Call), 1, 1, 2},  // cut short
        text(1u << 31),
        text(~0u),
    };
    for (const Bytes& message : messages) {
        RecordingClient client = Join();
        // Shown to the client so that the call is decoded; for an unseen object it would just be
        // ignored.
        room->Show(client.id);
        ASSERT_TRUE(IsThere(client.id));
        client.Send(message);
        frames.Run(2);
        client.Update();
        EXPECT_FALSE(IsThere(client.id)) << testing::PrintToString(message);
        EXPECT_FALSE(client.isConnected);
    }
    honest.Copy()->SayServerRpc(1, "still here");
    frames.Run(2);
    EXPECT_EQ(room->log.back(), "1 says 1 still here");
}

TEST_F(HostileClient, MustSayHelloInTime) {
    // A bare transport: it connects, but has no manager that would say hello.
    LoopbackTransport silent(wire);
    silent.StartClient();
    frames.Run(5, 1);
    // After five seconds there is one event and no disconnect yet; ten more seconds must bring it.
    EXPECT_EQ(silent.TakeEvents().size(), 1u);
    frames.Run(10, 1);
    EXPECT_EQ(silent.TakeEvents().back().kind, TransportEvent::Disconnected);
}

// Valid messages with a few bytes changed, cut or added get deeper into the decoder than noise does.
TEST_F(HostileClient, SurvivesEveryKindOfNoise) {
    Log::SetEcho(false);
    const LogRecorder log;
    // A fixed seed, so that a failure comes back in the next run.
    std::mt19937 random(20260101);
    // Gives 0 to end - 1. The end must not be 0, since end - 1 would wrap around.
    auto below = [&](size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random); };
    auto sound = [&](Ref<Room> own) -> std::vector<Bytes> {
        return {
            Written(MessageKind::Call, own, 3683849172u, uint8_t{4}, true, std::string("hello")),
            Written(MessageKind::Call, own, 11u, own),
            // The position, then three changes of the list of weapons.
            Written(MessageKind::Changes, own, uint8_t{4}, One, uint8_t{5}, uint8_t{3}, uint8_t{0}, uint8_t{0}, 7,
                    uint8_t{3}, uint8_t{0}, 8, uint8_t{4}),
            Written(MessageKind::TimeRequest, 1.0),
        };
    };
    std::vector<Bytes> seeds;
    std::optional<RecordingClient> client;
    int dropped = 0;
    for (int round = 0; round < 5000; ++round) {
        if (!client) {
            // Each new client gets a room of its own, so the unedited messages are allowed and the
            // edits decide what goes wrong. The seeds name that room and have to be made again.
            client.emplace(wire, server.manager.config);
            frames.Run(1);
            client->Update();
            Ref<Room> own = roomTemplate.Instantiate().Get<Room>();
            server.manager.Spawn(*own, client->id);
            own->Show(client->id);
            seeds = sound(own);
        }
        Bytes message = seeds[below(seeds.size())];
        // Makes zero to three edits, so some messages go out intact. A cut at place 0 leaves
        // nothing to edit and ends the loop.
        for (size_t edits = below(4); edits > 0 && !message.empty(); --edits) {
            size_t place = below(message.size());
            switch (below(4)) {
                case 0: message[place] = uint8_t(random()); break;
                case 1: message[place] ^= uint8_t(1 << below(8)); break;
                case 2: message.resize(place); break;
                case 3: message.insert(message.begin() + place, 1 + below(20), uint8_t(random())); break;
            }
        }
        // One message in ten, when the draw is 0, goes out as a raw packet instead of through
        // Send.
        if (below(10)) {
            client->Send(message);
        } else {
            client->SendPacket(message);
        }
        // A frame of no length: time does not add up over thousands of messages and end a
        // connection by itself.
        frames.Run(1, 0);
        client->Update();
        if (client->isConnected) continue;
        client.reset();
        ++dropped;
    }
    // Both bounds guard the test itself. Too few drops would mean that the noise is too mild, too
    // many that hardly a message gets past the first checks.
    EXPECT_GT(dropped, 100);
    EXPECT_LT(dropped, 4900);
    EXPECT_LT(int(log.lines.size()), dropped / 2) << "a line for each would fill the disk";
    EXPECT_TRUE(IsThere(1));
}

}  // namespace
