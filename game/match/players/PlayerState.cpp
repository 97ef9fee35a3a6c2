/*
 * Compares player states by id and vectors, and converts them to an inline form for the network,
 * which keeps at most Capacity vectors.
 */
#include "game/match/players/PlayerState.h"

using namespace engine;

static bool AreSame(std::span<const Vector3> a, std::span<const Vector3> b) {
    return std::ranges::equal(a, b, [](const Vector3& x, const Vector3& y) { return Same(x, y); });
}

bool operator==(const PlayerState& a, const PlayerState& b) { return a.Id == b.Id && AreSame(a.Data, b.Data); }

// Only the vectors in use are compared; leftovers behind _count don't matter.
bool operator==(const PlayerStateNetworkDto& a, const PlayerStateNetworkDto& b) {
    return a.Id == b.Id && AreSame(a.Data(), b.Data());
}

PlayerStateNetworkDto::PlayerStateNetworkDto(const PlayerState& state)
    : Id(state.Id), _count(int32_t(std::min<size_t>(state.Data.size(), Capacity))) {
    if (state.Data.size() > Capacity) {
        Log::Error("PlayerState data length {} exceeds network capacity {}. Extra values will be ignored.",
                   state.Data.size(), Capacity);
    }
    std::copy_n(state.Data.begin(), _count, _data.begin());
}

void PlayerStateNetworkDto::NetworkSerialize(NetworkSerializer& wire) {
    int32_t count = _count;
    wire.Fields(Id, count);
    if (count > Capacity) {
        Log::Error("PlayerStateNetworkDto received {} values, but max is {}. Extra values will be ignored.", count,
                   Capacity);
    }
    // A negative count becomes 0, and 45 becomes 42.
    if (wire.IsReading()) _count = std::clamp(count, 0, Capacity);
    Vector3 dropped;
    // Runs to the count sent, not the clamped one: of 45 vectors, 42 are stored and 3 read into
    // dropped, so the next field starts at the right place.
    for (int32_t i = 0; i < count; ++i) wire.Fields(i < Capacity ? _data[size_t(i)] : dropped);
}
