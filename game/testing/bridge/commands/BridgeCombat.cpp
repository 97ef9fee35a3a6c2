#include "game/testing/bridge/commands/BridgeCombat.h"

#include "engine/math/Rounding.h"
#include "engine/text/Numbers.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeRing.h"
#include "game/testing/bridge/commands/BridgeNet.h"

using engine::Json;
using engine::RoundToEven;

namespace {

constexpr int DefaultCount = 30;
constexpr int MaxCount = 300;
constexpr const char* OthersHidden = "только на Dev и в редакторе";

BridgeRing<BridgeCombat::HealthChange, 500>& Changes() {
    static auto& ring = *new BridgeRing<BridgeCombat::HealthChange, 500>("журнала");
    return ring;
}

/// Among players who did not agree to a test, nobody looks through walls.
bool OthersAllowed() { return GameLaunchConfiguration::IsDevConfigs(); }

Json ToJson(const BridgeCombat::HealthChange& change) {
    return {{"seq", change.seq},
            {"t", RoundToEven(change.time, 2)},
            {"clientId", change.clientId},
            {"playerId", BridgeNet::TextOrNull(change.playerId)},
            {"me", change.isMe},
            {"before", RoundToEven(change.before, 2)},
            {"after", RoundToEven(change.after, 2)},
            {"delta", RoundToEven(double(change.after) - change.before, 2)},
            {"myDamageBuff", engine::ShortNumber(change.myDamageBuff)}};
}

Json Events(const BridgeArgs& args) {
    const bool showsOthers = OthersAllowed() && !args.Bool("me");
    const auto isShown = [showsOthers](const auto& change) { return showsOthers || change.isMe; };
    Json answer = Changes().Page(args, DefaultCount, MaxCount, "events", isShown, ToJson);
    if (!OthersAllowed()) answer["others"] = OthersHidden;
    return answer;
}

}  // namespace

void BridgeCombat::Add(HealthChange change) {
    change.time = BridgeHost::Uptime();
    Changes().Add(std::move(change));
}

Json BridgeCombat::Players() { return OthersAllowed() ? Json::array() : Json(OthersHidden); }

void BridgeCombat::Register() {
    BridgeCommands::Add(
        "health.events",
        "[since=<seq> run=<run из курсора>] [count=30] [me=1] - изменения здоровья игроков комнаты по порядку: before, "
        "after, delta, myDamageBuff - множитель усиления новичка у меня в этот момент; lost - сколько записей "
        "вытеснено после since. Проверка урона: delta цели (me=false) против урона оружия из конфига; усиление "
        "действует только на мой исходящий урон. delta склеивает попадания одного сетевого тика (дробь, несколько "
        "стрелков). Чужие игроки - только на Dev и в редакторе, иначе только свои записи",
        Events);
}
