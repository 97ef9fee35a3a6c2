// Servers and players for matches in real time.
#pragma once

#include "tests/system/support/Player.h"
#include "tests/system/support/SystemTest.h"

namespace engine::test {

class MatchSystemTest : public SystemTest {
protected:
    MatchSystemTest();

    /// With these changes to GameSettings.json, such as shorter times.
    void StartServers(const Json& gameSettings = Json::object());
    /// In the lobby. The player sees the others' health, shoots only when told to, and has no newcomer's bonus.
    Player& Enter(const std::string& name, std::vector<std::string> arguments = {});
    /// Ends the player's client in order and starts it again, with the same files.
    Player& Restart(Player& player);

private:
    std::list<Player> _players;
};

}  // namespace engine::test
