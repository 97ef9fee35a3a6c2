/*
 * Runs the step that ends only when the whole group lies dead from explosions at the same time.
 * RunAsync shows the group, then ticks a Run every frame until that holds. The Run's event
 * handlers record throws and deaths with a due time, and its Tick later revives enemies or judges
 * throws when that time comes. All these times come from the tutorial's clock, so they wait while
 * the game is paused.
 */
#include "engine/core/Finally.h"
#include "engine/math/Rounding.h"
#include "game/input/InputListeneerPc.h"
#include "game/input/PlayerInput.h"
#include "game/profile/DataBase.h"
#include "game/tutorial/steps/Steps.h"
#include "game/ui/widgets/ButtonPromptUI.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/data/ProjectileData.h"

using namespace engine;
using Texts = TutorialTexts;

/// The state of one run of the step: current weapon, pending throws and revivals.
class GrenadeStep::Run {
public:
    // The handlers capture this object and the context is held by reference. A Run must therefore
    // stay where it was built and not outlive the context; RunAsync keeps both as its own locals.
    Run(const TutorialContext& context, float fuse) : c(context), _fuse(fuse) {
        for (TutorialEnemy* enemy : c.GrenadeGroup) {
            _listening.push_back(enemy->Died.Subscribe([this](TutorialEnemy& dead, WeaponKey) { OnDied(dead); }));
        }
        _listening.push_back(c.Player->GrenadeThrown.Subscribe([this] { OnThrown(); }));
    }

    void Tick() {
        FollowWeapon();
        ReviveDue();
        JudgeThrows();
    }

    AnalyticsProperties Report() const {
        return {{"throws", std::to_string(_throws)}, {"grenade_forced", AnalyticsFlag(_forced)}};
    }

private:
    struct Revival {
        TutorialEnemy* enemy;
        float at;
    };

    float Now() const { return c.Clock->Now(); }

    void FollowWeapon() {
        const SubStep due = c.Player->CurrentWeapon() == WeaponKey::Grenade ? SubStep::Throw : SubStep::TakeGrenade;
        // The sub-step starts as None, so the first Tick always shows one of the two prompts.
        // After that the card and hints change only when the player switches to or from the
        // grenade, which also restarts the waiting time.
        if (std::exchange(_sub, due) != due) {
            _takeStarted = Now();
            due == SubStep::Throw ? ShowThrow(c, _almost) : ShowTake(c, _bulletKills > 0);
        }
        if (_sub == SubStep::Throw || Now() - _takeStarted < c.Settings->AutoTakeGrenadeSeconds) return;
        // Restarting the time here spaces out the attempts: if the grenade is still not in hand,
        // the slot is selected again only after another full wait.
        _takeStarted = Now();
        _forced = true;
        c.Player->SelectSlot(TutorialPlayer::GrenadeSlot);
    }

    void ReviveDue() {
        // Every revival is queued with the same delay, so the list stays sorted by time and the
        // loop can stop at the first entry that is not yet due.
        for (; !_revivals.empty() && _revivals.front().at <= Now(); _revivals.erase(_revivals.begin())) {
            _revivals.front().enemy->Revive(c.Settings->EnemyPopSeconds);
        }
    }

    void JudgeThrows() {
        // Removes all checks that are due and judges them together, so two throws that fall due in
        // one frame count as one miss.
        const bool isDue = std::erase_if(_pendingChecks, [&](float at) { return at <= Now(); }) > 0;
        // The exchange comes last, so _almost is set only by a real miss, and only the first miss
        // goes on to change the title. If the grenade is not in hand at that moment, ShowThrow
        // picks up the flag when it is taken again.
        if (!isDue || AllKilledByExplosion(c.GrenadeGroup) || std::exchange(_almost, true)) return;
        if (_sub == SubStep::Throw) c.Ui->Card().SetTitle(c.Text(Texts::GrenadeAgainTitle));
    }

    void OnDied(TutorialEnemy& enemy) {
        // Any weapon other than the grenade leads past this line, the knife included. Such a
        // victim is revived later, so it cannot block the step for good.
        if (enemy.KilledByExplosion()) return;
        ++_bulletKills;
        _revivals.push_back({&enemy, Now() + c.Settings->BulletReviveSeconds});
        // The last toast starts at minus infinity, so the first such kill always shows one.
        if (Now() - _lastToast >= c.Settings->BulletToastCooldownSeconds) {
            _lastToast = Now();
            c.Ui->Toast().Show(c.Text(Texts::GrenadeToast));
        }
        if (_sub == SubStep::TakeGrenade) c.Ui->Card().SetSubtitle(c.Text(Texts::GrenadeBullets));
    }

    void OnThrown() {
        ++_throws;
        // With a fuse of 3.4 and a margin of 0.5, a throw at 10 is judged at 13.9, after the
        // explosion has had time to kill.
        _pendingChecks.push_back(Now() + _fuse + c.Settings->ThrowResultAfterFuseSeconds);
    }

    const TutorialContext& c;
    const float _fuse;
    std::vector<Subscription> _listening;
    std::vector<Revival> _revivals;     ///< the earliest first
    std::vector<float> _pendingChecks;  ///< clock times at which each throw is judged
    SubStep _sub = SubStep::None;
    float _takeStarted = 0;
    float _lastToast = -INFINITY;
    int _bulletKills = 0;
    int _throws = 0;
    bool _forced = false;  ///< the grenade had to be put into the player's hands
    bool _almost = false;  ///< a throw has missed
};

Task<StepResult> GrenadeStep::RunAsync(TutorialContext c, CancellationToken ct) {
    const TutorialSettings& settings = *c.Settings;
    c.HideAllEnemies();
    const Numbers grenade = GrenadeNumbers();
    // Health follows the grenade's damage: 150 with a share of 0.6 gives 90. The minimum of 1
    // keeps the health positive when the product rounds to zero.
    const float health = std::max(RoundToEven(grenade.damage * settings.GrenadeHealthShare), 1.f);
    const std::vector<Vector3> positions = GroupPositions(c);
    Vector3 centre = Zero;
    for (size_t i = 0; i < c.GrenadeGroup.size(); ++i) {
        // The map needs at least one anchor for each enemy of the group; at() throws if there are
        // fewer.
        c.GrenadeGroup[i]->Show(positions.at(i), health, settings.EnemyPopSeconds);
        c.GrenadeGroup[i]->FacePlayer = true;
        centre += positions[i] / float(c.GrenadeGroup.size());
    }
    // The subtitle stays empty only until the first Tick, which fills it through ShowTake or
    // ShowThrow.
    c.Ui->Card().ShowStep(c.StepNumber, c.Ui->IconGrenade(), true, c.Text(Texts::GrenadeTitle),
                          [] { return std::string(); });
    c.Ui->Markers().SetTarget(centre);

    Run run(c, grenade.fuse);
    {
        // The inner scope removes the hints and the marker before the closing delay, not after it.
        const Finally cleanUp([&] {
            if (!c.Ui) return;
            c.Ui->Hints().HideGrenadeHints();
            c.Ui->Markers().ClearTarget();
        });
        while (!AllKilledByExplosion(c.GrenadeGroup)) {
            co_await NextFrame(ct);
            run.Tick();
        }
    }
    co_await c.DoneDelay(settings.GrenadeDoneDelaySeconds, ct);
    c.Player->SelectSlot(TutorialPlayer::MainSlot);
    co_return StepResult{Texts::GrenadeDone, run.Report()};
}

GrenadeStep::Numbers GrenadeStep::GrenadeNumbers() {
    // Each default is replaced separately when the data has that setting. A missing ammo setting
    // counts as one round, while a stored capacity of 0 is kept and makes CanBeDone false.
    Numbers numbers{DefaultGrenadeDamage, DefaultFuseSeconds, 1};
    const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(WeaponKey::Grenade);
    if (!item || !item->weaponData) return numbers;
    if (const auto* damage = item->weaponData->settings.GetSetting<WSettings::Damage>()) {
        numbers.damage = float(damage->dmg);
    }
    if (const auto* ammo = item->weaponData->settings.GetSetting<WSettings::Ammo>()) numbers.rounds = ammo->capacity;
    if (const auto* data = dynamic_cast<const GrenadeData*>(item->weaponData.get()))
        numbers.fuse = data->timeToExplosion;
    return numbers;
}

// Shifts all anchors by one common offset. With anchors at z 8, 10 and 12 the mean is 10; a player
// at 3 and a distance of 12 want 15, a limit of 14 lowers that, and each anchor moves by 4. A
// negative offset becomes 0, so the group never comes closer than the scene placed it.
std::vector<Vector3> GrenadeStep::GroupPositions(const TutorialContext& c) {
    const auto& anchors = c.Map->GrenadeEnemies;
    float meanZ = 0;
    for (const auto& anchor : anchors) meanZ += anchor->Position().z / float(anchors.size());
    float wantedZ = c.Player->Position().z + c.Settings->GrenadeGroupDistance;
    if (c.Map->GrenadeLimit) wantedZ = std::min(wantedZ, c.Map->GrenadeLimit->Position().z);

    std::vector<Vector3> positions;
    for (const auto& anchor : anchors)
        positions.push_back(anchor->Position() + Forward * std::max(wantedZ - meanZ, 0.f));
    return positions;
}

bool GrenadeStep::AllKilledByExplosion(std::span<TutorialEnemy* const> group) {
    // Being dead is not enough, and neither is the flag alone. An empty group passes, which ends
    // the step's loop without waiting for a frame.
    return std::ranges::all_of(group, [](auto* enemy) { return !enemy->IsAlive() && enemy->KilledByExplosion(); });
}

std::string GrenadeStep::KeyLabel() {
    const std::string label = ButtonPromptUI::GetBinding(&InputListeneerPc::PlayerInput().weapon4);
    return label.empty() ? "4" : label;
}

void GrenadeStep::ShowTake(const TutorialContext& c, bool afterBulletKill) {
    const std::string keyLabel = KeyLabel();
    c.Ui->Card().SetTitle(c.Text(Texts::GrenadeTitle));
    c.Ui->Card().SetSubtitle(afterBulletKill ? c.Text(Texts::GrenadeBullets)
                             : c.IsMobile    ? c.Text(Texts::GrenadeTakeMobile)
                                             : c.Text(Texts::GrenadeTakePc, keyLabel));
    c.Ui->Hints().ShowTakeGrenade([] { return TutorialPlayer::GetSlotRect(TutorialPlayer::GrenadeSlot); }, keyLabel);
}

void GrenadeStep::ShowThrow(const TutorialContext& c, bool almost) {
    c.Ui->Card().SetTitle(c.Text(almost ? Texts::GrenadeAgainTitle : Texts::GrenadeThrowTitle));
    c.Ui->Card().SetSubtitle(c.ByPlatform(Texts::GrenadeThrowMobile, Texts::GrenadeThrowPc));
    c.Ui->Hints().ShowThrowGrenade(c.Ui->MobileAttackButton());
}
