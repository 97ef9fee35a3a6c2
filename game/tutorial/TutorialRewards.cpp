/*
 * Pays the tutorial's reward into the player's profile, then gives the save a limited time to go
 * out. Grant changes the profile and saves it at once; FlushAsync is called later and waits on the
 * save service. A timeout or a failed flush lets the caller go on.
 */
#include "game/tutorial/TutorialRewards.h"

#include "game/profile/DataBase.h"
#include "game/profile/saving/PlayerSaveService.h"
#include "game/tutorial/FirstSessionTutorial.h"
#include "game/tutorial/TutorialSettings.h"

using namespace engine;

bool TutorialRewards::Grant(const TutorialSettings& settings) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    if (progress.tutorial.HasCompleted(FirstSessionTutorial::ProgressKey)) return false;
    progress.tutorial.Complete(FirstSessionTutorial::ProgressKey);

    const WeaponId skin{SkinWeapon, settings.RewardSkin};
    progress.weaponUnlockedStorage.TryAddSkin(skin);
    progress.weaponSelectStorage.SetSelectSkin(skin);
    progress.resource.Add(ResourceType::Obolin, settings.RewardCoins);
    progress.Save();
    return true;
}

Task<> TutorialRewards::FlushAsync(float timeoutSeconds, CancellationToken cancellation) {
    const auto flush = CancellationSource::Linked({cancellation});
    flush.CancelAfter(timeoutSeconds);
    try {
        const auto saves = PlayerSaveService::Instance();
        if (!saves) throw MissingReference("PlayerSaveService");
        co_await WithCancellation(saves->FlushAsync(flush.Token()), flush.Token());
    } catch (const OperationCanceled&) {
        // A timeout cancels only the linked source, so this line does nothing and the call ends
        // normally. If the caller's own token was cancelled, it throws.
        cancellation.ThrowIfCancelled();
    } catch (const std::exception& error) {
        Log::Warning("[TutorialRewards] Save flush failed: {}", error.what());
    }
}
