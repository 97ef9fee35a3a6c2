// An in-app test of the nickname rules, for testers. Each check logs a line.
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
