/*
 * Builds the API client's services on top of each other and ties the session to the saving of
 * progress. When either ends, the other is told through a matching reason, so saves do not go on
 * under a dead session. The app's events for resume, restored network and quitting all push out
 * what is still waiting to be sent.
 */
#include "game/app/services/ApiServices.h"

#include "engine/frame/AppEvents.h"

namespace Project::App {

using namespace Net::Api;

namespace {

/// What stops the saving when the session ends.
StorageOutcome StopOf(SessionEndReason reason) {
    switch (reason) {
        case SessionEndReason::UpdateRequired: return StorageOutcome::UpdateRequired;
        case SessionEndReason::Invalid: return StorageOutcome::SessionInvalid;
        case SessionEndReason::Replaced: break;
    }
    // Replaced shares this return, which also gives the function an answer for a value outside the
    // enum.
    return StorageOutcome::SessionReplaced;
}

/// Whether a refused save means that the session has ended.
std::optional<SessionEndReason> EndOf(StorageOutcome outcome) {
    // Both a newer save schema and a refused app version can only be solved by an update, so they
    // end the session with the same reason. Other outcomes leave the session alone.
    switch (outcome) {
        case StorageOutcome::SchemaTooNew:
        case StorageOutcome::UpdateRequired: return SessionEndReason::UpdateRequired;
        case StorageOutcome::SessionReplaced: return SessionEndReason::Replaced;
        case StorageOutcome::SessionInvalid: return SessionEndReason::Invalid;
        default: return {};
    }
}

/// Otherwise the player's other devices would not see what is unsent until the next start here.
engine::Task<> FinishSaving(std::shared_ptr<ApiClient> api, std::shared_ptr<DatabaseSaveStorage> storage) {
    // With nothing unsent, quitting is not held up. Otherwise held saves and the client's waiting
    // retries are released first, so that the flush does not sit out their delays.
    if (!storage->HasUnsavedData()) co_return;
    storage->RetryHeld();
    api->RetryNow();
    co_await storage->FlushAsync({});
}

}  // namespace

// Members are built in the order of their declaration in the class, and later ones use earlier
// ones: the session needs api, the storage needs saveApi and session. Reordering the declarations
// would break this.
ApiServices::ApiServices(ApiParts parts)
    : api(std::move(parts.api)),
      session(std::make_shared<Session>(api, parts.environment, parts.clock)),
      players(std::make_shared<PlayersApi>(api)),
      saveApi(std::make_shared<SaveDatabaseApi>(api)),
      saveStorage(std::make_shared<DatabaseSaveStorage>(
          saveApi, [session = session] { return session->PlayerIdText(); }, std::move(parts.journal), nullptr,
          parts.environment.appVersion)),
      saves(std::make_shared<PlayerSaveService>(saveStorage)),
      _heldSaves(
          saveStorage, api->Policy().heldSaveRetryInterval, [clock = parts.clock] { return clock->Now(); },
          std::move(parts.isNetworkReachable)) {
    // Whichever of the two ends first ends the other.
    _subscriptions.push_back(
        session->Ended.Subscribe([this](SessionEndReason reason) { saveStorage->Stop(StopOf(reason)); }));
    _subscriptions.push_back(saveStorage->SavingStopped.Subscribe([this](StorageOutcome outcome) {
        if (const auto reason = EndOf(outcome)) session->ReportEnded(*reason);
    }));
    _subscriptions.push_back(session->LoggedIn.Subscribe([this](const LoginResult& login) {
        // After a login that was not silent, the storage stays closed until progress is loaded, so
        // that older local data is not saved over it.
        if (!login.silent) saveStorage->CloseUntilLoaded();
    }));
    // The task takes its own pointers to the client and the storage, so they live until the flush
    // ends.
    _subscriptions.push_back(engine::AppEvents::QuitRequested().Subscribe(
        [this](std::vector<engine::Task<>>& work) { work.push_back(FinishSaving(api, saveStorage)); }));
}

void ApiServices::OnResumed() {
    _heldSaves.OnResumed();
    api->RetryNow();
    session->RefreshIfDueAsync().Forget();
}

void ApiServices::OnConnectivityRestored() {
    _heldSaves.OnConnectivityRestored();
    api->RetryNow();
}

void ApiServices::OnProgressLoaded() {
    // Without a loaded rating, the session keeps the one it has.
    if (const auto rating = saveApi->LastLoadedRating()) session->ApplyRating(*rating);
}

}  // namespace Project::App
