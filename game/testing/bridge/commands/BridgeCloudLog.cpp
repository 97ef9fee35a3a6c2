/*
 * Lets the agent switch the tester's cloud log, name it, mark a moment in it and read its state.
 * CloudLog holds all the state; the commands change it and then answer through CloudLogState, so
 * the reply shows the outcome.
 */
#include "game/testing/bridge/commands/BridgeCloudLog.h"

#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/testing/bridge/BridgeCommands.h"

using engine::Json;

namespace {

Json CloudLogState(const BridgeArgs&) {
    // Read once, so that the device and the run in one answer are chosen by the same value.
    const bool isRunning = CloudLog::IsRunning();
    return {{"enabled", CloudLog::IsEnabled()},
            {"running", isRunning},
            {"device", isRunning ? CloudLog::RunDevice() : CloudLog::DeviceFolder()},
            {"run", isRunning ? CloudLog::Run() : ""},
            {"status", CloudLog::Status()},
            {"lastMark", CloudLog::LastMark()},
            {"server", CloudLog::ServerUrl()}};
}

Json SetCloudLog(const BridgeArgs& args) {
    if (!args.Has("on") && !args.Has("name")) throw BridgeException("нужен on=0|1 и/или name=<имя>");
    // The order matters because a name is accepted only while the log is off: switch off, rename,
    // switch on. If the name is refused, the exception skips the switching on, but a switching off
    // done here stays in force.
    if (args.Has("on") && !args.Bool("on")) CloudLog::SetEnabled(false);
    if (args.Has("name")) {
        if (const auto refusal = CloudLog::SetName(args.Str("name")))
            throw BridgeException("имя не принято: " + *refusal, 409);
    }
    if (args.Bool("on")) CloudLog::SetEnabled(true);
    return CloudLogState(args);
}

Json Mark(const BridgeArgs& args) {
    if (!CloudLog::IsRunning()) throw BridgeException("журнал выключен: cloudlog.set on=1", 409);
    // Taken before the state is read, so that lastMark is read after the new mark is made.
    const int32_t mark = CloudLog::Mark();
    Json answer = CloudLogState(args);
    answer["mark"] = mark;
    // For the device "tester-1" and mark 3 this gives "tester-1, метка 3".
    answer["report"] = fmt::format("{0}, метка {1}", CloudLog::RunDevice(), mark);
    return answer;
}

}  // namespace

void BridgeCloudLog::Register() {
    BridgeCommands::Add(
        "cloudlog.set",
        "[on=0|1] [name=<латиница, цифры, дефис>] - облачный журнал тестировщика, как раздел тестового окна: on=1 "
        "пишет журнал на dev-сервер (VPS/TestLogs) с этого момента и во всех следующих запусках. Порядок: выключение, "
        "имя, включение; имя меняется только при выключенном журнале",
        SetCloudLog);
    BridgeCommands::Add("cloudlog.mark",
                        "метка бага в облачном журнале, как кнопка «Отметить баг»: номер и строка для репорта", Mark);
    BridgeCommands::Add("cloudlog.state",
                        "облачный журнал: включён ли, устройство, запуск, отправлено и ждёт отправки, последняя метка",
                        CloudLogState);
}
