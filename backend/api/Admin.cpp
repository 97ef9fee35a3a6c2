/*
 * Registers POST commands under /admin/ that change the gate, the sessions and the node while the
 * program runs. One wrapper checks the service key before a command touches its request, and
 * answers "{}" if nothing was thrown. Commands that change the gate or a session do so before they
 * close connections, so an app that comes back at once already meets the new state. The handlers
 * hold gate, node and sessions by reference, so these must outlive the routes.
 */
#include "backend/api/Admin.h"

#include "backend/api/Http.h"
#include "game/net/contracts/http/Endpoints.h"

namespace Project::Backend {

using namespace Contracts;
using engine::ServerRequest;

const char* const adminHelp = R"(
While it runs it takes these commands, each a POST with a JSON body and the header "X-Service-Key: KEY", where KEY is
the member "service" in the file of keys. The first three last until it ends:
  /admin/maintenance               {"enabled":true,"message":{"en":"Back soon"},"untilAt":UNIX_MS}
  /admin/version                   {"minVersion":"1.9.0"}: apps below it must be updated; "" takes them all. Any other
                                   value throws everybody out of running matches
  /admin/notice                    {"kind":"info","text":{"en":"..."}}, or {"kind":"restart_soon","atInMs":60000}, which
                                   shows only the minutes; {} takes it back
  /admin/players/ID/close          {"reason":"server_restart"}: ends the connection to the node
  /admin/players/ID/expire-token   {}: the app has to renew its token
  /admin/players/ID/end-session    {}: the app has to log in again
)";

void ServeAdmin(engine::Server& server, const std::string& key, Gate& gate, Node& node, Sessions& sessions) {
    // Each handler gets its own copy of the key, since it lives on after this call; the server is
    // needed only while registering.
    auto route = [&server, key](const std::string& path, std::function<void(const ServerRequest&)> command) {
        server.Route("POST", "/admin/" + path,
                     Answering([key, command = std::move(command)](const ServerRequest& request) {
                         CheckKey(request, ContractHeaders::ServiceKey, key, ErrorCodes::Forbidden);
                         command(request);
                         return std::string("{}");
                     }));
    };
    // A value that is not an integer counts as player 0 and is not refused here.
    auto player = [](const ServerRequest& request) { return Number(request, "player").value_or(0); };

    route("maintenance", [&](const ServerRequest& request) {
        // The new state replaces the old one as a whole. If the body does not parse, ReadBody
        // throws before the assignment and the old state stays.
        gate.maintenance = ReadBody<MaintenanceState>(request);
        if (!gate.maintenance.enabled) return;
        // The notice has to go out first: after CloseAll there is no connection left to carry it.
        node.SendToAll(SessionNoticeEvent{.kind = NoticeKind::Maintenance, .text = gate.maintenance.message});
        node.CloseAll(SessionCloseReason::Maintenance);
    });
    route("version", [&](const ServerRequest& request) {
        gate.minVersion = ReadBody<UpdateRequiredDetails>(request).minVersion;
        // CloseAll does not look at versions, so apps that are new enough lose their connection
        // too.
        if (!gate.minVersion.empty()) node.CloseAll(SessionCloseReason::ServerRestart);
    });
    route("notice", [&](const ServerRequest& request) {
        const auto notice = ReadBody<SessionNoticeEvent>(request);
        // Parsed a second time as plain JSON, because the record alone does not show whether the
        // body was empty. This has to precede the check of the kind, which an empty object does
        // not give.
        if (ReadBody<engine::Json>(request).empty()) return node.SetNotice({});
        if (notice.kind == NoticeKind::Unknown) throw Refusal(ErrorCodes::BadRequest, "kind");
        node.SetNotice(notice);
    });
    route("players/{player}/close", [&, player](const ServerRequest& request) {
        node.Close(player(request), ReadBody<SessionClosedEvent>(request).reason);
    });
    route("players/{player}/expire-token", [&, player](const ServerRequest& request) {
        // Tokens expire before the connection closes; the other way round, a quick app could
        // reconnect with the old one.
        sessions.ExpireTokens(player(request));
        node.Close(player(request), SessionCloseReason::TokenExpired);
    });
    route("players/{player}/end-session", [&, player](const ServerRequest& request) {
        sessions.End(player(request));
        node.Close(player(request), SessionCloseReason::TokenExpired);
    });
}

}  // namespace Project::Backend
