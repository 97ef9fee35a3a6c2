/*
 * Pins down the shared contract between client, node, API and game server: how envelopes are
 * written and read, which messages and error codes exist, and how codes, modes, texts and paths
 * are mapped. The tests have no common state and call the contract functions directly with literal
 * values. One of them reads a source header from disk, so it depends on where the test binary
 * lies.
 */
#include "engine/storage/Files.h"
#include "game/net/contracts/TicketPayload.h"
#include "game/net/contracts/http/ApiPaths.h"
#include "game/net/contracts/http/Endpoints.h"
#include "game/net/contracts/messages/MessageRegistry.h"
#include "game/net/contracts/messages/SessionMessages.h"

#include "tests/support/Frames.h"

#include <filesystem>
#include <regex>
#include <set>

using namespace Project::Contracts;
using engine::Json;

namespace {

TEST(Envelope, TellsRequestsRepliesAndEventsApart) {
    Json body = ContractJson::ToToken(SeatPlayRequest{GameMode::Duel, PlaySource::ModeButton});
    Envelope request = Envelope::Request(SeatPlayRequest::MessageType, 7, body);
    EXPECT_EQ(request.Kind(), EnvelopeKind::Request);
    EXPECT_EQ(EnvelopeJson::Write(request),
              R"({"type":"seat.play","id":7,"body":{"mode":"duel","source":"mode_button"}})");
    // A response without a body is written with an empty one, while an event without a body leaves
    // the member out.
    EXPECT_EQ(EnvelopeJson::Write(Envelope::Response("a.b", 7)), R"({"type":"a.b","replyTo":7,"body":{}})");
    EXPECT_EQ(EnvelopeJson::Write(Envelope::Event("a.b")), R"({"type":"a.b"})");
    EXPECT_EQ(EnvelopeJson::Write(Envelope::Failure("a.b", 7, ErrorInfo::Create(ErrorCodes::PartyFull, "Full", 5))),
              R"({"type":"a.b","replyTo":7,"error":{"code":"party_full","message":"Full","retryAfterMs":5}})");
    // With both id and replyTo set, id decides, so this stays a request.
    request.replyTo = 6;
    EXPECT_EQ(request.Kind(), EnvelopeKind::Request);
}

TEST(Envelope, IsReadWithItsBody) {
    // A null replyTo reads as if it were missing, which makes this an event.
    auto [envelope, id, type] = EnvelopeJson::Read(
        R"({"type":"seat.assigned","replyTo":null,"body":{"seatId":"s","kind":"match","server":{"routes":[{"kind":"udp","port":5}]}}})");
    ASSERT_TRUE(envelope);
    EXPECT_EQ(envelope->Kind(), EnvelopeKind::Event);
    auto seat = envelope->BodyAs<SeatAssignedEvent>();
    EXPECT_EQ(seat.kind, SeatKind::Match);
    ASSERT_EQ(seat.server.routes.size(), 1u);
    EXPECT_EQ(seat.server.routes[0].port, 5);
    // A missing body gives a record of defaults, but a body of the wrong JSON type throws.
    EXPECT_EQ(Envelope{}.BodyAs<SeatAssignedEvent>().seatId, "");
    envelope->body = Json::array();
    EXPECT_THROW(envelope->BodyAs<SeatAssignedEvent>(), engine::JsonValueError);
}

// A broken envelope still yields its id and type where they can be read, so a caller can tell
// which request failed.
TEST(Envelope, TellsWhatCouldBeReadOfABrokenOne) {
    struct Case {
        const char* text;
        std::optional<int64_t> id;
        std::string type;
    };
    // Text that is not complete JSON yields nothing, even if an id is visible in it. An id must be
    // an integer that fits int64: 7.0, "7" and 9223372036854775808, one above the maximum, are
    // dropped while the type is kept.
    for (auto& [text, id, type] :
         {Case{"", {}, "unknown"}, Case{"[]", {}, "unknown"}, Case{R"({"id":7)", {}, "unknown"},
          Case{R"({"id":7})", 7, "unknown"}, Case{R"({"id":7,"type":""})", 7, "unknown"},
          Case{R"({"id":7,"type":5})", 7, "unknown"}, Case{R"({"id":7.0,"type":"a.b"})", {}, "a.b"},
          Case{R"({"id":"7","type":"a.b"})", {}, "a.b"}, Case{R"({"id":9223372036854775808,"type":"a.b"})", {}, "a.b"},
          Case{R"({"id":1,"replyTo":true,"type":"a.b"})", 1, "a.b"},
          Case{R"({"id":1,"type":"a.b","error":{"details":[]}})", 1, "a.b"}}) {
        auto reading = EnvelopeJson::Read(text);
        EXPECT_FALSE(reading.envelope) << text;
        EXPECT_EQ(reading.id, id) << text;
        EXPECT_EQ(reading.type, type) << text;
    }
}

TEST(MessageRegistry, KnowsEveryMessageOfItsLink) {
    std::set<std::string_view> names;
    for (auto& message : MessageRegistry::All()) {
        // The insert fails on a duplicate, so a type name may belong to one link only.
        EXPECT_TRUE(names.insert(message.typeName).second) << message.typeName;
        EXPECT_EQ(MessageRegistry::Find(message.link, message.typeName), &message);
        EXPECT_EQ(message.link == ContractLink::GsNode, message.typeName.starts_with("gs."));
        EXPECT_NE(message.module, NodeModule::Unknown);
    }
    // Has to be changed together with the registry whenever a message is added or removed.
    EXPECT_EQ(names.size(), 48u);
    EXPECT_EQ(MessageRegistry::Find(ContractLink::ClientNode, "gs.hello"), nullptr);
    EXPECT_EQ(MessageRegistry::Find(ContractLink::ClientApi, "session.hello"), nullptr);

    auto* hello = MessageRegistry::Find(ContractLink::ClientNode, "session.hello");
    EXPECT_EQ(*hello->BodyTypeFor(EnvelopeKind::Request), typeid(SessionHelloRequest));
    EXPECT_EQ(*hello->BodyTypeFor(EnvelopeKind::Response), typeid(SessionHelloResponse));
    EXPECT_EQ(hello->BodyTypeFor(EnvelopeKind::Event), nullptr);
}

TEST(MessageRegistry, TakesTheModuleFromThePrefix) {
    EXPECT_EQ(MessageRegistry::ModuleByPrefix("presence.online"), NodeModule::Friends);
    // The part before the dot must match a known prefix as a whole: "sessions" does not count as
    // "session", and a name without a dot has no prefix.
    for (auto type : {".session", "session", "", "sessions.x"}) {
        EXPECT_EQ(MessageRegistry::ModuleByPrefix(type), NodeModule::Unknown) << type;
    }
}

TEST(ErrorCatalog, HasEveryCodeOfItsHeader) {
    // Works from the location of the running binary, through Linux's /proc. The binary must lie in
    // a folder three levels below the source root, or the header is not found.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const std::string header = engine::ReadFile(build / "../../../game/net/contracts/ErrorCatalogue.h").value();
    // Captures the quoted value, not the constant's name. A code declared in another form, or with
    // characters outside \w, would not be picked up.
    const std::regex code(R"re(const char\* \w+ = "(\w+)")re");
    const std::vector<std::string> declared(std::sregex_token_iterator(header.begin(), header.end(), code, 1), {});
    std::vector<std::string> listed;
    for (const ErrorCodeInfo& info : ErrorCatalog::All()) listed.push_back(info.code);
    EXPECT_THAT(listed, testing::UnorderedElementsAreArray(declared));
}

TEST(ErrorCatalog, ClassesItsCodes) {
    EXPECT_EQ(ErrorCatalog::ClassOf("save_corrupt"), ErrorClass::Request);
    EXPECT_EQ(ErrorCatalog::ClassOf("gs_auth_failed"), ErrorClass::Request);
    EXPECT_EQ(ErrorCatalog::ClassOf("internal"), ErrorClass::Temporary);
    EXPECT_EQ(ErrorCatalog::ClassOf("relogin_required"), ErrorClass::Session);
    // A code that the catalogue does not know is treated as a fault of the request.
    EXPECT_EQ(ErrorCatalog::ClassOf("something_new"), ErrorClass::Request);
    EXPECT_EQ(ErrorCatalog::HttpStatusOf("stale_save"), 409);
    // Some codes have no HTTP status at all.
    EXPECT_EQ(ErrorCatalog::HttpStatusOf("timeout"), std::nullopt);
}

TEST(ErrorCatalog, FindsTheCodeForAStatus) {
    struct Case {
        int status;
        bool hadAuthorization;
        const char *code, *bodyless;
    };
    // A 401 depends on whether a token was sent. Other unlisted 4xx statuses become bad_request,
    // 302 is no error and gives an empty code, and 502 differs by whether the answer had a body.
    for (auto [status, hadAuthorization, code, bodyless] :
         {Case{401, false, "token_missing", "token_missing"}, Case{401, true, "token_invalid", "token_invalid"},
          Case{418, true, "bad_request", "bad_request"}, Case{302, true, "", ""},
          Case{502, true, "internal", "unavailable"}, Case{503, true, "unavailable", "unavailable"}}) {
        EXPECT_EQ(ErrorCatalog::CodeForStatus(status, hadAuthorization), code);
        EXPECT_EQ(ErrorCatalog::CodeForBodylessResponse(status, hadAuthorization), bodyless);
    }
}

TEST(ErrorInfo, CarriesDetailsOfItsCode) {
    auto error = ErrorInfo::Create(ErrorCodes::StaleSave, "", {}, ContractJson::ToToken(StaleSaveDetails{41}));
    EXPECT_EQ(
        ContractJson::Deserialize<ErrorInfo>(ContractJson::Serialize(error)).DetailsAs<StaleSaveDetails>().storedSaveId,
        41);
    EXPECT_EQ(ErrorInfo{}.DetailsAs<StaleSaveDetails>().storedSaveId, std::nullopt);
    // Details must be a JSON object, so a plain string is rejected when the error is created.
    EXPECT_THROW(ErrorInfo::Create("x", "", {}, "text"), std::invalid_argument);
}

TEST(Contracts, MapGameModesBothWays) {
    EXPECT_EQ(GameModes::ToWire(GameModeType::Game1x1WithBet), GameMode::Duel);
    EXPECT_EQ(GameModes::ToWire(GameModeType(77)), GameMode::Unknown);
    // The mapping is not reversible: a game with a bet becomes Duel, and Duel comes back as the
    // game without one.
    EXPECT_EQ(GameModes::ToGameModeType(GameMode::Duel), GameModeType::Game1vs1);
    EXPECT_EQ(GameModes::ToGameModeType(GameMode::Unknown), GameModeType::None);
}

TEST(Contracts, PickTheTextForALanguage) {
    EXPECT_EQ(LocalizedTexts::Pick({{"de", "Hallo"}, {"en", "Hello"}}, "de"), "Hallo");
    // A blank text counts as missing, so English steps in.
    EXPECT_EQ(LocalizedTexts::Pick({{"de", " "}, {"en", "Hello"}}, "de"), "Hello");
    // With neither French nor a usable English text there is no result, although German has one.
    EXPECT_EQ(LocalizedTexts::Pick({{"de", "Hallo"}, {"en", "\t"}}, "fr"), std::nullopt);
}

TEST(Contracts, BuildPaths) {
    // A parameter without a value is left out together with its name.
    EXPECT_EQ(ApiPaths::WithQuery("/v1/players", {{"name", "Ann Я&"}, {"gone", {}}, {"a", "1"}}),
              "/v1/players?name=Ann%20%D0%AF%26&a=1");
    EXPECT_EQ(ApiPaths::WithQuery("/p?x=1", {{"a", "b"}}), "/p?x=1&a=b");
    // Braces and the slash in a value are escaped, so it can neither pass for a placeholder nor
    // open another path segment.
    EXPECT_EQ(ApiPaths::WithSegment(ApiEndpoints::GetPlayer.path, "playerId", "{playerId}/"),
              "/v1/players/%7BplayerId%7D%2F");
    EXPECT_EQ(ApiEndpoints::All.back()->link, ContractLink::GsApi);
}

TEST(Contracts, CloseLinksWithTheCodeOfTheReason) {
    // 1012 and 1013 are registered WebSocket close codes. Those from 4000 to 4999 are for private
    // use.
    EXPECT_EQ(NodeCloseCodes::For(SessionCloseReason::Maintenance), 1013);
    EXPECT_EQ(NodeCloseCodes::For(SessionCloseReason::ServerRestart), 1012);
    EXPECT_EQ(NodeCloseCodes::For(SessionCloseReason::ProtocolUnsupported), 4003);
    EXPECT_EQ(NodeCloseCodes::For(SessionCloseReason::SlowConsumer), 4008);
}

}  // namespace
