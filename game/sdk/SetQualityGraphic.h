// The legacy graphics quality setting, from before the game had its own.
#pragma once

namespace Tessaro {

class SetQualityGraphic {
public:
    static void SetQuality();
};

}  // namespace Tessaro
