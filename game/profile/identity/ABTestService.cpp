/*
 * Settles the experiment group once per run and keeps it in one shared state. Init starts a run
 * with a fresh state, Initialization settles the group and then releases whoever awaits
 * WaitVariant, and Dispose ends the run early. Testing waits for the login of
 * AuthorizationManager, Accepted takes the given group at once, and Disabled resolves none.
 */
#include "game/profile/identity/ABTestService.h"

#include "engine/tasks/Waits.h"
#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/profile/identity/AuthorizationManager.h"

namespace {

struct State {
    std::optional<engine::CancellationSource> initing;
    std::optional<engine::CompletionSource<>> ready;
    ABTestService::TestMode mode = ABTestService::TestMode::Disabled;
    int variant = 0;
    bool isResolved = false;
};

State& Current() {
    // The state is never destroyed, so code that runs during static destruction can still read it.
    static auto& state = *new State;
    return state;
}

void Resolve(int variant) {
    Current().variant = variant;
    Current().isResolved = true;
}

std::string SignedInPlayerId() {
    auto session = Project::App::ClientApp::Session();
    return session ? session->PlayerIdText() : "";
}

engine::Task<> FindVariant(ABTestService::TestMode mode, int acceptedVariant, engine::CancellationSource initing) {
    using enum ABTestService::TestMode;
    if (mode != Disabled && mode != Testing && mode != Accepted) throw std::out_of_range("mode");
    if (acceptedVariant < 0 || acceptedVariant >= ABTestService::VariantsCount) {
        throw std::out_of_range("acceptedVariant");
    }
    Current().mode = mode;
    if (mode == Accepted) Resolve(acceptedVariant);
    if (mode != Testing) co_return;
    co_await engine::WaitUntil([] { return AuthorizationManager::Instance().Inited(); }, initing.Token());
    // Init or Dispose may have run during the wait. The source of an older run no longer matches
    // then, and its answer must not reach the new state.
    if (Current().initing == initing) Resolve(ABTestService::GetVariant(SignedInPlayerId()));
}

}  // namespace

void ABTestService::Init() {
    Dispose();
    Current() = {.initing = engine::CancellationSource(), .ready = engine::CompletionSource<>()};
}

void ABTestService::Dispose() {
    if (auto initing = std::exchange(Current().initing, std::nullopt)) initing->Cancel();
    if (auto ready = Current().ready) ready->TrySetResult();
}

engine::Task<> ABTestService::Initialization(TestMode mode, int acceptedVariant) {
    // Both are copies, because Init may replace the state while this coroutine waits; it must
    // still complete its own run.
    auto initing = Current().initing;
    auto ready = Current().ready;
    if (!initing) co_return;
    std::exception_ptr error;
    try {
        co_await FindVariant(mode, acceptedVariant, *initing);
    } catch (...) {
        error = std::current_exception();
    }
    // Waiters are released before the error goes on, otherwise a failed run would leave them
    // waiting. Dispose may have completed this already, hence the Try.
    ready->TrySetResult();
    if (error) std::rethrow_exception(error);
}

engine::Task<> ABTestService::WaitVariant() {
    auto& ready = Current().ready;
    return ready ? ready->Task() : engine::Task<>();
}

int ABTestService::GetVariant(std::string_view userId) {
    if (engine::IsBlank(userId)) {
        throw std::invalid_argument("[ABTestService] GetVariant: User ID cannot be null or empty. (userId)");
    }
    // FNV-1a, but over whole UTF-16 units: players must keep the group that they were once put into.
    uint64_t hash = 14695981039346656037u;
    for (char16_t unit : engine::ToUtf16(userId)) hash = (hash ^ unit) * 1099511628211u;
    // With two groups only the lowest bit of the hash counts: the id "A" (65) gives an even hash
    // and group 0, "B" (66) an odd one and group 1.
    return int(hash % VariantsCount);
}

int ABTestService::Variant() { return Current().variant; }
ABTestService::TestMode ABTestService::Mode() { return Current().mode; }
bool ABTestService::VariantResolved() { return Current().isResolved; }
