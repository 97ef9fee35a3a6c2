// What a player with a modified client can send: any call with any arguments, as long as they have the right types.
//
//     ModifiedClient cheat(seed);
//     cheat.players = {ben.id, cat.id};
//     cheat.Send(client, *shooter, shooter->SendDemageServerRpc);  // from a scripted client
//     cheat.Send(shooter->SendDemageServerRpc);                    // in a program that is a client
#pragma once

#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "engine/text/EnumNames.h"

#include <array>
#include <limits>

namespace engine::test {

class ModifiedClient {
public:
    explicit ModifiedClient(uint64_t seed) : _random(seed) {}

    std::vector<ClientId> players{0};            ///< whom it names
    std::vector<Ref<NetworkBehaviour>> objects;  ///< what it refers to

    template <class... Args>
    void Send(ServerCall<Args...>& call) {
        call(Any<Args>()...);
    }
    template <class Client, class... Args>
    void Send(Client& client, NetworkBehaviour& object, ServerCall<Args...>& call) {
        client.Call(object, call.Id(), Any<Args>()...);
    }

    /// Often one that means something, now and then an extreme.
    template <class T>
    T Any() {
        return Make(std::type_identity<T>());
    }

private:
    template <class List>
    auto OneOf(const List& list) {
        return list[size_t(_random.Range(0, int(std::size(list))))];
    }

    template <class T>
    T Make(std::type_identity<T>) {
        using Limits = std::numeric_limits<T>;
        if constexpr (std::same_as<T, bool>) {
            return OneOf(std::array{false, true});
        } else if constexpr (std::same_as<T, ClientId>) {
            return OneOf(players);
        } else if constexpr (std::floating_point<T>) {
            return OneOf(
                std::array<T, 12>{0, 1, 1, 2, 5, 20, 150, 1000, -1, T(1e9), Limits::infinity(), Limits::quiet_NaN()});
        } else if constexpr (std::integral<T>) {
            return OneOf(std::array<T, 10>{0, 0, 1, 1, 2, 3, 7, 100, Limits::min(), Limits::max()});
        } else if constexpr (DescribedEnum<T>) {
            return T(OneOf(MembersOf<T>()).value + (_random.Range(0, 20) == 0 ? 1000 : 0));
        } else if constexpr (std::same_as<T, Vector3>) {
            return {Any<float>(), Any<float>(), Any<float>()};
        } else if constexpr (std::same_as<T, std::string>) {
            return std::string(size_t(_random.Range(0, 40)), 'x');
        } else {
            return AnyRecord<T>();
        }
    }
    template <class T>
    std::vector<T> Make(std::type_identity<std::vector<T>>) {
        std::vector<T> list;
        for (int left = _random.Range(0, 5); left > 0; --left) list.push_back(Any<T>());
        return list;
    }
    template <class T>
    Ref<T> Make(std::type_identity<Ref<T>>) {
        return objects.empty() ? Ref<T>() : OneOf(objects).template As<T>();
    }

    /// Reads one from bytes that are mostly zeros, so that its lists and texts are short.
    template <class T>
    T AnyRecord() {
        Bytes bytes(4096);
        for (uint8_t& byte : bytes) byte = _random.Range(0, 10) == 0 ? uint8_t(_random.Range(0, 256)) : 0;
        T record{};
        try {
            NetworkSerializer::Reading(bytes).Fields(record);
        } catch (const NetworkOverflow&) {
            return {};
        }
        return record;
    }

    Random _random;
};

}  // namespace engine::test
