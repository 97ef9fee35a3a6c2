// Lets the player pick one of several texts from a list that opens below.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"

#include <functional>

namespace engine {

class Dropdown final : public Selectable, public PointerClickHandler {
public:
    // Set by the scene
    Ref<Label> label;
    Ref<SceneObject> list;     ///< shown while it is open
    Ref<SceneObject> content;  ///< the parent of the list's buttons
    std::function<PushButton&(SceneObject& content, const std::string& text, bool isCurrent)> makeItem;

    Event<int> changed;

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    /// The index of the option.
    int Value() const { return _value; }
    void SetValue(int value);
    void SetValueWithoutNotify(int value);

    bool IsOpen() const { return list && list->IsActive(); }
    void Open();
    void Close();

    void OnDisable() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    std::vector<std::string> _options;
    int _value = 0;
};

}  // namespace engine
