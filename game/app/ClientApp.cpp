#include "game/app/ClientApp.h"

#include <utility>

namespace Project::App {

namespace {

struct State {
    std::shared_ptr<Net::Api::Session> session;
};

State& Installed() {
    static auto& state = *new State;
    return state;
}

}  // namespace

std::shared_ptr<Net::Api::Session> ClientApp::Session() { return Installed().session; }

void ClientApp::InstallSession(std::shared_ptr<Net::Api::Session> session) { Installed().session = std::move(session); }

}  // namespace Project::App
