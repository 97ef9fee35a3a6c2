// The player's own card in the lobby: name and badge, and a rename button while renames are left.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

class PlayerInfo : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _textNick;
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::SceneObject> _changeNameButton;  ///< may be missing

    void OnEnable() override;
    void OnDisable() override { _nameChanged.End(); }

private:
    void UpdateName(const std::string& name);

    engine::Subscription _nameChanged;
};
