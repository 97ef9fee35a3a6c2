// A node in a scene: a name, a pose, and the components and children that it owns. All other code holds Refs.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/Transform.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Scene;
class Template;

class SceneObject final : public Managed, public Transform {
public:
    /// Active from the start, so its components are created as they are added. Without a parent it is a root of the
    /// active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    /// For a tree whose fields are set before it is activated.
    static SceneObject& CreateInactive(std::string name, SceneObject* parent = nullptr);

    ~SceneObject() override;

    std::string name;
    std::string tag;

    int Layer() const { return _layer; }
    void SetLayer(int layer, bool withChildren = false);
    /// The template that made it; null when it was built by hand.
    const Template* Source() const { return _source; }
    /// Unique among live objects, never 0.
    int InstanceId() const { return static_cast<int>(Slot()); }

    // Activity
    void SetActive(bool active);
    bool IsActive() const { return _active; }
    bool IsActiveInHierarchy() const { return _activeInHierarchy; }

    // Life
    /// Deferred: the object keeps working until the frame's destruction phase. Calling it twice is harmless.
    void Destroy();
    /// This object or an ancestor is marked for destruction.
    bool IsBeingDestroyed() const;
    /// Moves the root object out of the scenes, so that loading others leaves it alone.
    void KeepAcrossScenes();

    // Tree
    SceneObject* Parent() const { return _parent; }
    /// Null moves it to the root of its scene.
    void SetParent(SceneObject* parent, bool keepWorldPose = true);
    /// In sibling order, including children marked for destruction.
    std::span<SceneObject* const> Children() const { return _children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsBelow(const SceneObject& other) const;  ///< also true for the object itself
    /// A descendant by its path of names, such as "Body/Head".
    Ref<SceneObject> Find(std::string_view path) const;
    Scene& GetScene() const { return *_scene; }

    // Components
    template <class T>
    T& Add() {
        return Add<T>([](T&) {});
    }
    /// Sets fields before the component's hooks run.
    template <class T, class Configure>
    T& Add(Configure configure) {
        Owned<T> component(new T);
        T& added = *component;
        added._object = this;
        added._hooks = Hooks::OverriddenBy<T>();
        configure(added);
        Attach(std::move(component));
        return added;
    }

    /// The first component that is a T (a class or an interface); null when there is none.
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : _components) {
            if (component->_doomed) continue;
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        if (Ref<T> found = Get<T>()) return *found;
        return Add<T>();
    }
    /// In the object itself, then in its children, depth first.
    template <class T>
    Ref<T> GetInChildren(bool includeInactive = false) const {
        if (!includeInactive && !_activeInHierarchy) return nullptr;
        if (Ref<T> found = Get<T>()) return found;
        for (SceneObject* child : _children) {
            if (Ref<T> found = child->GetInChildren<T>(includeInactive)) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(bool includeInactive = false) const {
        std::vector<Ref<T>> found;
        CollectInChildren(found, includeInactive);
        return found;
    }
    /// On the object itself or the nearest of its parents.
    template <class T>
    Ref<T> GetInParents() const {
        for (const SceneObject* object = this; object; object = object->_parent) {
            if (Ref<T> found = object->Get<T>()) return found;
        }
        return nullptr;
    }
    std::vector<Ref<Component>> Components() const;

private:
    friend class Component;
    friend class Hooks;
    friend class Scene;
    friend class Scenes;
    friend class Template;
    friend class Transform;

    explicit SceneObject(std::string name) : name(std::move(name)) {}

    static SceneObject& Make(std::string name, SceneObject* parent, bool active);
    static void DestroyDoomed();

    template <class T>
    void CollectInChildren(std::vector<Ref<T>>& found, bool includeInactive) const {
        if (!includeInactive && !_activeInHierarchy) return;
        for (const auto& component : _components) {
            if (component->_doomed) continue;
            if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        }
        for (SceneObject* child : _children) child->CollectInChildren(found, includeInactive);
    }

    void Attach(Owned<Component> component);
    void TellParentChange(bool keptWorldPose);
    void TellChildrenChange();
    void MoveToScene(Scene& scene);
    void UpdateActivity();
    void MarkActivity(bool parentIsActive);
    void WakeAll();
    void SleepAll();
    void EndAll();
    void Free();
    std::vector<SceneObject*>& Siblings() const;
    bool IsParentActive() const;

    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr;
    const Template* _source = nullptr;
    std::vector<SceneObject*> _children;  ///< owned
    std::vector<Owned<Component>> _components;
    int _layer = 0;
    uint16_t _treeHooks = 0;  ///< which of them any component overrides
    bool _active = true;
    bool _activeInHierarchy = false;
    bool _doomed = false;
};

SceneObject& Component::Object() const { return *_object; }

}  // namespace engine
