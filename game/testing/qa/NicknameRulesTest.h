// What testers run inside the app to see that the rules for nicknames hold. Each check is a line of the log.
#pragma once

#include "engine/scene/SceneObject.h"

class NicknameRulesTest : public engine::Component {
public:
    static constexpr const char* CurrentName = "Player2504";

    void RunAll();
    const std::string& LastSummary() const { return _lastSummary; }

private:
    std::string _lastSummary;
};
