// Lets the local player use things in the world, such as a basket of weapons: the one that is looked at, or else the
// nearest one that can be seen in front of the body.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/world/interaction/IInteract.h"

class InteractionController : public engine::Component {
public:
    static constexpr const char* Tag = "Interact";  ///< of the colliders of usable things

    // Set by the scene
    float _interactionDistance = 2;  ///< from the camera
    std::vector<engine::Ref<engine::SceneObject>> _bodies;

    /// For the whole process. Off until a scene lets the player act.
    static bool IsActive();
    static void SetActive(bool active);
    static engine::Event<>& OnChangeActiveEvent();

    void TryInteract();
    void SelectNewInteract(engine::Ref<IInteract> interact);

    void OnStart() override;
    void OnPhysicsStep() override;

private:
    engine::Ref<IInteract> Find() const;

    engine::Ref<IInteract> _currentInteract;
};
