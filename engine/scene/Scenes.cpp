/*
 * Registers scenes by their builders, and loads, finds and unloads them. A load runs as a task: it
 * waits a frame, then for permission, builds the objects asleep, and wakes them together once the
 * builder is done. New root objects go to the scene being built, or else to the active one.
 * Unloading marks the roots for destruction and waits until they are gone.
 */
#include "engine/scene/Scenes.h"

#include "engine/tasks/Waits.h"

#include <algorithm>

namespace engine {

namespace {

struct KnownScene {
    std::string name;
    Scenes::Build build;
};

struct SceneRegistry {
    std::vector<KnownScene> known;
    std::vector<std::shared_ptr<Scene>> loaded;
    std::shared_ptr<Scene> active;
    Scene* building = nullptr;
    Event<const std::shared_ptr<Scene>&, SceneMode> sceneLoaded;
};

SceneRegistry& Registry() {
    static auto& state = *new SceneRegistry;
    return state;
}

}  // namespace

void Scenes::Register(std::string name, Build build) { Registry().known.push_back({std::move(name), build}); }

bool Scenes::IsKnown(std::string_view name) {
    return std::ranges::any_of(Registry().known, [&](auto& scene) { return scene.name == name; });
}

std::shared_ptr<SceneLoad> Scenes::Load(std::string name, SceneMode mode) {
    auto& known = Registry().known;
    auto place = std::ranges::find(known, name, &KnownScene::name);
    if (place != known.end()) return Load(static_cast<int>(place - known.begin()), mode);
    auto load = std::make_shared<SceneLoad>();
    // An unknown scene is reported through the load's result, not thrown at the caller.
    load->done.TrySetError(std::make_exception_ptr(std::invalid_argument("There is no scene " + name)));
    return load;
}

std::shared_ptr<SceneLoad> Scenes::Load(int buildIndex, SceneMode mode) {
    auto load = std::make_shared<SceneLoad>();
    if (buildIndex < 0 || buildIndex >= static_cast<int>(Registry().known.size())) {
        load->done.TrySetError(
            std::make_exception_ptr(std::invalid_argument("There is no scene " + std::to_string(buildIndex))));
        return load;
    }
    RunLoad(load, buildIndex, mode).Forget();
    return load;
}

Task<> Scenes::RunLoad(std::shared_ptr<SceneLoad> load, size_t index, SceneMode mode) {
    co_await NextFrame();
    load->progress = 0.9f;
    co_await WaitUntil([load] { return load->mayActivate; });

    SceneRegistry& state = Registry();
    // A copy, because the builder may register more scenes and so move the vector's elements.
    KnownScene known = state.known[index];
    std::shared_ptr<Scene> scene(new Scene(known.name, static_cast<int>(index)));
    std::exception_ptr error;
    state.building = scene.get();
    try {
        known.build();
    } catch (...) {
        // Kept for later, since a coroutine can't await inside a handler.
        error = std::current_exception();
    }
    state.building = nullptr;
    // Set after a failure too, or Unload would return without destroying what was built.
    scene->_isLoaded = true;
    if (error) {
        load->done.TrySetError(error);
        co_await Unload(scene);
        co_return;
    }

    if (mode == SceneMode::Single) {
        // The list is copied because Unload erases from it. The new scene is added afterwards and
        // so is spared.
        for (auto& old : std::vector(state.loaded)) Unload(old).Forget();
        state.active = scene;
    }
    state.loaded.push_back(scene);
    scene->_isAwake = true;
    // All these roots are marked before the first is woken, so hooks see the activity of the whole
    // scene. The copy allows them to add roots.
    auto roots = scene->_roots;
    for (SceneObject* root : roots) root->MarkActivity(true);
    for (SceneObject* root : roots) {
        if (root->IsActiveInHierarchy()) root->WakeAll();
    }
    state.sceneLoaded.RaiseGuarded("SceneLoaded", scene, mode);
    load->progress = 1;
    load->done.TrySetResult(scene);
}

Task<> Scenes::Unload(std::shared_ptr<Scene> scene) {
    if (!scene->_isLoaded) co_return;
    scene->_isLoaded = false;
    std::erase(Registry().loaded, scene);
    if (Registry().active == scene) Registry().active = nullptr;
    for (SceneObject* root : scene->_roots) root->Destroy();
    // The lambda keeps the scene alive until its roots are gone, as its objects point to it.
    co_await WaitUntil([scene] { return scene->_roots.empty(); });
}

const std::vector<std::shared_ptr<Scene>>& Scenes::Loaded() { return Registry().loaded; }

std::shared_ptr<Scene> Scenes::ByName(std::string_view name) {
    for (auto& scene : Registry().loaded) {
        if (scene->name == name) return scene;
    }
    return nullptr;
}

Scene& Scenes::Active() {
    SceneRegistry& state = Registry();
    if (state.building) return *state.building;
    return state.active ? *state.active : Persistent();
}

// Awake from the start and not in the loaded list, so a Single load leaves its objects alone.
Scene& Scenes::Persistent() {
    static auto& persistent = *[] {
        auto* scene = new Scene("Persistent", -1);
        scene->_isLoaded = scene->_isAwake = true;
        return scene;
    }();
    return persistent;
}

Event<const std::shared_ptr<Scene>&, SceneMode>& Scenes::SceneLoaded() { return Registry().sceneLoaded; }

void Scenes::ForEachRoot(const std::function<void(SceneObject&)>& visit) {
    auto visitAll = [&](const Scene& scene) {
        // Copies let the visitor create roots or unload scenes during the walk.
        auto roots = scene._roots;
        for (SceneObject* root : roots) visit(*root);
    };
    for (auto& scene : std::vector(Registry().loaded)) visitAll(*scene);
    visitAll(Persistent());
}

}  // namespace engine
