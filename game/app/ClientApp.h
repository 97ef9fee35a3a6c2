// Hands the client's services out to the rest of the game. Each is null until it is installed.
#pragma once

#include <memory>

namespace Project::Net::Api {
class Session;
}

namespace Project::App {

class ClientApp {
public:
    static std::shared_ptr<Net::Api::Session> Session();
    static void InstallSession(std::shared_ptr<Net::Api::Session> session);
};

}  // namespace Project::App
