// Changes the scene behind the load screen, which goes once the new one is there.
#pragma once

#include <string>

class LoadScreenManager {
public:
    /// False when another load is under way.
    static bool LoadScene(int index);
    static bool LoadScene(const std::string& name);
};
