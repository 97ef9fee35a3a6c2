// A temporary state of a player that the others must see, such as being frozen, and its form on the wire.
#pragma once

#include "engine/net/NetworkSerializer.h"

#include <array>

struct PlayerState {
    static constexpr int32_t Frozen = 0;  ///< one vector, whose x is the time in seconds

    int32_t Id = 0;
    std::vector<engine::Vector3> Data = {};

    friend bool operator==(const PlayerState& a, const PlayerState& b);
};

/// Holds its vectors inline, so that an element of a network list is a plain value.
class PlayerStateNetworkDto {
public:
    static constexpr int32_t Capacity = 42;

    PlayerStateNetworkDto() = default;
    explicit PlayerStateNetworkDto(const PlayerState& state);

    int32_t Id = 0;
    std::span<const engine::Vector3> Data() const { return {_data.data(), size_t(_count)}; }
    PlayerState ToPlayerState() const { return {Id, {Data().begin(), Data().end()}}; }

    friend bool operator==(const PlayerStateNetworkDto& a, const PlayerStateNetworkDto& b);
    void NetworkSerialize(engine::NetworkSerializer& wire);

private:
    int32_t _count = 0;
    std::array<engine::Vector3, Capacity> _data{};
};
