// First or third person. The choice belongs to the process; each player's body turns it into the objects it shows.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

class PlayerModelDeathControll;
class WeaponModelController;

enum class ViewType : int32_t { FPS = 0, TPS = 1 };

class ViewChanger : public engine::Component {
public:
    using ViewType = ::ViewType;

    struct ShooterViewSettings {
        ViewType type = ViewType::FPS;
        engine::Ref<engine::SceneObject> modelObj;  ///< shown in this view only
        engine::Ref<WeaponModelController> weaponModelController;
        engine::Ref<PlayerModelDeathControll> ownerModelDeathControll;
        engine::Ref<engine::SceneObject> rotatrHorizontal;
        engine::Ref<engine::SceneObject> rotatrVertical;
        engine::Ref<engine::SceneObject> body;
    };

    // Set by the scene
    ShooterViewSettings _fPSView;
    ShooterViewSettings _outsideView;

    /// First person at the start of each run.
    static ViewType SelectedViewType();
    /// Every enabled changer applies it, also when it is the same as before.
    static void SetView(ViewType type);

    void Init() { UpdateView(); }
    void UpdateView();
    const ShooterViewSettings& CurrentSettings() const { return _currentSettings; }
    engine::Event<> OnChangeViewEvent;

    void OnEnable() override;
    void OnDisable() override { _choice = {}; }

private:
    static engine::Event<>& OnChangeViewTypeEvent();

    ShooterViewSettings _currentSettings;
    engine::Subscription _choice;
};
