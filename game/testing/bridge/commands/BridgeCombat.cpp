/*
 * Keeps a bounded journal of health changes and answers the agent's questions about the fighters
 * in the room. Tick looks for shooters and subscribes to their health. Each change then runs
 * through OnHealth and Add into the ring, which health.events reads page by page. Me and Players
 * don't use the journal: they read the live objects when asked. Whatever concerns other players,
 * and teleporting too, depends on OthersAllowed. The ring and the list of watched shooters are
 * function statics shared by these functions, and Uninstall empties only the list.
 */
#include "game/testing/bridge/commands/BridgeCombat.h"

#include "engine/math/Rounding.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Numbers.h"
#include "game/character/NewPlayerBuff.h"
#include "game/character/OwnerShooterController.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/profile/DataBase.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeRing.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/bridge/commands/BridgeNet.h"

using engine::Json;
using engine::Ref;
using engine::RoundToEven;
using engine::Scenes;

namespace {

constexpr int DefaultCount = 30;
constexpr int MaxCount = 300;
constexpr double ScanSeconds = 1;
constexpr const char* OthersHidden = "только на Dev и в редакторе";

// Holds at most 500 records. The ring is allocated once and not deleted, so no static destructor
// takes it away while the program exits.
BridgeRing<BridgeCombat::HealthChange, 500>& Changes() {
    static auto& ring = *new BridgeRing<BridgeCombat::HealthChange, 500>("журнала");
    return ring;
}

/// Never reveal the positions of players who did not agree to a test.
bool OthersAllowed() { return GameLaunchConfiguration::IsDevConfigs(); }

// OnHealth has already replaced infinite values, so the subtraction stays finite: a fall from 100
// to minus infinity is stored as 100 and 0 and gives a delta of -100.
Json ChangeToJson(const BridgeCombat::HealthChange& change) {
    return {{"seq", change.seq},
            {"t", RoundToEven(change.time, 2)},
            {"clientId", change.clientId},
            {"playerId", BridgeNet::TextOrNull(change.playerId)},
            {"me", change.isMe},
            {"before", RoundToEven(change.before, 2)},
            {"after", RoundToEven(change.after, 2)},
            {"delta", RoundToEven(double(change.after) - change.before, 2)},
            {"myDamageBuff", engine::ShortNumber(change.myDamageBuff)}};
}

Json HealthEvents(const BridgeArgs& args) {
    // The me argument can only narrow the answer. Where others aren't allowed, me=0 still shows
    // nothing but the player's own records.
    const bool showsOthers = OthersAllowed() && !args.Bool("me");
    const auto isShown = [showsOthers](const auto& change) { return showsOthers || change.isMe; };
    Json answer = Changes().Page(args, DefaultCount, MaxCount, "events", isShown, ChangeToJson);
    // Tells the reader that records were held back, so a short page isn't taken for a room where
    // nobody else was hit.
    if (!OthersAllowed()) answer["others"] = OthersHidden;
    return answer;
}

// The subscription lives as long as its entry in the list, so erasing the entry is what ends the
// watching.
struct Watch {
    Ref<PlayerNetworkShooter> shooter;
    engine::Subscription health;
};

std::vector<Watch>& Watched() {
    static auto& watched = *new std::vector<Watch>;
    return watched;
}

/// What a deadly place takes is infinite, which JSON can't express.
float Finite(float health) { return std::isfinite(health) ? health : 0; }

// The multiplier belongs to the local player at this moment, whichever shooter changed. The time
// isn't set here because Add stamps it.
void OnHealth(const PlayerNetworkShooter& shooter, float before, float after) {
    BridgeCombat::Add({.clientId = shooter.OwnerClientId(),
                       .playerId = shooter.userInfo.Value().value_or(UserInfo{}).id,
                       .isMe = shooter.IsOwner(),
                       .before = Finite(before),
                       .after = Finite(after),
                       .myDamageBuff = NewPlayerBuff::CurrentDamageMultiplier()});
}

// Adds the four score fields from the first spawned room that has a row for this client. Without
// such a row the keys are left out and not set to zero.
void AddScore(Json& player, uint64_t clientId) {
    for (const Ref<NetworkRoomDeathmatch>& room : Scenes::FindAll<NetworkRoomDeathmatch>()) {
        const auto row = std::ranges::find(room->raiting, clientId, &NetworkRaitingValues::NetworkID);
        if (!room->IsSpawned() || row == room->raiting.end()) continue;
        player.update({{"kills", row->Win}, {"deaths", row->Lose}, {"assists", row->Assist}, {"score", row->Score}});
        return;
    }
}

Json Buff() {
    Json buff = {{"damage", engine::ShortNumber(NewPlayerBuff::CurrentDamageMultiplier())},
                 {"aim", engine::ShortNumber(NewPlayerBuff::CurrentAimMultiplier())}};
    if (!DataBase::HasPlayerData()) return buff;
    const NewPlayerBuffData& data = DataBase::PlayerData().progress.newPlayerBuff;
    // The longer list decides how many matches the buff covers. With 5 damage multipliers, 3 aim
    // multipliers and 2 started matches, 3 are left; with 7 started matches the difference is -2
    // and is reported as 0.
    const auto matches = int32_t(std::max(data.multipliers.size(), data.aimMultipliers.size()));
    buff["startedMatches"] = data.startedMatches;
    buff["left"] = std::max(0, matches - data.startedMatches);
    // The key appears with the first element, so an empty list leaves "multipliers" out of the
    // answer.
    for (float multiplier : data.multipliers) buff["multipliers"].push_back(engine::ShortNumber(multiplier));
    return buff;
}

Json Other(const PlayerNetworkShooter& shooter) {
    const std::optional<UserInfo>& user = shooter.userInfo.Value();
    // Prefers the remote position and falls back to the scene object's own when there is none. The
    // same value serves the distance below, so the two fields agree.
    const engine::Vector3 position = shooter.TryGetRemotePosition().value_or(shooter.Object().Position());
    Json player = {{"clientId", shooter.OwnerClientId()},
                   {"playerId", user ? Json(user->id) : Json()},
                   {"name", user ? Json(user->name) : Json()},
                   {"rating", user ? Json(user->rating) : Json()},
                   {"mode", engine::EnumName(shooter.currentShooterMode.Value())},
                   {"health", RoundToEven(Finite(shooter.currentHealth.Value()), 1)},
                   {"alive", shooter.IsAlive()},
                   {"immortal", shooter.immortal.Value()},
                   {"position", BridgeGame::Position(position)}};
    // Without a local body there is nothing to measure from, and the distance is left out.
    if (const auto body = BridgeGame::Body()) {
        player["distance"] = RoundToEven(engine::Distance(body->Position(), position), 1);
    }
    AddScore(player, shooter.OwnerClientId());
    return player;
}

/// Lets a test meet an opponent without finding a way through the map.
Json Teleport(const BridgeArgs& args) {
    // Checked before the player is even looked up, so a refused build gets this answer whatever
    // the state of the match.
    if (!OthersAllowed()) throw BridgeException(OthersHidden, 409);
    const auto player = Scenes::FindFirst<OwnerShooterController>();
    if (!player || !player->IsAlive()) throw BridgeException("живого игрока с оружием нет", 409);
    const engine::Vector3 position{args.Float("x"), args.Float("y"), args.Float("z")};
    player->ForceSetPositionFromGame(position, args.Float("yaw"), 0);
    return {{"position", BridgeGame::Position(position)}};
}

}  // namespace

// The first call scans at once, because nextScan starts at zero. A shooter that appears between
// scans is noticed up to a second later, and its health changes before that aren't in the journal.
void BridgeCombat::Tick() {
    static double nextScan = 0;
    if (engine::Time::UnscaledNow() < nextScan) return;
    nextScan = engine::Time::UnscaledNow() + ScanSeconds;
    // Entries whose shooter no longer exists go first, so the list doesn't grow from match to
    // match.
    std::erase_if(Watched(), [](const Watch& watch) { return !watch.shooter; });
    for (const Ref<PlayerNetworkShooter>& shooter : Scenes::FindAll<PlayerNetworkShooter>()) {
        // A second subscription to the same shooter would write each of its changes twice.
        if (std::ranges::count(Watched(), shooter, &Watch::shooter) > 0) continue;
        // Captured by value, since the loop's reference ends with the iteration while the callback
        // stays subscribed.
        const auto record = [shooter](float before, float after) { OnHealth(*shooter, before, after); };
        Watched().push_back({shooter, shooter->currentHealth.Changed().Subscribe(record)});
    }
}

// The next scan in Tick subscribes to the shooters again, so ticking has to stop as well for the
// watching to stay off.
void BridgeCombat::Uninstall() { Watched().clear(); }

// Overwrites any time the caller has set, so all records use the host's uptime and can be
// compared.
void BridgeCombat::Add(HealthChange change) {
    change.time = BridgeHost::Uptime();
    Changes().Add(std::move(change));
}

// Not subject to OthersAllowed, as it tells only about the local player. Infinite health is shown
// as 0.
Json BridgeCombat::Me() {
    const Ref<PlayerNetworkShooter> shooter = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!shooter) return {};
    Json me = {{"clientId", shooter->OwnerClientId()},
               {"health", RoundToEven(Finite(shooter->currentHealth.Value()), 1)},
               {"maxHealth", int(PlayerNetworkShooter::MaxHP)},
               {"immortal", shooter->immortal.Value()}};
    AddScore(me, shooter->OwnerClientId());
    me["buff"] = Buff();
    return me;
}

Json BridgeCombat::Players() {
    // The answer is then a string in place of the array, so a reader has to check its type first.
    if (!OthersAllowed()) return OthersHidden;
    Json players = Json::array();
    for (const Ref<PlayerNetworkShooter>& shooter : Scenes::FindAll<PlayerNetworkShooter>()) {
        if (shooter->IsSpawned() && !shooter->IsOwner()) players.push_back(Other(*shooter));
    }
    return players;
}

// Only makes the commands known. The journal stays empty until Tick has found shooters.
void BridgeCombat::Register() {
    BridgeCommands::Add(
        "health.events",
        "[since=<seq> run=<run из курсора>] [count=30] [me=1] - изменения здоровья игроков комнаты по порядку: before, "
        "after, delta, myDamageBuff - множитель усиления новичка у меня в этот момент; lost - сколько записей "
        "вытеснено после since. Проверка урона: delta цели (me=false) против урона оружия из конфига; усиление "
        "действует только на мой исходящий урон. delta склеивает попадания одного сетевого тика (дробь, несколько "
        "стрелков). Чужие игроки - только на Dev и в редакторе, иначе только свои записи",
        HealthEvents);
    BridgeCommands::Add("player.teleport",
                        "x=<м> y=<м> z=<м> [yaw=0] - перенести своего бойца; только на Dev и в редакторе", Teleport);
}
