/*
 * Hides the rifle's model behind the scope picture while aiming. Init listens to the aiming
 * module, and each change cancels the pending switch and starts a new delayed one, which sets the
 * animator and the models.
 */
#include "game/weapons/kinds/guns/SniperRifleScope.h"

#include "engine/animation/Animator.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/kinds/guns/AWP.h"

using namespace engine;

void SniperRifleScope::Init(WeaponSpace::AWP& sniperRifle) {
    auto* aiming = sniperRifle.GetModule<AimingModule>();
    if (!aiming) return;
    _rifle = sniperRifle;
    aiming->OnSwitchAiming.Subscribe(*this, [this](bool enabled) { OnSwitchAimingHandler(enabled); });
}

void SniperRifleScope::OnEnable() {
    // Changes are ignored while the object is inactive, so the models catch up here.
    if (_rifle) SwitchModel(!IsAiming());
}

bool SniperRifleScope::OnAnimationEvent(std::string_view name, const AnimationArgument& argument) {
    if (name != "A_SetFullAim") return false;
    A_SetFullAim(std::get<bool>(argument));
    return true;
}

bool SniperRifleScope::IsAiming() const { return _rifle && _rifle->IsAiming(); }

void SniperRifleScope::SwitchModel(bool enabled) {
    for (auto& model : _models) model->SetActive(enabled);
}

void SniperRifleScope::OnSwitchAimingHandler(bool enabled) {
    if (!Object().IsActiveInHierarchy()) return;
    _ctsSwitching.Cancel();
    _ctsSwitching = CancellationSource::Linked({LifetimeToken()});
    SwitchAiming(enabled, _ctsSwitching.Token()).Forget();
}

Task<> SniperRifleScope::SwitchAiming(bool enabled, CancellationToken token) {
    // Leaving an aim that never became full skips the delay, since the animation event had not yet
    // set _isFullAim.
    if (enabled || _isFullAim) co_await Delay(enabled ? _delayToHideModel : _delayToShowModel, token);
    if (!enabled) _isFullAim = false;
    if (_animator) _animator->SetBool("IsAiming", enabled);
    // Asks the rifle again after the wait, so the models follow its present state.
    SwitchModel(!IsAiming());
}
