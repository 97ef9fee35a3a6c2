// Advertising in the way of the place where the game is published.
#pragma once

namespace Tessaro {

class IAdManager {
public:
    virtual ~IAdManager() = default;

    // Only web portals have banners beside the game.
    virtual void ShowAdvancedBanners(bool /*forceShow*/) {}
    virtual void HideAdvancedBanners() {}
};

}  // namespace Tessaro
