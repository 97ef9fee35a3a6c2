/*
 * Puts an SdkLocalizationBinding on the objects that carry localised components of the SDK layer.
 * One path handles scenes as they load; the other waits for the SDK layer and then goes through
 * the persistent scene and those already loaded. Both may visit the same object, which then keeps
 * its one binding.
 */
#include "game/localisation/ProjectSdkLocalization.h"

#include "engine/frame/AppEvents.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "game/localisation/SdkLocalizationBinding.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/sdk/TessaroInit.h"
#include "game/sdk/portal/PortalButtons.h"
#include "game/sdk/portal/TessaroUIController.h"

namespace {

template <class... Localised>
void Bind(engine::SceneObject& root) {
    (
        [&] {
            // Searches once per component type. An object with both a text and an image still gets
            // one binding, initialized twice.
            for (const auto& component : root.GetAllInChildren<Localised>(true)) {
                component->Object().template GetOrAdd<SdkLocalizationBinding>().Initialize();
            }
        }(),
        ...);
}

void InstallBindings(const engine::Scene& scene) {
    using namespace Tessaro;
    for (engine::SceneObject* root : scene.Roots()) {
        Bind<LocalisationText, LocalisationImage, LocalisationTexture, TessaroUIController, CollectionsButton>(*root);
    }
}

engine::Task<> BindWhenReady() {
    co_await engine::WaitUntil(&Tessaro::TessaroInit::IsInitialized, engine::AppEvents::QuitToken());
    InstallBindings(engine::Scenes::Persistent());
    for (const auto& scene : engine::Scenes::Loaded()) InstallBindings(*scene);
}

}  // namespace

void ProjectSdkLocalization::Initialize() {
    // Scenes that load before the SDK layer is ready are bound here without a refresh; the pass in
    // BindWhenReady initializes them again and so refreshes them.
    engine::Scenes::SceneLoaded().SubscribeForever(
        [](const std::shared_ptr<engine::Scene>& scene, engine::SceneMode) { InstallBindings(*scene); });
    BindWhenReady().Forget();
}
