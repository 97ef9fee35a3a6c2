// The one place for short messages: each slides in, stays for a moment and fades. The next one waits until the one
// before it has slid in.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/Label.h"
#include "game/ui/widgets/FadePanel.h"

#include <deque>

class Notification : public engine::Component {
public:
    // Set by the scene. A SwitchingComponent is on the same object, for the slide-in.
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::AudioSource> _audio;
    engine::Ref<FadePanel> _fadePanel;  ///< what is seen of it
    engine::Ref<engine::SceneObject> _startP;
    engine::Ref<engine::SceneObject> _endP;
    float _hidingTime = 2;

    using Text = std::function<std::string()>;  ///< called again when the language changes

    /// Dropped while no scene has a Notification.
    static void Send(std::string text);
    static void Send(Text text);
    /// Whether a message would be visible now.
    static bool IsAvailable();

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void ShowNext();
    void Slide(float value);

    std::deque<Text> _queue;
    engine::Ref<SwitchingComponent> _switching;
    bool _isShown = false;  ///< on its way in
    std::optional<double> _hideAt;
};
