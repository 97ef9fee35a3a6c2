/*
 * Offers and changes nicknames through the server session. FindFreeAlternativesAsync builds
 * variants of a name locally and asks about them through CheckAvailabilityAsync. ChangeAsync sends
 * the rename and, only once it is accepted, updates the progress and hands the name to
 * AuthorizationManager, which announces it. CurrentName copes with a missing session; the calls to
 * the server need one.
 */
#include "game/profile/identity/NicknameService.h"

#include "engine/math/Random.h"
#include "engine/text/Unicode.h"

using Project::Net::Api::NameChangeOutcome;
using SessionAvailability = Project::Net::Api::NameAvailability;

NicknameService::NicknameService(std::shared_ptr<Project::Net::Api::Session> session,
                                 engine::Ref<AuthorizationManager> authorization, PlayerProgress& progress)
    : _session(std::move(session)), _authorization(authorization), _progress(progress) {}

std::string NicknameService::CurrentName() const {
    auto identity = _session ? _session->Identity() : std::nullopt;
    return identity ? identity->name : "";
}

// The name comes by value, because a coroutine keeps its own copy of it across the wait, where a
// reference could dangle.
engine::Task<NicknameAvailability> NicknameService::CheckAvailabilityAsync(std::string name,
                                                                           engine::CancellationToken token) {
    auto result = co_await _session->CheckNameAsync(name, token);
    switch (result.availability) {
        case SessionAvailability::Free: co_return NicknameAvailability::Free;
        case SessionAvailability::Taken: co_return NicknameAvailability::Taken;
        // Any other answer counts as Unknown, so FindFreeAlternativesAsync does not offer such a
        // name.
        default: co_return NicknameAvailability::Unknown;
    }
}

engine::Task<std::vector<std::string>> NicknameService::FindFreeAlternativesAsync(std::string name, size_t count,
                                                                                  engine::CancellationToken token) {
    std::vector<std::string> candidates = BuildAlternatives(name);
    std::vector<engine::Task<NicknameAvailability>> checks;
    for (auto& candidate : candidates) checks.push_back(CheckAvailabilityAsync(candidate, token));
    auto answers = co_await engine::WhenAll(checks);

    std::vector<std::string> free;
    // All answers are in, so this only picks: answers[i] belongs to candidates[i], and earlier
    // candidates win. With too few free names the list is shorter than count, or even empty.
    for (size_t i = 0; i < candidates.size() && free.size() < count; ++i) {
        if (answers[i] == NicknameAvailability::Free) free.push_back(candidates[i]);
    }
    co_return free;
}

std::vector<std::string> NicknameService::BuildAlternatives(const std::string& name) const {
    auto& random = engine::Random::Shared();
    std::vector<std::string> kept;
    for (const std::string& suffix :
         {std::to_string(random.Range(10, 100)), std::to_string(random.Range(100, 1000)), std::string("Pro"),
          std::to_string(random.Range(1000, 10000)), std::string("GG")}) {
        // The name is cut so that the suffix still fits into 12 characters: "Alexander123" with
        // "Pro" becomes "AlexanderPro".
        std::string candidate = name.substr(0, NicknameRules::MaxLength - suffix.size()) + suffix;
        bool isRepeated = std::ranges::any_of(
            kept, [&](const std::string& other) { return engine::EqualIgnoringCase(other, candidate); });
        // Names that the local rules refuse are dropped before the server is asked, so fewer than
        // five may remain.
        if (!isRepeated && Check(candidate).IsValid()) kept.push_back(candidate);
    }
    return kept;
}

engine::Task<NicknameChangeResult> NicknameService::ChangeAsync(std::string name) {
    auto result = co_await _session->ChangeNameAsync(name, {});
    // Outcomes other than Changed return from here, before the change count is lowered or a name
    // announced.
    switch (result.outcome) {
        case NameChangeOutcome::Changed: break;
        case NameChangeOutcome::Invalid: co_return NicknameChangeResult::Rejected;
        case NameChangeOutcome::Taken: co_return NicknameChangeResult::Taken;
        case NameChangeOutcome::NoResponse: co_return NicknameChangeResult::NetworkError;
        default: co_return NicknameChangeResult::ServerError;
    }
    if (_progress.nicknameChangeCount > 0) --_progress.nicknameChangeCount;
    _progress.Save();
    // The server may have normalised the name.
    std::string stored = CurrentName();
    // When the session knows no name, the requested one is announced instead.
    _authorization->ApplySavedName(stored.empty() ? name : stored);
    co_return NicknameChangeResult::Changed;
}
