/*
 * Runs a dummy through hits, freezing, death and revival. BeAttacked passes the hit on to Unit,
 * and when the vital signs report death, OnDie thaws the dummy, starts the ragdoll and may
 * schedule a Reset. The dummy and its freeze controller switch the same HitBoxesOwner, so the
 * order of their calls matters. The combined mesh works apart from this and swaps which renderers
 * flash.
 */
#include "game/world/training/Mannequin.h"

#include "game/character/animation/AimRig.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/effects/SceneEffects.h"
#include "game/world/training/MannequinPatrol.h"

using namespace engine;

void Mannequin::OnCreate() {
    // Goes first, since it finds the _hitBoxesOwner that Init needs.
    Unit::OnCreate();
    _freezeController->Init(*_hitBoxesOwner);
    // A patrolling dummy leaves both references empty, so Reset won't switch its Animator off.
    if (!_useStaticPose || Object().Get<MannequinPatrol>()) return;
    _staticAnimator = Object().GetInChildren<Animator>(true);
    _staticRig = Object().GetInChildren<AimRig>(true);
}

void Mannequin::OnEnable() {
    if (!_mannequinObject->IsActive()) Reset();
}

void Mannequin::SetAlive(bool enabled) {
    // Hit boxes are touched only on a change, so a Reset of a living dummy doesn't switch them on
    // inside the ice.
    if (std::exchange(_isAlive, enabled) != enabled) _hitBoxesOwner->SetActive(enabled);
}

void Mannequin::BeAttacked(const AttackResult& attack) {
    if (_vitalSigns.IsAlive()) {
        _blink->StartBlink();
        // Stored before Unit::BeAttacked, because that hit may kill and OnDie takes the direction
        // of the fall from this point.
        _lastAttackPoint = attack.position;
        _hitBlink->Play();
    }
    Unit::BeAttacked(attack);
}

void Mannequin::OnDie() {
    // Thawing can switch the hit boxes back on, so it must precede SetAlive(false), which leaves
    // them off for the dead dummy.
    _freezeController->Unfreeze();
    Unit::OnDie();
    _ragdollSwitcher->SetDiscarding(Normalized(Object().Position() - _lastAttackPoint));
    _ragdollSwitcher->SwitchActice(true);
    SetAlive(false);
    if (_isResetAfterDie) StartRoutine(ResetLater());
}

Routine Mannequin::ResetLater() {
    co_yield RoutineWait::Seconds(_resetDelay);
    Reset();
}

void Mannequin::Reset() {
    Unit::Reset();
    _ragdollSwitcher->SwitchActice(false);
    if (_staticAnimator) {
        if (_staticRig) _staticRig->SetEnabled(false);
        _staticAnimator->Rebind();
        // Applies the pose once without moving time on; the Animator is then disabled and the
        // figure keeps it.
        _staticAnimator->Advance(0);
        _staticAnimator->SetEnabled(false);
    }
    SetAlive(true);
}

void MannequinFreezeController::Init(HitBoxesOwner& owner) {
    _hitBoxesOwner = owner;
    _startHitBoxesActive = owner.IsActive();
}

void MannequinFreezeController::OnCreate() {
    _timerIceBlock.OnTimeoutEvent.Subscribe(*this, [this] { Unfreeze(); });
}

void MannequinFreezeController::FreezeIntoIceBlock(float time) {
    if (std::exchange(_isFrozen, true)) return;
    _iceBlockModel->SetActive(true);
    _hitBoxesOwner->SetActive(false);
    _timerIceBlock.SetTime(time);
    _timerIceBlock.Start();
    _iceBlockEffectRemote->SetActive(true);
}

void MannequinFreezeController::Unfreeze() {
    if (!std::exchange(_isFrozen, false)) return;
    // A timer left running would cut a later freeze short.
    _timerIceBlock.Stop();
    _iceBlockModel->SetActive(false);
    _hitBoxesOwner->SetActive(_startHitBoxesActive);
    _iceBlockEffectRemote->SetActive(false);
}

void MannequinCombinedMesh::Initialize(Renderers sources, Ref<Renderer> combined,
                                       Ref<CharacterSkinSetterTPS> skinSetter, Ref<HitBlink> hitBlink) {
    _sources = std::move(sources);
    _combined = combined;
    _hitBlink = hitBlink;
    _sourcesRestored = false;
    _skinChanging.End();
    if (skinSetter) _skinChanging = skinSetter->OnSkinChanging.Subscribe([this] { RestoreSources(); });
}

void MannequinCombinedMesh::OnStart() {
    // If a skin arrived before OnStart, the sources are already back and must keep flashing.
    if (!_combined || !_hitBlink || _sourcesRestored) return;
    for (const auto& source : _sources) {
        if (source) _hitBlink->RemoveRenderer(*source);
    }
    _hitBlink->AddRenderer(*_combined);
}

void MannequinCombinedMesh::RestoreSources() {
    // Works once per Initialize, so further skin changes don't add the sources to the blink again.
    if (!_combined || std::exchange(_sourcesRestored, true)) return;
    _combined->SetEnabled(false);
    if (_hitBlink) _hitBlink->RemoveRenderer(*_combined);
    for (const auto& source : _sources) {
        if (!source) continue;
        source->SetEnabled(true);
        if (_hitBlink) _hitBlink->AddRenderer(*source);
    }
}
