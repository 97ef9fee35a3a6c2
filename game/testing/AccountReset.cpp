/*
 * Swaps the player's ids in the saved preferences at launch, following a plan that an earlier run
 * stored. StartFresh and RestoreOriginal both read the ids they need, wipe nearly everything, and
 * write the ids back within one combined save. The wipe removes the plan too, so a plan is carried
 * out once. ApplyAtLaunch chooses between them and finally stamps the installation, which lets a
 * later launch recognise settings from another one.
 */
#include "game/testing/AccountReset.h"

#include "engine/core/TypeName.h"
#include "engine/device/Installation.h"
#include "engine/math/Random.h"
#include "engine/storage/Preferences.h"
#include "engine/text/TimeText.h"
#include "game/profile/TimeShift.h"
#include "game/profile/identity/AuthorizationManager.h"

using engine::Log;
using engine::Preferences;

namespace {

constexpr const char* PlanKey = "AccountReset.Plan";
constexpr const char* OriginalIdKey = "AccountReset.OriginalId";
constexpr const char* OriginalGoogleIdKey = "AccountReset.OriginalGoogleId";
constexpr const char* BlockBackupRestoreKey = "AccountReset.BlockBackupRestore";
constexpr const char* InstallStampKey = "AccountReset.InstallStamp";
constexpr const char* AgentIdMarker = "_agent";
constexpr const char* IdKey = AuthorizationManager::prefsIDKey;
constexpr const char* GoogleIdKey = AuthorizationManager::GooglePlayerIdCacheKey;

/// The switches of the test tools outlive their player; everything else goes as with a new installation.
constexpr std::string_view KeptPrefixes[] = {"AgentBridge.", "LaunchOverrides.", "CloudLog.", "TesterMode.",
                                             BlockBackupRestoreKey};

// Empty as long as nothing was done in this run; ApplyAtLaunch relies on that.
std::string& Applied() {
    static auto& text = *new std::string;
    return text;
}

// Keys are matched by their beginning: "AgentBridge." keeps all keys under it, while PlanKey,
// InstallStampKey and the saved original ids match no prefix and go.
void DeleteAllButSwitches() {
    Preferences::DeleteIf([](std::string_view key) {
        return std::ranges::none_of(KeptPrefixes, [&](auto prefix) { return key.starts_with(prefix); });
    });
}

// An empty id must leave no key behind, because HasOriginal asks whether the key exists and not
// what it holds.
void SetTextUnlessEmpty(const char* key, const std::string& value) {
    if (!value.empty()) Preferences::SetText(key, value);
}

/// The remark is for the log alone.
void Report(std::string_view action, const std::string& id, std::string_view rest, std::string_view remark = {}) {
    Applied() = fmt::format("{}{}{}", action, AccountReset::Masked(id), rest);
    Log::Warning("[AccountReset] {}{}", Applied(), remark);
}

void StartFresh(std::string_view reason) {
    // An original saved earlier wins over the current id. Going from player A to fresh B saves A;
    // a second fresh start to C saves A again and not B, so the way back still leads to A.
    bool hasOriginal = AccountReset::HasOriginal();
    std::string originalId = Preferences::GetText(hasOriginal ? OriginalIdKey : IdKey);
    std::string originalGoogleId = Preferences::GetText(hasOriginal ? OriginalGoogleIdKey : GoogleIdKey);
    // The number is padded to eight digits, so 42 becomes 00000042. The marker before it is what
    // IsAgentAccount looks for.
    std::string id = fmt::format("{}{}{:08}", IdKey, AgentIdMarker, engine::Random::Shared().Range(0, 100'000'000));
    // The ids are the only way back into their accounts: they must never be in memory alone.
    Preferences::SaveTogether([&] {
        DeleteAllButSwitches();
        SetTextUnlessEmpty(OriginalIdKey, originalId);
        SetTextUnlessEmpty(OriginalGoogleIdKey, originalGoogleId);
        Preferences::SetText(IdKey, id);
    });
    Report("новый аккаунт ", id, fmt::format(": {}", reason), ". Прежний id сохранён для возврата");
}

void RestoreOriginal() {
    std::string id = Preferences::GetText(OriginalIdKey);
    std::string googleId = Preferences::GetText(OriginalGoogleIdKey);
    // With nothing to return to, the current player is left untouched. Only the plan is removed,
    // or each launch would try again.
    if (id.empty() && googleId.empty()) {
        Preferences::Delete(PlanKey);
        Preferences::Save();
        return Report("возвращать нечего: прежний id не сохранён", "", "");
    }
    // The saved originals are wiped and not written back, so HasOriginal is false afterwards. The
    // id of the player being left is not kept.
    Preferences::SaveTogether([&] {
        DeleteAllButSwitches();
        SetTextUnlessEmpty(IdKey, id);
        SetTextUnlessEmpty(GoogleIdKey, googleId);
    });
    Report("возвращён прежний аккаунт ", id.empty() ? googleId : id, "");
}

/// A backup brings the stamp of the installation that it was made of.
std::string CurrentInstallStamp() {
    return std::to_string(engine::UnixMilliseconds(engine::Installation::FirstInstallTime()));
}

// A missing stamp proves nothing, so it does not count as a foreign installation.
bool IsRestoredFromAnotherInstall() {
    std::string stored = Preferences::GetText(InstallStampKey);
    return !stored.empty() && stored != CurrentInstallStamp();
}

// Saves only when the stamp changes, which spares most launches a write.
void StampInstall() {
    std::string stamp = CurrentInstallStamp();
    if (Preferences::GetText(InstallStampKey) == stamp) return;
    Preferences::SetText(InstallStampKey, stamp);
    Preferences::Save();
}

}  // namespace

// The stored number is cast as it is, so the values of Plan must not be renumbered. A number
// outside the enum matches no branch of ApplyAtLaunch.
AccountReset::Plan AccountReset::NextLaunch() { return Plan(Preferences::GetInt(PlanKey)); }

void AccountReset::SetPlan(Plan plan) {
    Preferences::SetInt(PlanKey, int32_t(plan));
    Preferences::Save();
    Log::Warning("[AccountReset] Со следующего запуска: {}", Describe(plan));
}

std::string AccountReset::Describe(Plan plan) {
    switch (plan) {
        case Plan::Fresh: return "новый аккаунт";
        case Plan::Restore: return "возврат прежнего аккаунта";
        default: return "без изменений";
    }
}

bool AccountReset::IsAgentAccount() { return Preferences::GetText(IdKey).find(AgentIdMarker) != std::string::npos; }

bool AccountReset::HasOriginal() { return Preferences::Has(OriginalIdKey) || Preferences::Has(OriginalGoogleIdKey); }

bool AccountReset::BlockBackupRestore() { return Preferences::GetInt(BlockBackupRestoreKey) == 1; }

void AccountReset::SetBlockBackupRestore(bool block) {
    Preferences::SetInt(BlockBackupRestoreKey, block);
    Preferences::Save();
    Log::Warning("[AccountReset] Восстановление аккаунта из резервной копии Android {}",
                 block ? "блокируется" : "разрешено");
}

// An explicit plan comes before the backup check, which runs only for Plan::None. An exception is
// logged and the launch goes on.
void AccountReset::ApplyAtLaunch() {
    try {
        Plan plan = NextLaunch();
        if (plan == Plan::Fresh) {
            StartFresh("запрошен новый аккаунт");
        } else if (plan == Plan::Restore) {
            RestoreOriginal();
        } else if (plan == Plan::None && BlockBackupRestore() && IsRestoredFromAnotherInstall()) {
            StartFresh("настройки пришли из резервной копии другой установки, восстановление заблокировано");
        }
        // A report means that the preferences may have been replaced, so TimeShift is loaded
        // again.
        if (!Applied().empty()) TimeShift::Load();
        // Has to come last: the backup check needs the old stamp, and a wipe removes it.
        StampInstall();
    } catch (const std::exception& error) {
        Log::Warning("[AccountReset] Не выполнено: {}", engine::Describe(error));
    }
}

std::string AccountReset::Masked(const std::string& id) {
    if (id.empty()) return "";
    // Shows at most half of the id. Twenty characters give a head of 6 and a tail of 3, twelve
    // give 4 and 2, and an id of two shows only the asterisks.
    const size_t head = std::min<size_t>(6, id.size() / 3), tail = std::min<size_t>(3, id.size() / 6);
    return id.substr(0, head) + "***" + id.substr(id.size() - tail);
}

const std::string& AccountReset::AppliedThisLaunch() { return Applied(); }
