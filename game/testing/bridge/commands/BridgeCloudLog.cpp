#include "game/testing/bridge/commands/BridgeCloudLog.h"

#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/testing/bridge/BridgeCommands.h"

using engine::Json;

namespace {

Json State(const BridgeArgs&) {
    return {{"enabled", CloudLog::IsEnabled()},
            {"running", false},
            {"device", ""},
            {"run", ""},
            {"status", "выключен"},
            {"lastMark", 0},
            {"server", ""}};
}

Json Set(const BridgeArgs& args) {
    if (!args.Has("on") && !args.Has("name")) throw BridgeException("нужен on=0|1 и/или name=<имя>");
    if (args.Bool("on") || args.Has("name")) throw BridgeException("облачного журнала нет в этой сборке", 409);
    return State(args);
}

Json Mark(const BridgeArgs&) { throw BridgeException("журнал выключен: cloudlog.set on=1", 409); }

}  // namespace

void BridgeCloudLog::Register() {
    BridgeCommands::Add(
        "cloudlog.set",
        "[on=0|1] [name=<латиница, цифры, дефис>] - облачный журнал тестировщика, как раздел тестового окна: on=1 "
        "пишет журнал на dev-сервер (VPS/TestLogs) с этого момента и во всех следующих запусках. Порядок: выключение, "
        "имя, включение; имя меняется только при выключенном журнале",
        Set);
    BridgeCommands::Add("cloudlog.mark",
                        "метка бага в облачном журнале, как кнопка «Отметить баг»: номер и строка для репорта", Mark);
    BridgeCommands::Add("cloudlog.state",
                        "облачный журнал: включён ли, устройство, запуск, отправлено и ждёт отправки, последняя метка",
                        State);
}
