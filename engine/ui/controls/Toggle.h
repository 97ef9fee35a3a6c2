// A switch that is on or off, alone or as one of a group.
#pragma once

#include "engine/ui/controls/Selectable.h"

namespace engine {

class Toggle;

/// At most one of its toggles is on.
class ToggleGroup final : public Component {
public:
    // Set by the scene
    bool mayAllBeOff = false;

    /// None when all are off.
    Ref<Toggle> Current() const;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> _toggles;
};

class Toggle final : public Selectable, public PointerClickHandler {
public:
    // Set by the scene
    /// Shown while it is on, and while it is off.
    Ref<SceneObject> mark;
    Ref<SceneObject> offMark;

    Event<bool> changed;

    bool IsOn() const { return _isOn; }
    /// In a group, the previous toggle turns off and raises its event first.
    void SetIsOn(bool on) { Set(on, true); }
    void SetIsOnWithoutNotify(bool on) { Set(on, false); }
    const Ref<ToggleGroup>& Group() const { return _group; }
    void SetGroup(Ref<ToggleGroup> group);

    void OnPointerClick(PointerEvent& event) override;

protected:
    void StateChanged() override;

private:
    void Set(bool on, bool notify);
    void Apply(bool on, bool notify);

    Ref<ToggleGroup> _group;
    bool _isOn = false;
};

}  // namespace engine
