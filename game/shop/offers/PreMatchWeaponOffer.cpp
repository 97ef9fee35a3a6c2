/*
 * Shows randomly chosen locked weapons before a match and lends those for which the player watches
 * a rewarded ad. OnEnable installs a hook in MatchStartFlow that leads to RunAsync, which checks
 * whether an offer is possible and hides the screen afterwards. OfferWeapons drives the window:
 * Show tweens a weapon in, AwaitConfirmation turns the two button events into a yes or no, WatchAd
 * reports the reward and Lend unlocks the weapon. Lent weapons are listed in the saved profile, so
 * ClearGrantedWeapons can take them back even in a later session.
 */
#include "game/shop/offers/PreMatchWeaponOffer.h"

#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "game/ads/AdManager.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/app/AppLayer.h"
#include "game/app/MatchStartFlow.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/sdk/TessaroInit.h"
#include "game/shop/Purchases.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;
using Project::App::MatchStartFlow;
using Shop::Progress;
using Tessaro::TessaroInit;

void PreMatchWeaponOfferWindow::OnCreate() {
    _buttonClose->clicked.Subscribe(*this, [this] { OnCloseEvent.Raise(); });
    _buttonConfirm->clicked.Subscribe(*this, [this] { OnConfirmEvent.Raise(); });
    _canvasGroup = Object().Get<CanvasGroup>();
    _switching.OnChangeValueEvent.Subscribe(*this, [this](float value) { UpdateView(value); });
    // Switch returns early if the target already matches, so the window has to start from off for
    // the first offer to tween in and become usable.
    _switching.OffForce();
}

void PreMatchWeaponOfferWindow::OnDisable() {
    // Resets the target for the next run, whose first Show does not switch off beforehand.
    _switching.OffForce();
    SetUsable(false);
}

Task<> PreMatchWeaponOfferWindow::Show(std::shared_ptr<WeaponItem> weapon, bool changeWeapon) {
    if (changeWeapon) co_await Switch(false);
    if (!IsActiveAndEnabled()) co_return;  // the run was cancelled meanwhile
    LocalizedTextBinding::SetText(_weaponName, EnumName(weapon->key));
    _weaponImage->sprite = weapon->sprite;
    co_await Switch(true);
}

Task<> PreMatchWeaponOfferWindow::Switch(bool show) {
    // Without a change of target there may be no end event to wait for.
    if (_switching.TargetIsOn() == show) co_return;
    SetUsable(false);
    // The wait is set up before the tween is started, so that an end raised at once is not missed.
    const Task<> ended = EventAwaiter::AwaitOnce(_switching.OnEndChangeEvent, LifetimeToken());
    show ? _switching.On() : _switching.Off();
    co_await ended;
    SetUsable(show);
}

void PreMatchWeaponOfferWindow::UpdateView(float value) {
    Object().SetLocalScale(Vector3(value));
    _canvasGroup->alpha = value;
}

void PreMatchWeaponOfferWindow::SetUsable(bool usable) {
    _canvasGroup->SetInteractable(usable);
    _canvasGroup->receivesPointers = usable;
}

namespace {

/// A named type, so that OnDisable can recognise its own hook with std::function::target.
struct Hook {
    Ref<PreMatchWeaponOffer> offer;

    Task<> operator()(GameModeType mode, CancellationToken token) const { return offer->RunAsync(mode, token); }
};

bool CanOffer() {
    const auto catalogue = DataBase::HasStaticData() ? DataBase::StaticData().weaponStorege : nullptr;
    return catalogue && catalogue->IsLoaded() && TessaroInit::IsInitialized() && AdManager::CanShowRewardAd();
}

/// Returns whether the ad granted its reward.
Task<bool> WatchAd() {
    // The first callback just sets the flag and the second completes the task with it, so an ad
    // closed without a reward gives false. Both callbacks outlive this call, hence the shared
    // flag.
    const CompletionSource<bool> finished;
    const auto isRewarded = std::make_shared<bool>(false);
    AdManager::ShowRewardAd(
        PreMatchWeaponOffer::AdPlacement, [isRewarded] { *isRewarded = true; },
        [isRewarded, finished] { finished.TrySetResult(*isRewarded); });
    return finished.Task();
}

void Lend(WeaponKey weapon) {
    const WeaponId id{weapon, PlayerProgress::StandardSkinKey};
    Progress().weaponUnlockedStorage.AddTemporarySkin(id);
    // Recorded in the same save as the unlock: a stored temporary skin without this entry would
    // not be found by ClearGrantedWeapons.
    Progress().preMatchWeaponOffer.grantedWeapons.push_back(id);
    Progress().Save();
    Shop::Announce("Shop.Lent", {EnumName(weapon)});
}

}  // namespace

void PreMatchWeaponOffer::OnEnable() {
    MatchStartFlow::BeforeMatchAsync() = Hook{this};
    _matchEnded = Project::App::AppLayer::MatchEnded().Subscribe(ClearGrantedWeapons);
    ClearGrantedWeapons();
}

void PreMatchWeaponOffer::OnDisable() {
    // target gives null for an empty function or another callable type. Comparing the offer as
    // well leaves a hook alone that another instance has installed since.
    const Hook* installed = MatchStartFlow::BeforeMatchAsync().target<Hook>();
    if (installed && installed->offer == this) MatchStartFlow::BeforeMatchAsync() = nullptr;
    _matchEnded.End();
}

Task<> PreMatchWeaponOffer::RunAsync(GameModeType gameMode, CancellationToken flowCancellation) {
    const int limit = FirebaseRemoteConfigLoader::PreMatchWeaponOfferCount();
    if (gameMode == GameModeType::Polygon || limit == 0 || !CanOffer()) co_return;
    const auto lifetime = CancellationSource::Linked({LifetimeToken(), flowCancellation});
    const Task<> offers = OfferWeapons(limit, lifetime.Token());
    // Waits for the end first and awaits the task itself last, so the screen is hidden before a
    // cancellation or error from OfferWeapons reaches the caller.
    co_await WhenEnded(offers);
    if (_screen) _screen->SetActive(false);
    co_await offers;
}

Task<> PreMatchWeaponOffer::OfferWeapons(int limit, CancellationToken lifetime) {
    using enum WeaponCategory;
    std::array categories{Main, Secondary, CloseCombat, Utility};
    Random::Shared().Shuffle(categories);
    int shown = 0;
    for (const WeaponCategory category : categories) {
        // Counts offers shown, not categories tried. With a limit of 2, a category whose weapons
        // are all owned is skipped and two others can still be offered.
        if (shown >= limit) break;
        const auto weapon = GetRandomLockedWeapon(*DataBase::StaticData().weaponStorege->GetCategory(category),
                                                  Progress().weaponUnlockedStorage);
        if (!weapon) continue;
        _screen->SetActive(true);
        Input::LockCursor(false);  // the lobby's controls, which would unlock it, are gone
        co_await WithCancellation(_window->Show(weapon, shown++ > 0), lifetime);
        // A refusal, or an ad without its reward, ends the whole run and not just this offer.
        // Weapons lent earlier in the loop stay lent.
        if (!co_await AwaitConfirmation(lifetime)) break;
        if (!co_await WithCancellation(WatchAd(), lifetime)) break;
        Lend(weapon->key);
    }
}

Task<bool> PreMatchWeaponOffer::AwaitConfirmation(CancellationToken lifetime) {
    // Both waits share this source, so cancelling it after the first event also ends the wait for
    // the other button.
    const auto decision = CancellationSource::Linked({lifetime});
    const size_t first = co_await WhenAny(EventAwaiter::AwaitOnce(_window->OnConfirmEvent, decision.Token()),
                                          EventAwaiter::AwaitOnce(_window->OnCloseEvent, decision.Token()));
    decision.Cancel();
    // Cancelling the run ends the waits too; without this check that could pass for a click.
    lifetime.ThrowIfCancelled();
    co_return first == 0;
}

std::shared_ptr<WeaponItem> PreMatchWeaponOffer::GetRandomLockedWeapon(
    const WeaponItems& weapons, const WeaponUnlockedStorageData& unlockedWeapons) {
    // Works on a copy, because erasing from the argument would alter the catalogue.
    WeaponItems locked = weapons;
    std::erase_if(locked, [&](const auto& item) { return !item || unlockedWeapons.HaveWeapon(item->key); });
    return locked.empty() ? nullptr : locked[Random::Shared().Range(0, int(locked.size()))];
}

void PreMatchWeaponOffer::ClearGrantedWeapons() {
    if (!DataBase::HasPlayerData() || Progress().preMatchWeaponOffer.grantedWeapons.empty()) return;
    // The list is emptied in the same step that reads it, and the save below stores that together
    // with the removals.
    for (const WeaponId& lent : std::exchange(Progress().preMatchWeaponOffer.grantedWeapons, {})) {
        Progress().weaponUnlockedStorage.TryRemoveTemporary(lent);
    }
    Progress().Save();
}
