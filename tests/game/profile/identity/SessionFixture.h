// The real login session, signed in against a fake server.
#pragma once

#include "game/app/ClientApp.h"
#include "game/app/services/ApiServices.h"
#include "tests/game/net/api/ApiFixture.h"
#include "tests/support/TemporaryData.h"

namespace Api = Project::Net::Api;

// Installs the services for the whole client, because AuthorizationManager looks for them there.
struct SessionFixture : Api::ApiFixture {
    SessionFixture() {
        AnswerLogin(false);
        Project::App::ClientApp::Install(services);
    }

    static Api::ApiHttpResponse Answer(const engine::Json& body) { return {200, body.dump()}; }

    void AnswerLogin(bool created) {
        // Replaces earlier login answers, so a test can call this again before its next sign-in.
        server.answers["/v1/auth/login"] = {
            Answer({{"token", "t"},
                    {"expiresInMs", 3'600'000},
                    {"sessionId", "s"},
                    {"player", {{"playerId", 7}, {"name", "Player2504"}, {"created", created}}}})};
    }

    // The order counts: data is built first and outlives the services, and session is taken from
    // services.
    engine::test::TemporaryData data;
    std::shared_ptr<Project::App::ApiServices> services =
        std::make_shared<Project::App::ApiServices>(Project::App::ApiParts{.api = api});
    std::shared_ptr<Api::Session> session = services->session;
};
