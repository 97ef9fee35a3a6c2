/*
 * Loads a scene by index or name and hides the load screen when it is there. Load takes the single
 * pending slot and holds back activation; Finish runs detached, allows activation once enough is
 * loaded, and empties the slot. The hiding hangs on the scene-loaded event, not on the end of
 * Finish.
 */
#include "game/loading/LoadScreenManager.h"

#include "engine/scene/Scenes.h"
#include "game/loading/LoadScreen.h"

using engine::SceneLoad;
using engine::Scenes;

namespace {

/// The pending load, whose scene may not be activated yet.
std::shared_ptr<SceneLoad>& LoadOperation() {
    static auto& load = *new std::shared_ptr<SceneLoad>;
    return load;
}

void HideWhenLoaded() {
    static auto& loaded = *new engine::Subscription;
    loaded = Scenes::SceneLoaded().Subscribe([](const std::shared_ptr<engine::Scene>&, engine::SceneMode) {
        // Ends itself on the first event, so later scene loads do not hide the screen.
        loaded.End();
        LoadScreen::Hide();
    });
}

engine::Task<> Finish(std::shared_ptr<SceneLoad> load) {
    try {
        // The second condition lets a load that fails below 0.9 end the wait.
        co_await engine::WaitUntil([load] { return load->progress >= 0.9f || load->done.IsDone(); });
        if (load->done.IsDone()) co_await load->done.Task();  // it can only have failed
        // Subscribed before activation is allowed, so that this scene's event cannot be missed.
        HideWhenLoaded();
        load->mayActivate = true;
    } catch (const std::exception& error) {
        engine::Log::Error("Error Init:\n {}", engine::Describe(error));
    }
    // Reached after a failure too; otherwise every later Load would be refused.
    LoadOperation() = nullptr;
}

template <class Which>
bool Load(const Which& scene) {
    if (LoadOperation()) {
        engine::Log::Error("Attempt to load a scene while another load operation is already in progress");
        return false;
    }
    LoadOperation() = Scenes::Load(scene);
    LoadOperation()->mayActivate = false;
    Finish(LoadOperation()).Forget();
    return true;
}

}  // namespace

bool LoadScreenManager::LoadScene(int index) { return Load(index); }
bool LoadScreenManager::LoadScene(const std::string& name) { return Load(name); }
