// Scenes are functions that build objects. They are loaded by name or build index, alone or beside others.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Scene {
public:
    const std::string name;
    const int buildIndex;

    bool IsLoaded() const { return _isLoaded; }
    std::span<SceneObject* const> Roots() const { return _roots; }

private:
    friend class SceneObject;
    friend class Scenes;
    Scene(std::string name, int buildIndex) : name(std::move(name)), buildIndex(buildIndex) {}

    std::vector<SceneObject*> _roots;  ///< owned
    bool _isLoaded = false;
    bool _isAwake = false;  ///< false while the scene is being built: no hooks have run yet
};

enum class SceneMode { Single, Additive };

/// A load in progress. If held back, it stops at 0.9 until it is allowed to continue.
struct SceneLoad {
    float progress = 0;
    bool mayActivate = true;
    CompletionSource<std::shared_ptr<Scene>> done;
};

class Scenes {
public:
    using Build = void (*)();  ///< creates the scene's root objects with SceneObject::Create…

    /// Registers a scene. The order of registration gives the build indices.
    static void Register(std::string name, Build build);
    static bool IsKnown(std::string_view name);

    /// All components are created and enabled when the load is done, and none has started. Single replaces
    /// every other scene but the persistent one. An unknown name, or a scene that can't be built, gives a failed task.
    static std::shared_ptr<SceneLoad> Load(std::string name, SceneMode mode = SceneMode::Single);
    static std::shared_ptr<SceneLoad> Load(int buildIndex, SceneMode mode = SceneMode::Single);
    static Task<> Unload(std::shared_ptr<Scene> scene);

    /// In load order, without the persistent one.
    static const std::vector<std::shared_ptr<Scene>>& Loaded();
    static std::shared_ptr<Scene> ByName(std::string_view name);
    /// Where new root objects go: the last scene loaded in Single mode, else the persistent one.
    static Scene& Active();
    /// Outlives every load.
    static Scene& Persistent();

    static Event<const std::shared_ptr<Scene>&, SceneMode>& SceneLoaded();

    /// All active components of a type in all loaded scenes.
    template <class T>
    static std::vector<Ref<T>> FindAll(bool includeInactive = false) {
        std::vector<Ref<T>> found;
        ForEachRoot([&](SceneObject& root) {
            auto below = root.GetAllInChildren<T>(includeInactive);
            found.insert(found.end(), below.begin(), below.end());
        });
        return found;
    }
    template <class T>
    static Ref<T> FindFirst(bool includeInactive = false) {
        auto all = FindAll<T>(includeInactive);
        return all.empty() ? nullptr : all.front();
    }

private:
    static void ForEachRoot(const std::function<void(SceneObject&)>& visit);
    static Task<> RunLoad(std::shared_ptr<SceneLoad> load, size_t index, SceneMode mode);
};

}  // namespace engine
