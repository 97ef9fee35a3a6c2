// Parts of the window in which the player chooses a name.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"

namespace UI {

/// A free name, to be taken with a tap.
class NicknameSuggestionButton : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _button;
    engine::Ref<engine::Label> _label;

    engine::Event<const std::string&> Clicked;

    void Show(std::string nickname);
    void Hide() { Object().SetActive(false); }

    void OnCreate() override;

private:
    std::string _nickname;
};

/// The validation state of the name being typed.
enum class NicknameTone { Neutral = 0, Checking = 1, Positive = 2, Negative = 3, Warning = 4 };

class NicknameToneView : public engine::Component {
public:
    struct Look {
        engine::Color color;
        engine::Ref<engine::SceneObject> icon;  ///< may be missing
    };

    // Set by the scene
    std::vector<engine::Ref<engine::Graphic>> _tinted;
    /// By tone.
    std::array<Look, 5> _looks{{{engine::Color::White, {}},
                                {engine::Color::White, {}},
                                {{0, 1, 0, 1}, {}},
                                {{1, 0, 0, 1}, {}},
                                {engine::Color::Rgb(0xFFEB04), {}}}};
    engine::Ref<engine::SceneObject> _iconSlot;  ///< seen whenever there is something to say; may be missing

    void Show(NicknameTone tone);
};

}  // namespace UI
