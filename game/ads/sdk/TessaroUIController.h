// The SDK layer's own canvas: buttons that only some of the places have where the game is published.
#pragma once

#include "engine/ui/controls/PushButton.h"

namespace Tessaro {

class TessaroUIController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _collectionButton;
    engine::Ref<engine::PushButton> _socialButton;

    /// Shows what suits the platform and the language. The SDK layer must be ready.
    void ShowPortalButtons();
};

}  // namespace Tessaro
