// Before a match started without a party, offers to lend locked weapons for that match, one per rewarded ad.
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

/// Shows one offer. Needs a CanvasGroup on the same object.
class PreMatchWeaponOfferWindow : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _weaponImage;
    engine::Ref<engine::Label> _weaponName;
    engine::Ref<engine::PushButton> _buttonConfirm;
    engine::Ref<engine::PushButton> _buttonClose;
    Switching _switching;

    /// With `changeWeapon`, tweens out before it shows the new weapon.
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

/// Kept across scenes: it runs between the lobby and the match, and takes the weapons back when the match ends.
class PreMatchWeaponOffer : public engine::Component, public IInitializable {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _screen;
    engine::Ref<PreMatchWeaponOfferWindow> _window;

    static constexpr const char* AdPlacement = "pre_match_weapon_offer";

    engine::Task<> RunAsync(GameModeType gameMode, engine::CancellationToken flowCancellation);
    static void ClearGrantedWeapons();
    /// Null when the player owns them all.
    static std::shared_ptr<WeaponItem> GetRandomLockedWeapon(const WeaponItems& weapons,
                                                             const WeaponUnlockedStorageData& unlockedWeapons);

    bool IsInitialized() const override { return false; }
    /// The profile has loaded; it still holds lent weapons if the last session ended in mid-match.
    void Init() override { ClearGrantedWeapons(); }

    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Task<> OfferWeapons(int limit, engine::CancellationToken lifetime);
    engine::Task<bool> AwaitConfirmation(engine::CancellationToken lifetime);

    engine::Subscription _matchEnded;
};
