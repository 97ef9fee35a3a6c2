/*
 * Connects scene buttons to a scene load or an app restart, and holds one login string shared by
 * every TempTestLogin.
 */
#include "game/testing/tools/AppTools.h"

#include "engine/scene/Scenes.h"
#include "engine/ui/controls/PushButton.h"
#include "game/diagnostics/AndroidAppRestarter.h"

void TestReload::Reload() { engine::Scenes::Load(_buildIndex); }

void TestUIButtonsInvoker::OnEnable() {
    if (_firstTestButton) {
        _clicks.push_back(_firstTestButton->clicked.Subscribe([] { AndroidAppRestarter::RestartSoft(); }));
    }
    if (_secondTestButton) {
        _clicks.push_back(_secondTestButton->clicked.Subscribe([] { AndroidAppRestarter::RestartHard(); }));
    }
}

std::string& TempTestLogin::LOGIN() {
    // Never deleted, so the reference stays valid even during static destruction.
    static auto& login = *new std::string;
    return login;
}
