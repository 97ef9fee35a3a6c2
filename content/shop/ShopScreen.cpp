/*
 * Assembles the shop screen, the lobby tiles that open it and the market stalls. The screen's root
 * starts inactive and holds the showroom cameras, the backdrop, the pages and the top bar, while
 * the shop controller sits on an object of its own and links them. The tabs recolour themselves
 * when the controller reports which page is shown. Whenever the screen switches, the snapshot gets
 * the main camera as the source for the still picture behind the page.
 */
#include "content/shop/ShopScreen.h"

#include "content/places/Paints.h"
#include "content/places/Sky.h"
#include "content/places/Usables.h"
#include "content/shop/AdOffers.h"
#include "content/shop/ShopPages.h"
#include "content/shop/ShopParts.h"
#include "content/ui/PlayerStrip.h"
#include "content/ui/Toast.h"
#include "engine/draw/Patterns.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/shop/CameraToUI.h"
#include "game/shop/characters/CharacterSkinsSelector.h"
#include "game/shop/offers/AdAvailability.h"
#include "game/shop/offers/RewardSkinWindow.h"
#include "game/shop/weapons/ShopWeaponController.h"

using namespace engine;
using namespace Content;
using namespace Content::ShopParts;

namespace {

/// A camera that draws the backdrop instead of the lobby, and the returned overlay camera for the previews. Both lie
/// far below the lobby, out of its camera's range, and face so that the sun is over the viewer's left shoulder.
Camera& AddShowroom(SceneObject& root) {
    SceneObject& eye = SceneObject::Create("Showroom", &root);
    eye.SetPose({0, -600, 0}, Euler(6, Sky().sunAngles.y - 25, 0));
    // Made before the base camera, because that camera's stack has to refer to it.
    auto& models = SceneObject::Create("Model Camera", &eye).Add<Camera>([](Camera& camera) {
        camera.isOverlay = true;
        camera.fieldOfView = 30;
        // Previews have to stand within 20 units of the camera, or they are cut off.
        camera.farPlane = 20;
    });
    eye.Add<Camera>([&](Camera& camera) {
        camera.clear = CameraClear::Color;
        // No layer passes this mask, so the camera draws none of the scene's models itself. It
        // clears to a colour, serves the backdrop canvas and carries the model camera on top.
        camera.layers = 0;
        camera.depth = 1;
        camera.stack = {models};
    });
    AddLamp(eye, {1.5f, 0, 2}, Color::White, 1.1f, 12);
    return models;
}

CameraToUI& AddSnapshot(SceneObject& root, Camera& behindModels) {
    Canvas& canvas = ui.Screen("Backdrop", 0, &root);
    canvas.mode = CanvasMode::Camera;
    // Tied to the base camera, so the models of the overlay camera appear in front of the
    // backdrop.
    canvas.camera = behindModels;
    canvas.cameraDistance = 10;
    canvas.receivesPointers = false;
    canvas.Fit();
    Picture& still = AddPlate(canvas.Object(), "Still", Placement::Fill(-4), Color::White, 0);
    AddPlate(canvas.Object(), "Shade", Placement::Fill(-4), Color::Rgb(0x1A1236, 0.84f), 0);
    Picture& glow =
        AddPlate(canvas.Object(), "Glow", Placement::Part({0.05f, -0.25f}, {0.95f, 1.2f}), Color::Rgb(0xB7A4FF, 0.4f));
    glow.SetImage(Patterns::SoftDot());
    return root.Add<CameraToUI>([&](CameraToUI& snapshot) { snapshot._rawImage = still; });
}

void AddPageTab(SceneObject& row, ShopController& shop, ShopPage page, const char* key, const SpriteRef& icon) {
    PushButton& button = AddButton(row, key, Placement::Sized(330, 88), ButtonLook::Quiet);
    SceneObject& tab = button.Object();
    SetSound(button, AudioUiController::UiSoundType::Choose);
    tab.Add<ShowShopButton>([&](ShowShopButton& show) { show._page = page; });
    // The icon takes up 26 to 74 units from the left, so the label starts at 84.
    LabelOf(button).Rect().SetPlace(Placement::Fill({84, 6, 16, 6}));
    AddSign(tab, icon, Placement::At(Anchor::Left, {26, 0}, {48, 48}));
    // The tab compares the page shown with its own, so a switch lights one tab and dims the
    // previous one without either knowing of the other.
    shop.OnShowPage.Subscribe(tab, [&tab, page](ShopPage shown) {
        tab.Get<Picture>()->color = shown == page ? Style::Button : Color::White.WithAlpha(0.1f);
    });
}

void AddTopBar(SceneObject& root, ShopController& shop) {
    SceneObject& canvas = AddCanvas(root, "Bar");
    PushButton& back =
        AddIconButton(canvas, "Shop.Back", Icon::Back, Placement::At(Anchor::TopLeft, {36, -32}, {88, 88}));
    back.clicked.Subscribe(shop, [&shop] { shop._shopScreen->Close(); });
    // Three tabs of 330 make 990 units, which leaves 30 of the row's 1020 for the gaps.
    SceneObject& row = ui.Row(canvas, "Pages", Placement::At(Anchor::TopLeft, {148, -32}, {1020, 88})).Object();
    AddPageTab(row, shop, ShopPage::Weapons, "World.Weapons", SpriteOf(HudIcon::Pistol));
    AddPageTab(row, shop, ShopPage::CharacterSkins, "Shop.Characters", IconOf(ShopIcon::Shirt));
    AddPageTab(row, shop, ShopPage::Currency, "Shop.Currency", IconOf(ShopIcon::Coins));
    AddBalances(canvas);
}

}  // namespace

SceneObject& Content::AddShopScreen() {
    SceneObject& root = SceneObject::CreateInactive("Shop");
    Camera& models = AddShowroom(root);
    // The parent of the model camera is the showroom eye, whose own camera is the one behind the
    // models.
    CameraToUI& snapshot = AddSnapshot(root, *models.Object().Parent()->Get<Camera>());
    // Kept outside the root, so that the controller is not inactive along with a closed screen and
    // can be asked to open it.
    SceneObject::Create("Shop Controller").Add<ShopController>([&](ShopController& shop) {
        shop._shopScreen = root.Add<ShopScreen>([&](ShopScreen& screen) { screen._cameraToUIBg = snapshot; });
        shop._shopWeaponController = AddWeaponPage(root, models);
        shop._characterSkinsSelector = AddCharacterPage(root, models);
        shop._shopCurrencyObj = AddCurrencyPage(root);
        // Camera::Main is not set until the scene is active.
        shop._shopScreen->OnSwitch.Subscribe(snapshot, [&snapshot](bool) { snapshot._sourceCamera = Camera::Main(); });
        AddTopBar(root, shop);
    });
    return root;
}

void Content::AddShop(const LobbyUi& lobby) {
    // BodyTop is 140 + 72 + 24 = 236, which makes the offset 348 and puts it below the bar and the
    // tabs.
    MoveToast(lobby.toast, AddShopScreen(), BodyTop + 112);
    lobby.AddButton("Shop.Title", IconOf(ShopIcon::Bag),
                    [] { ShopController::Instance()->Show(ShopPage::Weapons, LobbyOpenSource::Ui); });
    RewardSkinWindow& rewards = AddRewardSkinWindow();
    lobby.AddButton("Shop.Rewards", IconOf(ShopIcon::Gift), [&rewards] { rewards.OpenFromUi(); })
        .Object()
        .Add<RewardAdAvailabilityObjectDisabler>();
}

void Content::OpenStall(SceneObject& stall, int number) {
    // The number is used as an index and has to be 0, 1 or 2: 0 is the stall for rewards, 1 for
    // weapons and 2 for character skins.
    const char* key = std::array{"Shop.Rewards", "World.Weapons", "Shop.Characters"}[number];
    SceneObject& counter = AddGroup(stall, "Counter", {0, 0, 0.6f}, 180);
    AddDecor(counter, Colors().navy, {{0, 2.75f, 0.7f}, {2.9f, 0.62f, 0.1f}});
    AddLettering(counter, key, {0, 3.06f, 0.62f}, 2.7f);
    PopUpInteractions& prompt = MakeUsable(counter, {3, 2, 1}, key);
    if (number > 0) {
        counter.Add<ShopActivator>([&](ShopActivator& usable) {
            usable._popUpInteractions = prompt;
            usable._page = number == 1 ? ShopPage::Weapons : ShopPage::CharacterSkins;
        });
        return;
    }
    counter.Add<RewardAdAvailabilityObjectDisabler>();
    // The window is looked up when the stall is used and not here, so the stall may be built
    // before the window exists.
    counter.Add<InteractObject>([&](InteractObject& usable) { usable._popUpInteractions = prompt; })
        .OnInteractEvent.Subscribe(counter, [] { Scenes::FindFirst<RewardSkinWindow>(true)->OpenFromScene(); });
}
