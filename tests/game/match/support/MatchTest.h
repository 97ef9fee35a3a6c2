// Match rooms on a game server, with scripted clients.
#pragma once

#include "content/DataFiles.h"
#include "content/weapons/WeaponCatalogue.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/players/WeaponLimits.h"
#include "tests/game/match/support/ServerTest.h"

// Opens rooms directly in the game code, without tickets or a RoomHost. The fixture itself takes
// the host's place as the bridge, and keeps what the rooms report in reports and places.
class MatchTest : public ServerTest, public IServerRoomBridge {
protected:
    struct Player {
        Client client;
        engine::Ref<PlayerNetworkShooter> shooter;

        engine::ClientId Id() const { return client.id; }
        float Health() const { return shooter->currentHealth.Value(); }
        /// How many calls with this id have arrived since the last query.
        int Heard(uint32_t call) {
            // Empties the whole list and not just the calls counted, so a second query for another
            // id finds nothing from the same batch.
            client.Update();
            return int(std::ranges::count(std::exchange(client.calls, {}), call, &Client::ReceivedCall::id));
        }
    };

    MatchTest() {
        // Settings are shared by the whole process; this puts back the built-in ones after a test
        // that changed them.
        Configure(engine::Json::object());
        // The catalogue outlives a single test, so it is filled once.
        if (WeaponCatalogue::Items().empty()) WeaponCatalogue::Register();
        WeaponLimits::Apply(WeaponCatalogue::Items(), "");
        RoomManager::ServerBridge() = this;
        StartServer();
    }

    /// The built-in settings with these changes, for rooms that are opened afterwards.
    static void Configure(const engine::Json& changes) {
        // Reads the file afresh, so changes replace those of an earlier call and do not add up.
        engine::Json settings = DataFiles::ReadTable("config/GameSettings.json");
        settings["DeathmatchConfig"]["immortalDelayMS"] = 3000;  // the tests wait for its end
        // A JSON merge patch: nested objects are merged key by key, and a null removes its key.
        settings.merge_patch(changes);
        GameSettings::Apply(engine::ToText(settings));
    }

    /// A player with a new id, unless one rejoins.
    Player& Join(GameModeType mode, const std::string& room = "room", int32_t rating = 1000, int64_t playerId = 0) {
        // Each player has its own allocation, so the returned reference stays valid when more
        // players join and the vector grows.
        Player& player = *_players.emplace_back(new Player{Connect(), nullptr});
        // Enters on the server's side, with no enterRoom call from the client. A player id of 0
        // means the client's id; to rejoin, pass the id that the player had before. The room
        // "room" gets the match id "match in room", and a Polygon has none.
        EXPECT_TRUE(PlayerOf(player.client)
                        ->ServerEnterRoom({.Mode = mode,
                                           .RoomId = room,
                                           .MatchId = mode == GameModeType::Polygon ? "" : "match in " + room,
                                           .Capacity = mode == GameModeType::Game1vs1 ? 2 : 10,
                                           .PlayerId = playerId != 0 ? playerId : int64_t(player.Id()),
                                           .Rating = rating}));
        // Looked up after entering, since the shooter belongs to a player in a room.
        player.shooter = MultiplayerManager::TryGetPlayerShooter(player.Id());
        Carry(player, {WeaponKey::AWP, WeaponKey::M16, WeaponKey::RPG, WeaponKey::Knife});
        return player;
    }
    /// Takes a new loadout, as that player's client would.
    void Carry(Player& player, const std::vector<WeaponKey>& weapons) {
        using enum engine::ListChangeKind;
        constexpr uint8_t loadout = 9, one = 1;
        // Replaces the list by a Clear and one Add for each weapon, in slots 0, 1, 2 and so on.
        // The frame at the end lets the server handle them together.
        player.client.Change(*player.shooter, loadout, one, Clear);
        for (uint8_t slot = 0; const WeaponKey weapon : weapons) {
            player.client.Change(*player.shooter, loadout, one, Add, slot++, NetworkWeaponId{weapon});
        }
        frames.Run(1);
    }
    void Leave(Player& player) {
        network.DisconnectClient(player.Id());
        frames.Run(2);
    }

    template <class Mode = NetworkRoomShooter>
    static Mode& RoomOf(const Player& player) {
        // The player must be in an open room, since the result is used without a check.
        const Room& room = *RoomManager::Instance().FindRoom(player.shooter->roomID.Value().View());
        return *room.roomInstance().As<Mode>();
    }

    template <class T>
    static std::vector<T> All(const engine::NetworkList<T>& list) {
        return {list.begin(), list.end()};
    }

    /// As that player's client would, and lets the server handle it.
    template <class... Args>
    void Send(Player& player, engine::NetworkBehaviour& object, uint32_t call, Args... arguments) {
        player.client.Call(object, call, arguments...);
        frames.Run(1);
    }
    /// An attack, as the others are told of it.
    void Attack(Player& attacker, WeaponKey weapon) {
        NetworkRoom& room = RoomOf<NetworkRoom>(attacker);
        // Read anew for each attack: the messages carry the room's current epoch and variant.
        const uint32_t epoch = room.WeaponObjectEpoch();
        const int32_t variant = room.roomVariantIndex.Value();
        // These weapons are told of in a single call on the shooter. Room weapons take two calls
        // on the room: first the profile, then an object that names the profile's id.
        if (!NetworkRoom::IsRoomWeapon(weapon)) {
            return Send(attacker, *attacker.shooter, attacker.shooter->SendShotDataServerRpc.Id(), weapon, int32_t{1},
                        uint32_t{0}, std::vector{engine::Up}, engine::Ref<NetworkRoom>(room), epoch);
        }
        const RoomWeaponProfile profile{.id = uint32_t(weapon),
                                        .epoch = epoch,
                                        .weapon = weapon,
                                        .skin = "Standard",
                                        .config = WeaponLimits::Of(weapon)->balance};
        Send(attacker, room, room.RegisterWeaponProfileServerRpc.Id(), profile, variant);
        // The counter is shared by all players of the fixture, so no two objects get the same id.
        Send(attacker, room, room.RegisterWeaponObjectServerRpc.Id(), profile.id, ++_projectiles, int32_t{1},
             std::vector(weapon == WeaponKey::SubspaceTripmine ? 3 : 2, engine::Up), engine::Color::White, variant,
             epoch, uint32_t{1});
    }
    // Sends the claim of a hit alone, without an attack, for tests of what the server makes of it.
    void ReportHit(Player& attacker, const Player& victim, float damage, WeaponKey weapon) {
        Send(attacker, *attacker.shooter, attacker.shooter->SendDemageServerRpc.Id(), damage, engine::Zero, victim.Id(),
             weapon, DamageType::Default);
    }
    /// With its attack. The default can deal 350 at once.
    void Hit(Player& attacker, const Player& victim, float damage, WeaponKey weapon = WeaponKey::AWP) {
        // The weapon's limits say whether its hit is reported before or after its attack, and the
        // two messages go out in that order.
        const bool hitsFirst = WeaponLimits::Of(weapon)->hitsFirst;
        if (!hitsFirst) Attack(attacker, weapon);
        ReportHit(attacker, victim, damage, weapon);
        if (hitsFirst) Attack(attacker, weapon);
    }
    /// What happens to a player on its own client, such as a fall.
    void Fall(Player& player) {
        // Infinite damage exceeds whatever health is left; the player names itself as the victim,
        // with no weapon.
        Send(player, *player.shooter, player.shooter->SendDamageFromOwnerServerRpc.Id(),
             std::numeric_limits<float>::infinity(), engine::Zero, player.Id(), WeaponKey::None, DamageType::Die);
    }
    void Respawn(Player& player, const engine::Vector3& position = engine::Zero) {
        Send(player, *player.shooter, player.shooter->RespawnOwnerServerRpc.Id(), position, 0.f, 0.f);
    }
    // Rounds because the division is not exact: 0.3 / 0.1 is slightly below 3, and a plain cast
    // would run two frames instead of three.
    void Pass(double seconds) { frames.Run(int(std::lround(seconds / 0.1)), 0.1); }

    // The rooms' callbacks to their host
    int64_t NowMs() const override { return int64_t(engine::Time::Real() * 1000); }
    void RoomStateChanged(const std::string&, Project::Contracts::RoomPhase phase, std::optional<int64_t> endsAtMs,
                          bool accepting) override {
        // Adds half a second to round to the nearest one: 2960 ms left become 3460 / 1000, so "
        // 3s". A room that no longer accepts players has " locked" after that.
        const std::string end = endsAtMs ? fmt::format(" {}s", (*endsAtMs - NowMs() + 500) / 1000) : "";
        reports.push_back(engine::EnumName(phase) + end + (accepting ? "" : " locked"));
    }
    void MatchFinished(const std::string&, const MatchScoreSheet*, const Places& result) override { places = result; }

    std::vector<std::string> reports;
    // Empty until a match has finished; afterwards it holds the latest result.
    std::optional<Places> places;

private:
    std::vector<std::unique_ptr<Player>> _players;
    uint32_t _projectiles = 0;
};
