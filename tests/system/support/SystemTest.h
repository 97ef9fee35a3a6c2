// Starts the real programs for a test, in a folder and on a network of its own, so that system tests run side by side
// though each wants the same ports. When the test fails, the ends of all logs are printed and the folder stays.
#pragma once

#include "tests/system/support/Client.h"

#include <gtest/gtest.h>

#include <list>

namespace engine::test {

class SystemTest : public testing::Test {
protected:
    SystemTest();
    void TearDown() override;

    /// Runs one of our programs. Its files lie in folder/NAME, its log in folder/NAME.log.
    Process& Start(const std::string& name, const std::string& program, std::vector<std::string> arguments = {});
    /// Programs started afterwards use it as their backend. Once it has ended, it can be started again.
    Process& StartBackend();
    /// Has registered with the node when this returns.
    Process& StartServer(const std::string& name = "server", std::vector<std::string> arguments = {});
    /// With the arguments --ads, --ads-end-early or --ads-fail, it has ads.
    Client& StartClient(const std::string& name = "client", std::vector<std::string> arguments = {});

    /// Changes these members of a document such as "GameSettings.json", for a backend that is started afterwards.
    void Configure(const std::string& document, const Json& changes);
    /// Those of all programs so far, each with the name of its log.
    std::vector<std::string> ErrorLines() const;

    /// What the game server has logged of one kind, such as "call_refused".
    std::vector<Json> ServerEvents(const std::string& event) const;

    const std::filesystem::path folder;
    /// What clients get from the remote-config service. Nothing stands between a new player and the lobby, or a match.
    Json remoteConfig{
        {"tutorial_enabled", false}, {"pre_match_weapon_offer_count", 0}, {"new_player_bonus_duration_hours", 0}};

    bool clientsHaveWindows = false;
    std::string clientProgram = "halvex";  ///< or a modified one

    std::string backendUrl;  ///< empty without a backend

private:
    std::vector<std::string> Command(const std::string& name, const std::string& program,
                                     std::vector<std::string> arguments) const;

    std::list<Process> _programs;
    std::list<Client> _clients;  ///< stopped before the others
};

}  // namespace engine::test
