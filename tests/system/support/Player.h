// Plays a client as a person would, by its buttons and touch controls. Only the way to an opponent is a teleport. Every
// step waits for what it needs, and throws when that doesn't come.
#pragma once

#include "tests/system/support/Client.h"

#include <functional>

namespace engine::test {

class Player {
public:
    /// Waits until the client is in that place: "lobby" or "tutorial".
    explicit Player(Client& client, const std::string& place = "lobby");

    Client& client;
    std::string name;

    /// A member of the bridge's state, such as "/match/me/health"; null when it isn't there.
    Json Read(const std::string& path);
    /// What this player knows of another in the room; null when nothing.
    Json ViewOf(const Player& other);
    /// The texts that are seen below the objects with this in their path.
    std::vector<std::string> Texts(const std::string& under);

    void WaitFor(const std::string& path, const Json& value, double seconds = 60);
    void WaitUntil(const std::string& what, const std::function<bool()>& condition, double seconds = 60);
    void WaitForText(const std::string& text, const std::string& under = "");
    void WaitForLobby();

    void Click(const std::string& text);
    /// By the end of the path of its object.
    void ClickObject(const std::string& path);

    /// From the lobby into "Deathmatch", "Duel" or "Range". Returns in its first room.
    void Play(const std::string& mode);
    /// Waits for the map and takes the weapons that are offered.
    void ConfirmLoadout();
    /// Through the menu and its question, to the lobby.
    void LeaveMatch();

    /// Two metres before the other's face, once both can be hurt.
    void StandBefore(Player& other);
    /// Shoots until the victim has less than that much health. 1 is a kill.
    void ShootDown(Player& victim, double health = 1);
};

}  // namespace engine::test
