// The shop: a lobby screen with three pages, and the components that open it.
#pragma once

#include "game/analytics/LobbyAnalytics.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/ScreenUI.h"
#include "game/world/interaction/InteractObject.h"

class CameraToUI;
namespace Shop {
class CharacterSkinsSelector;
class ShopWeaponController;
}  // namespace Shop

using LobbyOpenSource = Project::Scripts::Analytics::Facades::LobbyAnalytics::LobbyOpenSource;

class ShopScreen : public UI::ScreenUI, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<CameraToUI> _cameraToUIBg;

    void Open() override;
    void Close() override;
};

class ShopController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<ShopScreen> _shopScreen;
    engine::Ref<Shop::ShopWeaponController> _shopWeaponController;
    engine::Ref<engine::SceneObject> _shopCurrencyObj;
    engine::Ref<Shop::CharacterSkinsSelector> _characterSkinsSelector;

    /// Null outside the lobby.
    static engine::Ref<ShopController> Instance();

    /// Opens the shop, or switches the page if it is already open.
    void Show(ShopPage page, LobbyOpenSource source);
    Shop::ShopWeaponController& ShopWeaponController() const;

    engine::Event<ShopPage> OnShowPage;

    void OnCreate() override;

private:
    void ReportClosed();

    std::optional<ShopPage> _currentPage;
};

/// Needs a PushButton on the same object.
class ShowShopButton : public engine::Component {
public:
    // Set by the scene
    ShopPage _page{};

    void OnCreate() override;
};

class ShopActivator : public InteractObject {
public:
    // Set by the scene
    ShopPage _page{};

protected:
    void OnInteract() override { ShopController::Instance()->Show(_page, LobbyOpenSource::Scene); }
};
