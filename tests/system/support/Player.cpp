/*
 * Turns what a person would do in the client into bridge calls. Reads fetch the client's state
 * anew, clicks first wait for their button, and the polling on the test's side goes through
 * WaitUntil, which throws with the client's state when time runs out. The steps build on each
 * other: Play ends in a match, ConfirmLoadout waits until the player has entered, and StandBefore
 * and ShootDown then read the match state of both players.
 */
#include "tests/system/support/Player.h"

#include <numbers>

namespace engine::test {

Player::Player(Client& client, const std::string& place) : client(client) {
    place == "lobby" ? WaitForLobby() : WaitFor("/place", place);
    // The name is read last, so a WaitFor that fails in this constructor reports an empty one.
    name = Read("/player/name");
}

Json Player::Read(const std::string& path) {
    const Json state = client.Call("state");
    const Json::json_pointer pointer(path);
    // The check comes first because [] on a const Json throws for a pointer that leads nowhere.
    // With null instead, callers can go on polling.
    return state.contains(pointer) ? state[pointer] : Json();
}

Json Player::ViewOf(const Player& other) {
    for (const Json& seen : Read("/match/others")) {
        if (seen["name"] == other.name) return seen;
    }
    return {};
}

std::vector<std::string> Player::Texts(const std::string& under) {
    const Json answer = client.Call("ui.texts", {{"under", under}, {"all", 1}});
    std::vector<std::string> texts;
    for (const Json& text : answer["texts"]) texts.push_back(text["text"]);
    return texts;
}

void Player::WaitUntil(const std::string& what, const std::function<bool()>& condition, double seconds) {
    if (PollUntil(condition, seconds, 0.05)) return;
    throw std::runtime_error(name + " waited in vain for " + what + ": " + ToText(client.Call("state")));
}

void Player::WaitFor(const std::string& path, const Json& value, double seconds) {
    // A member that isn't there reads as null, which doesn't equal false. So a wait for immortal =
    // false also waits until that member exists.
    WaitUntil(path + " = " + ToText(value), [&] { return Read(path) == value; }, seconds);
}

void Player::WaitForText(const std::string& text, const std::string& under) {
    WaitUntil("the text " + text, [&] {
        return !client.Call("ui.texts", {{"grep", text}, {"under", under}, {"all", 1}})["texts"].empty();
    });
}

void Player::WaitForLobby() { client.Call("wait", {{"for", "flow"}, {"value", "Lobby"}, {"timeout", 50}}); }

void Player::Click(const std::string& text) {
    client.Call("wait", {{"for", "ui"}, {"text", text}, {"timeout", 50}});
    client.Call("ui.click", {{"text", text}});
}

void Player::ClickObject(const std::string& path) {
    client.Call("wait", {{"for", "ui"}, {"path", path}, {"timeout", 50}});
    client.Call("ui.click", {{"path", path}});
}

void Player::Play(const std::string& mode) {
    ClickObject("Lobby.Play");
    ClickObject("Lobby." + mode);
    WaitFor("/place", "match");
}

void Player::ConfirmLoadout() {
    ClickObject("Hud.Loadout.Confirm");
    WaitFor("/match/entered", true);
}

void Player::LeaveMatch() {
    ClickObject("Main Screen/Menu");
    ClickObject("Hud.Leave");
    ClickObject("Confirm Exit");
    WaitForLobby();
}

void Player::StandBefore(Player& other) {
    WaitFor("/match/me/immortal", false);
    other.WaitFor("/match/me/immortal", false);
    // A position taken in mid-air would put the player above the ground.
    other.WaitFor("/character/grounded", true);
    const Json at = other.Read("/character/position");
    const double yaw = other.Read("/camera/yaw"), radians = yaw * std::numbers::pi / 180;
    // With yaw 0 the offset is 2 along z, with yaw 90 it is 2 along x. Adding 180 to the yaw turns
    // the player back towards the other.
    client.Call("player.teleport", {{"x", at[0].get<double>() + 2 * std::sin(radians)},
                                    {"y", at[1].get<double>() + 0.1},
                                    {"z", at[2].get<double>() + 2 * std::cos(radians)},
                                    {"yaw", yaw + 180}});
    WaitUntil("the opponent to be near", [&] { return ViewOf(other)["distance"] < 3; });
}

void Player::ShootDown(Player& victim, double health) {
    const auto shoot = [&] {
        const Json before = victim.Read("/match/me/health");
        if (before < health) return true;
        // A body that this client takes for dead is no target.
        if (client.Download("input.face").find("errorDegrees") == std::string::npos) return false;
        client.Call("input.press", {{"name", "Attack"}, {"sec", 0.05}});
        // False even after a shot: the next poll reads the health again and sees what the shot
        // did.
        return false;
    };
    WaitUntil(victim.name + " to be shot", shoot);
}

}  // namespace engine::test
