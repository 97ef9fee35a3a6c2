/*
 * Accepts analytics events without reading them, and keeps a table of testers that devices can
 * join, leave and list. The table holds the code that ListCode derives from a device's id, not the
 * id itself. The tester routes use the database by reference, so it must outlive them.
 */
#include "backend/api/Collectors.h"

#include "backend/api/Http.h"
#include "game/base/addresses/TesterCodes.h"

namespace Project::Backend {

using namespace Contracts;
using engine::ServerRequest;

namespace {

struct TesterDevice {
    std::string deviceId;
    // Optional, so that a body without this member is refused and not taken for false, which would
    // remove the device.
    std::optional<bool> tester;
};
// The JSON reader knows a member only if it is listed here. With the dialect below, deviceId is
// read from "device_id".
BOOST_DESCRIBE_STRUCT(TesterDevice, (), (deviceId, tester))

constexpr engine::JsonDialect testerJson{.members = engine::Naming::SnakeCase};
constexpr int mostTesters = 1000;

}  // namespace

void ServeCollectors(engine::Server& server, Database& database) {
    database.Run("CREATE TABLE IF NOT EXISTS testers (code TEXT PRIMARY KEY)");

    server.Route("POST", "/v1/events", [](const ServerRequest&) { return engine::ServerResponse{.body = "{}"}; });
    server.Route("POST", "/testlogs/api/tester", Answering([&database](const ServerRequest& request) {
                     const auto device = ReadBody<TesterDevice>(request, testerJson);
                     if (device.deviceId.empty() || !device.tester) throw Refusal(ErrorCodes::BadRequest);
                     const std::string code = TesterCodes::ListCode(device.deviceId);
                     if (*device.tester) {
                         // The limit is part of the statement: once 1000 codes are stored, the
                         // SELECT yields no row to insert. A code that is already listed conflicts
                         // and changes nothing, so repeating the request is harmless.
                         database.Run(R"(INSERT INTO testers SELECT ? WHERE (SELECT count(*) FROM testers) < ?
                                         ON CONFLICT DO NOTHING)",
                                      code, mostTesters);
                     } else {
                         database.Run("DELETE FROM testers WHERE code = ?", code);
                     }
                     // Read back from the table instead of echoing the request: a device that
                     // found the list full is told false.
                     const bool isListed = database.Run("SELECT 1 FROM testers WHERE code = ?", code).Next();
                     return fmt::format(R"({{"tester":{}}})", isListed);
                 }));
    server.Route("GET", "/testlogs/api/testers", Answering([&database](const ServerRequest&) {
                     auto list = database.Run("SELECT json_object('testers', json_group_array(code)) FROM testers");
                     // An aggregate without GROUP BY always gives one row, so an empty table
                     // yields {"testers":[]}.
                     list.Next();
                     return list.Text(0);
                 }));
}

}  // namespace Project::Backend
