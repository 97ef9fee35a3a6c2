// A room's remote calls: their wire ids, who handles them, and how often a client may make them.
#include "game/match/objects/RoomObjectClient.h"
#include "game/match/objects/RoomObjectServer.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/rooms/Room.h"

using namespace engine;

namespace {

// Inclusive: ListDestroyed takes an index of 999'999 and drops 1'000'000.
constexpr int32_t lastDestructibleIndex = 999'999;
// Bounds the growth of destructibleIndexes, to which ListDestroyed only adds.
constexpr size_t mostDestroyed = 16'384;
constexpr int32_t lastAttackId = 16;

// At most `limit` calls in a window of `period`, in the unit of ServerTime. `{8}` keeps the
// default period of 1, while `{1, 5}` allows one call in a window of 5.
struct Budget {
    int32_t limit;
    double period = 1;
};

/// With a reserve for what a line that has stalled delivers at once.
Budget BudgetOf(NetworkRoom::CallKind kind) {
    using enum NetworkRoom::CallKind;
    switch (kind) {
        case Profile: return {8};
        case Object: return {128};
        case Event:
        case Removal: return {512};
        case Snapshot: return {2048};
        case Replay: return {1, 5};
        case Destruction: return {1024};
        case Trigger:
        case IntTrigger: return {128};
        case Attack: return {256};
        case Vote: return {16};
    }
    // A kind without a case gets no calls at all, because in AllowWeaponRpc a count of 0 already
    // reaches a limit of 0.
    return {0};
}

// Adapts a method of one of the two side objects to a handler that takes the NetworkRoom first,
// and drops that argument. The lambda keeps a raw pointer, so the side object must live as long as
// the call that holds the lambda.
template <class Side, class... Args>
auto HandledBy(const std::unique_ptr<Side>& side, void (Side::*handler)(Args...)) {
    return [side = side.get(), handler](NetworkRoom&, Args... arguments) { (side->*handler)(std::move(arguments)...); };
}

}  // namespace

// Members are initialised in the order the class declares them, whatever the order here. The two
// side objects must therefore be declared before the calls, since HandledBy reads their pointers
// at once. The number given to each call is its id on the wire, so both ends have to agree on it.
NetworkRoom::NetworkRoom()
    : _objectServer(std::make_unique<RoomObjectServer>(*this)),
      _objectClient(std::make_unique<RoomObjectClient>(*this)),
      RegisterWeaponProfileServerRpc(*this, 4282913439, HandledBy(_objectServer, &RoomObjectServer::RegisterProfile)),
      ReceiveWeaponProfileClientRpc(*this, 12999834, HandledBy(_objectClient, &RoomObjectClient::ReceiveProfile)),
      RegisterWeaponObjectServerRpc(*this, 2880377583, HandledBy(_objectServer, &RoomObjectServer::RegisterObject)),
      ConfirmRoomInteractableIndexClientRpc(*this, 2370542528,
                                            HandledBy(_objectClient, &RoomObjectClient::ConfirmInteractableIndex)),
      ActivateRoomPortalServerRpc(*this, 123421208, HandledBy(_objectServer, &RoomObjectServer::ActivatePortal)),
      UpdateWeaponObjectServerRpc(*this, 3853172706, HandledBy(_objectServer, &RoomObjectServer::UpdateObject)),
      UpdateWeaponEventServerRpc(*this, 1356729555, HandledBy(_objectServer, &RoomObjectServer::UpdateEvent)),
      ReceiveWeaponEventClientRpc(*this, 2173007783, HandledBy(_objectClient, &RoomObjectClient::ReceiveEvent)),
      RemoveWeaponObjectServerRpc(*this, 2696492541, HandledBy(_objectServer, &RoomObjectServer::RemoveObject)),
      RemoveWeaponObjectClientRpc(*this, 2702949781, HandledBy(_objectClient, &RoomObjectClient::RemoveObject)),
      RequestWeaponObjectsServerRpc(*this, 3683849172, HandledBy(_objectServer, &RoomObjectServer::Replay)),
      ReceiveWeaponObjectClientRpc(*this, 4277999448, HandledBy(_objectClient, &RoomObjectClient::ReceiveObject)),
      RemoveOwnerWeaponObjectsClientRpc(*this, 1963716916, HandledBy(_objectClient, &RoomObjectClient::RemoveOwner)),
      AddIndexToDestructibleListServerRpc(*this, 2089195200, &NetworkRoom::ListDestroyed),
      TriggerInteractableVoidServerRpc(*this, 1309437028, &NetworkRoom::RelayVoidTrigger),
      TriggerInteractableVoidClientRpc(*this, 3033732706, &NetworkRoom::ReceiveVoidTrigger),
      TriggerInteractableIntServerRpc(*this, 169991050, &NetworkRoom::RelayIntTrigger),
      TriggerInteractableIntClientRpc(*this, 1150805762, &NetworkRoom::ReceiveIntTrigger) {}

// Defined where both side classes are complete types, which unique_ptr needs in order to delete
// them.
NetworkRoom::~NetworkRoom() = default;

// Without a server room nobody is a member, so AllowWeaponRpc then refuses every client.
bool NetworkRoom::IsWeaponObjectMember(ClientId client) const {
    return _serverRoom && _serverRoom->Players().Contains(client);
}

bool NetworkRoom::AllowWeaponRpc(ClientId client, CallKind kind) {
    if (!IsWeaponObjectMember(client)) return false;
    const auto [limit, period] = BudgetOf(kind);
    const double now = Manager()->ServerTime();
    // An existing budget is left as it is; only the first call of this client and kind starts one
    // at the current time.
    CallBudget& budget = _weaponRpcBudgets.try_emplace({client, kind}, CallBudget{now, 0}).first->second;
    // The window runs from its first call, and refused calls don't prolong it.
    if (now - budget.since >= period) budget = {now, 0};
    if (budget.count >= limit) return false;
    ++budget.count;
    return true;
}

// Weapon objects

bool NetworkRoom::IsRoomWeapon(WeaponKey weapon) {
    using enum WeaponKey;
    constexpr std::array weapons{GrenadeLauncher, PaintballGun, RPG,       Slingshot,       Grenade,
                                 PortalGun,       Molotov,      Bow,       FlashGrenade,    SmokeGrenade,
                                 JumpPadPlacer,   PortalGem,    FreezeRay, SubspaceTripmine};
    return std::ranges::count(weapons, weapon) > 0;
}

// A state without a snapshot, or with a negative remaining lifetime, does not expire. With 3 left
// in a snapshot taken at 20, the object expires once ServerTime reaches 23.
bool NetworkRoom::WeaponObjectExpired(const RoomWeaponObjectState& state) const {
    return state.hasSnapshot && state.remainingLifetime >= 0 &&
           Manager()->ServerTime() - state.snapshotTime >= state.remainingLifetime;
}

// The epoch, the membership and the attack id are checked before the budget, so a call that fails
// those costs nothing. One that fails only the weapon's rules has already been counted.
bool NetworkRoom::CanRelayWeaponAttack(const GameModePlayer& player, WeaponKey weapon, int32_t attackId, uint32_t index,
                                       const Vectors& data, uint32_t epoch) {
    // The last attacks of a duel's round still reach the others, who would hear a saw run on otherwise.
    if (!_serverRoom || !IsEpochOfVariant(epoch)) return false;
    const RoomPlayers::Member* member = _serverRoom->Players().Find(player.OwnerClientId());
    // The room must list this very player object under the client's id; another object with the
    // same owner is turned down. Attack ids run from 0 to lastAttackId, both included.
    if (!member || member->player.Get() != &player || attackId < 0 || attackId > lastAttackId) return false;
    if (!AllowWeaponRpc(member->client, CallKind::Attack)) return false;
    // An attack that breaks the weapon's rules goes to Refuse, whose return value then becomes the
    // answer.
    return RoomWeaponObjectRules::Attack(weapon, index, data) ||
           Refuse(member->client, ShooterRules::Call::Attack, weapon);
}

// False for a client outside the room or without a server room; otherwise the player object
// decides.
bool NetworkRoom::MayAttack(ClientId client, WeaponKey weapon) const {
    const RoomPlayers::Member* member = _serverRoom ? _serverRoom->Players().Find(client) : nullptr;
    return member && member->player->MayAttack(weapon);
}

// Passes the matter to the rules kept by the client's shooter and returns their verdict, or false
// when the client has no shooter.
bool NetworkRoom::Refuse(ClientId client, ShooterRules::Call call, WeaponKey weapon) {
    const Ref<PlayerNetworkShooter> shooter = MultiplayerManager::TryGetPlayerShooter(client);
    return shooter && shooter->Rules().Refuse(call, "nonsense", weapon);
}

uint32_t NetworkRoom::PublishWeaponObject(WeaponOwner& weapon, uint32_t index, int32_t attackId, Vectors creation) {
    return _objectClient->Publish(weapon, index, attackId, std::move(creation));
}

Event<>& NetworkRoom::RoomWeaponObjectsCleared() {
    // Created on first use and never freed, so it still exists for whatever unsubscribes while the
    // program shuts down.
    static auto& event = *new Event<>;
    return event;
}

Event<uint32_t, WeaponKey, int32_t, uint32_t>& NetworkRoom::OwnerRoomInteractableIndexChanged() {
    static auto& event = *new Event<uint32_t, WeaponKey, int32_t, uint32_t>;
    return event;
}

// A process that is both server and client runs both updates, the server's first.
void NetworkRoom::OnUpdate() {
    if (IsServer()) _objectServer->Update();
    if (IsClient()) _objectClient->Update();
}

// Dropping the budgets too means that every client starts the next variant with full ones.
void NetworkRoom::ClearWeaponObjects() {
    _objectClient->Clear();
    _objectServer->Clear();
    _weaponRpcBudgets.clear();
}

void NetworkRoom::RemovePlayerWeaponObjects(ClientId owner) {
    // The map's key is the pair of client and kind, so `first.first` is the client, and all of its
    // kinds go at once.
    std::erase_if(_weaponRpcBudgets, [&](const auto& budget) { return budget.first.first == owner; });
    _objectServer->RemovePlayerWeaponObjects(owner);
}

// Destructibles and interactables

void NetworkRoom::ListDestroyed(Sender sender, int32_t index, uint32_t epoch) {
    // What breaks as a duel's next round begins stays broken, or it would be cover for one of the two only.
    if (index < 0 || index > lastDestructibleIndex || !IsEpochOfVariant(epoch)) return;
    // A full list is noticed before the budget is touched, so calls that come after that cost
    // nothing.
    if (destructibleIndexes.Count() >= mostDestroyed || !AllowWeaponRpc(sender.client, CallKind::Destruction)) return;
    // A repeated index changes nothing, though it has used up one call of the budget.
    if (!destructibleIndexes.Contains(index)) destructibleIndexes.Add(index);
}

// Sends the current epoch along, so that the server can drop a trigger that arrives after the
// epoch has moved on.
void NetworkRoom::TriggerInteractableVoidRpc(int32_t index) {
    if (IsClient()) TriggerInteractableVoidServerRpc(index, WeaponObjectEpoch());
}

void NetworkRoom::RelayVoidTrigger(Sender sender, int32_t index, uint32_t epoch) {
    // Unlike ListDestroyed, this wants the exact current epoch, so a trigger from before a change
    // is lost.
    if (index < 0 || epoch != WeaponObjectEpoch() || !AllowWeaponRpc(sender.client, CallKind::Trigger)) return;
    // The sender's id travels with the broadcast so that ReceiveVoidTrigger can tell the sender's
    // own trigger from the others'.
    TriggerInteractableVoidClientRpc(index, sender.client, epoch);
}

void NetworkRoom::ReceiveVoidTrigger(int32_t index, uint64_t sender, uint32_t epoch) {
    // The epoch is compared again on arrival, because it may have changed on the way. The client
    // that sent the trigger does not raise the event for it.
    if (epoch == WeaponObjectEpoch() && sender != Manager()->LocalClientId()) OnTriggerInteractableVoid.Raise(index);
}

void NetworkRoom::TriggerInteractableIntRpc(int32_t index, int32_t value) {
    if (IsClient()) TriggerInteractableIntServerRpc(index, value, WeaponObjectEpoch());
}

// Takes the same path as the void trigger, but counts as a kind of its own: using up one budget
// leaves the other untouched.
void NetworkRoom::RelayIntTrigger(Sender sender, int32_t index, int32_t value, uint32_t epoch) {
    if (index < 0 || epoch != WeaponObjectEpoch() || !AllowWeaponRpc(sender.client, CallKind::IntTrigger)) return;
    TriggerInteractableIntClientRpc(index, value, sender.client, epoch);
}

void NetworkRoom::ReceiveIntTrigger(int32_t index, int32_t value, uint64_t sender, uint32_t epoch) {
    if (epoch != WeaponObjectEpoch() || sender == Manager()->LocalClientId()) return;
    OnTriggerInteractableInt.Raise(index, value);
}
