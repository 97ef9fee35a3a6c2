// The players in a room, in join order. A newcomer takes the most recently freed slot; teams, tables and ties follow
// this order.
#pragma once

#include "game/match/players/GameModePlayer.h"

#include <algorithm>
#include <ranges>
#include <vector>

// Slots keep their position when a player leaves, so the others' order doesn't shift.
class RoomPlayers {
public:
    struct Member {
        engine::ClientId client;
        engine::Ref<GameModePlayer> player;
    };

    void Add(engine::ClientId client, engine::Ref<GameModePlayer> player) {
        // With A, B and C in slots 0 to 2, after B and then A leave, the next player gets slot 0
        // and the one after it slot 1. The client must not be `nobody`, or All would skip it.
        if (_free.empty()) {
            _places.push_back({client, player});
            return;
        }
        _places[_free.back()] = {client, player};
        _free.pop_back();
    }

    bool Remove(engine::ClientId client) {
        auto place = std::ranges::find(_places, client, &Member::client);
        if (place == _places.end()) return false;
        *place = {nobody, nullptr};
        _free.push_back(size_t(place - _places.begin()));
        return true;
    }

    bool Contains(engine::ClientId client) const { return Find(client) != nullptr; }
    // The pointer is good only until the next Add, which may move the vector's storage.
    const Member* Find(engine::ClientId client) const {
        auto place = std::ranges::find(_places, client, &Member::client);
        return place == _places.end() ? nullptr : &*place;
    }
    int Count() const { return int(_places.size() - _free.size()); }

    /// To walk over.
    auto All() const {
        // A view onto the vector, not a copy, so don't add players while walking over it.
        return std::views::filter(_places, [](const Member& member) { return member.client != nobody; });
    }

private:
    // Marks a free slot; the server's own id serves because it stands for no player.
    static constexpr engine::ClientId nobody = engine::ServerClientId;

    std::vector<Member> _places;
    std::vector<size_t> _free;
};
