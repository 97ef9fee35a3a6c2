// A player in a match, in its waiting room or on the range. The server's copy keeps health and rewards and relays what
// the owner does; the owner's copy drives the local player; every other copy drives a replica.
//
// The definitions are split by subject: PlayerNetworkShooter.cpp has the life cycle, and ShooterHealth.cpp,
// ShooterRelay.cpp and ShooterRewards.cpp have the sections of those names below.
#pragma once

#include "engine/net/NetworkCall.h"
#include "engine/net/NetworkList.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/GameModeType.h"
#include "game/match/players/GameModePlayer.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/players/PlayerState.h"
#include "game/match/players/ShooterRules.h"
#include "game/match/players/WeaponInfo.h"
#include "game/match/rating/MatchScoreSheet.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/world/zones/SurfaceManager.h"

class BulletProjectileKeeper;
class OwnerShooterController;
class RemoteShooterController;

class PlayerNetworkShooter : public GameModePlayer {
    using ClientId = engine::ClientId;
    using Vector3 = engine::Vector3;
    using Vectors = std::vector<Vector3>;
    using Self = PlayerNetworkShooter;
    static constexpr auto byOwner = engine::WrittenBy::Owner;
    static constexpr auto ownerOnly = engine::Callers::Owner;

public:
    static constexpr float MaxHP = 150;
    /// A replica shows no weapons before its loadout has this many entries.
    static constexpr size_t WeaponSetCount = 4;
    /// Placeholder for a reward that isn't decided yet.
    static constexpr int16_t Undecided = -32768;
    // The ids of SendRemoteMessage
    static constexpr int32_t KnockBackMessage = 0;  ///< velocity; x is 1 when it replaces the present push
    static constexpr int32_t FreezeMessage = 1;     ///< x is the time in seconds

    // Set by the scene
    const engine::Template* _ownerCharacter = nullptr;   ///< has an OwnerShooterController
    const engine::Template* _remoteCharacter = nullptr;  ///< has a RemoteShooterController

    // In wire order
    engine::NetworkVariable<int16_t> Ping{*this, "Ping", 0, byOwner};
    engine::NetworkVariable<PlayerMotionData> _playerData{*this, "_playerData", {}, byOwner, &ShooterRules::IsMotion};
    /// Replicas follow it. The owner's body counts for itself, and has to hear of each change by a call.
    engine::NetworkVariable<float> currentHealth{*this, "currentHealth", MaxHP};
    engine::NetworkVariable<int32_t> _currentWeapon{*this, "_currentWeapon", 0, byOwner, &ShooterRules::IsSlot};
    engine::NetworkVariable<WeaponInfo> _currentWeaponInfo{*this, "_currentWeaponInfo", {}, byOwner};
    engine::NetworkVariable<SurfaceType> Surface{*this, "Surface", SurfaceType::Normal, byOwner};
    engine::NetworkVariable<bool> showHeader{*this, "showHeader", false};
    engine::NetworkVariable<GameModeType> currentShooterMode{*this, "currentShooterMode", GameModeType::Lobby};
    engine::NetworkVariable<bool> immortal{*this, "immortal", true};
    engine::NetworkList<NetworkWeaponId> _weaponSet{*this, "_weaponSet", ShooterRules::MostWeapons,
                                                    &ShooterRules::IsWeapon};
    engine::NetworkVariable<int16_t> cashBuffer{*this, "cashBuffer", Undecided};
    engine::NetworkVariable<int16_t> hardCurrencyBuffer{*this, "hardCurrencyBuffer", Undecided};
    engine::NetworkVariable<int16_t> raitingBuffer{*this, "raitingBuffer", Undecided};
    engine::NetworkList<PlayerStateNetworkDto> _playerStateData{*this, "_playerStateData", ShooterRules::MostStates,
                                                                &ShooterRules::IsState};

    /// This client's own; none while it is in no match.
    static engine::Ref<PlayerNetworkShooter> LocalOwnerNetworkShooter() { return LocalOwner(); }
    /// On the owner's client.
    const engine::Ref<OwnerShooterController>& OwnerShooterControllerInstance() const { return _owner; }
    /// On the other clients.
    const engine::Ref<::RemoteShooterController>& RemoteShooterController() const { return _replica; }
    /// Where the replica stands, if there is one.
    std::optional<Vector3> TryGetRemotePosition() const;

    void OnSpawn() override;
    void OnDespawn() override;

    // Health. Hits are detected on the attacker's client; the server decides the outcome.

    /// Damage, position, target, weapon, type: what the owner dealt to another player.
    engine::ServerCall<float, Vector3, ClientId, WeaponKey, DamageType> SendDemageServerRpc{
        *this, 4257678323, &Self::OnDamageDealt, ownerOnly};
    /// The same for what the owner suffered on its own client; the target is ignored.
    engine::ServerCall<float, Vector3, ClientId, WeaponKey, DamageType> SendDamageFromOwnerServerRpc{
        *this, 1172851380, &Self::OnDamageSuffered, ownerOnly};
    /// Position, body yaw, head pitch.
    engine::ServerCall<Vector3, float, float> RespawnOwnerServerRpc{*this, 3532884608, &Self::OnRespawnRequested,
                                                                    ownerOnly};
    /// Changes nothing: only the room decides who is immortal.
    engine::ServerCall<bool> SetImmortalServerRpc{*this, 2585588529, [](Self&, bool) {}, ownerOnly};

    /// On the owner's client, once the server has confirmed the death: killer, assist (0 for none), weapon, type.
    engine::Event<ClientId, ClientId, WeaponKey, DamageType> LocalOwnerOnDie;

    bool IsAlive() const { return currentHealth.Value() > 0; }

    // On the server
    void SetImmortal(bool value);
    void RestoreHealth();
    /// From the middle to the borders, in x and z. Who is further away hurts nobody.
    engine::Vector2 MapReach{std::numeric_limits<float>::infinity()};
    struct DeathCause {
        ClientId killer, assist;  ///< the assist is 0 for none
        WeaponKey weapon;
        DamageType type;
    };
    /// The room counts each death once, and clears it here: when the player reports it, somebody else dies or the
    /// player goes on, and at the latest after half a second.
    std::optional<DeathCause> UncountedDeath;
    engine::Event<> DeathsAreDue;  ///< all in the room that are still uncounted

    // Relay. What the others see of the owner's weapons and body.

    /// Weapon, attack id, attack index, vectors, the room and its epoch.
    engine::ServerCall<WeaponKey, int32_t, uint32_t, Vectors, engine::Ref<NetworkRoom>, uint32_t> SendShotDataServerRpc{
        *this, 2181044784, &Self::RelayShot, ownerOnly};
    engine::ServerCall<uint32_t, Vectors> ReleaseBulletByIndexServerRpc{*this, 4284559844, &Self::RelayBulletEnd,
                                                                        ownerOnly};
    engine::ServerCall<> OnWeaponRechargeServerRpc{*this, 2181574452, &Self::RelayReload, ownerOnly};
    /// The skin by its index in the catalogue.
    engine::ServerCall<int32_t> ChangeSkinServerRpc{*this, 4129741827, &Self::TakeSkin, ownerOnly};

    // On the server
    bool MayAttack(WeaponKey weapon) override { return _rules.MayAttack(weapon); }
    ShooterRules& Rules() { return _rules; }

    // On the owner's client
    void ChangeWeaponSet(std::span<const NetworkWeaponId> set);
    void ChangeWeapon(int32_t newIndex) { _currentWeapon.Set(newIndex); }
    void ChangeWeaponInfo(WeaponKey weaponKey, uint8_t state, uint8_t stateParam);
    /// Puts the owner's body somewhere else, here and for the others.
    void ForceSetPositionOwner(const Vector3& position, float bodyRotateY, float headRotateX);
    /// There is at most one state of each id.
    void AddChangePlayerState(const PlayerState& state);
    void RemovePlayerState(const PlayerState& state);

    // On any client
    std::vector<PlayerState> GetPlayerStateArray() const;
    /// Of the first such weapon in the loadout.
    std::optional<uint8_t> TryGetSkinIndexByWeaponKey(WeaponKey key) const;
    /// To this player's owner, from another player of the room.
    void SendRemoteMessage(int32_t id, const Vectors& data) { SendRemoteMessageServerRpc(id, data); }

    // Rewards

    // On the server
    MatchScoreSheet::Entry* ServerScore = nullptr;  ///< set by the room, while the player is in one that has a sheet
    void AddCashBuffer(int16_t value) { _cashBufferServer += value; }
    void AddHardCurrencyBuffer(int16_t value) { _hardCurrencyBufferServer += value; }
    void AddRaitingBuffer(float value);
    /// Publishes the three sums as the result of the match.
    void SaveFinishResult();

    // On the owner's client
    /// Credits nothing: amounts from clients are not trusted.
    engine::ServerCall<int16_t> AddCashBufferServerRpc{*this, 3993898638, [](Self&, int16_t) {}, ownerOnly};
    /// Deducts the leave penalty from the profile up front. ApplyResult refunds it.
    void SetPinaltyRating();
    /// The penalty was deducted, but the game server was lost before a result came. Whoever asks takes the backend's
    /// rating in its place.
    static bool& IsPenaltyOpen();
    /// The server has published the result.
    bool HasResult() const;
    /// The match has begun, and its result is not in the profile yet.
    bool AwaitsResult() const;
    /// Pays the result into the profile. Rating and gems are paid only the first time. Whoever comes back to a finished
    /// match gets its result again, and is paid nothing for it: then this is false.
    bool ApplyResult(float coff);

private:
    struct Hit {
        float damage;
        Vector3 position;
        ClientId fromId;
        WeaponKey weaponKey;
        DamageType damageType;
        bool fromOwner;  ///< the victim's own client detected it, and has applied it already
    };
    struct Death {
        Hit hit;
        ClientId assistId;
    };
    struct Respawn {
        Vector3 position;
        float bodyRotateY, headRotateX;
    };

    static engine::Ref<PlayerNetworkShooter>& LocalOwner() {
        static auto& shooter = *new engine::Ref<PlayerNetworkShooter>;
        return shooter;
    }

    // Life cycle

    engine::Routine InitWhenAdmitted();
    void InitOwner();
    void InitRemote();
    void UpdateReplicaVisibility();

    engine::Ref<OwnerShooterController> _owner;
    engine::Ref<::RemoteShooterController> _replica;
    std::shared_ptr<BulletProjectileKeeper> _bulletProjectileKeeper;
    std::vector<engine::Subscription> _unsubscribeClient;
    bool _isRegistered = false;

    // Health

    engine::ClientCall<bool> ForceUpdateImmortalClientRpc{*this, 4243755477, &Self::ShowImmortal};
    engine::ClientCall<int32_t> StartAwaitFillGrayHPClientRpc{*this, 3312293480, &Self::ShowRegeneration};
    engine::ClientCall<> RestoreAllHPFromGrayClientRpc{*this, 783264492, &Self::ShowFullHealth};
    engine::ClientCall<float, Vector3, ClientId, WeaponKey, DamageType, bool> TakeDamageClientRpc{
        *this, 2443148335, &Self::OnHitAnnounced};
    engine::ClientCall<float, Vector3, ClientId, ClientId, WeaponKey, DamageType, bool> OnDiePlayerClientRpc{
        *this, 3300821701, &Self::OnDeathAnnounced};
    engine::ClientCall<Vector3, float, float> RespawnClientRpc{*this, 3329270972, &Self::OnRespawnAnnounced};

    void OnDamageDealt(float damage, Vector3 position, ClientId targetID, WeaponKey weaponKey, DamageType damageType);
    void OnDamageSuffered(float damage, Vector3 position, ClientId, WeaponKey weaponKey, DamageType damageType);
    bool MayDeal(const Hit& hit) const;
    void Deal(const Hit& hit, ClientId targetID);
    bool CanBeHurt() const { return IsAlive() && !immortal.Value(); }
    void TakeHit(const Hit& hit, PlayerNetworkShooter& attacker);
    engine::Routine AwaitReport();
    /// Has the room count the deaths that no client has reported yet.
    void SettleDeaths();
    ClientId ChooseAssist(ClientId killer) const;
    void MoveRatings(PlayerNetworkShooter& killer, ClientId assistId);
    engine::Routine Regenerate();
    void OnRespawnRequested(Vector3 position, float bodyRotateY, float headRotateX);
    engine::Routine RespawnLater(Vector3 position, float bodyRotateY, float headRotateX);
    engine::Ref<PlayerNetworkShooter> FindInRoom(ClientId client) const;

    void ShowImmortal(bool value);
    void ShowRegeneration(int32_t delayRegenMS);
    void ShowFullHealth();
    void OnHitAnnounced(float damage, Vector3 position, ClientId fromId, WeaponKey weaponKey, DamageType damageType,
                        bool fromOwner);
    void OnDeathAnnounced(float damage, Vector3 position, ClientId fromId, ClientId assistId, WeaponKey weaponKey,
                          DamageType damageType, bool fromOwner);
    void OnRespawnAnnounced(Vector3 position, float bodyRotateY, float headRotateX);
    void TakeDamageClient(const Hit& hit);
    void ApplyDeath(Death death);
    void ApplyPendingRespawn();
    engine::Routine ReportOwnerDeath();

    // On the server
    ShooterRules _rules{*this};
    std::vector<std::pair<Hit, ClientId>> _hitsOfNextShot;  ///< with their targets
    /// Since the last death or respawn, in the order of the first hits.
    std::vector<std::pair<ClientId, float>> _damageValueByNetworkID;
    engine::RoutineId _regeneration = 0;
    engine::RoutineId _awaitReport = 0;
    engine::RoutineId _respawnLater = 0;
    std::optional<Death> _pendingDeath;  ///< these two wait for the body
    std::optional<Respawn> _pendingRespawn;
    std::optional<ClientId> _confirmedAssist;  ///< from the server's death confirmation until it is reported
    engine::RoutineId _reportOwnerDeath = 0;

    // Relay

    engine::ServerCall<Vector3, float, float> ForceSetPositionServerRpc{*this, 1874219085, &Self::RelayPosition,
                                                                        ownerOnly};
    engine::ServerCall<int32_t, Vectors> SendRemoteMessageServerRpc{*this, 195854305, &Self::RelayMessage};
    engine::ClientCall<Vector3, float, float> ForceSetPositionNotOwnerRpc{*this, 185791565, &Self::ShowPosition};
    engine::ClientCall<WeaponKey, int32_t, uint32_t, Vectors> SendShotDataClientRpc{*this, 780398913, &Self::ShowShot};
    engine::ClientCall<uint32_t, Vectors> ReleaseBulletByIndexClientRpc{*this, 832816531, &Self::ShowBulletEnd};
    engine::ClientCall<> OnWeaponReloadClientRpc{*this, 3207542516, &Self::ShowReload};
    engine::ClientCall<int32_t, Vectors> ReceiveRemoteMessageOwnerRpc{*this, 879418749, &Self::ReceiveMessage};

    void RelayShot(WeaponKey weapon, int32_t attackId, uint32_t index, const Vectors& vectors,
                   engine::Ref<NetworkRoom> room, uint32_t epoch);
    void RelayBulletEnd(uint32_t index, const Vectors& vectorData);
    void RelayReload();
    void TakeSkin(int32_t index);
    void RelayPosition(Vector3 position, float bodyRotateY, float headRotateX);
    void RelayMessage(engine::Sender sender, int32_t id, const Vectors& data);

    void ShowShot(WeaponKey weapon, int32_t attackId, uint32_t index, const Vectors& vectors);
    void ShowBulletEnd(uint32_t index, const Vectors& vectorData);
    void ShowReload();
    void ShowPosition(Vector3 position, float bodyRotateY, float headRotateX);
    void ReceiveMessage(int32_t id, const Vectors& data);
    void OnWeaponSetChanged(const engine::ListChange<NetworkWeaponId>& change);
    void ShowWeaponSet();

    // Rewards

    float _cashBufferServer = 0;
    float _hardCurrencyBufferServer = 0;
    float _ratingBufferServer = 0;
    int32_t _pinaltyRatingClient = 0;
    bool _firstApply = true;
};
