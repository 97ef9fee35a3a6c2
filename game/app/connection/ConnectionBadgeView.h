// The badge in a corner of the main menu shown while the node link is down. Tap it for details.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "game/app/connection/ConnectionBadgePresenter.h"
#include "game/base/inhouse/LastingService.h"

namespace Project::App {

class ConnectionBadgeView : public LastingService<ConnectionBadgeView> {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _badge;
    engine::Ref<engine::PushButton> _badgeButton;
    engine::Ref<engine::SceneObject> _details;
    engine::Ref<engine::Label> _reasonText;
    engine::Ref<engine::Label> _statusText;
    engine::Ref<engine::PushButton> _retryButton;
    engine::Ref<engine::Label> _retryLabel;

    static constexpr const char* ResourcePath = "Connection/Connection Badge";

    static void Spawn() { SpawnFrom(ResourcePath, "no connection badge"); }

    void OnUpdate() override;

private:
    void Begin() override;
    std::string ReasonText() const;
    std::string StatusText() const;

    std::shared_ptr<ConnectionBadgePresenter> _presenter;  ///< null until there is a link
};

}  // namespace Project::App
