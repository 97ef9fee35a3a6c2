/*
 * Builds, switches, reparents and destroys the objects of a scene's tree. Each node stores whether
 * it is active in its hierarchy, so a change is first marked down the tree, and then components
 * are woken or put to sleep. Destroy just marks and queues; DestroyDoomed later runs the last
 * hooks and frees the objects. An object stands either in its parent's children or in its scene's
 * roots, and code that moves it must keep that list, _parent and _scene in step.
 */
#include "engine/scene/SceneObject.h"

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

// Refs, because an entry may die before its turn, as when its parent is destroyed in the same
// batch.
struct Doomed {
    std::vector<Ref<SceneObject>> objects;
    std::vector<Ref<Component>> components;
};

Doomed& Waiting() {
    static auto& doomed = *new Doomed;
    return doomed;
}

}  // namespace

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) { return Make(std::move(name), parent, true); }
SceneObject& SceneObject::CreateInactive(std::string name, SceneObject* parent) {
    return Make(std::move(name), parent, false);
}

SceneObject& SceneObject::Make(std::string name, SceneObject* parent, bool active) {
    auto* object = new SceneObject(std::move(name));
    object->_active = active;
    object->_parent = parent;
    object->_scene = parent ? parent->_scene : &Scenes::Active();
    object->_layer = parent ? parent->_layer : 0;
    object->_worldIsOld = parent != nullptr;
    object->Siblings().push_back(object);
    object->_activeInHierarchy = active && object->IsParentActive();
    if (parent) parent->TellChildrenChange();
    return *object;
}

SceneObject::~SceneObject() = default;

std::vector<SceneObject*>& SceneObject::Siblings() const { return _parent ? _parent->_children : _scene->_roots; }

// For a root the scene's flag stands in for a parent, so what is built during a load stays asleep
// until the scene wakes.
bool SceneObject::IsParentActive() const { return _parent ? _parent->_activeInHierarchy : _scene->_isAwake; }

void SceneObject::SetLayer(int layer, bool withChildren) {
    _layer = layer;
    if (!withChildren) return;
    for (SceneObject* child : _children) child->SetLayer(layer, true);
}

void SceneObject::SetActive(bool active) {
    if (_active == active) return;
    _active = active;
    // The parent's hook sees the new IsActive but still the old IsActiveInHierarchy.
    if (_parent) _parent->TellChildrenChange();
    UpdateActivity();
}

void SceneObject::UpdateActivity() {
    bool was = _activeInHierarchy;
    MarkActivity(IsParentActive());
    if (_activeInHierarchy == was) return;
    if (_activeInHierarchy) {
        WakeAll();
    } else {
        SleepAll();
    }
}

// Flags first, hooks afterwards: a hook sees the activity of the whole tree as it is going to be.
void SceneObject::MarkActivity(bool parentIsActive) {
    bool active = _active && parentIsActive;
    // Where the result stays the same, the subtree below is already right. A child that is itself
    // switched off ends the descent here.
    if (active == _activeInHierarchy) return;
    _activeInHierarchy = active;
    for (SceneObject* child : _children) child->MarkActivity(active);
}

// By index, since hooks add components and children.
void SceneObject::WakeAll() {
    // A hook may deactivate the object, which ends the walk. A component that a hook adds is woken
    // by Attach, and Wake passes over it here if it is running.
    for (size_t i = 0; i < _components.size() && _activeInHierarchy; ++i) Hooks::Wake(*_components[i]);
    for (size_t i = 0; i < _children.size() && _activeInHierarchy; ++i) {
        if (_children[i]->_activeInHierarchy) _children[i]->WakeAll();
    }
}

void SceneObject::SleepAll() {
    for (size_t i = 0; i < _components.size(); ++i) Hooks::Sleep(*_components[i]);
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->SleepAll();
}

void SceneObject::Attach(Owned<Component> component) {
    Component& added = *component;
    _components.push_back(std::move(component));
    // Bits are added here and not taken away when a component goes, so they can just rule an
    // object out; each component's own mask decides.
    _treeHooks |= added._hooks;
    if (added._hooks & 1 << Hooks::ParentChange) added.OnParentChange(false);
    Hooks::Wake(added);
}

void SceneObject::TellParentChange(bool keptWorldPose) {
    if (!(_treeHooks & 1 << Hooks::ParentChange)) return;
    for (size_t i = 0; i < _components.size(); ++i) {
        if (_components[i]->_hooks & 1 << Hooks::ParentChange) _components[i]->OnParentChange(keptWorldPose);
    }
}

void SceneObject::TellChildrenChange() {
    if (!(_treeHooks & 1 << Hooks::ChildrenChange)) return;
    for (size_t i = 0; i < _components.size(); ++i) {
        if (_components[i]->_hooks & 1 << Hooks::ChildrenChange) _components[i]->OnChildrenChange();
    }
}

void SceneObject::Destroy() {
    if (_doomed || !IsAlive()) return;
    _doomed = true;
    Waiting().objects.push_back(this);
    if (_parent) _parent->TellChildrenChange();
}

void Component::Destroy() {
    if (_doomed || !IsAlive()) return;
    _doomed = true;
    Waiting().components.push_back(this);
}

bool SceneObject::IsBeingDestroyed() const {
    if (!IsAlive()) return true;
    for (const SceneObject* object = this; object; object = object->_parent) {
        if (object->_doomed) return true;
    }
    return false;
}

void SceneObject::DestroyDoomed() {
    Doomed& waiting = Waiting();
    // The hooks may mark other objects, which are destroyed in the same phase.
    while (!waiting.objects.empty() || !waiting.components.empty()) {
        // Taking the batch out of the queue lets hooks add to it while this one is walked; the
        // outer loop picks up what they add.
        for (const Ref<Component>& component : std::exchange(waiting.components, {})) {
            if (!component) continue;
            Hooks::End(*component);
            auto& components = component->_object->_components;
            // Searched for after the last hooks, which may have added other components. It leaves
            // the vector before it is deleted at the end of the block.
            auto place = std::find_if(components.begin(), components.end(),
                                      [&](auto& other) { return other.get() == component.Get(); });
            Owned<Component> ended = std::move(*place);
            components.erase(place);
        }
        for (const Ref<SceneObject>& object : std::exchange(waiting.objects, {})) {
            if (!object) continue;
            // The OnDisable calls of the whole tree come before its first OnDestroy, and the
            // object leaves its parent or scene after both, so hooks can still reach them.
            object->SleepAll();
            object->EndAll();
            std::erase(object->Siblings(), object.Get());
            object->Free();
        }
    }
}

void SceneObject::EndAll() {
    for (size_t i = 0; i < _components.size(); ++i) Hooks::End(*_components[i]);
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->EndAll();
}

void SceneObject::Free() {
    TrackMoves(false);
    for (SceneObject* child : std::exchange(_children, {})) child->Free();
    _components.clear();
    _activeInHierarchy = false;
    _parent = nullptr;
    _scene = &Scenes::Persistent();
    Retire()(this);
}

void SceneObject::KeepAcrossScenes() {
    if (_parent) {
        Log::Warning("Only a root object is kept across scenes; {} is not", name);
        return;
    }
    std::erase(_scene->_roots, this);
    MoveToScene(Scenes::Persistent());
    _scene->_roots.push_back(this);
}

void SceneObject::MoveToScene(Scene& scene) {
    _scene = &scene;
    for (SceneObject* child : _children) child->MoveToScene(scene);
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
    if (parent == _parent) return;
    if (parent && parent->IsBelow(*this)) {
        Log::Error("{} can't become a child of {}, which stands in it", name, parent->name);
        return;
    }
    // Read before the links change, as the world pose depends on the parents.
    Pose world = World();
    std::erase(Siblings(), this);
    SceneObject* left = std::exchange(_parent, parent);
    if (parent && parent->_scene != _scene) MoveToScene(*parent->_scene);
    Siblings().push_back(this);
    if (keepWorldPose) {
        Vector3 outer = parent ? parent->WorldScale() : One;
        // A world scale of 6 under an outer scale of 2 becomes 3. Under an outer scale of 0 no
        // value could restore it, and 0 avoids the division.
        for (int i = 0; i < 3; ++i) _localScale[i] = outer[i] == 0 ? 0 : world.scale[i] / outer[i];
        SetPose(world.position, world.rotation);
    } else {
        MarkMoved();
    }
    // These hooks run before UpdateActivity, so they still see the activity from under the old
    // parent.
    TellParentChange(keepWorldPose);
    if (left) left->TellChildrenChange();
    if (parent) parent->TellChildrenChange();
    UpdateActivity();
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    std::erase(siblings, this);
    // The index counts without the object itself: in [A, B, C], moving A to 1 gives [B, A, C], and
    // 9 is clamped to 2, the end.
    size_t place = std::clamp<int>(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + place, this);
    if (_parent) _parent->TellChildrenChange();
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->_parent) {
        if (object == &other) return true;
    }
    return false;
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    size_t end = path.find('/');
    for (SceneObject* child : _children) {
        if (child->name != path.substr(0, end) || child->_doomed) continue;
        if (end == std::string_view::npos) return child;
        // If this child lacks the rest of the path, the search goes on with a sibling of the same
        // name.
        if (Ref<SceneObject> found = child->Find(path.substr(end + 1))) return found;
    }
    return nullptr;
}

// Builds a new vector, so the caller may add components while walking it.
std::vector<Ref<Component>> SceneObject::Components() const {
    std::vector<Ref<Component>> components;
    for (const auto& component : _components) {
        if (!component->_doomed) components.push_back(component.get());
    }
    return components;
}

}  // namespace engine
