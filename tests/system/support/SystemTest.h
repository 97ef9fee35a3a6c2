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
    /// What is started after it finds its outside servers there. Once it has ended, another can take its place.
    Process& StartBackend();
    Client& StartClient(const std::string& name = "client", std::vector<std::string> arguments = {});

    const std::filesystem::path folder;

    std::string backendUrl;  ///< empty without a backend

private:
    std::vector<std::string> Command(const std::string& name, const std::string& program,
                                     std::vector<std::string> arguments) const;

    std::list<Process> _programs;
    std::list<Client> _clients;  ///< end before the others
};

}  // namespace engine::test
