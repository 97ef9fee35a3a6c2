/*
 * Plays by rolling dice, at most ten turns a second. Each turn of PlayUntil stores the client's
 * state through Look, and the other methods decide from that copy with Seen, so a command may come
 * too late for what it was meant for. Try therefore reports a refusal as false, and the counters
 * add its result, so that refused commands count as 0. Being stuck is judged by the time since the
 * situation last changed.
 */
#include "tests/system/support/RandomPlayer.h"

#include "game/base/terms/WeaponKey.h"

#include <boost/mp11/algorithm.hpp>

#include <thread>

namespace engine::test {

using namespace std::chrono;

// Patience must be the shorter of the two: a player that waits in a room leaves it after 30
// seconds, long before 120 seconds without a change end the test.
static constexpr double stuckSeconds = 120, patienceSeconds = 30;

void RandomPlayer::PlayUntil(Clock::time_point end) {
    // Starting anew here keeps the time between two calls from counting as being stuck.
    for (_changedAt = Clock::now();; std::this_thread::sleep_for(100ms)) {
        Look();
        // After the end the loop goes on, but only to get home: it clicks the results away or
        // leaves the match, and returns once the flow is back in the lobby.
        const bool isOver = Clock::now() > end;
        if (Seen("/net/flow") == "Lobby") {
            if (isOver) return;
            // The results are looked for before the room, so a finished match gets no more moves
            // even while the place is still "match".
            ChooseMode();
        } else if (ReadReward()) {
            if (isOver || Chance(0.1)) TryClick("Results.ToLobby");
        } else if (Seen("/place") == "match") {
            isOver ? void(Try("match.leave")) : PlayInRoom();
        }
        // One turn in 125 on average. With 100 ms of sleep in each, that is a cut every 12.5
        // seconds or more.
        if (!isOver && Chance(0.008)) CutLink();
    }
}

bool RandomPlayer::Try(const std::string& command, const Json& arguments) {
    // An answer without "ok" counts as a refusal.
    return ParseJson(player.client.Download(command, arguments)).value("ok", false);
}

void RandomPlayer::Look() {
    _state = player.client.Call("state");
    // Only these four count as progress. Movement, shots and health don't reset the clock.
    const Json situation = Json::array(
        {Seen("/net/flow"), Seen("/net/gameServer/room/roomId"), Seen("/match/status"), Seen("/character/alive")});
    // The exchange stores the new situation and hands back the old one for the comparison.
    if (std::exchange(_situation, situation) != situation) _changedAt = Clock::now();
    if (SecondsUnchanged() > stuckSeconds) throw std::runtime_error(player.name + " is stuck: " + ToText(_state));
}

/// Mostly by the clock, so that players meet.
void RandomPlayer::ChooseMode() {
    constexpr std::array modes{"Deathmatch", "Game1vs1", "Deathmatch", "Polygon", "Deathmatch", "Game1vs1"};
    const auto minute = size_t(duration_cast<minutes>(Clock::now().time_since_epoch()).count());
    // Players in the same minute get the same mode: minute 99 gives 99 % 6 = 3, "Polygon", and
    // minute 100 gives "Deathmatch". A random pick uses the same list, so it also favours
    // "Deathmatch", with three of six places.
    const char* mode = Chance(0.25) ? Any(modes) : modes[minute % modes.size()];
    Try("input.move", {{"x", _random.Range(-1.f, 1.f)}, {"y", 1}, {"sec", 1}});
    counts[mode] += Try("match.join", {{"mode", mode}});
}

void RandomPlayer::PlayInRoom() {
    if (const Json room = Seen("/net/gameServer/room/roomId"); room.is_string())
        matchRooms.insert(room.get<std::string>());
    const bool isBored = Seen("/match/status") != "GameRun" && SecondsUnchanged() > patienceSeconds;
    if (isBored || Chance(0.003)) {
        counts["leaving"] += Try("match.leave");
        return;
    }
    // After a death, confirming the loadout is the respawn.
    if (TryClick("Hud.Loadout.Confirm") || TryClick("Hud.Respawn")) return;
    if (Seen("/character/alive") == true) Fight();
}

/// Whether the final screen is there.
bool RandomPlayer::ReadReward() {
    // A running match means that the next final screen is a new one, whose reward has yet to be
    // counted.
    if (Seen("/match/status") == "GameRun") _isRewardRead = false;
    if (Seen("/match/status") != "GameFinish" && Seen("/net/flow") != "AfterMatch") return false;
    const Json answer = player.client.Call("ui.texts", {{"under", "Final Screen/Reward/Amount"}, {"all", 1}});
    // The screen is there, but its reward has been counted or isn't shown yet. True still keeps
    // PlayUntil from playing on.
    if (_isRewardRead || answer["texts"].empty()) return true;
    for (const Json& amount : answer["texts"]) {
        const std::string text = amount["text"], path = amount["path"];
        if (!text.starts_with('+')) return true;
        // The key is the last part of the path, so one that ends in "Amount/Gem" adds to "Gem".
        // std::stoi accepts the plus sign: "+37" adds 37.
        rewards[path.substr(path.rfind('/') + 1)] += std::stoi(text);
    }
    _isRewardRead = true;
    mayHaveMissedResult = false;
    ++counts["rewards"];
    return true;
}

void RandomPlayer::Fight() {
    if (Chance(0.15)) Equip();
    if (Chance(0.3)) Try("player.equip", {{"slot", _random.Range(0, 4)}});
    if (Chance(0.04)) ChangeView();
    if (Chance(0.3)) Approach();
    if (Chance(0.5)) Try("input.move", {{"x", _random.Range(-1.f, 1.f)}, {"y", _random.Range(-1.f, 1.f)}, {"sec", 0}});
    if (Chance(0.5)) Try("input.release");
    // When the dice skip facing an opponent, or there is none to face within half a second, the
    // player looks somewhere at random instead.
    if (Chance(0.2) || !Try("input.face", {{"timeout", 0.5}})) {
        Try("input.look", {{"yaw", _random.Range(-90, 90)}, {"pitch", _random.Range(-40, 30)}, {"timeout", 0.5}});
    }
    if (Chance(0.4)) Try("input.press", {{"name", Any(std::array{"Jump", "Crouch", "Recharge", "Alt Action"})}});
    // Without arguments the command is used as a question: its answer names the weapon under which
    // the attack is counted.
    const std::string weapon = ParseJson(player.client.Download("player.equip")).value("weapon", "None");
    counts[weapon] += Try("input.press", {{"name", "Attack"}, {"sec", _random.Range(0.05f, 1.2f)}});
}

void RandomPlayer::Equip() {
    if (Seen("/match/me/immortal") == false) return;  // each weapon is loaded once in a life
    std::vector<WeaponKey> all;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<WeaponKey>>(
        [&](auto key) { all.push_back(key.value); });
    std::erase(all, WeaponKey::None);
    std::erase(all, WeaponKey::Spray);  // a number without a weapon
    // After the shuffle the first four are a random choice without duplicates.
    _random.Shuffle(all);
    Try("player.equip", {{"weapons", fmt::format("{},{},{},{}", all[0], all[1], all[2], all[3])}});
}

/// To where an opponent stands: any other place may be inside a wall.
void RandomPlayer::Approach() {
    const Json others = Seen("/match/others");
    if (others.empty()) return;
    const Json at = Any(others)["position"];
    Try("player.teleport", {{"x", at[0]}, {"y", at[1].get<double>() + 0.1}, {"z", at[2]}});
    // The teleport ends where the opponent stands, so half a second of movement takes the player
    // off that spot.
    Try("input.move", {{"x", _random.Range(-1.f, 1.f)}, {"y", -1}, {"sec", 0.5}});
}

void RandomPlayer::ChangeView() {
    const std::string view = Chance(0.5) ? "FirstPerson" : "ThirdPerson";
    if (!TryClick("Main Screen/Menu")) return;
    for (const std::string& path : {std::string("Menu.Settings"), "Settings.View." + view}) {
        Try("wait", {{"for", "ui"}, {"path", path}, {"timeout", 2}});
        // A button that didn't come within its 2 seconds is refused here and adds 0. The loop
        // below then closes windows until there is no "Close" left to click.
        counts[path] += TryClick(path);
    }
    while (TryClick("Close")) std::this_thread::sleep_for(300ms);
}

void RandomPlayer::CutLink() {
    // Noted before the cut, by the place that Look saw last. Only a reward that ReadReward has
    // counted clears it.
    if (Seen("/place") == "match") mayHaveMissedResult = true;
    if (Chance(0.6)) {
        counts["cuts"] += Try("net.disconnect", {{"target", Chance(0.7) ? "gs" : "node"}});
        return;
    }
    const char* target = Any(std::array{"http", "node", "gs", "all"});
    counts["blocks"] += Try("net.block", {{"target", target}});
    // The turn stands still while the link is blocked, and this time counts towards patience and
    // being stuck.
    std::this_thread::sleep_for(seconds(_random.Range(1, 12)));
    Try("net.block", {{"target", target}, {"on", 0}});
}

}  // namespace engine::test
