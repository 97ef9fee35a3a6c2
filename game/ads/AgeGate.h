// Asks players for their age once, and remembers the answer, which decides about the ads that they may see. It isn't
// asked for at present: the popup goes away as soon as it is shown.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/controls/PushButton.h"

class AgeGatePopup : public engine::Component {
public:
    static constexpr const char* Key = "age_group";

    // Set by the scene
    engine::Ref<engine::PushButton> under13;
    engine::Ref<engine::PushButton> between13and15;
    engine::Ref<engine::PushButton> over16;
    engine::Ref<engine::PushButton> over18;

    static bool HasSelection();
    static engine::Event<const std::string&>& OnAgeChosen();

    void Select(const std::string& ageGroup);

    void OnCreate() override;
    void OnEnable() override;
};

class AgeGateService : public engine::Component {
public:
    // Set by the scene
    bool requireAgeGate = false;
    std::shared_ptr<const engine::Template> popup;

    void OnStart() override;
};
