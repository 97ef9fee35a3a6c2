/*
 * Each component polls its key or button every frame and acts on the press itself, so holding it
 * down does not repeat the action.
 */
#include "game/testing/tools/KeyTools.h"

#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/profile/DataBase.h"

using namespace engine;

void DisableAllUi::OnUpdate() {
    if (!Input::WentDown(Button::L)) return;
    for (const auto& canvas : Scenes::FindAll<Canvas>(true)) canvas->SetEnabled(false);
}

void TEST::OnUpdate() {
    constexpr int32_t grant = 1'000'000;
    if (Input::WentDown(Button::L)) DataBase::PlayerData().progress.resource.Add(ResourceType::Obolin, grant);
    if (Input::WentDown(Button::K)) DataBase::PlayerData().progress.resource.Add(ResourceType::Gem, grant);
}

void FromTabToTKey::OnUpdate() {
    if (!Input::WentDown(Button::T)) return;
    // The flag is flipped without asking the object, so it has to match the object's state at the
    // start for the first press to show an effect.
    _isActive = !_isActive;
    _activateObject->SetActive(_isActive);
}

void HitBlinkTest::OnUpdate() {
    if (Input::WentDown(Button::MouseLeft)) _onClickEvent.Raise();
}
