// Where the rest of the game finds the local player's body. Each mode adds its own; the newest one counts.
#pragma once

#include "engine/scene/SceneObject.h"

class InteractionController;
class OwnerController;
class OwnerLobbyController;
class OwnerShooterController;
class PlayerFreezeController;
class ViewShooterVFXController;
class WeaponsController;

class PlayerComponents : public engine::Component {
public:
    // Set by the scene
    engine::Ref<OwnerController> _ownerController;
    engine::Ref<InteractionController> _interactionController;

    /// None without a player.
    static engine::Ref<PlayerComponents> Instance();

    void OnCreate() override;

protected:
    PlayerComponents() = default;

    /// Replaces the old instance and destroys its object.
    template <class Components>
    static void Register(engine::Ref<Components>& instance, Components& components) {
        if (instance) {
            const auto name = engine::ShortTypeName<Components>();
            engine::Log::Error("Creating {} when {} already exists", name, name);
            instance->Object().Destroy();
        }
        instance = components;
    }
};

class PlayerLobbyComponents : public PlayerComponents {
public:
    // Set by the scene
    engine::Ref<OwnerLobbyController> _ownerLobbyController;

    static engine::Ref<PlayerLobbyComponents> Instance();

    void OnCreate() override;
};

class PlayerShooterComponents : public PlayerComponents {
public:
    // Set by the scene
    engine::Ref<OwnerShooterController> _ownerShooterController;
    engine::Ref<WeaponsController> _weaponsController;
    engine::Ref<ViewShooterVFXController> _viewShooterVFXController;
    engine::Ref<PlayerFreezeController> _playerFreezeController;

    static engine::Ref<PlayerShooterComponents> Instance();

    void OnCreate() override;
};
