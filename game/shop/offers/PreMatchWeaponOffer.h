// Before a match that a player starts alone: weapons that they lack, each lent for that match in return for an ad.
#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/inhouse/IInitializable.h"
#include "game/base/inhouse/Switching.h"
#include "game/base/terms/GameModeType.h"
#include "game/weapons/core/WeaponSet.h"

struct WeaponUnlockedStorageData;

/// One offer. A CanvasGroup stands on the same object.
class PreMatchWeaponOfferWindow : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _weaponImage;
    engine::Ref<engine::Label> _weaponName;
    engine::Ref<engine::PushButton> _buttonConfirm;
    engine::Ref<engine::PushButton> _buttonClose;
    Switching _switching;

    /// To change the weapon it goes and comes again.
    engine::Task<> Show(std::shared_ptr<WeaponItem> weapon, bool changeWeapon);
    engine::Task<> Switch(bool show);

    engine::Event<> OnConfirmEvent;
    engine::Event<> OnCloseEvent;

    void OnCreate() override;
    void OnDisable() override;

private:
    void UpdateView(float value);
    void SetUsable(bool usable);

    engine::Ref<engine::CanvasGroup> _canvasGroup;
};

/// Outlives the scenes, since it stands between the lobby and the match and hears of the match's end.
class PreMatchWeaponOffer : public engine::Component, public IInitializable {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _screen;
    engine::Ref<PreMatchWeaponOfferWindow> _window;

    static constexpr const char* AdPlacement = "pre_match_weapon_offer";

    engine::Task<> RunAsync(GameModeType gameMode, engine::CancellationToken flowCancellation);
    static void ClearGrantedWeapons();
    /// Null when the player has them all.
    static std::shared_ptr<WeaponItem> GetRandomLockedWeapon(const WeaponItems& weapons,
                                                             const WeaponUnlockedStorageData& unlockedWeapons);

    bool IsInitialized() const override { return false; }
    /// The profile has come, perhaps from a run that ended in a match.
    void Init() override { ClearGrantedWeapons(); }

    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Task<> OfferWeapons(int limit, engine::CancellationToken lifetime);
    engine::Task<bool> AwaitConfirmation(engine::CancellationToken lifetime);

    engine::Subscription _matchEnded;
};
