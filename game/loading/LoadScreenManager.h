// Changes the scene behind the load screen, which hides once the new scene is loaded.
#pragma once

#include <string>

class LoadScreenManager {
public:
    /// False when another load is under way.
    static bool LoadScene(int index);
    static bool LoadScene(const std::string& name);
};
