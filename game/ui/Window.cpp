#include "game/ui/Window.h"

#include "game/sdk/TessaroInit.h"
#include "game/ui/UiController.h"

using Tessaro::TessaroInit;

namespace UI {

void Window::Open() {
    _isActive = true;
    if (AutoEnabled()) Object().SetActive(true);
    UiController::Instance()->OpenWindow(*this);
    if (HidesBanners() && TessaroInit::Instance()) TessaroInit::Instance()->AdManager().HideAdvancedBanners();
}

void Window::Close() {
    _isActive = false;
    if (AutoDisable()) Object().SetActive(false);
    OnCloseWindow.Raise(*this);
    if (HidesBanners() && TessaroInit::Instance()) TessaroInit::Instance()->AdManager().ShowAdvancedBanners(false);
}

void Window::OnDestroy() {
    if (std::exchange(_isActive, false)) OnCloseWindow.Raise(*this);
}

}  // namespace UI
