// The quality of the picture that a player chose before the game kept graphics settings of its own.
#pragma once

namespace Tessaro {

class SetQualityGraphic {
public:
    static void SetQuality();
};

}  // namespace Tessaro
