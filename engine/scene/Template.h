// A template is a function that builds an object. Its address is its identity: pools and catalogues key on it.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>

namespace engine {

class Template {
public:
    using Build = std::function<void(SceneObject& root)>;

    Template(std::string name, Build build) : name(std::move(name)), _build(std::move(build)) {}
    Template(const Template&) = delete;

    const std::string name;

    /// Builds the whole tree and sets its fields before any hook runs, all inside this call.
    SceneObject& Instantiate(SceneObject* parent = nullptr) const {
        return Instantiate(parent, [](SceneObject&) {});
    }
    SceneObject& Instantiate(const Vector3& position, const Quaternion& rotation) const {
        return Instantiate(nullptr, [&](SceneObject& root) { root.SetPose(position, rotation); });
    }
    /// `prepare` runs on the finished tree, before any hook.
    template <class Prepare>
    SceneObject& Instantiate(SceneObject* parent, Prepare prepare) const {
        SceneObject& root = SceneObject::CreateInactive(name, parent);
        root._source = this;
        _build(root);
        prepare(root);
        root.SetActive(true);
        return root;
    }

    /// A prototype to inspect without instantiating: a tree that is built once, is in no loaded scene and is never
    /// activated. Its fields are as the builder set them.
    const SceneObject& Specimen() const;
    /// The specimen's first T, on its root or below.
    template <class T>
    Ref<T> Inspect() const {
        return Specimen().GetInChildren<T>(true);
    }

private:
    Build _build;
    mutable SceneObject* _specimen = nullptr;
};

}  // namespace engine
