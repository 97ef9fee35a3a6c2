/*
 * Shows and hides the loading screen through static calls on the current instance, and plays
 * queued stages as texts. SetStage only queues; OnUpdate shows the stages one by one, spaced by a
 * minimum time while the screen stays on. OnCreate registers the instance, which Show and Hide
 * require, whereas SetStage does nothing without it.
 */
#include "game/loading/LoadScreen.h"

#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "engine/text/EnumNames.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/sdk/TessaroInit.h"

using Tessaro::TessaroInit;

namespace {

constexpr auto& Current = InstanceSlot<LoadScreen>;

engine::Task<> ShowBanners() {
    co_await engine::WaitUntil(&TessaroInit::IsInitialized);
    TessaroInit::Instance()->AdManager().ShowAdvancedBanners(true);
}

}  // namespace

bool LoadScreen::IsInit() { return bool(Current()); }

LoadScreen::Text LoadScreen::TextOf(std::string key) {
    // Gives a function and not a string, so the key is looked up anew at each call.
    return [key = std::move(key)] { return LocalizationManager::GetText(key); };
}

void LoadScreen::Show() { Show(TextOf(Current()->_keyStandartMainText)); }

void LoadScreen::Show(const std::string& text) {
    Show([text] { return text; });
}

void LoadScreen::Show(Text text) {
    SetMainTxt(std::move(text));
    Current()->Switch(true);
    ShowBanners().Forget();
}

void LoadScreen::SetMainTxt(Text text) { LocalizedTextBinding::SetText(Current()->_mainText, std::move(text)); }

void LoadScreen::Hide() {
    Current()->ClearStage();
    Current()->Switch(false);
    if (engine::Scenes::ByName("Lobby") || !TessaroInit::Instance()) return;
    TessaroInit::Instance()->AdManager().HideAdvancedBanners();
}

void LoadScreen::Switch(bool isShown) {
    Object().SetActive(isShown);
    _rotateIcon->Object().SetLocalRotation(engine::Identity);
}

void LoadScreen::SetStage(LoadStage stage) {
    auto current = Current();
    // Compared with the last stage queued, not the one on screen: A, A, B, A queues A, B, A.
    if (!current || stage == current->_lastQueuedStage) return;
    current->_lastQueuedStage = stage;
    auto& queue = current->_stageQueue;
    queue.push_back(stage);
    // Over the limit the oldest waiting stage is dropped, so the newest is kept.
    if (queue.size() > StageQueueLimit) queue.pop_front();
}

void LoadScreen::OnCreate() { Current() = this; }

void LoadScreen::OnEnable() {
    // Stages can be queued while the object is off and no update takes them out. Only the newest
    // is still of use, and the reset time lets it appear without a wait.
    if (_stageQueue.size() > 1) _stageQueue.erase(_stageQueue.begin(), _stageQueue.end() - 1);
    _stageShownAt.reset();
}

void LoadScreen::OnUpdate() {
    const double now = engine::Time::UnscaledNow();
    if (_stageQueue.empty() || !TessaroInit::IsInitialized()) return;
    if (_stageShownAt && now - *_stageShownAt < StageMinDisplaySeconds) return;
    ShowStage(_stageQueue.front());
    _stageQueue.pop_front();
    _stageShownAt = now;
}

void LoadScreen::ShowStage(LoadStage stage) {
    const bool hasText = stage != LoadStage::None;
    // The key ends in the enumerator's name, so renaming a stage means renaming its localisation
    // key too.
    LocalizedTextBinding::SetText(
        _stageText, hasText ? TextOf("LoadScreen.Stage." + engine::EnumName(stage)) : [] { return std::string(); });
}

void LoadScreen::ClearStage() {
    _stageQueue.clear();
    // Lets the stage that was queued last be queued again after the clearing.
    _lastQueuedStage = LoadStage::None;
    // The empty text counts as shown now, so a stage set next waits out the minimum time unless
    // the screen is enabled anew.
    _stageShownAt = engine::Time::UnscaledNow();
    ShowStage(LoadStage::None);
}
