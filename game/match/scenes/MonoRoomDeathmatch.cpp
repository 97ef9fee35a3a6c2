/*
 * Runs a Deathmatch on one client. Init subscribes to the room and republishes its timer and
 * scoreboard as events for the HUD. The first spawn point comes from FirstPointOf, which every
 * client computes alike from the room id and the scoreboard, without asking the others. Later ones
 * come from GetStartPlayerPoint, which goes by where the others are seen now, and OnRespawn
 * corrects a clash afterwards. All of them rely on SpawnPoints never returning an empty list.
 */
#include "game/match/scenes/MonoRoomDeathmatch.h"

#include "engine/math/Random.h"
#include "engine/ui/Label.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/base/inhouse/StringExtensions.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerShooterController.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/scenes/LocalShooter.h"
#include "game/match/scenes/StartAnalytics.h"
#include "game/profile/DataBase.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

Task<> MonoRoomDeathmatch::Init() {
    co_await MonoRoom::Init();
    const Ref<NetworkRoomDeathmatch> room = networkRoom().As<NetworkRoomDeathmatch>();
    FollowRoom();
    PlayerProgress& progress = DataBase::PlayerData().progress;
    // Saved only when something was unlocked, so later matches don't write the progress again.
    if (progress.gameModeLock.TryUnlockAfterDeathmatch()) progress.Save();

    const ClientId me = LocalShooter::Get().OwnerClientId();
    Keep(LocalShooter::Get().LocalOwnerOnDie.Subscribe(
        [room, me](ClientId killer, ClientId assist, WeaponKey weapon, DamageType type) {
            room->OnPlayerDieServerRpc(killer, me, assist, int32_t(weapon), int32_t(type));
        }));
    Keep(LocalShooter::Get().OwnerShooterControllerInstance()->OnRespawnEvent.Subscribe([this] { OnRespawn(); }));
    Keep(room->timer.Changed().Subscribe([this](int32_t, int32_t seconds) { ShowTime(seconds); }));
    // The time at entry goes to GameShoteorStatus only. The label and OnUpdateGameTimer get their
    // first value with the next change.
    GameShoteorStatus::SetTime(room->timer.Value());
    // The hint depends on both count and status, so either change runs the same check, which reads
    // both afresh.
    Follow(room->currentPlayersCount, [this](int32_t) { ShowWhetherAlone(); });
    Follow(room->shooterStatus, [this](ShooterModeStatus) { ShowWhetherAlone(); });
    // Takes any arguments, so that it serves the subscription as well as the direct call below.
    // The rows are copied at the moment of the change, and the routine doesn't depend on the list
    // afterwards.
    const auto publish = [this, room](auto&&...) {
        StartRoutine(PublishScoreboard({room->raiting.begin(), room->raiting.end()}));
    };
    Keep(room->raiting.Changed().Subscribe(publish));
    publish();
    ReportModeStarted(Mode());
}

void MonoRoomDeathmatch::ShowWhetherAlone() const {
    const NetworkRoomDeathmatch& room = *networkRoom().As<NetworkRoomDeathmatch>();
    _aloneHint->SetActive(room.shooterStatus.Value() == ShooterModeStatus::GameRun &&
                          room.currentPlayersCount.Value() < 2);
}

void MonoRoomDeathmatch::ShowTime(int32_t seconds) {
    _timerText->SetText(Quorvane::StringExtensions::ToMinSecFormat(seconds));
    OnUpdateGameTimer.Raise(seconds);
    GameShoteorStatus::SetTime(seconds);
}

/// A new row arrives a moment before its shooter.
Routine MonoRoomDeathmatch::PublishScoreboard(Scoreboard rows) {
    co_yield {};
    // Stored before the event is raised, so a listener that reads lastRating() finds the same
    // rows.
    _lastRating = std::move(rows);
    MatchAnalytics::RatingChanged(_lastRating, MultiplayerManager::GetMyNetworkID());
    UpdateRating.Raise(_lastRating);
}

void MonoRoomDeathmatch::SetStartPlayerPosition() {
    // The body has waited at the origin, which may be inside a wall or a hazard of this map: it can't stay there until
    // the server answers.
    const SceneObject& point = FirstPointOf(LocalShooter::Get().OwnerClientId());
    // The move bridges the time until the server's respawn, and both use one point so that the
    // body doesn't jump.
    LocalShooter::MoveTo(point);
    LocalShooter::RespawnAt(point);
}

/// In the order in which they are dealt: one at random, then always the farthest from those before it.
static MapSpawnPoints::Points Spread(MapSpawnPoints::Points points, Random random) {
    // Needs at least one point, which SpawnPoints guarantees.
    std::swap(points.front(), points[size_t(random.Range(0, int(points.size())))]);
    for (auto next = points.begin() + 1; next != points.end(); ++next) {
        const auto distance = [&](const Ref<SceneObject>& point) {
            float nearest = std::numeric_limits<float>::infinity();
            for (auto dealt = points.begin(); dealt != next; ++dealt) {
                nearest = std::min(nearest, Distance(point->Position(), (*dealt)->Position()));
            }
            return nearest;
        };
        // Takes the point whose nearest dealt neighbour is farthest away. With points at 0, 4, 7
        // and 10 on a line and 0 dealt first, 10 follows, then 4 (4 away from 0) before 7 (3 away
        // from 10). Of equals the first wins, so the order is the same for the same input.
        std::iter_swap(next, std::ranges::max_element(next, points.end(), {}, distance));
    }
    return points;
}

SceneObject& MonoRoomDeathmatch::FirstPointOf(ClientId client) {
    const NetworkRoomDeathmatch& room = *networkRoom().As<NetworkRoomDeathmatch>();
    uint64_t seed = 0;
    // The same room id gives each client the same seed, and so the same order: "ab" gives 97 * 31
    // + 98 = 3105. The cast matters because char is signed on some platforms only, which would
    // change the seed for letters beyond ASCII. Overflow just wraps around.
    for (const char letter : room.RoomId()) seed = seed * 31 + uint8_t(letter);
    const MapSpawnPoints::Points points = Spread(SpawnPoints(), Random(seed));

    const bool isStart = room.HasWaited() && HasJustStarted();
    const auto row = std::ranges::find(room.raiting, client, &NetworkRaitingValues::NetworkID);
    // A client without a row yet has no share in the dealt points.
    if (row == room.raiting.end()) return GetStartPlayerPoint();
    // Each row owns every Count-th point, so no two rows share one while the count is the same.
    // With 3 rows and 8 points, row 1 tries 1, 4 and 7. A row beyond the last point gets none and
    // falls through to the general choice.
    for (auto index = size_t(row - room.raiting.begin()); index < points.size(); index += room.raiting.Count()) {
        // At the start the others' positions say nothing yet, so the first point is taken
        // unchecked.
        if (isStart || DistanceToOthers(*points[index]) >= _freeSpawnRadius) return *points[index];
    }
    return GetStartPlayerPoint();
}

SceneObject& MonoRoomDeathmatch::GetStartPlayerPoint() {
    const MapSpawnPoints::Points& points = SpawnPoints();
    if (const Ref<SceneObject> point = PickFreePoint(points)) return *point;
    // With every point occupied, the one whose nearest player is farthest away is the best left.
    // The list isn't empty, so there is an element to dereference.
    return **std::ranges::max_element(points, {}, [](const auto& point) { return DistanceToOthers(*point); });
}

bool MonoRoomDeathmatch::HasJustStarted() const {
    constexpr int32_t startSeconds = 8;  // as long as players are protected
    const int32_t matchSeconds = GameSettings::deathmatchConfig().value().dethmatchTime;
    // The timer counts down: in a match of 300 seconds this holds from 300 to 293 and ends at 292.
    return networkRoom().As<NetworkRoomDeathmatch>()->timer.Value() > matchSeconds - startSeconds;
}

/// Two who respawn at once may have picked the same point, as neither saw the other there. The later one moves.
void MonoRoomDeathmatch::OnRespawn() {
    constexpr float sameSpot = 1;
    // The dealt points are already distinct then, and the positions seen could cause a needless
    // move.
    if (HasJustStarted()) return;
    const SceneObject& body = LocalShooter::Get().OwnerShooterControllerInstance()->Object();
    if (DistanceToOthers(body) < sameSpot) LocalShooter::MoveTo(GetStartPlayerPoint());
}

const MapSpawnPoints::Points& MonoRoomDeathmatch::SpawnPoints() const {
    // Callers take the first or the largest element without a check, so an empty list must end
    // here.
    if (!map() || !map()->mapSpawnPoints() || map()->mapSpawnPoints()->deathmatchSpawnPoints.empty()) {
        throw std::logic_error("MonoRoomDeathmatch: deathmatch spawn points are not set");
    }
    return map()->mapSpawnPoints()->deathmatchSpawnPoints;
}
