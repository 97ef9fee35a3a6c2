// Our records against the bare JSON library: one envelope as the node sends it, and one stored profile.
#include "game/net/contracts/http/SaveBodies.h"
#include "game/net/contracts/messages/Envelope.h"
#include "game/net/contracts/messages/SeatMessages.h"

#include <benchmark/benchmark.h>

using namespace Project::Contracts;
using engine::Json;

namespace {

// Builds two sample texts, a small seat envelope and a large save, and times typed reading and
// writing against plain parsing and dumping of the same text. The samples are made before each
// loop, so only the conversion itself is timed. Each typed benchmark has a bare partner, and the
// difference within a pair is what the records add.
SeatAssignedEvent Seat() {
    SeatAssignedEvent seat;
    seat.seatId = "0f8fad5b-d9cb-469f-a165-70867728950e";
    seat.kind = SeatKind::Match;
    seat.reason = SeatReason::Play;
    seat.mode = GameMode::Deathmatch;
    seat.roomId = seat.matchId = "room-17";
    seat.region = "eu";
    seat.server.routes = {{RouteKind::Udp, {}, "127.0.0.1", 7777, {}}};
    seat.ticket = std::string(300, 't');
    seat.expiresInMs = 30'000;
    return seat;
}

std::string EnvelopeText() {
    return EnvelopeJson::Write(Envelope::Event(SeatAssignedEvent::MessageType, ContractJson::ToToken(Seat())));
}

std::string SaveText() {
    Json data;
    for (int i = 0; i < 2000; ++i) {
        data["WeaponSkins"]["Weapon" + std::to_string(i)] = {"Standard", "Gold", "Winter"};
        // Dividing by seven gives most shares a long fraction, such as 0.142857... for 1, so
        // number parsing gets real work.
        data["Counts"].push_back({{"Key", "event_" + std::to_string(i)}, {"Count", i}, {"Share", i / 7.0}});
    }
    // The profile goes in as already written text, wrapped in RawJson, and not as a tree of
    // records.
    return ContractJson::Serialize(
        SaveLoadResponse{5, true, 1200, SaveDocument{4, engine::RawJson{engine::ToText(data)}}});
}

void ReadEnvelope(benchmark::State& state) {
    std::string text = EnvelopeText();
    // Both stages are timed: reading the envelope, then turning its body into the typed event.
    for (auto _ : state) benchmark::DoNotOptimize(EnvelopeJson::Read(text).envelope->BodyAs<SeatAssignedEvent>());
}

void ReadEnvelopeBare(benchmark::State& state) {
    std::string text = EnvelopeText();
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
}

void WriteEnvelope(benchmark::State& state) {
    SeatAssignedEvent seat = Seat();
    for (auto _ : state) {
        // The record is turned into a token inside the loop, since that is part of the cost of
        // sending it.
        benchmark::DoNotOptimize(
            EnvelopeJson::Write(Envelope::Event(SeatAssignedEvent::MessageType, ContractJson::ToToken(seat))));
    }
}

void WriteEnvelopeBare(benchmark::State& state) {
    Json envelope = Json::parse(EnvelopeText());
    for (auto _ : state) {
        // The copy is timed on purpose. Moving it out of the loop would leave only the dump to
        // compare with the typed write.
        Json built = envelope;  // stands for filling it in
        benchmark::DoNotOptimize(built.dump());
    }
}

void ReadSave(benchmark::State& state) {
    std::string text = SaveText();
    for (auto _ : state) benchmark::DoNotOptimize(ContractJson::Deserialize<SaveLoadResponse>(text));
    state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
}

void ReadSaveBare(benchmark::State& state) {
    std::string text = SaveText();
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text));
    state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
}

BENCHMARK(ReadEnvelope);
BENCHMARK(ReadEnvelopeBare);
BENCHMARK(WriteEnvelope);
BENCHMARK(WriteEnvelopeBare);
BENCHMARK(ReadSave);
BENCHMARK(ReadSaveBare);

}  // namespace
