// Every record with all of its members in wire form: parsing and writing it again must give the same text. A member
// that is missing from a description, misspelt or moved fails here.
#include "game/net/contracts/TicketPayload.h"
#include "game/net/contracts/http/Endpoints.h"
#include "game/net/contracts/messages/ChatMessages.h"
#include "game/net/contracts/messages/GameServerMessages.h"
#include "game/net/contracts/messages/SessionMessages.h"

#include "tests/support/Frames.h"

using namespace Project::Contracts;

namespace {

// Takes the expected text itself as input, so one literal covers reading and writing. A failure is
// reported from inside this helper, and the printed texts show which record it was.
template <class Record>
void Keeps(std::string_view text) {
    // The comparison is by exact text: member order, the absence of spaces and the form of numbers
    // count, not just equal values.
    EXPECT_EQ(ContractJson::Serialize(ContractJson::Deserialize<Record>(text)), text);
}

TEST(WireForm, OfSessions) {
    // Adjacent raw strings are joined without anything between them, so the comma at the end of a
    // piece belongs to the JSON. The hash travels as a string, which keeps its leading zero.
    Keeps<SessionHelloRequest>(
        R"({"token":"t","protocol":1,"appVersion":"1.2","compatKey":"c","netConfigHash":"0123456789abcdef",)"
        R"("subPlatform":"s","language":"ru","installId":"i","clientSessionId":"r"})");
    Keeps<SessionHelloResponse>(
        R"({"protocol":1,"serverVersion":"v","connId":"c","you":{"playerId":7,"name":"Аня","rating":1.5},)"
        R"("region":{"id":"eu","rule":"ping"},)"
        R"("regionPing":{"targets":[{"region":"eu","url":"http://a"}],"samples":5,"timeoutMs":2000},)"
        R"("location":{"kind":"match","roomId":"r","matchId":"m","mode":"deathmatch"},)"
        R"("seat":{"seatId":"s","kind":"rejoin","reason":"party_join","mode":"duel","roomId":"r","matchId":"m",)"
        R"("region":"eu","server":{"instanceId":"i","routes":[{"kind":"direct","url":"u","host":"h","port":1,)"
        R"("path":"/p"}]},"ticket":"t","expiresInMs":5},)"
        R"("party":{"partyId":"p","rev":3,"leaderId":7,"region":"eu","maxSize":8,"members":[{"playerId":7,)"
        R"("name":"n","rating":2.0,"state":"after_match","mode":"lobby","connection":"lost"}],)"
        R"("invites":[{"inviteId":"i","playerId":8,"name":"n","expiresInMs":9}],)"
        R"("activity":{"kind":"in_match","mode":"polygon","decisionInMs":4,"matchId":"m"}},)"
        R"("invites":[{"inviteId":"i","from":{"playerId":8,"name":"n"},"partySize":2,"expiresInMs":9}],)"
        R"("friends":{"items":[{"playerId":8,"relation":"outgoing","name":"n","rating":1.0,)"
        R"("presence":{"status":"in_match","mode":"duel","inParty":true},"compat":"other_version",)"
        R"("platform":"gamepush"}],"max":50},)"
        R"("online":{"count":12},"limits":{"partyMaxSize":4,"chatMaxLength":100,"inviteTtlMs":30000},)"
        R"("notice":{"kind":"restart_soon","text":{"en":"Soon"},"atInMs":60000}})");
    Keeps<SessionTokenRequest>(R"({"token":"t"})");
    Keeps<SessionTokenResponse>(R"({"name":"n"})");
    Keeps<SessionClosedEvent>(R"({"reason":"slow_consumer"})");
    // Unlike the player in the hello response, this one has no rating, and none may be written
    // back, neither as null nor as 0.
    Keeps<SessionProfileEvent>(R"({"you":{"playerId":7,"name":"n"}})");
    // A record without members is still written as an object.
    Keeps<SessionPingRequest>("{}");
    Keeps<RegionReportRequest>(R"({"results":[{"region":"eu","rttMs":20,"ok":true}]})");
    Keeps<RegionReportResponse>(R"({"region":{"id":"eu","rule":"ping"}})");
}

TEST(WireForm, OfSeatsAndParties) {
    // Enum members travel as words, so these cases also pin the spelling of such values as
    // exit_button and next_timer.
    Keeps<SeatLobbyRequest>(R"({"source":"exit_button"})");
    Keeps<SeatLobbyResponse>(R"({"seatId":"s"})");
    Keeps<SeatPlayRequest>(R"({"mode":"deathmatch","source":"next_timer"})");
    Keeps<SeatRejoinRequest>(R"({"matchId":"m"})");
    Keeps<SeatFailedRequest>(R"({"seatId":"s","reason":"connect_timeout","code":"c","attempts":3})");
    Keeps<SeatCancelledEvent>(R"({"seatId":"s","reason":"no_servers"})");
    Keeps<PartyStartRequest>(R"({"mode":"duel","source":"bridge"})");
    Keeps<PartyUpdatedEvent>(R"({"reason":"continue_failed"})");
    Keeps<PartyInviteRequest>(R"({"playerId":7})");
    Keeps<PartyInviteResponse>(R"({"inviteId":"i","expiresInMs":9})");
    // A false has to be written out, not dropped as a default.
    Keeps<PartyRespondRequest>(R"({"inviteId":"i","accept":false})");
    Keeps<PartyKickRequest>(R"({"playerId":7})");
    Keeps<PartyDecideRequest>(R"({"choice":"continue"})");
    Keeps<PartyInviteClosedEvent>(R"({"inviteId":"i","reason":"party_full"})");
}

TEST(WireForm, OfFriendsChatAndPresence) {
    Keeps<FriendsRequestRequest>(R"({"playerId":7})");
    Keeps<FriendsResponse>(R"({"relation":"none"})");
    // The card has no rating or presence here, and both must stay out of the text.
    Keeps<FriendsChangedEvent>(R"({"card":{"playerId":7,"relation":"friend","name":"n","compat":"ok"}})");
    Keeps<ChatSendRequest>(R"({"channel":"dm","to":7,"text":"hi"})");
    Keeps<ChatSendResponse>(R"({"messageId":"m"})");
    Keeps<ChatMessageEvent>(
        R"({"messageId":"m","channel":"global","to":7,"from":{"playerId":8,"name":"n"},"text":"hi"})");
    Keeps<PresenceLobbyEvent>(R"({"roomId":"r","members":[{"playerId":7,"name":"n","rating":1.0,"inParty":true}]})");
    // The member has no rating, while the one in the list above does. inParty is written even when
    // it is false.
    Keeps<PresenceLobbyMemberEvent>(R"({"roomId":"r","member":{"playerId":7,"name":"n","inParty":false}})");
    Keeps<PresenceLobbyLeftEvent>(R"({"roomId":"r","playerId":7})");
}

TEST(WireForm, OfGameServers) {
    // Shared by the snapshot, which puts it into an array, and the room event, which holds it as a
    // single object. It has to stay in exact wire form itself, since it becomes part of the
    // expected text.
    constexpr auto room =
        R"({"roomId":"r","mode":"duel","matchId":"m","capacity":2,"phase":"playing","phaseEndsAt":5,"accepting":true,)"
        R"("players":[{"playerId":7,"sid":"s","tid":"t","joinedAt":4}]})";
    Keeps<GsHelloRequest>(
        R"({"key":"k","protocol":1,"instanceId":"i","runId":"r","region":"eu","compatKey":"c","netConfigHash":"h",)"
        R"("transport":"udp","build":{"version":"1","sha":"s"},"routes":[{"kind":"udp","host":"h","port":1}],)"
        R"("capacity":{"players":100},"modes":["lobby","duel"],"draining":true,"clock":5})");
    Keeps<GsHelloResponse>(
        R"({"protocol":1,"nodeTime":5,"settings":{"snapshotIntervalMs":1,"rejoinWindowMs":2,"enterTimeoutMs":3,)"
        R"("emptyRoomTtlMs":4,"ticketClockSkewMs":5}})");
    // Ratings are fractional numbers on the wire: 10.0 must not shrink to 10, and a negative
    // change keeps its sign.
    Keeps<GsMatchEndedRequest>(
        R"({"roomId":"r","matchId":"m","mode":"duel","endReason":"abandoned","endedAt":5,)"
        R"("players":[{"playerId":7,"place":1,"ratingDelta":-1.5,"ratingAfter":10.0,"left":true}]})");
    Keeps<GsCreateRoomRequest>(R"({"roomId":"r","mode":"duel","matchId":"m","capacity":2})");
    Keeps<GsKickPlayerRequest>(R"({"playerId":7,"sid":"s","roomId":"r","reason":"session_replaced"})");
    Keeps<GsKickPlayerResponse>(R"({"kicked":true})");
    // An explicit false and a missing member must stay distinct, which is why both forms are
    // checked. A plain bool could not tell them apart.
    Keeps<GsDrainRequest>(R"({"drain":false})");
    Keeps<GsDrainRequest>("{}");
    // The text is a format string here, so literal braces are doubled, and the single pair inside
    // the array is replaced by the room.
    Keeps<GsSnapshotEvent>(
        fmt::format(R"({{"seq":1,"draining":true,"stats":{{"players":1,"rooms":1}},"rooms":[{}]}})", room));
    Keeps<GsRoomStateEvent>(fmt::format(R"({{"seq":1,"room":{}}})", room));
    Keeps<GsPlayerJoinedEvent>(R"({"seq":1,"roomId":"r","playerId":7,"sid":"s","tid":"t","kind":"rejoin","at":5})");
    Keeps<GsPlayerLeftEvent>(R"({"seq":1,"roomId":"r","playerId":7,"sid":"s","reason":"room_closed","at":5})");
    Keeps<GsRoomClosedEvent>(R"({"seq":1,"roomId":"r","reason":"drained"})");
    Keeps<GsStatusEvent>(R"({"seq":1,"draining":true})");
    Keeps<GsClosingEvent>(R"({"reason":"server_restart"})");
    // The short names are the wire names. Renaming a member in the C++ record must leave them as
    // they are.
    Keeps<TicketPayload>(
        R"({"v":1,"kid":"k","tid":"t","pid":7,"sid":"s","nm":"n","rt":1.5,"rm":"r","md":"duel","mt":"m","pty":"p",)"
        R"("tm":2,"ck":"c","gs":"g","run":"r","k":"match","exp":5})");
}

TEST(WireForm, OfHttpBodies) {
    Keeps<LoginRequest>(
        R"({"platform":"android","platformUserId":"p","linkFrom":"l","appVersion":"1","compatKey":"c","installId":"i",)"
        R"("loginId":"l"})");
    Keeps<LoginResponse>(
        R"({"token":"t","expiresInMs":5,"sessionId":"s","player":{"playerId":7,"name":"n","created":true},)"
        R"("link":{"result":"source_not_found"}})");
    Keeps<RefreshResponse>(R"({"token":"t","expiresInMs":5})");
    // The spaces and the trailing zero in { "a" : 1.50 } must survive, so data has to be carried
    // as the original text. Parsing it and writing it anew would give {"a":1.5} and fail.
    Keeps<SaveLoadResponse>(
        R"({"saveId":5,"hasData":true,"rating":1.5,"document":{"schemaVersion":4,"data":{ "a" : 1.50 }}})");
    // An empty document is kept as an object and does not vanish from the request.
    Keeps<SaveWriteRequest>(R"({"saveId":5,"document":{"schemaVersion":4,"data":{}}})");
    Keeps<SaveWriteResponse>(R"({"saveId":5})");
    // Two forms of the same answer: a reason accompanies a refusal, and a free name comes without
    // that member.
    Keeps<NameCheckResponse>(R"({"available":false,"reason":"bad_word"})");
    Keeps<NameCheckResponse>(R"({"available":true})");
    Keeps<NameChangeRequest>(R"({"name":"n"})");
    Keeps<NameChangeResponse>(R"({"name":"n","token":"t","expiresInMs":5})");
    Keeps<PlayerSearchResponse>(R"({"players":[{"playerId":7,"name":"n","rating":1.5}]})");
    Keeps<LeaderboardResponse>(
        R"({"top":[{"rank":1,"playerId":7,"name":"n","rating":1.5}],"me":{"rank":9,"playerId":8,"name":"m",)"
        R"("rating":0.5},"updatedAt":5})");
    Keeps<HealthResponse>(
        R"({"status":"degraded","version":"1","db":"ok","maintenance":{"enabled":true,"message":{"en":"m"},)"
        R"("untilAt":5}})");
    // The stats are nested in each player's entry, so this covers their description along with
    // that of the request.
    Keeps<MatchResultsRequest>(
        R"({"matchId":"m","mode":"duel","region":"eu","endReason":"finished","instanceId":"i","compatKey":"c",)"
        R"("startedAt":1,"endedAt":2,"players":[{"playerId":7,"ratingDelta":1.5,"place":1,"left":true,)"
        R"("stats":{"kills":1,"deaths":2,"assists":3,"score":4}}]})");
    Keeps<MatchResultsResponse>(R"({"results":[{"playerId":7,"status":"player_not_found","rating":1.5}]})");
    // The details are carried as they come, although their members belong to the maintenance code
    // and not to ErrorResponse. The inner message is an object by language, the outer one a plain
    // string.
    Keeps<ErrorResponse>(
        R"({"error":{"code":"maintenance","message":"m","retryAfterMs":5,"details":{"message":{"en":"m"},"untilAt":5}}})");
    // Details also have records of their own, which are checked here apart from the error that
    // would carry them.
    Keeps<NameInvalidDetails>(R"({"rule":"charset"})");
    Keeps<UpdateRequiredDetails>(R"({"minVersion":"1.2"})");
}

}  // namespace
