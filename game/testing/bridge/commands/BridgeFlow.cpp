/*
 * Starts matches, leaves them and handles sessions and parties on the agent's behalf. Commands to
 * the app layer go through PostCommand, which turns a rejection heard during the call into a 409
 * answer. Party commands are coroutines that wait for the node and unwrap its reply with NodeOk. A
 * successful match answer means that the request was accepted, not that the player has arrived, so
 * the agent has to wait for the place to change. The net commands are handed on to BridgeNet.
 */
#include "game/testing/bridge/commands/BridgeFlow.h"

#include "engine/text/Unicode.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/base/terms/GameModeType.h"
#include "game/menus/results/ChangeRoomButton.h"
#include "game/menus/results/ExitPopUps.h"
#include "game/net/services/PartyService.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/bridge/commands/BridgeNet.h"

using engine::Json;
using Project::App::ClientApp;
using Project::App::IAppCommands;
using Project::Contracts::AfterMatchChoice;

namespace {

constexpr const char* BridgeSource = "agent_bridge";

float NodeActionSeconds(const BridgeArgs&) { return 60; }

std::shared_ptr<IAppCommands> RequireCommands() {
    if (auto commands = ClientApp::Commands()) return commands;
    throw BridgeException("слой приложения ещё не запущен", 409);
}

// The caller's coroutine keeps the returned pointer across its co_await, so the service stays
// alive until the node has replied.
std::shared_ptr<Project::Net::Services::PartyService> RequireParty() {
    if (auto party = ClientApp::Party()) return party;
    throw BridgeException("службы узла ещё не запущены", 409);
}

/// Posts a command to the app, which refuses at once what its current state doesn't accept.
void PostCommand(const std::function<void(IAppCommands&)>& post) {
    // Used below without a test of its own: the code relies on an app being there whenever
    // RequireCommands succeeds.
    const auto app = ClientApp::App();
    const auto commands = RequireCommands();
    std::string refusal;
    {
        // The subscription lasts only for the inner block, so only rejections raised while post
        // runs are heard, and a later one isn't reported here. With several rejections the last
        // one wins. The text is declared outside the block because the callback writes to it by
        // reference.
        const auto heard = app->commands->Rejected.Subscribe([&](const auto& command, const std::string& reason) {
            refusal = fmt::format("{}: {}", command.ToString(), reason);
        });
        post(*commands);
    }
    if (refusal.empty()) return;
    // Read after the refusal, only for the message. An empty state is shown as a dash.
    const std::string state = BridgeNet::Sources::FromClientApp().FlowState();
    throw BridgeException(fmt::format("команда отвергнута в состоянии {}: {}", state.empty() ? "-" : state, refusal),
                          409);
}

Json Join(const BridgeArgs& args) {
    const auto type = args.EnumValue<GameModeType>("mode");
    // This value and None still parse as modes, so they are turned down here, before anything is
    // posted.
    if (type == GameModeType::Game1x1WithBet) throw BridgeException("режим Game1x1WithBet удалён, дуэль - Game1vs1");
    if (type == GameModeType::None) throw BridgeException("mode=None не режим");
    // Taken before the request, which may already change the place.
    const std::string from = BridgeGame::Place();
    engine::Log::Info("[AgentBridge] match.join {} из {}", type, from);
    // The command interface isn't used, because the request goes through the button's own
    // function. PostCommand still checks that the app layer runs and listens for a rejection.
    PostCommand([type](IAppCommands&) { ChangeRoomButton::RequestMatch(type, BridgeSource, BridgeSource, false); });
    return {{"started", engine::EnumName(type)}, {"from", from}};
}

Json Leave(const BridgeArgs&) {
    // Only a player whose place is "match" can leave. A lobby, the tutorial or a connection in
    // progress gets a 409 that names the place.
    if (const std::string place = BridgeGame::Place(); place != "match") {
        throw BridgeException("игрок не в бою, а в " + place, 409);
    }
    engine::Log::Info("[AgentBridge] match.leave");
    // Read before the command is posted, so the answer describes the party as it was when the
    // player asked to leave.
    const bool isInParty = ClientApp::IsInParty();
    PostCommand([](IAppCommands&) { ExitPopUpDeathmatch::LeaveToLobby(BridgeSource); });
    return {{"leaving", true}, {"party", isInParty}};
}

Json Retry(const BridgeArgs&) {
    const auto commands = RequireCommands();
    // Read before the retry, which may close the window. The answer thus names the problem that
    // the retry was meant for, or null if no window was open.
    const std::string problem = BridgeNet::Sources::FromClientApp().ProblemWindow();
    // Called directly and not through PostCommand, so the answer doesn't say whether the app
    // accepted it.
    commands->RetryNow();
    return {{"retried", true}, {"problem", BridgeNet::TextOrNull(problem)}};
}

// Two routes under one name. If the open window says that the game runs elsewhere, the status
// object takes the connection back and the answer carries takenBack. Otherwise the app gets its
// own PlayHere command and can refuse it.
Json PlayHere(const BridgeArgs&) {
    // Called only for its check, so that a layer that hasn't started gives a 409 on both routes.
    RequireCommands();
    const auto status = BridgeNet::Sources::FromClientApp().status;
    if (status && status->Window() && status->Window()->kind == Project::App::ProblemKind::OpenedElsewhere) {
        status->PlayHere();
        return {{"playHere", true}, {"takenBack", true}};
    }
    PostCommand([](IAppCommands& commands) { commands.PlayHere(); });
    return Json::object({{"playHere", true}});
}

Json Decide(const BridgeArgs& args) {
    // Trimming and lower case come before the comparison, so " Lobby " is accepted as "lobby".
    const std::string word = engine::ToLower(engine::Trim(args.RequireStr("choice")));
    if (word != "continue" && word != "lobby") throw BridgeException("choice: continue или lobby");
    // The check above leaves just two words, so whatever isn't "lobby" is "continue" here.
    const auto choice = word == "lobby" ? AfterMatchChoice::Lobby : AfterMatchChoice::Continue;
    PostCommand([choice](IAppCommands& commands) { commands.PartyDecide(choice); });
    return Json::object({{"decided", word}});
}

// Unwraps a node reply or throws its error as a 409. It returns a copy, because the result passed
// in is a temporary that ends with the caller's statement.
template <class Reply>
Reply NodeOk(const Project::Net::Realtime::RealtimeResult<Reply>& result) {
    if (!result.IsOk()) throw BridgeException("узел: " + result.ToString(), 409);
    return result.value;
}

// The arguments come by value, as in the other coroutines here: a reference could dangle once the
// coroutine is suspended.
engine::Task<Json> PartyInvite(BridgeArgs args) {
    const int64_t playerId = args.Long("playerId");
    // Zero and negative numbers stop here and never reach the node.
    if (playerId < 1) throw BridgeException("playerId: нужен id игрока");
    const auto party = RequireParty();
    const auto reply = NodeOk(co_await party->InviteAsync(playerId, BridgeSource, {}, args.Cancellation));
    co_return Json::object({{"inviteId", reply.inviteId}});
}

engine::Task<Json> PartyRespond(BridgeArgs args) {
    const auto party = RequireParty();
    const bool accept = args.RequireBool("accept");
    std::string inviteId = args.Str("inviteId");
    // Without an id the first invitation in the list is meant. The id is copied into a local
    // string, so the request and the answer name the same invitation even if the list changes
    // during the wait.
    if (inviteId.empty()) {
        if (party->Invites().empty()) throw BridgeException("входящих приглашений нет", 409);
        inviteId = party->Invites().front().invite.inviteId;
    }
    // The reply's value isn't needed, but NodeOk still has to see it: without the call a refusal
    // would be reported as a success.
    NodeOk(co_await party->RespondAsync(inviteId, accept, args.Cancellation));
    co_return Json{{"inviteId", inviteId}, {"accepted", accept}};
}

engine::Task<Json> PartyLeave(BridgeArgs args) {
    const auto party = RequireParty();
    NodeOk(co_await party->LeaveAsync(args.Cancellation));
    co_return Json::object({{"left", true}});
}

}  // namespace

// Commands that finish within the call use Add, and those that wait for the node use AddAsync,
// with the same 60 seconds for each.
void BridgeFlow::Register() {
    BridgeCommands::Add("match.join",
                        "mode=Lobby|Deathmatch|Game1vs1|Polygon - переход как с кнопки режима (источник в аналитике "
                        "agent_bridge); дождаться: wait?for=place&value=match",
                        Join);
    BridgeCommands::Add("match.leave",
                        "из боя в лобби, как подтверждение выхода (команда слою приложения LeaveMatch: в группе - "
                        "сначала party.leave); дождаться: wait?for=place&value=lobby",
                        Leave);
    BridgeCommands::Add("app.retry",
                        "«Повторить» окна связи: попытки узла, API и входа в комнату - сейчас, паузы с первой", Retry);
    BridgeCommands::Add("app.playHere",
                        "«Играть здесь» / «Войти» окна конца сессии: новый вход и полная загрузка; в окне «Игра "
                        "подключилась из другого окна» (state.net.node.otherCopy) - забрать связь с узлом у другой "
                        "копии игры",
                        PlayHere);
    BridgeCommands::Add("app.decide",
                        "choice=continue|lobby - решение лидера группы после боя, как кнопки «Продолжить» / «В лобби»",
                        Decide);
    BridgeCommands::AddAsync("party.invite",
                             "playerId=<id> - пригласить в группу (party.invite узла); отказ узла - 409 с кодом",
                             PartyInvite, NodeActionSeconds);
    BridgeCommands::AddAsync(
        "party.respond", "accept=0|1 [inviteId=<id>; без него - первое входящее] - ответить на приглашение в группу",
        PartyRespond, NodeActionSeconds);
    BridgeCommands::AddAsync("party.leave", "выйти из группы (party.leave узла); место в лобби не просит", PartyLeave,
                             NodeActionSeconds);
    // The place is read when the command runs, not at registration, and goes along with the
    // target, which is "gs" unless given.
    BridgeCommands::Add(
        "net.disconnect",
        "[target=gs|node] - разово оборвать связь со стороны клиента без кадра закрытия, как обрыв сети; сеть потом "
        "есть. gs (по умолчанию) - геймсервер: слой приложения идёт в «Восстановление» (seat.rejoin из боя, новое "
        "место в лобби и полигон); node - связь с узлом или идущая попытка: переподключение по расписанию, значок и "
        "окна связи",
        [](const BridgeArgs& args) { return BridgeNet::Disconnect(args.Str("target", "gs"), BridgeGame::Place()); });
    // Here the target has no default, unlike in net.disconnect, because a block lasts. Leaving out
    // "on" switches the block on.
    BridgeCommands::Add(
        "net.block",
        "target=http|node|gs|all [on=1|0] - «сети нет» для связи до перезапуска игры или on=0, как переключатели "
        "тестового окна: текущая связь рвётся без кадра закрытия, новые попытки не удаются (HTTP - после срока "
        "запроса, узел - сразу, геймсервер - сроком транспорта); all - ещё и флаг сети устройства, как режим полёта. "
        "Выключили - связь возвращается своим расписанием или по app.retry. Состояние - state.net.blocked",
        [](const BridgeArgs& args) { return BridgeNet::Block(args.RequireStr("target"), args.Bool("on", true)); });
}
