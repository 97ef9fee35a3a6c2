/*
 * Builds a template's specimen once, under an inactive root shared by all templates, and returns
 * that object on later calls.
 */
#include "engine/scene/Template.h"

#include "engine/scene/Scenes.h"

namespace engine {

const SceneObject& Template::Specimen() const {
    if (_specimen) return *_specimen;
    static auto& shelf = *[] {
        SceneObject& root = SceneObject::CreateInactive("Specimens");
        std::erase(root.Siblings(), &root);  // hidden from scene searches, and survives unloading
        root.MoveToScene(Scenes::Persistent());
        return &root;
    }();
    SceneObject& root = SceneObject::Create(name, &shelf);
    root._source = this;
    _build(root);
    // Stored only after the builder returns, so after a throw the next call builds again.
    return *(_specimen = &root);
}

}  // namespace engine
