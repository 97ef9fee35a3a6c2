// The single window that shows connection problems and the available actions. On the load screen it also shows what is
// delaying loading.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/app/connection/ConnectionStatusPresenter.h"
#include "game/base/inhouse/LastingService.h"

namespace Project::App {

class ConnectionProblemView : public LastingService<ConnectionProblemView> {
public:
    enum class WindowIcon { NoInternet, Server, Maintenance, Error, Stalled, Devices, Session, Saving, Entry };

    // Set by the scene
    engine::Ref<engine::SceneObject> _root;
    engine::Ref<engine::Picture> _dim;
    std::vector<engine::Ref<engine::Picture>> _plates;
    engine::Ref<engine::Label> _title;
    engine::Ref<engine::Label> _body;
    engine::Ref<engine::Label> _details;
    engine::Ref<engine::Label> _code;
    std::vector<engine::Ref<engine::SceneObject>> _icons;  ///< by WindowIcon
    engine::Ref<engine::SceneObject> _buttons;
    engine::Ref<engine::PushButton> _retryButton;
    engine::Ref<engine::Label> _retryLabel;
    engine::Ref<engine::PushButton> _playHereButton;
    engine::Ref<engine::Label> _playHereLabel;
    engine::Ref<engine::PushButton> _closeButton;
    engine::Ref<engine::Label> _closeLabel;

    static constexpr const char* ResourcePath = "Connection/Connection Problem Window";

    static void Spawn() { SpawnFrom(ResourcePath, "connection problems are shown in the log only"); }

    void OnUpdate() override;

private:
    void Begin() override;
    void ShowLook(bool isOnLoading);
    void ShowWindow(const ProblemWindow& window);
    void ShowStatus(StatusLineKind status);
    void ShowButtons(const ProblemWindow* window);
    void ShowIcon(WindowIcon icon);

    std::string BodyOf(const ProblemWindow& window) const;
    std::string DetailsOf(ProblemKind kind, const ProblemWindow* window) const;
    std::string EntryDetails() const;

    std::shared_ptr<ConnectionStatusPresenter> _presenter;  ///< null until the app layer is there
};

}  // namespace Project::App
